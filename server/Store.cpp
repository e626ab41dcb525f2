#include "server/Store.h"

#include "platform/base/Log.h"
#include "platform/engine/Files.h"
#include "platform/zr/Sqlite.h"

#include <cstring>
#include <filesystem>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <fstream>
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

// ---- damage. Next to the file is a copy, made when the server last ended normally.

static std::string fileOf(zr::Sqlite& database) {
    return database.execute("pragma database_list").at(0)["file"].text();
}
static std::string copyOf(const std::string& file) { return file + ".copy"; }

// SQLite would open a missing or cut file as a new database, whose copy would then replace the good one.
static bool isMissingOrCut(const std::string& file) {
    constexpr std::uintmax_t smallestPage = 512;
    if (!std::filesystem::exists(copyOf(file))) return false;
    return !std::filesystem::exists(file) ||
           (std::filesystem::is_regular_file(file) && std::filesystem::file_size(file) < smallestPage);
}

static std::string firstBytes(const std::string& file, std::size_t count) {
    std::string bytes(count, '\0');
    std::ifstream(file, std::ios::binary).read(bytes.data(), std::streamsize(count));
    return bytes;
}

// False: the file is damaged. Any other failure to open it is an error.
static bool openUndamaged(zr::Sqlite& database, const std::string& file) {
    if (isMissingOrCut(file)) return false;
    try {
        require(database.open(file), "the server can't keep its players in " + file);
        return database.execute("pragma quick_check").at(0)["quick_check"].text() == "ok";
    } catch (const Error&) {
        if (!database.isDamaged()) throw;
        return false;
    }
}

// The journal (-wal) holds the changes since the last checkpoint, and -shm is its index. Both are gone after a normal
// end.
static std::string journalIndexOf(const std::string& file) { return file + "-shm"; }

// The number of pages in the journal, read from its index. Call it only before SQLite opens the file: closing any
// handle of a file drops all POSIX locks that this process has on it, and another program could then empty the journal.
static std::uint32_t journalPages(const std::string& file) {
    constexpr std::size_t place = 16;
    std::uint32_t pages = 0;
    std::memcpy(&pages, firstBytes(journalIndexOf(file), place + sizeof pages).data() + place, sizeof pages);
    return pages;
}

// SQLite silently drops everything behind the first damaged page of a journal. So the pages are counted.
static void reportLostJournal(zr::Sqlite& database, const std::string& file, std::uint32_t pagesBefore) {
    std::int64_t pages = -1;
    try {
        pages = database.execute("pragma wal_checkpoint").at(0)["log"].whole();
    } catch (const Error&) {  // on a full disk, the journal stays as it is
    }
    if (pages >= 0 && pages < pagesBefore)
        Log::problem(file + " has lost a part of its journal: what players did in the last minutes may be gone");
}

// On a full disk the file is opened exclusively, without an index. An old index would stay, so it is deleted.
static void dropUnusedIndex(zr::Sqlite& database, const std::string& file) {
    if (database.execute("pragma locking_mode").at(0)["locking_mode"].text() != "exclusive") return;
    std::error_code ignored;
    std::filesystem::remove(journalIndexOf(file), ignored);
}

static void putFileAside(zr::Sqlite& database, const std::string& file) {
    database.close();
    std::string aside = file + ".damaged-" + randomText().substr(0, 8);
    bool wasThere = std::filesystem::exists(file);
    for (const char* part : {"", "-wal", "-shm"}) {
        if (std::filesystem::exists(file + part)) engine::moveFile(file + part, aside + part);
    }
    bool hasCopy = std::filesystem::exists(copyOf(file));
    if (hasCopy) engine::moveFile(copyOf(file), file);
    Log::problem(file + (wasThere ? " is damaged: it is put aside as " + aside : " is missing") +
                 (hasCopy ? ", and its last copy taken" : ", and a new one begun"));
}

// ---- the store

