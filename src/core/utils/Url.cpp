/*
 * Turns texts into query strings and back. urlEncode and urlDecode work on single names and
 * values; makeData and makeURL join encoded pairs. parseURL splits the query first and decodes the
 * pieces afterwards, so an encoded & or = doesn't divide a value.
 */
#include "core/utils/Url.h"

#include "core/utils/Common.h"

namespace Url {

static const char hexDigits[] = "0123456789ABCDEF";

static int hexValue(char digit) {
    // The lower-case digits stand at 16 to 21: 'a' is found at 16 and gives 10.
    std::size_t value = std::string_view("0123456789ABCDEFabcdef").find(digit);
    return value == std::string_view::npos ? -1 : int(value < 16 ? value : value - 6);
}

std::string urlEncode(std::string_view text) {
    std::string result;
    for (char c : text) {
        bool plain = (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-' ||
                     c == '_' || c == '.' || c == '~';
        if (plain) result += c;
        else if (c == ' ') result += '+';
        else if (c == '\n') result += "%0D%0A";
        else (result += '%') += {hexDigits[std::uint8_t(c) >> 4], hexDigits[c & 15]};
    }
    return result;
}

std::string urlDecode(std::string_view text) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        char c = text[i];
        if (c == '+') {
            c = ' ';
        } else if (c == '%' && i + 2 < text.size() && hexValue(text[i + 1]) >= 0 && hexValue(text[i + 2]) >= 0) {
            // %41 gives 4 * 16 + 1 = 65, an A. A % without two hex digits after it stays.
            c = char(hexValue(text[i + 1]) * 16 + hexValue(text[i + 2]));
            i += 2;
        }
        // urlEncode writes a new line as \r\n, which becomes a single \n again here.
        if (c == '\n' && result.ends_with('\r')) result.pop_back();
        result += c;
    }
    return result;
}

std::string makeData(const Params& params) {
    std::string data;
    for (const auto& [name, value] : params) {
        if (!data.empty()) data += '&';
        data += urlEncode(name) + '=' + urlEncode(value);
    }
    return data;
}

std::string makeURL(std::string_view base, const Params& params) { return std::string(base) + '?' + makeData(params); }

std::map<std::string, std::string> parseURL(std::string_view url) {
    std::map<std::string, std::string> values;
    for (const std::string& piece : Common::split(url.substr(url.find('?') + 1), "&")) {
        std::size_t equals = piece.find('=');
        // A piece without = is left out; of a repeated name, the last value stays.
        if (equals != piece.npos) values[urlDecode(piece.substr(0, equals))] = urlDecode(piece.substr(equals + 1));
    }
    return values;
}

}
