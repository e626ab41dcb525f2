#pragma once
// The server's database: accounts, players and their records, in one SQLite file.

#include "platform/base/Call.h"
#include "protocol/Ids.h"
#include "server/Saved.h"

#include <memory>
#include <optional>

namespace zr {
class Sqlite;
}

namespace server {

std::string randomText();  // 32 hex digits that nobody can guess

class Store {
public:
    // ":memory:" for a database that ends with its owner. A damaged file is renamed, and replaced by its copy or a new
    // one.
    explicit Store(const std::string& path);
    ~Store();

    AccountId account(const std::string& name);  // creates the account if there is none
    std::vector<PlayerId> players(AccountId);    // oldest first
    std::vector<PlayerId> allPlayers();
    PlayerId addPlayer(AccountId, const std::string& name);  // None: the name is taken
    AccountId accountOf(PlayerId);                           // None: there is no such player
    std::string nameOf(PlayerId);

    std::string read(std::int64_t owner, std::string_view kind);  // empty: there is none
    void write(std::int64_t owner, std::string_view kind, std::string_view bytes);
    // Like read(), but from the table of copies, which lies elsewhere in the file.
    std::string readCopy(std::int64_t owner, std::string_view kind);
    // Keeps the damaged record under another kind.
    void copyAside(std::int64_t owner, std::string_view kind, const std::string& damage);
    void transaction(const Call<void()>& write);  // saves all that `write` writes, or nothing
    // While this is on, transactions wait for the disk. Otherwise a power cut undoes those of the last seconds.
    void setWaitingForDisk(bool on);

private:
    std::string bytesIn(const char* table, std::int64_t owner, std::string_view kind);
    std::unique_ptr<zr::Sqlite> database_;
};

// The records of one player, or of the world. Each is created or read at its first use, and written when it has
// changed. A damaged one is replaced by its copy; without a copy, the fields that can be read are kept. begin(record)
// fills a record that was never saved, or of which nothing can be read.
class Records {
public:
    Records(Store& store, std::int64_t owner) : store_(store), owner_(owner) {}

    template <Record T, class Begin> T& get(Begin begin) {
        std::unique_ptr<Kept>& kept = kept_[typeName<T>()];
        if (!kept) {
            kept = std::make_unique<Of<T>>();
            if (!load(*kept, typeName<T>())) begin(static_cast<Of<T>&>(*kept).value);
            kept->savepoint();
        }
        return static_cast<Of<T>&>(*kept).value;
    }

    void savepoint();
    bool hasChanged() const;  // since the last savepoint
    void rollBack();          // restores the values of the last savepoint
    void write();             // writes all changes since markSaved(), also those before the last savepoint
    void markSaved();         // call it when the transaction has succeeded

private:
    struct Kept {
        virtual ~Kept() = default;
        virtual std::string bytes() const = 0;
        virtual std::optional<Unread> read(std::string_view bytes) = 0;  // none: nothing can be read
        virtual bool hasChanged() const = 0;
        virtual void savepoint() = 0;
        virtual void rollBack() = 0;
        bool unwritten = false;  // the value of the savepoint isn't on the disk yet
    };
    template <class T> struct Of final : Kept {
        std::string bytes() const override { return savedBytes(value); }
        std::optional<Unread> read(std::string_view bytes) override {
            value = {};
            try {
                return readSaved(bytes, value);
            } catch (const Error&) {
                return {};
            }
        }
        bool hasChanged() const override { return !sameFields(value, savepointValue); }
        void savepoint() override { savepointValue = value; }
        void rollBack() override { value = savepointValue; }
        T value{}, savepointValue{};
    };
    bool load(Kept&, std::string_view kind);

    Store& store_;
    std::int64_t owner_;
    std::map<std::string_view, std::unique_ptr<Kept>> kept_;
};

// Objects of any type that live as long as their owner and are never saved; each is created at its first use.
class Unsaved {
public:
    template <class T> T& get() {
        static constexpr char key = 0;  // its address identifies the type, even if two types share a name
        std::shared_ptr<void>& thing = things_[&key];
        if (!thing) thing = std::make_shared<T>();
        return *static_cast<T*>(thing.get());
    }

private:
    std::map<const char*, std::shared_ptr<void>> things_;
};

}
