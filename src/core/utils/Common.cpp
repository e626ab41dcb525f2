#include "core/utils/Common.h"

#include "platform/base/Errors.h"

namespace Common {

std::vector<std::string> split(std::string_view text, std::string_view separator, int maximum) {
    require(!separator.empty(), "split without a separator");
    std::vector<std::string> pieces;
    for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + separator.size())) {
        pieces.emplace_back(text.substr(0, end));
        if (int(pieces.size()) == maximum) return pieces;
    }
    pieces.emplace_back(text);
    return pieces;
}

static std::size_t characterLength(char first) {
    auto byte = std::uint8_t(first);
    return byte < 0xc0 ? 1 : byte < 0xe0 ? 2 : byte < 0xf0 ? 3 : byte < 0xf8 ? 4 : byte < 0xfc ? 5 : 6;
}

std::vector<std::string> characters(std::string_view text) {
    std::vector<std::string> list;
    while (!text.empty()) {
        std::size_t length = std::min(characterLength(text[0]), text.size());
        list.emplace_back(text.substr(0, length));
        text.remove_prefix(length);
    }
    return list;
}

std::string stringInsert(std::string_view text, std::string_view separator) {
    std::string result;
    for (const std::string& character : characters(text)) {
        if (!result.empty()) result += separator;
        result += character;
    }
    return result;
}

std::string stripServerName(std::string_view playerName) {
    std::size_t point = playerName.find('.');
    return std::string(point == playerName.npos ? playerName : playerName.substr(point + 1));
}

std::string getDir(std::string_view path) {
    std::size_t slash = path.find_last_of("/\\");
    return std::string(path.substr(0, slash == path.npos ? 0 : slash));
}

static std::size_t extensionPoint(std::string_view path) {      // past the end when there is none
    std::size_t point = path.find_last_not_of("0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ");
    return point != path.npos && point > 0 && path[point] == '.' && point + 1 < path.size() ? point : path.size();
}
std::string getExt(std::string_view path) {
    return std::string(path.substr(std::min(extensionPoint(path) + 1, path.size())));
}
std::string stripextension(std::string_view path) { return std::string(path.substr(0, extensionPoint(path))); }

std::string changeCoinString(std::int64_t amount) {
    std::string digits = std::to_string(amount);
    std::size_t first = amount < 0;
    for (std::size_t place = digits.size(); place > first + 3;) digits.insert(place -= 3, 1, ',');
    return digits;
}

std::string numToStr(std::int64_t amount) {
    return amount < 10000 ? std::to_string(amount) : std::to_string(amount / 10000) + lang(10443);
}

std::string replaceTags(std::string_view text, std::initializer_list<TextArg> args) {
    std::string result(text);
    for (const TextArg& arg : args) {
        std::size_t place = result.find(arg.isNumber ? "%d" : "%s");
        if (place != result.npos) result.replace(place, 2, arg.text);
    }
    return result;
}

std::string_view getNextStr(std::string_view text, std::size_t bytes) {
    if (text.size() <= bytes) return text;
    std::size_t end = text.substr(0, bytes).find_last_of(" \t\n.!,");
    if (end != text.npos) return text.substr(0, end + 1);
    for (end = bytes; end > 0 && (text[end] & 0xc0) == 0x80;) --end;        // not inside a character
    return text.substr(0, end > 0 ? end : std::min(characterLength(text[0]), text.size()));
}

}
