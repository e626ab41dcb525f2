#include "server/Store.h"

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

Store::Store(const std::string& path) {
    require(database_.open(path), "the server can't keep its players");
    for (const char* table : {
             "pragma journal_mode = wal",
             "pragma synchronous = normal",
             "create table if not exists accounts (id integer primary key, name text unique)",
             "create table if not exists players (id integer primary key, account integer, name text unique)",
             "create table if not exists records (owner integer, kind text, bytes text, primary key (owner, kind))",
         })
        database_.execute(table);
}

AccountId Store::account(const std::string& name) {
    database_.execute("insert or ignore into accounts (name) values (?)", {name});
    return AccountId(database_.execute("select id from accounts where name = ?", {name}).at(0)["id"].whole());
}

std::vector<PlayerId> Store::players(AccountId account) {
    std::vector<PlayerId> players;
    constexpr const char* all = "select id from players where account = ? order by id";
    for (auto& row : database_.execute(all, {std::int64_t(account)})) {
        players.push_back(PlayerId(row["id"].whole()));
    }
    return players;
}

PlayerId Store::addPlayer(AccountId account, const std::string& name) {
    auto added = database_.execute("insert or ignore into players (account, name) values (?, ?) returning id",
                                   {std::int64_t(account), name});
    return added.empty() ? PlayerId::None : PlayerId(added[0]["id"].whole());
}

AccountId Store::accountOf(PlayerId player) {
    auto found = database_.execute("select account from players where id = ?", {std::int64_t(player)});
    return found.empty() ? AccountId::None : AccountId(found[0]["account"].whole());
}

std::string Store::read(std::int64_t owner, std::string_view kind) {
    auto found = database_.execute("select bytes from records where owner = ? and kind = ?", {owner, kind});
    return found.empty() ? "" : found[0]["bytes"].text();
}

void Store::write(std::int64_t owner, std::string_view kind, std::string_view bytes) {
    database_.execute("replace into records (owner, kind, bytes) values (?, ?, ?)", {owner, kind, bytes});
}

void Records::save() {
    for (auto& [kind, kept] : kept_) {
        std::string bytes = kept->bytes();
        if (bytes == kept->saved) continue;
        store_.write(owner_, kind, bytes);
        kept->saved = std::move(bytes);
    }
}

void Records::saveFailed() {
    for (auto& [kind, kept] : kept_) kept->saved.clear();
}

}
