/*
 * Answers questions about guild positions, skills, the beast's growth and names from constant
 * tables, the configuration and the player's current data. The position getters share one table
 * through kindOf() and fall back to a neutral value for an unknown position. The functions keep no
 * state and change none, so they can be called in any order.
 */
#include "modules/guild/GuildDefine.h"

#include "config/GuildRow.h"
#include "config/SkillRow.h"
#include "config/SkillUpRow.h"
#include "config/SystemParamRow.h"
#include "core/utils/Lang.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildInfo.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "protocol/PlayerProtocol.h"

struct PositionKind {
    int name;  // a text's id
    Color color;
    int max;
    const char* image = nullptr;
};
// The row of a position is its number minus 1, so the order must follow the GUILD_POSITION
// constants, and a new position needs its row here. Rows without an image leave it null.
static constexpr PositionKind positionKinds[] = {
    {18001, {255, 216, 0}, 1, "qk.img.guildmaster"},
    {18002, {181, 4, 255}, 2, "qk.img.guildmaster02"},
    {18003, {20, 122, 208}, 2},
    {18004, {47, 212, 20}, 4},
    {18005, {204, 192, 175}, 100},
};

static const PositionKind* kindOf(int position) {
    bool isOne = position >= GUILD_POSITION_MAST && position <= GUILD_POSITION_NORMAL;
    return isOne ? &positionKinds[position - 1] : nullptr;
}

std::string GuildDefine::getPositionName(int position) {
    const PositionKind* kind = kindOf(position);
    return kind ? lang(kind->name) : "";
}

Color GuildDefine::getPositionColor(int position) {
    const PositionKind* kind = kindOf(position);
    return kind ? kind->color : Color::WHITE;
}

const char* GuildDefine::getPositionImage(int position) {
    const PositionKind* kind = kindOf(position);
    return kind ? kind->image : nullptr;
}

int GuildDefine::getPositionMaxNum(int position) {
    // Ordinary members have no fixed limit here: the current number of members is returned, and
    // the max in their row isn't used.
    if (position == GUILD_POSITION_NORMAL) return guildInfo().getMemberNum();
    const PositionKind* kind = kindOf(position);
    return kind ? kind->max : 0;
}

std::vector<const SkillRow*> GuildUtil::getGuildSkillList() {
    std::vector<const SkillRow*> skills;
    for (const SkillRow& row : conf::skill().rows()) {
        if (row.genre == GENRE_GUILD) skills.push_back(&row);
    }
    // The pointers lead into the configuration's rows; sorting by id makes the order independent
    // of the table's.
    std::ranges::sort(skills, {}, &SkillRow::id);
    return skills;
}

int GuildUtil::learntLevel(const SkillRow& skill) {
    auto* found = findIn(master().skills().skillList, skill.id);
    return found ? found->skillLevel : 0;
}

const SkillLevelText* GuildUtil::getGuildSkillCfg(int skillId, int level) {
    const SkillDesRow* row = conf::skill_des().find(skillId);
    // The level is the index itself, counted from 0: with 11 texts, levels 0 to 10 have one and
    // level 11 gives null.
    return row && level >= 0 && level < std::ssize(row->index) ? &row->index[std::size_t(level)] : nullptr;
}

const GuildSkillUpRow* GuildUtil::getGuildSkillUpgrade(int skillId, int level) {
    return findIf(conf::guild_skill_up().rows(),
                  [&](const GuildSkillUpRow& row) { return row.id == skillId && row.level == level; });
}

std::vector<PlayerMenu> GuildUtil::getSelfPositionMenu() {
    using enum PlayerMenu;
    std::vector<PlayerMenu> deeds{CheckInfo, PrivateChat, AddFriend};
    std::int64_t own = master().attributes().guildPosition;
    // The menu offers removal down to the elders, but kick() tests the position again and is
    // stricter.
    if (own >= GUILD_POSITION_MAST && own <= GUILD_POSITION_ELDERS) {
        deeds.insert(deeds.end(), {GuildPosition, GuildKickOut});
    }
    if (own == GUILD_POSITION_MAST) deeds.push_back(Demise);
    deeds.push_back(PresentFlower);
    return deeds;
}

// The table has the beginning and the end as one number, HHMMHHMM.
bool GuildUtil::isRedPacketHour(std::int64_t timeOfDay) {
    constexpr int paramHours = 297;
    int hours = conf::systemParam(paramHours);
    // The seconds of the day become HHMM: 45000 gives 12 * 100 + 30 = 1230. With 12001300 in the
    // table, the limits are 1200 and 1300, so this is inside. The end is excluded, and both times
    // must lie on the same day.
    std::int64_t now = timeOfDay / 3600 * 100 + timeOfDay / 60 % 60;
    return now >= hours / 10000 && now < hours % 10000;
}

std::int64_t GuildUtil::pillsUntilGrown(int beast, int exp) {
    std::int64_t left = -exp;
    const GuildBossRow* row = conf::guild_boss_config().find(beast);
    // Adds up the needs of this beast and of those with the following ids, until a row is missing
    // or needs nothing. With exp 30 and needs of 100 and 200, 270 are left; the division rounds
    // up, so a partly needed pill counts whole.
    for (; row && row->exp > 0; row = conf::guild_boss_config().find(row->id + 1)) left += row->exp;
    return std::max<std::int64_t>(0, (left + EXP_OF_A_PILL - 1) / EXP_OF_A_PILL);
}

std::string GuildUtil::delNameS(const std::string& name) {
    auto isDigit = [](char letter) { return letter >= '0' && letter <= '9'; };
    std::size_t end = 1;
    while (end < name.size() && isDigit(name[end])) ++end;
    // "s12.Anna" stops at end = 3 and becomes "Anna". "sam" has no digits and "s12." nothing after
    // the dot, so both stay whole. The tests of the length must come before name[end] is read.
    bool hasPrefix =
        name.starts_with('s') && end > 1 && end + 1 < name.size() && (name[end] == '.' || name[end] == '_');
    return hasPrefix ? name.substr(end + 1) : name;
}
