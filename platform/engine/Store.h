#pragma once
// Small values that are kept for the next start, by key. A value can be read at once, and is on the disk after flush().
// If the device dies during flush(), the values of the previous flush() remain. The destructor calls flush().

#include "platform/base/Value.h"

namespace engine {

class Store {
public:
    explicit Store(std::string path);  // a damaged file is renamed, and the store starts empty
    ~Store();
    Store(const Store&) = delete;

    // `otherwise` is returned for a missing key, or a value of another type.
    bool getBool(std::string_view key, bool otherwise = false) const;
    std::int64_t getInteger(std::string_view key, std::int64_t otherwise = 0) const;
    std::string getString(std::string_view key, std::string otherwise = {}) const;
    bool has(std::string_view key) const { return !values_[key].isNull(); }

    void setBool(std::string key, bool value) { set(std::move(key), value); }
    void setInteger(std::string key, std::int64_t value) { set(std::move(key), value); }
    void setString(std::string key, std::string value) { set(std::move(key), std::move(value)); }
    void remove(std::string key) { set(std::move(key), nullptr); }

    bool flush();  // false: the file could not be written; the log says why

private:
    void set(std::string key, Value value);

    std::string path_;
    Value values_;
    bool changed_ = false;
};

}  // namespace engine
