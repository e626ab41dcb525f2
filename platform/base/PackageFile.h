#pragma once
// Files of the content package: a record, preceded by a hash of its type and fields. The content builder writes them
// and the client reads them with the same struct; a file of another version is refused.

#include "platform/base/Codec.h"
#include "platform/base/Types.h"

constexpr std::uint64_t mixed(std::uint64_t shape, std::string_view text) {
    for (char letter : text) shape = (shape ^ std::uint8_t(letter)) * 1099511628211u;
    return shape;
}

template <class T> struct ElementOf {
    using type = void;
};
template <class T> struct ElementOf<std::vector<T>> {
    using type = T;
};
template <class T> struct ElementOf<std::optional<T>> {
    using type = T;
};
template <class... F> struct FieldList {};

// A hash of the fields' names, order and types, four levels deep, since a type may contain itself.
template <class T, int depth = 0> constexpr std::uint64_t shapeOf() {
    std::uint64_t shape = mixed(14695981039346656037u, typeName<T>());
    if constexpr (depth > 3) {
        return shape;
    } else if constexpr (Record<T>) {
        using Fields = decltype(std::declval<T&>().fields([]<class... F>(F&...) { return FieldList<F...>{}; }));
        shape = mixed(shape, T::fieldNames);
        return [&]<class... F>(FieldList<F...>) {
            return ((shape = shape * 31 + shapeOf<F, depth + 1>()), ..., shape);
        }(Fields{});
    } else if constexpr (!std::is_void_v<typename ElementOf<T>::type>) {
        return shape * 31 + shapeOf<typename ElementOf<T>::type, depth + 1>();
    } else {
        return shape;
    }
}

constexpr std::string_view packageMark = "VKF1";

template <Record T> std::string packed(const T& record) {
    Writer out;
    out.bytes = packageMark;
    out.number(shapeOf<T>());
    write(out, record);
    return std::move(out.bytes);
}

template <Record T> T unpacked(std::string_view bytes, const std::string& path) {
    try {
        Reader in(bytes);
        require(in.take(packageMark.size()) == packageMark, "no package file");
        require(in.number() == shapeOf<T>(), "of another version");
        T record{};
        read(in, record);
        require(in.rest.empty(), "longer than its fields");
        return record;
    } catch (const Error& error) {
        fail(path + ": damaged: " + error.what());
    }
}
