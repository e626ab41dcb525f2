#include "core/utils/Common.h"

#include "core/utils/Math.h"
#include "platform/base/Errors.h"
#include "platform/base/Utf8.h"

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

std::string stringInsert(std::string_view text, std::string_view separator) {
    std::string result;
    for (const std::string& character : utf8::split(text)) {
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

static std::size_t extensionPoint(std::string_view path) {  // past the end when there is none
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
    std::size_t fits = 0;  // whole characters, but one at least
    for (std::size_t next = 0; next <= bytes; next += utf8::first(text.substr(next)).bytes) fits = next;
    return text.substr(0, std::max<std::size_t>(fits, utf8::first(text).bytes));
}

double getTimeOffset(double a, double b) { return std::ceil((a - b) * 10000); }

DigitMix::DigitMix() {
    std::vector<int> order = Math::RandFetch(9, 9);
    for (std::size_t digit = 1; digit < 10; ++digit) {
        mix_[digit] = order[digit - 1];
        back_[std::size_t(mix_[digit])] = int(digit);
    }
}

std::int64_t DigitMix::mixVal(double number) const { return exchanged(std::int64_t(std::ceil(number)), mix_); }

std::int64_t DigitMix::exchanged(std::int64_t number, const Digits& digits) {
    std::string text = std::to_string(number);
    for (char& c : text)
        if (c != '-') c = char('0' + digits[std::size_t(c - '0')]);
    return std::stoll(text);
}

}
