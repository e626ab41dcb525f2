/*
 * Joins two randomly drawn parts, the first from a list for both sexes, the second from the list
 * of the given sex.
 */
#include "core/game/RandomName.h"

#include "config/NameRow.h"
#include "core/utils/Random.h"

static const std::string& drawnName(const char* part) {
    const auto& names = conf::RandomName().at(part).names;
    require(!names.empty(), std::string("no names in ") + part);
    return names[std::size_t(dice().between(0, int(names.size()) - 1))];
}

std::string getRandomName(int sex) {
    // Drawn in its own statement, because the operands of + have no fixed order and the dice would
    // be used in either.
    std::string first = drawnName("name1");
    return first + drawnName(sex == SEX_MAN ? "manName2" : "womanName2");
}
