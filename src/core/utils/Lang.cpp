/*
 * Looks up texts by number and fills in their places. A missing text is reported and shown as an
 * empty one.
 */
#include "core/utils/Lang.h"

#include "config/LanguageRow.h"
#include "core/utils/Tables.h"

#include <fmt/format.h>

std::string numberText(double number) { return fmt::format("{:.14g}", number == 0 ? 0.0 : number); }  // no "-0"

std::string langWith(int id, std::initializer_list<TextArg> args) {
    const LanguageRow* row = conf::language().find(id);
    if (!row) {
        tables().reportMissingText(id);
        return "";
    }
    return argSub(row->language, args);
}

std::string argSub(std::string_view text, std::initializer_list<TextArg> args) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        bool isPlace = i + 2 < text.size() && text[i] == '{' && text[i + 2] == '}';
        // A place has one digit, counted from 0. Other characters give a number too large for the
        // arguments, so the brace is copied as it is: "{0}/{2}" with the arguments a and b gives
        // "a/{2}".
        std::size_t number = isPlace ? std::size_t(text[i + 1] - '0') : 10;
        if (number < args.size()) {
            result += args.begin()[number].text;
            i += 2;
        } else {
            result += text[i];
        }
    }
    return result;
}
