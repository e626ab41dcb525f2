/*
 * Turns the numbered attributes of a growth line into names, values and rows for display. A type
 * is a base attribute, the speed or, failing both, special; this split decides whether a value is
 * printed as it is or as a percentage. baseLines() combines the lookups and names into rows, and
 * nothing is kept between calls.
 */
#include "modules/mount/MountAttributes.h"

#include "core/utils/Lang.h"
#include "modules/mount/MountDefine.h"
#include "modules/public/PublicDefine.h"

#include <fmt/format.h>

static constexpr int moveSpeedType = 14;

namespace MountAttributes {

// Both ends belong to the range. baseTexts is indexed by the distance from its start, so types 21
// to 27 need exactly its seven entries.
static bool isBase(int type) { return type >= MountDefine::PRO_TYPE_START && type <= MountDefine::PRO_TYPE_END; }
bool isSpecial(int type) { return !isBase(type) && type != moveSpeedType; }

std::string getPropertyStrByType(int type) {
    constexpr int textMoveSpeed = 13305;
    constexpr int baseTexts[] = {301, 302, 304, 305, 303, 306, 307};
    if (isBase(type)) return lang(baseTexts[type - MountDefine::PRO_TYPE_START]);
    switch (type) {
    case moveSpeedType: return lang(textMoveSpeed);  // 移动速度
    case 28: return "qk.type.shanghaijiacheng";
    case 29: return "qk.type.shanghaijianmian";
    case 36: return "qk.type.baojishanghai";
    case ATTR_MONSTER_EXP: return "qk.type.daguaijingyan";
    case ATTR_RECOVER_HP: return "qk.type.shengminghuifu";
    default: return "";
    }
}

std::string valueText(int type, std::int64_t value) {
    if (!isSpecial(type) || type == ATTR_RECOVER_HP) return std::to_string(value);
    // The value is in hundredths of a percent: 1250 gives 12.5%.
    return fmt::format("{:.1f}%", double(value) / 100);
}

const LineAttribute* find(const LineAttributes& list, int type) { return findIn(list, type, &LineAttribute::type); }

const LineAttribute* lastSpecial(const LineAttributes& list) {
    return findIf(std::views::reverse(list), [](const LineAttribute& one) { return isSpecial(one.type); });
}

std::vector<AttributeLine> baseLines(const LineAttributes& current, const LineAttributes* target,
                                     std::int64_t tempAttack) {
    constexpr int textTemporary = 89350;
    LineAttributes listed = current;
    // Only the first nine attributes are considered, so a base attribute further back gets no row.
    if (std::ssize(listed) > MountDefine::MAX_PROPERTY_SHOWNUM) listed.resize(MountDefine::MAX_PROPERTY_SHOWNUM);
    std::vector<AttributeLine> lines;
    for (int type : MountDefine::PRO_LIST_TYPS) {
        const LineAttribute* now = find(listed, type);
        if (!now) continue;
        // With an attack of 500, of which 50 is temporary, the row shows 450. A target of 600 then
        // adds +150; without a target it adds +50 and the text.
        std::int64_t temporary = type == ATK ? tempAttack : 0, own = now->value - temporary;
        AttributeLine& line = lines.emplace_back(AttributeLine{getPropertyStrByType(type), std::to_string(own), ""});
        const LineAttribute* then = target ? find(*target, type) : nullptr;
        if (then) line.add = fmt::format("+{}", then->value - own);
        else if (!target && temporary > 0) line.add = fmt::format("+{}{}", temporary, lang(textTemporary));
    }
    return lines;
}

}
