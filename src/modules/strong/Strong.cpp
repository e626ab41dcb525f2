/*
 * Compares the player's power in each way to grow with a table for the player's level, and
 * registers the window that shows the result. An id selects the same way in getFight(),
 * getRecommendFight() and badgesOf(); getGradeString() turns the two powers into a letter. Ids
 * without a case of their own are looked up among the mount kinds.
 */
#include "modules/strong/Strong.h"

#include "config/StrongRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "modules/battleScene/Hud.h"
#include "modules/guild/Guild.h"
#include "modules/heroSkill/HeroSkill.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/MountLogic.h"
#include "modules/strong/StrongLogic.h"
#include "modules/strong/ui/StrongUI.h"

#include <cmath>

// Null if the table has no row for the level; the callers turn that into 0.
static const StrongFightRow* recommendation() { return conf::stronger_fight().find(master().attributes().level); }

std::int64_t Strong::getRecommendFight() { return recommendation() ? recommendation()->fight : 0; }

std::int64_t Strong::getRecommendFight(int id) {
    using Row = StrongFightRow;
    // Maps an id to a column, so one lookup serves every way to grow that is listed.
    static const std::map<int, std::int64_t Row::*> fields = {
        {MOUNT_FABAO, &Row::fight_fq}, {MOUNT_HORSE, &Row::fight_zq},   {EQUIP_STRENGTH, &Row::equip_attrib},
        {MOUNT_WING, &Row::fight_xy},  {MOUNT_SHENBIN, &Row::fight_sb}, {MOUNT_PETWEAPON, &Row::fight_lw},
        {MOUNT_PET, &Row::fight_lc},   {EQUIP_INLAY, &Row::equip},      {GUILD, &Row::guild_skill_up},
        {ROLE, &Row::skill_attr},      {PET_HORSE, &Row::fight_lq}};
    return recommendation() && fields.contains(id) ? recommendation()->*fields.at(id) : 0;
}

std::string Strong::getGradeString(std::int64_t value, std::int64_t recommended) {
    // Also avoids a division by zero when the level or the id has no recommendation.
    if (recommended <= 0) return "C";
    // Rounded before the comparison: 596 of 1000 is 59.6, becomes 60 and earns "B", while 594
    // becomes 59 and stays "C".
    double percent = std::round(100.0 * double(value) / double(recommended));
    if (percent < 60) return "C";
    if (percent < 80) return "B";
    return percent <= 110 ? "A" : "S";
}

std::int64_t Strong::getFight(int id) {
    if (id == ROLE) return HeroSkill::getUnActiveSkillFight();
    if (id == GUILD) return GuildInterface::getGuildAllSkillFight();
    const MountKind* line = findIn(MountDefine::TAB_LIST, id, &MountKind::function);
    return line ? MountLogic::getCurPower(line->sType) : 0;
}

Badges::Names Strong::badgesOf(int id) {
    const std::map<StrongerCheck, std::string>& badges = hud().stronger;  // the badges that the features have added
    // at() throws if a feature hasn't added its badge yet, so this must not run before those
    // features have registered.
    if (id == EQUIP_STRENGTH) return {badges.at(StrongerCheck::equipStrength), badges.at(StrongerCheck::equipStone)};
    if (id == ROLE) return {badges.at(StrongerCheck::heroSkill)};
    if (id == GUILD) return {"guildAnySkill"};
    const MountKind* line = findIn(MountDefine::TAB_LIST, id, &MountKind::function);
    return line ? Badges::Names{line->funStr} : Badges::Names{};
}

void Strong::openStrongUI(int tab) { uiManager().openUI(Screen::StrongUI, tab); }

static const Feature strong("strong", [](Client& client) {
    // The screen must be registered before openStrongUI() can open it, by itself or through the
    // gain ways.
    client.uiManager.add<StrongUI>(Screen::StrongUI, {.layout = "strong/strongSkin", .isFullScreen = true}, 0);
    gainWays().add(STRONGER, Strong::openStrongUI);
});
