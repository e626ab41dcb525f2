/*
 * Reads JSON text into Value trees and writes them as text, leaving the syntax to nlohmann's
 * library. For reading, sax_parse() calls Builder at each token, and Builder keeps a stack of the
 * lists and objects still open. So the depth limit works during parsing, and no Json tree is built
 * in between. Writing does build one, in json(), and then dumps it.
 */
#include "platform/base/Json.h"

#include "platform/base/Errors.h"

#include <nlohmann/json.hpp>

using Json = nlohmann::json;

namespace {

class Builder : public nlohmann::json_sax<Json> {
public:
    explicit Builder(int depth) : depth_(std::size_t(depth)) {}

    bool null() override { return put({}); }
    bool boolean(bool truth) override { return put(truth); }
    bool number_integer(std::int64_t number) override { return put(number); }
    // Non-negative whole numbers arrive here. Those beyond INT64_MAX become doubles and lose their
    // last digits.
    bool number_unsigned(std::uint64_t number) override {
        return number > std::uint64_t(INT64_MAX) ? put(double(number)) : put(std::int64_t(number));
    }
    bool number_float(double number, const std::string&) override { return put(number); }
    bool string(std::string& text) override { return put(std::move(text)); }
    bool binary(binary_t&) override { return false; }
    bool start_object(std::size_t) override { return open(Value::Object()); }
    bool start_array(std::size_t) override { return open(Value::List()); }
    bool end_object() override { return close(); }
    bool end_array() override { return close(); }
    bool key(std::string& key) override {
        open_.back().key = std::move(key);
        return true;
    }
    bool parse_error(std::size_t place, const std::string&, const nlohmann::detail::exception&) override {
        error = "damaged at byte " + std::to_string(place);
        return false;
    }

    Value result;
    std::string error;

private:
    struct Open {
        Value value;
        // The key waits here while its value is built, even if that is a whole nested list or
        // object.
        std::string key;
    };

    bool put(Value value) {
        if (open_.empty()) result = std::move(value);
        else if (open_.back().value.isList()) open_.back().value.add(std::move(value));
        else open_.back().value.set(std::move(open_.back().key), std::move(value));
        return true;
    }
    // With a depth of 2, [[1]] passes and [[[1]]] doesn't. Returning false makes the parser stop.
    bool open(Value value) {
        if (open_.size() < depth_) {
            open_.push_back({std::move(value), {}});
            return true;
        }
        error = "deeper than " + std::to_string(depth_) + " levels";
        return false;
    }
    bool close() {
        Value done = std::move(open_.back().value);
        // Must come before put(), which adds the finished value to the innermost one still open.
        // In {"a":[1]} the list is removed first and then stored in the object under "a".
        open_.pop_back();
        return put(std::move(done));
    }

    std::size_t depth_;
    std::vector<Open> open_;
};

Json json(const Value& value) {
    if (auto truth = value.as<bool>()) return *truth;
    // Asked before double, so a number held as whole is written as 5 and not 5.0.
    if (auto number = value.as<std::int64_t>()) return *number;
    if (auto number = value.as<double>()) return *number;
    if (value.isText()) return value.text();
    if (value.isList()) {
        Json list = Json::array();
        for (const Value& item : value.list()) list.push_back(json(item));
        return list;
    }
    if (!value.isObject()) return nullptr;
    Json object = Json::object();
    for (const auto& [key, item] : value.object()) object[key] = json(item);
    return object;
}

}  // namespace

Value parseJson(std::string_view text, std::string* error, const JsonLimits& limits) {
    Builder builder(limits.depth);
    // Text that is too large is never parsed; it takes the same way out as a syntax error.
    if (text.size() > limits.bytes) builder.error = "larger than " + std::to_string(limits.bytes) + " bytes";
    else if (Json::sax_parse(text, &builder)) return std::move(builder.result);
    std::string line = "JSON " + builder.error;
    // Without an error string it throws. With one, the caller gets null, just as for the text
    // "null", and must look at the string, which stays untouched on success.
    if (!error) fail(line);
    *error = std::move(line);
    return {};
}

static std::string written(const Value& value, int indentation) {
    constexpr bool onlyAscii = false;
    // Without replace, dump() would throw on text that is not valid UTF-8; so the bad bytes become
    // replacement characters.
    return json(value).dump(indentation, ' ', onlyAscii, Json::error_handler_t::replace);
}

std::string toJson(const Value& value) { return written(value, -1); }
std::string toIndentedJson(const Value& value) { return written(value, 2); }
