#pragma once
// The format of saved records: each field's name and bytes, and last, without a name, the shape of the whole record.
// With that shape, any record, also one inside another, may gain fields, lose them or change their order.

#include "platform/base/Codec.h"
#include "platform/base/Types.h"

#include <set>

namespace server {

template <class T> std::string bytesOf(const T& value) {
    Writer out;
    write(out, value);
    return std::move(out.bytes);
}

// The type of a value in saved bytes. As text: "n" is a whole number, "f" and "d" are fractions, "s" is a text, "?n" an
// optional number, "*n" a list of numbers, "(id:n,title:s,)" a record.
struct Shape {
    char kind = 'n';
    std::vector<Shape> parts = {};  // a record's fields; otherwise the type of its items
    std::string name = {};          // the field's name; empty: it is no field
    std::string initial = {};       // the field's bytes in a new record

    std::string text() const;
    const Shape* find(std::string_view field) const;
    // true: the same type. Any two records fit each other, but an entry of a map needs the same type of key.
    bool fits(const Shape& now) const;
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
    } else if constexpr (requires { typename T::mapped_type; }) {  // saved as a list of pairs
        Shape key = fieldShape("key", typename T::key_type()), value = fieldShape("value", typename T::mapped_type());
        return {'*', {{'(', {key, value}}}};
    } else if constexpr (requires { std::tuple_size<T>::value; }) {  // its positions serve as field names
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

// A type of saved records in its current version.
struct SavedType {
    std::string_view name;
    Shape shape;
    std::string text = shape.text();
};
template <Record T> const SavedType& savedType() {
    static const SavedType type{typeName<T>(), shapeOf<T>()};
    return type;
}
// For records of early versions, which were saved without their shape.
std::string_view firstShape(std::string_view type);

struct Unread {
    std::set<std::string> fields;  // names of the fields that can't be read
    bool isDamaged = false;        // false: the fields only have an older type
};

// The bytes of a saved record, split into its fields.
class SavedRecord {
public:
    SavedRecord(std::string_view bytes, const SavedType& now);
    // The field's bytes in the current shape. None if the record is older than the field, or the field had another
    // type. `changed` gets the names of fields with another type, inner ones too. Throws if the bytes are damaged.
    std::optional<std::string> field(std::string_view name, std::set<std::string>& changed) const;

private:
    std::map<std::string, std::string, std::less<>> fields_;
    const SavedType& now_;
    bool hasShape_ = false;  // the shape was saved, too: if a field that it lists is missing, the record is damaged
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

// Fields that can't be read keep their current value.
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
