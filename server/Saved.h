#pragma once
// Records as they are saved: each field's name and bytes, and last, under no name, the shape of the whole. By that shape a
// field is found by its name at every depth. So any record, also one inside another, may gain fields, lose them or change
// their order: one that is new begins with its default, one that is gone is passed over.

#include "platform/base/Codec.h"
#include "platform/base/Types.h"

#include <set>

namespace server {

template <class T> std::string bytesOf(const T& value) {
    Writer out;
    write(out, value);
    return std::move(out.bytes);
}

// What the bytes of a value mean. As text: "n" is a whole number, "f" and "d" are fractions, "s" is a text, "?n" a number
// that may be missing, "*n" a list of numbers, "(id:n,title:s,)" a record.
struct Shape {
    char kind = 'n';
    std::vector<Shape> parts = {};  // a record's fields; otherwise the one kind of thing that it holds
    std::string name = {};          // as a field
    std::string initial = {};       // its bytes in a new record

    std::string text() const;
    const Shape* find(std::string_view field) const;
    bool fits(const Shape& now) const;  // in each place is still the same kind of thing, or a record
};

template <class T> Shape shapeOf();

template <class T> Shape fieldShape(std::string_view name, const T& initial) {
    Shape shape = shapeOf<T>();
    shape.name = name;
    shape.initial = bytesOf(initial);
    return shape;
}

template <class T> Shape shapeOf() {
    if constexpr (Record<T>) {
        Shape shape{'('};
        const T record{};
        eachField(record, [&](auto name, auto& field) { shape.parts.push_back(fieldShape(name, field)); });
        return shape;
    } else if constexpr (requires { typename T::mapped_type; }) {  // a list of pairs
        Shape key = fieldShape("key", typename T::key_type()), value = fieldShape("value", typename T::mapped_type());
        return {'*', {{'(', {key, value}}}};
    } else if constexpr (requires { std::tuple_size<T>::value; }) {  // its places are its fields
        Shape shape{'('};
        const T items{};
        for (auto& item : items) shape.parts.push_back(fieldShape(std::to_string(shape.parts.size()), item));
        return shape;
    } else if constexpr (std::is_same_v<T, std::string>) {
        return {'s'};
    } else if constexpr (std::is_floating_point_v<T>) {
        return {sizeof(T) == sizeof(float) ? 'f' : 'd'};
    } else if constexpr (WholeNumber<T>) {
        return {'n'};
    } else {
        constexpr bool mayBeMissing = requires(T value) { value.reset(); };
        return {mayBeMissing ? '?' : '*', {shapeOf<typename T::value_type>()}};
    }
}

// A type of saved records, as it is today.
struct SavedType {
    std::string_view name;
    Shape shape;
    std::string text = shape.text();
};
template <Record T> const SavedType& savedType() {
    static const SavedType type{typeName<T>(), shapeOf<T>()};
    return type;
}
std::string_view firstShape(std::string_view type);  // of what was saved before shapes were

struct Unread {
    std::set<std::string> fields;  // that can't be read, by their names
    bool isDamaged = false;        // that isn't only because they were another kind of thing
};

// A record's bytes, taken apart.
class SavedRecord {
public:
    SavedRecord(std::string_view bytes, const SavedType& now);
    // In today's shape, or none where the record is from before the field, or has another kind of thing there: that is told
    // to `changed`, also of what lies within the field. Throws where it is damaged.
    std::optional<std::string> field(std::string_view name, std::set<std::string>& changed) const;

private:
    std::map<std::string, std::string, std::less<>> fields_;
    const SavedType& now_;
    bool tellsItsShape_ = false;  // and so each field that it had
    Shape shape_;
};

template <Record T> std::string savedBytes(const T& record) {
    Writer out;
    auto add = [&out](std::string_view name, const std::string& bytes) {
        write(out, std::string(name));
        write(out, bytes);
    };
    eachField(record, [&](std::string_view name, const auto& field) { add(name, bytesOf(field)); });
    add("", savedType<T>().text);
    return std::move(out.bytes);
}

// What can't be read keeps the value that it has.
template <Record T> Unread readSaved(std::string_view bytes, T& record) {
    const SavedRecord saved(bytes, savedType<T>());
    Unread unread;
    eachField(record, [&](std::string_view name, auto& field) {
        try {
            std::optional<std::string> found = saved.field(name, unread.fields);
            if (!found) return;
            Reader in(*found);
            auto value = field;
            read(in, value);
            require(in.rest.empty(), "goes on behind its end");
            field = std::move(value);
        } catch (const Error&) {
            unread.fields.emplace(name);
            unread.isDamaged = true;
        }
    });
    return unread;
}

}
