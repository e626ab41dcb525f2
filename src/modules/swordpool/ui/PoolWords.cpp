/*
 * Turns the pool's attributes and sword numbers into texts and picture names for its windows.
 * Special attributes are those in a fixed range of types, and they differ from the others in both
 * name and number format.
 */
#include "modules/swordpool/ui/PoolWords.h"

#include "config/SwordPoolRow.h"
#include "core/utils/Lang.h"
#include "modules/public/PublicDefine.h"

#include <fmt/format.h>

bool isSpecialPoolAttribute(int type) { return type >= firstPoolAttribute && type <= lastPoolAttribute; }

std::string poolAttributeName(int type) {
    constexpr int textFirstSpecial = 70508;
    // The names' text ids run parallel to the types: the first special type has 70508, the second
    // 70509.
    if (isSpecialPoolAttribute(type)) return lang(textFirstSpecial + type - firstPoolAttribute);
    std::optional<AttCnf> known = attCnf(type);
    return known && known->langId ? lang(known->langId) : "";
}

std::string poolAttributeValue(const EquipAttrib& attribute) {
    if (!isSpecialPoolAttribute(attribute.type)) return fmt::format("+{}", attribute.value);
    // A stored 250 stands for 2.5%.
    return "+" + numberText(double(attribute.value) / 100) + "%";
}

EquipAttribs attributesOfLevel(const PoolLevelRow& row) {
    EquipAttribs all = row.add_property;
    all.insert(all.end(), row.activation_property.begin(), row.activation_property.end());
    return all;
}

std::string swordNamePicture(int number) { return fmt::format("spshowname_{}", number); }
