/*
 * Joins a random name from two drawn parts, the second from the list for the sex.
 */
#include "modules/public/PublicLogic.h"

#include "config/NameRow.h"
#include "core/utils/Random.h"
#include "modules/public/SensitiveFilter.h"

static const std::string& drawn(const char* part) {
    const auto& names = conf::RandomName().at(part).names;
    // Without a name the upper bound below would be -1.
    require(!names.empty(), std::string("no names in ") + part);
    return names[std::size_t(dice().between(0, int(names.size()) - 1))];
}

std::string PublicLogic::getRandomName(int sex) {
    // Drawn in a statement of its own, because C++ doesn't fix which operand of + is evaluated
    // first.
    std::string first = drawn("name1");
    return first + drawn(sex == SEX_MAN ? "manName2" : "womanName2");
}