Store::Store(const std::string& path) : database_(std::make_unique<zr::Sqlite>()) {
    std::uint32_t pages = journalPages(path);
    // more than once, because the copy may be damaged, too
    while (!openUndamaged(*database_, path)) putFileAside(*database_, path);
    reportLostJournal(*database_, path, pages);
    dropUnusedIndex(*database_, path);
    database_->execute("pragma wal_autocheckpoint = 8000");  // pages; normally JournalMover has moved them long before
    for (const char* table : {
             "create table if not exists accounts (id integer primary key, name text unique)",
             "create table if not exists players (id integer primary key, account integer, name text unique)",
             "create table if not exists records (owner integer, kind text, bytes text, primary key (owner, kind))",
             "create table if not exists copies (owner integer, kind text, bytes text, primary key (owner, kind))",
             "insert or ignore into copies select * from records",  // for files of early versions, which had no copies
         })
        database_->execute(table);
}

Store::~Store() {
    guarded("copying the players", [this] {
        std::string file = fileOf(*database_), fresh = file + ".new";
        if (file.empty()) return;
        engine::removeAll(fresh);
        database_->execute("vacuum into ?", {fresh});
        engine::moveFile(fresh, copyOf(file));
    });
}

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

std::string Store::nameOf(PlayerId player) {
    auto found = database_->execute("select name from players where id = ?", {std::int64_t(player)});
    return found.empty() ? "" : found[0]["name"].text();
}

AccountId Store::accountOf(PlayerId player) {
    auto found = database_->execute("select account from players where id = ?", {std::int64_t(player)});
    return found.empty() ? AccountId::None : AccountId(found[0]["account"].whole());
}

std::string Store::bytesIn(const char* table, std::int64_t owner, std::string_view kind) {
    auto found = database_->find(table, {{"owner", owner}, {"kind", kind}});
    return found.empty() ? "" : found[0]["bytes"].text();
}

std::string Store::read(std::int64_t owner, std::string_view kind) { return bytesIn("records", owner, kind); }
std::string Store::readCopy(std::int64_t owner, std::string_view kind) { return bytesIn("copies", owner, kind); }

void Store::write(std::int64_t owner, std::string_view kind, std::string_view bytes) {
    constexpr bool replace = true;
    for (const char* table : {"records", "copies"}) {
        database_->insert(table, {{"owner", owner}, {"kind", kind}, {"bytes", bytes}}, replace);
    }
}

void Store::copyAside(std::int64_t owner, std::string_view kind, const std::string& damage) {
    std::string aside = "damaged " + std::string(kind) + " " + randomText().substr(0, 8);
    Log::problem("a saved record of owner " + std::to_string(owner) + " " + damage + ": it is kept as \"" + aside +
                 "\"");
    write(owner, aside, read(owner, kind));
}

void Store::transaction(const Call<void()>& write) { database_->transaction(write); }
void Store::setWaitingForDisk(bool on) {
    database_->execute(on ? "pragma synchronous = full" : "pragma synchronous = normal");
}

bool Records::load(Kept& kept, std::string_view kind) try {
    std::string saved = store_.read(owner_, kind);
    kept.unwritten = true;
    if (saved.empty()) return false;
    std::optional<Unread> unread = kept.read(saved);
    if (unread && unread->fields.empty()) {
        kept.unwritten = false;
        return true;
    }
    store_.copyAside(owner_, kind,
                     unread ? fmt::format("has lost {}", fmt::join(unread->fields, ", ")) : "can't be read");
    if (unread && !unread->isDamaged) return true;
    unread = kept.read(store_.readCopy(owner_, kind));
    if (unread && !unread->isDamaged) return true;
    return kept.read(saved).has_value();
} catch (...) {
    kept_.erase(kind);  // else an empty record would replace the saved one and its copy
    throw;
}

void Records::savepoint() {
    for (auto& [kind, kept] : kept_) {
        if (!kept->hasChanged()) continue;
        kept->savepoint();
        kept->unwritten = true;
    }
}

bool Records::hasChanged() const {
    for (auto& [kind, kept] : kept_) {
        if (kept->hasChanged()) return true;
    }
    return false;
}

void Records::rollBack() {
    for (auto& [kind, kept] : kept_) kept->rollBack();
}

void Records::write() {
    for (auto& [kind, kept] : kept_) {
        kept->unwritten |= kept->hasChanged();
        if (kept->unwritten) store_.write(owner_, kind, kept->bytes());
    }
}

void Records::markSaved() {
    for (auto& [kind, kept] : kept_) {
        if (std::exchange(kept->unwritten, false)) kept->savepoint();
    }
}

}
