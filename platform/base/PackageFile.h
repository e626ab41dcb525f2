#pragma once
// Files with one record, preceded by a hash of its type and fields, such as the content package's and saved
// conversations. A file is refused if its struct has changed. Types below the fourth level count by their name only: if
// the fields of such a type change, rename it. clang's and g++'s hashes differ.

#include "platform/base/Codec.h"
#include "platform/base/Types.h"

constexpr std::uint64_t hashed(std::uint64_t hash, std::string_view text) {
    for (char letter : text) hash = (hash ^ std::uint8_t(letter)) * 1099511628211u;
    return hash;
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

// A hash of the fields' names, order and types. Below four levels of records and lists, only a type's name
// counts, because a type may contain itself. Don't change it: saved files contain it.
template <class T, int depth = 0> constexpr std::uint64_t typeHash() {
    std::uint64_t hash = hashed(14695981039346656037u, typeName<T>());
    if constexpr (depth > 3) {
        return hash;
    } else if constexpr (Record<T>) {
        using Fields = decltype(std::declval<T&>().fields([]<class... F>(F&...) { return FieldList<F...>{}; }));
        hash = hashed(hash, T::fieldNames);
        return [&]<class... F>(FieldList<F...>) {
            return ((hash = hash * 31 + typeHash<F, depth + 1>()), ..., hash);
        }(Fields{});
    } else if constexpr (!std::is_void_v<typename ElementOf<T>::type>) {
        return hash * 31 + typeHash<typename ElementOf<T>::type, depth + 1>();
    } else {
        return hash;
    }
}

constexpr std::string_view packageMark = "VKF1";

template <Record T> std::string packed(const T& record) {
    Writer out;
    out.bytes = packageMark;
    out.number(typeHash<T>());
    write(out, record);
    return std::move(out.bytes);
}

template <Record T> T unpacked(std::string_view bytes, const std::string& path) {
    try {
        Reader in(bytes);
        require(in.take(packageMark.size()) == packageMark, "no package file");
        require(in.number() == typeHash<T>(), "of another version");
        T record{};
        read(in, record);
        require(in.rest.empty(), "longer than its fields");
        return record;
    } catch (const Error& error) {
        fail(path + ": damaged: " + error.what());
    }
}
