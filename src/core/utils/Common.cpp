/*
 * Small text helpers for splitting, for player names and for short amounts.
 */
#include "core/utils/Common.h"

#include "core/utils/Lang.h"
#include "platform/base/Errors.h"
#include "platform/base/Utf8.h"

namespace Common {

std::vector<std::string> split(std::string_view text, std::string_view separator, int maximum) {
    require(!separator.empty(), "split without a separator");
    std::vector<std::string> pieces;
    for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + separator.size())) {
        pieces.emplace_back(text.substr(0, end));
        // A maximum of 0 never matches, because there is at least one piece by now; it means no
        // limit.
        if (int(pieces.size()) == maximum) return pieces;
    }
    pieces.emplace_back(text);
    return pieces;
}

std::string stripServerName(std::string_view playerName) {
    // Only the first point counts: "S1.a.b" gives "a.b".
    std::size_t point = playerName.find('.');
    return std::string(point == playerName.npos ? playerName : playerName.substr(point + 1));
}

std::string numToStr(std::int64_t amount) {
    constexpr int textTenThousand = 10443;
    // The division drops the rest, so 129999 shows 12 units. Negative amounts are written in full.
    return amount < 10000 ? std::to_string(amount) : std::to_string(amount / 10000) + lang(textTenThousand);
}

}
