/*
 * Handles skills on the server: it learns and upgrades them on request, adds up the attributes
 * they give, and prepares those of characters that start at a higher level. The Feature at the end
 * connects these functions to the game. Skill levels are read and raised through skillLevel and
 * raiseSkill, and the attributes are derived from them anew each time.
 */
#include "config/HeroSkillRow.h"
#include "config/SkillRow.h"
#include "config/SkillUpRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/heroSkill/HeroSkillDefine.h"
#include "modules/heroSkill/HeroSkillServer.h"
#include "modules/item/NeededServer.h"
#include "modules/master/SkillServer.h"
#include "modules/mount/MountServer.h"
#include "protocol/SkillProtocol.h"
#include "server/Bots.h"
#include "server/Deeds.h"
#include "server/Fight.h"

namespace server {

static bool isPassive(int skillId) { return conf::skill().at(skillId).pos >= HeroSkillDefine::FIRST_UNACTIVE_POS; }

// Learning and upgrading are the same request: an unlearnt skill has level 0, so its next row is
// that of level 1. The material is taken last, so a request refused for the player's level costs
// nothing.
static void onCSPlayerSkillUp(Player& player, const CS_PLAYER_SKILL_UP& request) {
    constexpr int textFailed = 100271;
    const SkillUpRow* next = conf::skillUp(request.skillId, skillLevel(player, request.skillId) + 1);
    if (!next) return player.sayError(textFailed);
    if (player.data.level < next->need_level) return player.sayError(texts::levelNotEnough);
    if (!takeItem(player, next->item_id, next->item_num)) return player.sayError(texts::noMaterial);
    raiseSkill(player, next->id);
    // Has to follow raiseSkill, since the sum is made from the new level.
    refreshAttributes(player);
    did(player, {Did::skill, next->id, next->level});
}

// The first level of an active skill is free and gives no attributes.
Attributes attributesOfSkills(Player& player) {
    Attributes sum;
    for (const SkillData& skill : skillsOf(player)) {
        const SkillAttribRow* gift = conf::skill_gift().find(skill.skillId);
        if (!gift) continue;
        // With a gift of 10, an active skill at level 4 adds 10 * 3 = 30, and a passive one at
        // level 4 adds 10 * 4 = 40.
        int paidFor = isPassive(skill.skillId) ? skill.skillLevel : skill.skillLevel - 1;
        for (auto [key, value] : toAttributes(gift->attrib)) sum[key] += value * paidFor;
    }
    return sum;
}

// A character that starts at level 20 or higher has active skills at a tenth of its level, and passive ones at a
// twentieth; at most 9.
static void prepareSkills(Player& player, int level) {
    if (level < 20) return;
    for (const SkillAttribRow& gift : conf::skill_gift().rows()) {
        // Passive skills are learnt here from nothing, but active ones are only raised if the
        // character already has them.
        bool isHis = isPassive(gift.id) || skillLevel(player, gift.id) > 0;
        // At level 50 active skills get 5 and passive ones 50 / 20 = 2. From level 90 on, active
        // skills stay at 9. A skill that is already higher isn't lowered.
        int wanted = std::min(isPassive(gift.id) ? level / 20 : level / 10, 9);
        while (isHis && skillLevel(player, gift.id) < wanted) raiseSkill(player, gift.id);
    }
}

static Item::NeededCount neededBooks(Player& player, int itemTId) {
    return conf::neededBooks(itemTId, player.data.sex, [&](int skillId) { return skillLevel(player, skillId); });
}

static const Feature heroSkill("heroSkill", [](Game& game) {
    game.on(onCSPlayerSkillUp);
    game.onAttributes([](Player& player, Attributes& sum) { addTo(sum, attributesOfSkills(player)); });
    game.onStartAtLevel(prepareSkills);
    onBotLevel(game, prepareSkills);
    onNeed(game, neededBooks);
});

}
