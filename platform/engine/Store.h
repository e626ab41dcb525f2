#pragma once
// Small things that are to be there next time, by key. What is set can be read at once and is on the disk
// after flush(), all of it or, where the device dies in between, all as it was at the flush before. An orderly
// end flushes by itself.

#include "platform/base/Value.h"

namespace engine {

class Store {
public:
    explicit Store(std::string path);  // a damaged file is put aside, and the store starts empty
    ~Store();
    Store(const Store&) = delete;

    // A key that isn't there, or holds another kind, gives `otherwise`.
    bool getBool(std::string_view key, bool otherwise = false) const;
    std::int64_t getInteger(std::string_view key, std::int64_t otherwise = 0) const;
    std::string getString(std::string_view key, std::string otherwise = {}) const;
    bool has(std::string_view key) const { return !values_[key].isNull(); }

    void setBool(std::string key, bool value) { set(std::move(key), value); }
    void setInteger(std::string key, std::int64_t value) { set(std::move(key), value); }
    void setString(std::string key, std::string value) { set(std::move(key), std::move(value)); }
    void remove(std::string key) { set(std::move(key), nullptr); }

    bool flush();  // false: it could not be written; one line tells why

private:
    void set(std::string key, Value value);

    std::string path_;
    Value values_;
    bool changed_ = false;
};

}  // namespace engine
