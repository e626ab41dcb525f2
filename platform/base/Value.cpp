/*
 * Reads and changes values without a fixed structure. The readers give a default or a shared empty
 * object when the type doesn't fit, so lookups can be chained through missing parts. The writers
 * turn null into the container they need and throw for other types.
 */
#include "platform/base/Value.h"

#include "platform/base/Errors.h"

// Returned by reference for a missing key or index, so it must outlive the call.
static const Value nothing;

std::int64_t Value::whole(std::int64_t otherwise) const {
    if (auto number = as<std::int64_t>()) return *number;
    auto number = as<double>();
    // The bounds lie just inside the 64-bit range, since converting a larger double is undefined.
    // NaN fails both comparisons and gives `otherwise`. 2.9 becomes 2, and -2.9 becomes -2.
    return number && *number > -9.2e18 && *number < 9.2e18 ? std::int64_t(*number) : otherwise;
}

double Value::number(double otherwise) const {
    if (auto number = as<std::int64_t>()) return double(*number);
    return as<double>() ? *as<double>() : otherwise;
}

const std::string& Value::text() const {
    static const std::string none;
    return isText() ? *as<std::string>() : none;
}

const Value::List& Value::list() const {
    static const List none;
    return isList() ? *as<List>() : none;
}

const Value::Object& Value::object() const {
    static const Object none;
    return isObject() ? *as<Object>() : none;
}

const Value& Value::operator[](std::string_view key) const {
    auto* found = findIn(object(), key);
    return found ? *found : nothing;
}

const Value& Value::operator[](std::size_t index) const { return index < list().size() ? list()[index] : nothing; }

void Value::set(std::string key, Value value) {
    if (isNull()) content_ = Object();
    require(isObject(), "only an object has keys");
    // A key that exists gets the new value.
    std::get<Object>(content_).insert_or_assign(std::move(key), std::move(value));
}

void Value::add(Value value) {
    if (isNull()) content_ = List();
    require(isList(), "only a list can be added to");
    std::get<List>(content_).push_back(std::move(value));
}
