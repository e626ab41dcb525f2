// Learning and raising skills for what the table skill_up asks.

#include "config/SkillUpRow.h"
#include "modules/bag/BagServer.h"
#include "modules/master/SkillServer.h"
#include "protocol/SkillProtocol.h"
#include "server/Deeds.h"
#include "server/Fight.h"

namespace server {

static void onCSPlayerSkillUp(Player& player, const CS_PLAYER_SKILL_UP& wish) {
    constexpr int textFailed = 100271, textLevelTooLow = 12503, textNoMaterial = 10260;
    const SkillUpRow* next = conf::skillUp(wish.skillId, skillLevel(player, wish.skillId) + 1);
    if (!next) return player.sayError(textFailed);
    if (player.data.level < next->need_level) return player.sayError(textLevelTooLow);
    if (!takeItem(player, next->item_id, next->item_num)) return player.sayError(textNoMaterial);
    raiseSkill(player, next->id);
    refresh(player);
    did(player, {Did::skill, next->id, next->level});
}

static const Feature heroSkill("heroSkill", [](Game& game) { game.on(onCSPlayerSkillUp); });

}
