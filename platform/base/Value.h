#pragma once
// A value whose structure is known only at run time: a web reply, stored settings, an activity that a server describes.
// Reading never fails: what is missing is null, and null's text is "". To check a whole reply, decode it into a record
// (platform/base/Decode.h).

#include <concepts>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class Value {
public:
    using List = std::vector<Value>;
    using Object = std::map<std::string, Value, std::less<>>;

    Value() = default;  // null
    Value(std::nullptr_t) {}
    Value(std::same_as<bool> auto truth) : content_(truth) {}
    template <std::integral T> requires(!std::same_as<T, bool>) Value(T number) : content_(std::int64_t(number)) {}
    Value(double number) : content_(number) {}
    Value(std::string text) : content_(std::move(text)) {}
    Value(std::string_view text) : content_(std::string(text)) {}
    Value(const char* text) : content_(std::string(text)) {}
    Value(List list) : content_(std::move(list)) {}
    Value(Object object) : content_(std::move(object)) {}

    // T: bool, std::int64_t, double, std::string, List or Object. nullptr: the value has another type.
    template <class T> const T* as() const { return std::get_if<T>(&content_); }

    bool isNull() const { return content_.index() == 0; }
    bool isNumber() const { return as<std::int64_t>() || as<double>(); }
    bool isText() const { return as<std::string>(); }
    bool isList() const { return as<List>(); }
    bool isObject() const { return as<Object>(); }

    bool truth(bool otherwise = false) const { return as<bool>() ? *as<bool>() : otherwise; }
    std::int64_t whole(std::int64_t otherwise = 0) const;  // a fraction is cut off
    double number(double otherwise = 0) const;
    const std::string& text() const;
    const List& list() const;
    const Object& object() const;

    const Value& operator[](std::string_view key) const;
    const Value& operator[](std::size_t index) const;

    void set(std::string key, Value value);  // for an object, or null, which becomes one
    void add(Value value);                   // for a list, or null, which becomes one

    bool operator==(const Value&) const = default;

private:
    std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Object> content_;
};
