#include "server/Store.h"

#include <sqlite3.h>

namespace server {

// One run of a prepared statement.
class Store::Query {
public:
    Query(Store& store, std::string_view text) : base_(store.base_) {
        auto found = store.prepared_.find(text);
        if (found == store.prepared_.end()) {
            sqlite3_stmt* made = nullptr;
            check(sqlite3_prepare_v2(base_, text.data(), int(text.size()), &made, nullptr));
            found = store.prepared_.emplace(text, made).first;
        }
        run_ = found->second;
    }
    ~Query() {
        sqlite3_reset(run_);
        sqlite3_clear_bindings(run_);
    }

    Query& with(std::int64_t number) {
        check(sqlite3_bind_int64(run_, ++bound_, number));
        return *this;
    }
    Query& with(std::string_view text) {
        check(sqlite3_bind_blob(run_, ++bound_, text.data() ? text.data() : "", int(text.size()), SQLITE_TRANSIENT));
        return *this;
    }
    bool next() {
        int result = sqlite3_step(run_);
        if (result != SQLITE_ROW && result != SQLITE_DONE) check(result);
        return result == SQLITE_ROW;
    }
    std::int64_t number() { return sqlite3_column_int64(run_, 0); }
    std::string text() {
        auto* bytes = static_cast<const char*>(sqlite3_column_blob(run_, 0));
        return {bytes ? bytes : "", std::size_t(sqlite3_column_bytes(run_, 0))};
    }

private:
    void check(int result) {
        if (result != SQLITE_OK) fail(std::string("players' file: ") + sqlite3_errmsg(base_));
    }
    sqlite3* base_;
    sqlite3_stmt* run_ = nullptr;
    int bound_ = 0;
};

Store::Store(const std::string& path) {
    bool works = sqlite3_open(path.c_str(), &base_) == SQLITE_OK &&
        sqlite3_exec(base_, R"(
            pragma journal_mode = wal;
            pragma synchronous = normal;
            create table if not exists accounts (id integer primary key, name blob unique);
            create table if not exists players (id integer primary key, account integer, name blob unique);
            create table if not exists records (owner integer, kind blob, bytes blob, primary key (owner, kind)) without rowid;
        )", nullptr, nullptr, nullptr) == SQLITE_OK;
    if (works) return;
    std::string why = sqlite3_errmsg(base_);
    sqlite3_close(base_);
    fail(path + ": " + why);
}

Store::~Store() {
    for (auto& [text, statement] : prepared_) sqlite3_finalize(statement);
    sqlite3_close(base_);
}

AccountId Store::account(const std::string& name) {
    Query(*this, "insert or ignore into accounts (name) values (?)").with(name).next();
    Query found(*this, "select id from accounts where name = ?");
    found.with(name).next();
    return AccountId(found.number());
}

std::vector<PlayerId> Store::players(AccountId account) {
    std::vector<PlayerId> players;
    Query found(*this, "select id from players where account = ? order by id");
    found.with(std::int64_t(account));
    while (found.next()) players.push_back(PlayerId(found.number()));
    return players;
}

PlayerId Store::addPlayer(AccountId account, const std::string& name) {
    Query added(*this, "insert or ignore into players (account, name) values (?, ?) returning id");
    return added.with(std::int64_t(account)).with(name).next() ? PlayerId(added.number()) : PlayerId::None;
}

AccountId Store::accountOf(PlayerId player) {
    Query found(*this, "select account from players where id = ?");
    return found.with(std::int64_t(player)).next() ? AccountId(found.number()) : AccountId::None;
}

std::string Store::read(std::int64_t owner, std::string_view kind) {
    Query found(*this, "select bytes from records where owner = ? and kind = ?");
    return found.with(owner).with(kind).next() ? found.text() : "";
}

void Store::write(std::int64_t owner, std::string_view kind, std::string_view bytes) {
    Query(*this, "replace into records (owner, kind, bytes) values (?, ?, ?)").with(owner).with(kind).with(bytes).next();
}

void Store::together(const std::function<void()>& write) {
    Query(*this, "begin").next();
    try {
        write();
    } catch (...) {
        Query(*this, "rollback").next();
        throw;
    }
    Query(*this, "commit").next();
}

void Records::save() {
    for (auto& [kind, kept] : kept_) {
        std::string bytes = kept->bytes();
        if (bytes == kept->saved) continue;
        store_.write(owner_, kind, bytes);
        kept->saved = std::move(bytes);
    }
}

}
