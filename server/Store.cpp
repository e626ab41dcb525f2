#include "server/Store.h"

#include "platform/base/Log.h"
#include "platform/zr/Sqlite.h"

#include <openssl/rand.h>

namespace server {

std::string randomText() {
    unsigned char bytes[16];
    require(RAND_bytes(bytes, sizeof bytes) == 1, "no random numbers");
    std::string text;
    for (unsigned char byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

Store::Store(const std::string& path) : database_(std::make_unique<zr::Sqlite>()) {
    require(database_->open(path), "the server can't keep its players");
    for (const char* table : {
             "pragma journal_mode = wal",
             "pragma synchronous = normal",
             "create table if not exists accounts (id integer primary key, name text unique)",
             "create table if not exists players (id integer primary key, account integer, name text unique)",
             "create table if not exists records (owner integer, kind text, bytes text, primary key (owner, kind))",
         })
        database_->execute(table);
}

Store::~Store() = default;

AccountId Store::account(const std::string& name) {
    database_->execute("insert or ignore into accounts (name) values (?)", {name});
    return AccountId(database_->execute("select id from accounts where name = ?", {name}).at(0)["id"].whole());
}

std::vector<PlayerId> Store::players(AccountId account) {
    std::vector<PlayerId> players;
    constexpr const char* all = "select id from players where account = ? order by id";
    for (auto& row : database_->execute(all, {std::int64_t(account)})) {
        players.push_back(PlayerId(row["id"].whole()));
    }
    return players;
}

std::vector<PlayerId> Store::allPlayers() {
    std::vector<PlayerId> players;
    for (auto& row : database_->execute("select id from players order by id")) {
        players.push_back(PlayerId(row["id"].whole()));
    }
    return players;
}

PlayerId Store::addPlayer(AccountId account, const std::string& name) {
    auto added = database_->execute("insert or ignore into players (account, name) values (?, ?) returning id",
                                    {std::int64_t(account), name});
    return added.empty() ? PlayerId::None : PlayerId(added[0]["id"].whole());
}

bool Store::rename(PlayerId player, const std::string& name) {
    constexpr const char* rename = "update or ignore players set name = ? where id = ? returning id";
    return !database_->execute(rename, {name, std::int64_t(player)}).empty();
}

std::string Store::nameOf(PlayerId player) {
    auto found = database_->execute("select name from players where id = ?", {std::int64_t(player)});
    return found.empty() ? "" : found[0]["name"].text();
}

AccountId Store::accountOf(PlayerId player) {
    auto found = database_->execute("select account from players where id = ?", {std::int64_t(player)});
    return found.empty() ? AccountId::None : AccountId(found[0]["account"].whole());
}

std::string Store::read(std::int64_t owner, std::string_view kind) {
    auto found = database_->execute("select bytes from records where owner = ? and kind = ?", {owner, kind});
    return found.empty() ? "" : found[0]["bytes"].text();
}

void Store::write(std::int64_t owner, std::string_view kind, std::string_view bytes) {
    database_->execute("replace into records (owner, kind, bytes) values (?, ?, ?)", {owner, kind, bytes});
}

void Store::putAside(std::int64_t owner, std::string_view kind) {
    std::string aside = "damaged " + std::string(kind) + " " + randomText().substr(0, 8);
    Log::problem("a saved record of owner " + std::to_string(owner) + " can't be read: it is kept as \"" + aside +
                 "\"");
    database_->execute("update records set kind = ? where owner = ? and kind = ?", {aside, owner, kind});
}

void Store::together(const Call<void()>& write) { database_->together(write); }

bool Records::load(Kept& kept, std::string_view kind) {
    std::string bytes = store_.read(owner_, kind);
    kept.unwritten = bytes.empty();
    if (bytes.empty()) return false;
    try {
        kept.read(bytes);
    } catch (const Error&) {
        store_.putAside(owner_, kind);
        kept.unwritten = true;
    }
    return !kept.unwritten;
}

void Records::mark() {
    for (auto& [kind, kept] : kept_) {
        if (!kept->hasChanged()) continue;
        kept->mark();
        kept->unwritten = true;
    }
}

bool Records::hasChanged() const {
    for (auto& [kind, kept] : kept_) {
        if (kept->hasChanged()) return true;
    }
    return false;
}

void Records::takeBack() {
    for (auto& [kind, kept] : kept_) kept->takeBack();
}

void Records::write() {
    for (auto& [kind, kept] : kept_) {
        kept->unwritten |= kept->hasChanged();
        if (kept->unwritten) store_.write(owner_, kind, kept->bytes());
    }
}

void Records::written() {
    for (auto& [kind, kept] : kept_) {
        if (std::exchange(kept->unwritten, false)) kept->mark();
    }
}

}
