#pragma once
// A token, a key, a password. Wherever it is printed it shows as stars; reveal() is for the one place that needs it.

#include <fmt/core.h>

#include <iosfwd>
#include <utility>

template <class T> class Secret {
public:
    Secret() = default;
    Secret(T value) : value_(std::move(value)) {}

    const T& reveal() const { return value_; }
    explicit operator bool() const { return value_ != T(); }
    bool operator==(const Secret&) const = default;

private:
    template <class U> friend void read(class Reader& from, Secret<U>& secret);
    T value_{};
};

template <class T, class Traits>
std::basic_ostream<char, Traits>& operator<<(std::basic_ostream<char, Traits>& out, const Secret<T>&) {
    return out << "***";
}

template <class T> struct fmt::formatter<Secret<T>> {
    constexpr auto parse(fmt::format_parse_context& context) { return context.begin(); }
    template <class Context> auto format(const Secret<T>&, Context& context) const {
        auto out = context.out();
        for (int star = 0; star < 3; ++star) *out++ = '*';
        return out;
    }
};

// In packets a secret is written like its content.
class Writer;
template <class T> void write(Writer& to, const Secret<T>& secret) { write(to, secret.reveal()); }
template <class T> void read(Reader& from, Secret<T>& secret) { read(from, secret.value_); }
