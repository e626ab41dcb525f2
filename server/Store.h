#pragma once
// What the server remembers: accounts, players and their records, in one SQLite file (or in memory, for tests).

#include "platform/base/Codec.h"
#include "platform/base/Types.h"
#include "protocol/Ids.h"

#include "platform/zr/Sqlite.h"

#include <memory>

namespace server {

std::string randomText();  // 32 digits that nobody can guess: keys, tokens, sessions

class Store {
public:
    explicit Store(const std::string& path);  // ":memory:" for one that is gone with its owner

    AccountId account(const std::string& name);              // a new one, if nobody has it
    std::vector<PlayerId> players(AccountId);                // oldest first
    PlayerId addPlayer(AccountId, const std::string& name);  // None: the name is taken
    AccountId accountOf(PlayerId);                           // None: there is no such player

    std::string read(std::int64_t owner, std::string_view kind);  // empty: there is none
    void write(std::int64_t owner, std::string_view kind, std::string_view bytes);
    template <class F> void together(F&& write) { database_.together(write); }  // all that it writes, or nothing

private:
    zr::Sqlite database_;
};

// Saved records keep the names of their fields: one that is new, or has another shape now, begins with its default.
template <Record T> std::string savedBytes(const T& record) {
    Writer out;
    std::string_view names = T::fieldNames;
    record.fields([&](const auto&... field) {
        ([&] {
            Writer value;
            write(value, field);
            write(out, std::string(names.substr(0, names.find(','))));
            write(out, value.bytes);
            names.remove_prefix(std::min(names.size(), names.find(',') + 2));
        }(), ...);
    });
    return std::move(out.bytes);
}
template <Record T> void readSaved(std::string_view bytes, T& record) {
    std::map<std::string, std::string, std::less<>> saved;
    for (Reader in(bytes); !in.rest.empty();) {
        std::string name;
        read(in, name);
        read(in, saved[name]);
    }
    std::string_view names = T::fieldNames;
    record.fields([&](auto&... field) {
        ([&] {
            auto found = saved.find(names.substr(0, names.find(',')));
            names.remove_prefix(std::min(names.size(), names.find(',') + 2));
            if (found == saved.end()) return;
            auto value = field;
            Reader in(found->second);
            try {
                read(in, value);
            } catch (const Error&) {
                return;
            }
            if (in.rest.empty()) field = std::move(value);
        }(), ...);
    });
}

// The records of one player, or of the world: each is made or read when it is first asked for, and written when it has
// changed. begin(record) fills one that was never saved.
class Records {
public:
    Records(Store& store, std::int64_t owner) : store_(store), owner_(owner) {}

    template <Record T, class Begin> T& get(Begin begin) {
        std::unique_ptr<Kept>& kept = kept_[typeName<T>()];
        if (kept) return static_cast<Of<T>&>(*kept).value;
        auto made = std::make_unique<Of<T>>();
        T& value = made->value;
        made->saved = store_.read(owner_, typeName<T>());
        kept = std::move(made);
        if (kept->saved.empty()) begin(value);
        else guarded("saved records", [&] { readSaved(kept->saved, value); });
        return value;
    }

    void save();
    void saveFailed();  // what it wrote was taken back: the next one writes all

private:
    struct Kept {
        virtual ~Kept() = default;
        virtual std::string bytes() const = 0;
        std::string saved;
    };
    template <class T> struct Of final : Kept {
        std::string bytes() const override { return savedBytes(value); }
        T value{};
    };

    Store& store_;
    std::int64_t owner_;
    std::map<std::string_view, std::unique_ptr<Kept>> kept_;
};

}
