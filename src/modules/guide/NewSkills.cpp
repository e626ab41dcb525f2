// The player tries out a new skill himself: in his next fight an arrow points at it, and auto-fight doesn't use it. If
// he ignores it, the offer ends after some seconds.

#include "config/SkillRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/scene/MainScene.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/SkillBook.h"
#include "modules/onHook/OnHook.h"

static constexpr int textTryIt = 50131012;
static constexpr float secondsToTryIt = 8;

struct NewSkillOffer {
    bool isPresented = false;  // the player knows the skill, and its button is no longer locked
};

static void endOffer(int skillId) {
    if (skillId == 0 || onHookModel().skillForPlayer != skillId) return;
    onHook().leaveToPlayer(0);
    if (GuideInterface::getGuideLog(GUIDE_NEW_SKILL) == skillId) GuideInterface::setGuideLog(GUIDE_NEW_SKILL, 0);
    GuideInterface::removeGuideArrow(BattleUIInterface::getskillIcon(getSkillConfig(skillId).pos));
}

static bool isToBeTried(int skillId) {
    int position = getSkillConfig(skillId).pos;
    return position >= SKILL_POS_2 && position <= SKILL_POS_4;
}

void GuideInterface::noteNewSkill(int skillId) {
    if (!isToBeTried(skillId)) return;
    endOffer(onHookModel().skillForPlayer);
    onHook().leaveToPlayer(skillId);
    setGuideLog(GUIDE_NEW_SKILL, skillId);
    kept<NewSkillOffer>().isPresented = false;
}

void GuideInterface::offerNewSkill(int skillId) {
    noteNewSkill(skillId);
    kept<NewSkillOffer>().isPresented = true;
}

static void onPlayerSkillUse(const Event::PlayerSkillUse&) {
    int skillId = onHookModel().skillForPlayer;
    auto* offered = findIn(master().skills().skillList, skillId);
    // Its own cooldown: the one that skills share also runs after others.
    if (offered && offered->cd > 0) return endOffer(skillId);  // the player has just tried it
    if (skillId == 0 || !kept<NewSkillOffer>().isPresented) return;
    if (master().skills().isSkillCd(skillId)) return;  // the next hit after the cooldown points at it
    Control* button = BattleUIInterface::getskillIcon(getSkillConfig(skillId).pos);
    if (!button || !button->isShown() || onHookModel().isPlayersTurn) return;
    constexpr bool now = true;
    onHook().leaveToPlayer(skillId, now);
    auto endAfter = [skillId](float seconds) { mainScene().delayCall([skillId] { endOffer(skillId); }, seconds); };
    // A touch removes the arrow, but the skill is only used when the finger is lifted: the offer lasts a second longer.
    GuideInterface::createGuideArrow(*button, lang(textTryIt), GUIDE_ARROW_DIR::LEFT, [endAfter] { endAfter(1); });
    endAfter(secondsToTryIt);
}

// If the player left the game before he tried the skill, it is offered again, but not to another player on the device.
static void onEnterGameEnd(const Event::EnterGameEnd& entry) {
    if (!entry.isRelogin) onHook().leaveToPlayer(0);
    int skillId = GuideInterface::getGuideLog(GUIDE_NEW_SKILL);
    if (skillId != 0 && onHookModel().skillForPlayer == 0) GuideInterface::offerNewSkill(skillId);
}

static const Feature newSkills("guideNewSkills", [](Client& client) {
    client.hear(onPlayerSkillUse);
    client.hear(onEnterGameEnd);
});
