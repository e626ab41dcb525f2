/*
 * Converts between Value trees and C++ types, with a Kind chosen for each type at compile time.
 * decoded() and encoded() enter through from() and to(), and the Kinds of optionals, secrets,
 * lists, maps and records call these again for their parts. On the way in, the path grows with
 * each level, as in friends[2].name, so that an error can tell where it happened. The first
 * mismatch throws, and no partial result is returned.
 */
#pragma once
// Records from values and back, by the fields' names:
//     struct LoginReply {
//         std::string account;
//         std::optional<int> adult;
//         RECORD(account, adult)
//     };
//     auto reply = decoded<LoginReply>(parseJson(body)["data"]);
// Each field must have the right type. Only an optional or a Value may be missing. Unknown fields are ignored.

#include "platform/base/Errors.h"
#include "platform/base/Record.h"
#include "platform/base/Secret.h"
#include "platform/base/Value.h"

#include <optional>

namespace decoding {

// The message has the place and what is wrong there, but not the value found. An empty path means
// the outermost value, called "it".
[[noreturn]] inline void wrong(const std::string& path, const char* wanted) {
    fail((path.empty() ? "it" : path) + ": " + wanted);
}

// Only declared, so a type without a Kind doesn't compile.
template <class T> struct Kind;

// Inside a Kind its own from() and to() hide these two, which is why the calls there begin with
// decoding::.
template <class T> T from(const Value& value, const std::string& path) { return Kind<T>::from(value, path); }
template <class T> Value to(const T& value) { return Kind<T>::to(value); }

template <> struct Kind<Value> {
    static Value from(const Value& value, const std::string&) { return value; }
    static Value to(const Value& value) { return value; }
};
template <> struct Kind<std::string> {
    static std::string from(const Value& value, const std::string& path) {
        if (!value.isText()) wrong(path, "no text");
        return value.text();
    }
    static Value to(const std::string& text) { return text; }
};
template <> struct Kind<bool> {
    static bool from(const Value& value, const std::string& path) {
        // This asks whether there is a bool at all, so false passes as well.
        if (!value.as<bool>()) wrong(path, "neither true nor false");
        return value.truth();
    }
    static Value to(bool truth) { return truth; }
};
// bool is integral too, but its full specialisation above wins.
template <class T> requires std::is_integral_v<T> || std::is_enum_v<T> struct Kind<T> {
    static T from(const Value& value, const std::string& path) {
        std::int64_t number = value.whole();
        // A number with a fraction, such as 2.5, equals no whole number and is refused here. The
        // next check refuses what T can't hold, such as 300 for a std::uint8_t.
        if (!value.isNumber() || value.number() != double(number)) wrong(path, "no whole number");
        if (std::int64_t(T(number)) != number) wrong(path, "too large a number");
        return T(number);
    }
    static Value to(T number) { return std::int64_t(number); }
};
template <std::floating_point T> struct Kind<T> {
    static T from(const Value& value, const std::string& path) {
        if (!value.isNumber()) wrong(path, "no number");
        return T(value.number());
    }
    static Value to(T number) { return double(number); }
};
template <class T> struct Kind<std::optional<T>> {
    static std::optional<T> from(const Value& value, const std::string& path) {
        // A missing field arrives as null as well, so the two can't be told apart afterwards.
        if (value.isNull()) return {};
        return decoding::from<T>(value, path);
    }
    static Value to(const std::optional<T>& value) { return value ? decoding::to(*value) : Value(); }
};
template <class T> struct Kind<Secret<T>> {
    static Secret<T> from(const Value& value, const std::string& path) { return decoding::from<T>(value, path); }
    // The Value holds the revealed content and is no longer protected by Secret.
    static Value to(const Secret<T>& secret) { return decoding::to(secret.reveal()); }
};
template <class T> struct Kind<std::vector<T>> {
    static std::vector<T> from(const Value& value, const std::string& path) {
        if (!value.isList()) wrong(path, "no list");
        std::vector<T> list;
        for (const Value& item : value.list()) {
            // The size before the item is added is the item's index, counted from 0.
            list.push_back(decoding::from<T>(item, path + "[" + std::to_string(list.size()) + "]"));
        }
        return list;
    }
    static Value to(const std::vector<T>& list) {
        Value::List items;
        // An empty optional stays in a list as null, so the items after it keep their places. Maps
        // keep such entries too; only records drop them.
        for (const T& item : list) items.push_back(decoding::to(item));
        return items;
    }
};
template <class T, class Less> struct Kind<std::map<std::string, T, Less>> {
    using Map = std::map<std::string, T, Less>;
    static Map from(const Value& value, const std::string& path) {
        if (!value.isObject()) wrong(path, "no object");
        Map map;
        for (const auto& [key, item] : value.object()) map.emplace(key, decoding::from<T>(item, path + "." + key));
        return map;
    }
    static Value to(const Map& map) {
        Value::Object items;
        for (const auto& [key, item] : map) items.emplace(key, decoding::to(item));
        return items;
    }
};
template <Record T> struct Kind<T> {
    static T from(const Value& value, const std::string& path) {
        if (!value.isObject()) wrong(path, "no object");
        T record{};
        eachField(record, [&]<class F>(std::string_view name, F& field) {
            // Every listed field is assigned, so a default in the struct doesn't survive: an
            // optional that is missing becomes empty even if it was initialised with 5.
            field = decoding::from<F>(value[name], path.empty() ? std::string(name) : path + "." + std::string(name));
        });
        return record;
    }
    static Value to(const T& record) {
        Value::Object object;
        eachField(record, [&](std::string_view name, const auto& field) {
            if (Value value = decoding::to(field); !value.isNull()) object.emplace(name, std::move(value));
        });
        return object;
    }
};

}  // namespace decoding

template <class T> T decoded(const Value& value) { return decoding::from<T>(value, {}); }  // throws
template <class T> Value encoded(const T& value) { return decoding::to(value); }  // empty optionals are left out
