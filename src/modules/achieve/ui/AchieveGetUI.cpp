#include "modules/achieve/ui/AchieveGetUI.h"

#include "core/base/Stage.h"
#include "core/dialogs/Offline.h"
#include "core/ui/Flights.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "modules/achieve/AchieveInfo.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"

static constexpr double ACHIEVE_ADD_CLOSE_DELAY = 5;
static constexpr float tiny = 0.1f, growSeconds = 0.5f, leaveSeconds = 1;

void AchieveGetUI::build() {
    receive->setButtonPressEffectType(PressEffect::smaller);
    receive->onClick = [this] { onReceive(); };
}

void AchieveGetUI::onShow(int achieveId, const FactionAward& faction) {
    claimFactionAward();  // the award of the pop-up that this one replaces
    achieveId_ = achieveId;
    faction_ = faction;
    isFaction_ = bool(faction.claim);
    isClaiming_ = isLeaving_ = false;

    const AchieveRow* row = conf::achievement_con().find(achieveId);
    Awards awards = isFaction_ ? faction.awards : AchieveInfo::getRewardCfgById(achieveId);
    if (awards.empty()) good->clearGrid();
    else good->show(awards.front());
    infotxt->setString(isFaction_ ? faction.text : row ? row->condition : "");
    title->setSpriteFrameByName(isFaction_ ? "qk.type.CharAchieveGet03" : "qk.type.CharAchieveGet02");

    tips->noBoundingBox = false;
    tips->stopAllActions();
    // During a fight it is small, and below the target's bar. In the open country it is also below the function buttons.
    constexpr float sizeInFights = 0.75f;
    const bool isInFight = popUps().fight() != Fight::none;
    const float belowTheTop = popUps().fight() == Fight::hunt ? 200 : 132;
    Vec2 inFights = convertToNodeSpace({stage().width() / 2, stage().height() - belowTheTop});
    tips->setPosition(isInFight ? inFights : tips->home());
    tips->setScale(tiny);
    tips->runAction(engine::scaleTo(growSeconds, isInFight ? sizeInFights : 1));
    audioEngineManager().playEffect(Sound::OBTAIN);
    after(ACHIEVE_ADD_CLOSE_DELAY, [this] { leaveWhenSeen(); });
    listen(&AchieveGetUI::onAchieveAward);
}

void AchieveGetUI::onReceive() {
    if (sayIfOffline()) return;
    if (isFaction_) return leave();
    isClaiming_ = true;
    network().sendMsg(CS_ACHIEVE_AWARD{achieveId_});
}

// A claim that was made elsewhere closes the pop-up too.
void AchieveGetUI::onAchieveAward(const Event::AchieveAward& award) {
    bool isOwn = std::exchange(isClaiming_, false);
    if (isOwn && award.rc != Granted::yes) return;
    if (isOwn) flyItemToBag(good->getTid(), 1, cellCentre());
    closeUI();
}

void AchieveGetUI::claimFactionAward() {
    if (!faction_.claim) return;
    std::exchange(faction_.claim, {})();
    float number = 0;
    for (const Award& award : faction_.awards) {
        ++number;
        flyItemToBag(award.itemTId, award.cnt, cellCentre() + Vec2{number * number, number * number});
    }
}

// Stays open while a presentation or the first recharge's bubble hides it, or the connection is lost. For an achievement
// it also waits for a player who is away.
void AchieveGetUI::leaveWhenSeen() {
    bool isCovered =
        uiManager().foreground() == Foreground::presentation || uiManager().isUIOpened(Screen::GuideFirstRechargeUI);
    bool isSeen = !isCovered && (isFaction_ || !uiManager().isAway());
    if (isSeen && !master().login().isReconnecting()) return leave();
    after(ACHIEVE_ADD_CLOSE_DELAY, [this] { leaveWhenSeen(); });
}

// For half a second a tap on the place of the vanished button still claims.
void AchieveGetUI::acceptLateTap() {
    constexpr float secondsForLateTap = 0.5f;
    Ref<Control> place = add(create<Control>());
    place->setContentSize(receive->getContentSize());
    place->setPosition(convertToNodeSpace(receive->convertToWorldSpace({0, 0})));
    onTap(*place, [this] {
        if (!isFaction_) onReceive();
    });
    place->runAction(engine::sequence(engine::delay(secondsForLateTap), engine::removeSelf()));
}

void AchieveGetUI::leave() {
    using namespace engine;
    if (isLeaving_) return;
    isLeaving_ = true;
    claimFactionAward();
    acceptLateTap();
    tips->noBoundingBox = true;  // it flies over buttons, and must not catch their taps
    DisplayObject* target = faction_.target ? faction_.target.get() : BattleUIInterface::getMasterHeadNode();
    if (target)
        tips->runAction(moveTo(leaveSeconds, convertToNodeSpace(target->convertToWorldSpace(target->centerInner()))));
    tips->runAction(scaleTo(leaveSeconds, tiny));
    after(leaveSeconds, [this] { closeUI(); });
}
