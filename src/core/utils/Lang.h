#pragma once
// The texts that the player reads, by number:
//     lang(50617)                  as it stands
//     lang(70549, name, 3)         with {0} to {9} replaced by what follows
// A number without a text gives "" and is reported once.

#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>

// What can stand in a text. Numbers are written as short as 14 digits allow: 25, 12.5
class TextArg {
public:
    TextArg(const std::string& text) : text(text) {}
    TextArg(std::string_view text) : text(text) {}
    TextArg(const char* text) : text(text) {}
    TextArg(std::integral auto number) : text(std::to_string(number)), isNumber(true) {}
    TextArg(std::floating_point auto number);

    const std::string text;
    const bool isNumber = false;
};

std::string numberText(double number);
TextArg::TextArg(std::floating_point auto number) : text(numberText(number)), isNumber(true) {}

std::string langWith(int id, std::initializer_list<TextArg> args);
std::string argSub(std::string_view text, std::initializer_list<TextArg> args);

template <class... Args> std::string lang(int id, const Args&... args) {
    static_assert(sizeof...(args) <= 10, "texts have places for ten values");
    return langWith(id, {TextArg(args)...});
}

// The same for a text from elsewhere. What is put in is not looked at again, and a place without a value stays.
template <class... Args> std::string strArgSub(std::string_view text, const Args&... args) {
    return argSub(text, {TextArg(args)...});
}
