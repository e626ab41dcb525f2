/*
 * Keeps the values in memory as one JSON object. The constructor reads the file, getters and
 * setters work on the memory alone, and flush() writes the whole object back if a value has
 * changed since.
 */
#include "platform/engine/Store.h"

#include "platform/base/Errors.h"
#include "platform/base/Json.h"
#include "platform/engine/Files.h"

#include <filesystem>

namespace engine {

Store::Store(std::string path) : path_(std::move(path)) {
    if (!std::filesystem::exists(path_)) return;
    guarded("stored settings", [&] {
        std::string error, text = readFile(path_);
        values_ = parseJson(text, &error);
        if (values_.isObject()) return;
        values_ = {};
        moveFile(path_, path_ + ".damaged");
        fail(path_ + ": put aside: " + (error.empty() ? "no object" : error));
    });
}

Store::~Store() { flush(); }

bool Store::getBool(std::string_view key, bool otherwise) const { return values_[key].truth(otherwise); }

std::int64_t Store::getInteger(std::string_view key, std::int64_t otherwise) const {
    return values_[key].whole(otherwise);
}

std::string Store::getString(std::string_view key, std::string otherwise) const {
    const Value& value = values_[key];
    return value.isText() ? value.text() : std::move(otherwise);
}

void Store::set(std::string key, Value value) {
    // A missing key reads as null, so removing one that isn't there changes nothing and causes no
    // write.
    if (values_[key] == value) return;
    values_.set(std::move(key), std::move(value));
    changed_ = true;
}

bool Store::flush() {
    if (changed_) {
        guarded("stored settings", [&] {
            Value::Object kept = values_.object();
            // remove() only sets a null; the key goes away here, in the copy that is written.
            std::erase_if(kept, [](const auto& entry) { return entry.second.isNull(); });
            writeFile(path_, toIndentedJson(kept));
            // Not reached if writing throws, so the next flush() tries again.
            changed_ = false;
        });
    }
    return !changed_;
}

}  // namespace engine
