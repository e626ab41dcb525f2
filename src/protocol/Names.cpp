#include "protocol/Names.h"

#include "platform/base/Utf8.h"

#include <algorithm>
#include <span>
#include <vector>

// Control, direction, joining and combining marks, fillers, other spaces, variation selectors, tags and U+FFFD.
static bool isInvisibleCharacter(char32_t code) {
    constexpr std::pair<char32_t, char32_t> ranges[] = {
        {0, 0x1f},        {0x7f, 0xa0},       {0xad, 0xad},      {0x300, 0x36f},   {0x61c, 0x61c},   {0x115f, 0x1160},
        {0x1680, 0x1680}, {0x17b4, 0x17b5},   {0x180b, 0x180f},  {0x2000, 0x200f}, {0x2028, 0x202f}, {0x205f, 0x206f},
        {0x2800, 0x2800}, {0x3000, 0x3000},   {0x3164, 0x3164},  {0xfe00, 0xfe0f}, {0xfeff, 0xfeff}, {0xffa0, 0xffa0},
        {0xfff0, 0xffff}, {0x1d173, 0x1d17a}, {0xe0000, 0xe0fff}};
    return std::ranges::any_of(ranges, [code](auto range) { return code >= range.first && code <= range.second; });
}

// In announcements, a full stop ends a server's name, and "#&" separates the fields.
static bool looksLikeMarkup(std::string_view name) {
    return name.find('.') != name.npos || name.find("#&") != name.npos;
}

static bool isLatin(char32_t code) { return code >= 'a' && code <= 'z'; }

namespace {
struct Letter {
    char32_t code;
    bool isJoined;  // directly behind the previous letter
};
}

// The name as a quick reader sees it: lower case, normal width, only letters.
static std::vector<Letter> normalised(std::string_view name) {
    constexpr char32_t firstWide = 0xff01, lastWide = 0xff5e, middleDot = 0xb7;
    std::vector<Letter> letters;
    bool isJoined = false;
    while (!name.empty()) {
        char32_t code = utf8::take(name);
        if (code >= firstWide && code <= lastWide) code -= firstWide - '!';
        if (code >= 'A' && code <= 'Z') code += 'a' - 'A';
        bool isMark = code < 0x80 ? !isLatin(code) : code == middleDot || (code >= 0x2000 && code <= 0x303f);
        if (!isMark) letters.push_back({code, isJoined});
        isJoined = !isMark;
    }
    return letters;
}

// A player with such a word in his name could be mistaken for staff. "GM" counts only as a word, not in "Sigma".
static bool looksOfficial(std::string_view name) {
    constexpr std::u32string_view words[] = {U"系统", U"官方", U"gm"};
    const std::vector<Letter> letters = normalised(name);
    auto isInsideLatinWord = [&](std::size_t place) {
        return place > 0 && place < letters.size() && letters[place].isJoined && isLatin(letters[place].code) &&
               isLatin(letters[place - 1].code);
    };
    return std::ranges::any_of(words, [&](std::u32string_view word) {
        for (std::size_t at = 0; at + word.size() <= letters.size(); ++at) {
            bool isHere = std::ranges::equal(word, std::span(letters).subspan(at, word.size()), {}, {}, &Letter::code);
            if (isHere && !isInsideLatinWord(at) && !isInsideLatinWord(at + word.size())) return true;
        }
        return false;
    });
}

bool isValidName(std::string_view name) {
    if (name.empty() || name.front() == ' ' || name.back() == ' ') return false;
    if (looksLikeMarkup(name) || looksOfficial(name)) return false;
    while (!name.empty()) {
        char32_t code = utf8::take(name);
        if (isInvisibleCharacter(code) || code == '<' || code == '>') return false;
    }
    return true;
}

bool isBlank(std::string_view text) {
    while (!text.empty()) {
        if (char32_t code = utf8::take(text); code != ' ' && !isInvisibleCharacter(code)) return false;
    }
    return true;
}
