/*
 * Handles jumping, changing the target, auto-fight and the get-stronger menu, and shows when each
 * is possible. The update methods read the current state anew, so they can be repeated at will;
 * events merely say when. refresh() covers the jump steps, the auto-fight button and the
 * get-stronger button, while the anger button waits for its own events or a direct call to
 * updateIceSkyButton().
 */
#include "modules/battleScene/controls/SpecialButtons.h"

#include "core/base/TapMeaning.h"
#include "core/ui/Badges.h"
#include "core/ui/Effects.h"
#include "core/ui/Motions.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/controls/StrongerGuideUI.h"
#include "modules/master/JumpEvents.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/SkillBook.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

using namespace BattleDefine;

// On these maps the anger button stays hidden, however much anger there is.
static constexpr MapType withoutAngerSkill[] = {MAP_TYPE_BUEL_HUASHAN, MAP_TYPE_CROSS_MUL_PVP, MAP_TYPE_CITY_BATTLE,
                                                MAP_TYPE_SYN_1V1};

static void onHookClick() {
    constexpr int textNobodyHere = 50108029;
    // Comes before the check for enemies, so that auto-fight can be stopped on a peaceful map too.
    if (onHook().getIsAutoBattle()) {
        onHook().stopOnHook();
        // A hero who has been hunting would walk on to the next monster.
        if (!sceneProxy().playerIsAutoFindPath()) sceneProxy().playerRockerStand();
        return;
    }
    if (MapTypeUtil::isWithoutEnemies()) return refuse(textNobodyHere);
    onHook().startHookByCondition();
}

void SpecialButtons::build() {
    makeHudButton(*skilljump, [] { sceneProxy().playerDoJump(); });
    makeHudButton(*tab, [] { sceneProxy().playerChangeTarget(); });
    makeHudButton(*hook, onHookClick);
    makeHudButton(*strongerguide, [this] { uiManager().openUI(Screen::StrongerGuideUI, strongerguide.get()); });
    rotate(*hook->find("hooking/swirl"), 1.5f);

    listen<Event::PlayerDataUpdate, Event::RefreshJumpTimes>(&SpecialButtons::updateJumpTimes);
    listen<Event::BehaviorChange, Event::OnHookStart, Event::OnHookEnd>(&SpecialButtons::showHookBtnType);
    listen<Event::MapChange, Event::RoleSkillInit, Event::RoleSkillUpdate>(&SpecialButtons::updateIceSkyButton);

    // One change in the bag refreshes many badges. The button is updated once, after them.
    listen<Event::BadgeRefresh>([this](auto&) {
        // The first event starts the timer, and those of the next 0.1 seconds find it running and
        // add nothing. Later events don't postpone it, so a steady stream of them can't hold up
        // the update.
        if (!strongerCheck_ || strongerCheck_->dead())
            strongerCheck_ = after(0.1, [this] { updateStrongerGuideButton(); });
    });
}

void SpecialButtons::refresh() {
    updateJumpTimes();
    showHookBtnType();
    updateStrongerGuideButton();
}

void SpecialButtons::updateJumpTimes() {
    // With `flash` at 2, step1 and step2 are visible and higher ones hidden. The layout needs a
    // child for each number up to the maximum.
    for (int i = 1; i <= ROLE_JUMP_TIMES_MAX; ++i) {
        step->getChild("step" + std::to_string(i))->setVisible(master().attributes().flash >= i);
    }
}

void SpecialButtons::showHookBtnType() {
    bool isOn = onHook().getIsAutoBattle();
    hook->getChild("hooking")->setVisible(isOn);
    hook->getChild("hook")->setVisible(!isOn);
    setTapTarget(*hook, isOn);
}

void SpecialButtons::updateIceSkyButton() {
    std::int64_t anger = master().attributes().anger;
    bool allowed = !contains(withoutAngerSkill, currentMapType());
    bool isLearnt = master().skills().skillPosList.contains(SKILL_POS_XINFA);
    // Three conditions must meet: a map that allows the skill, a learnt skill and full anger.
    bool isReady = allowed && isLearnt && anger >= ICE_SKY_FULL_ANGER;
    skillxinfa->setVisible(isReady);
    // This runs again while the button is already visible, so the child's name tells whether the
    // effect exists. Otherwise effects would pile up.
    if (!isReady) skillxinfa->removeChildByName("effect");
    else if (!skillxinfa->getChild("effect")) createEffect(*skillxinfa, ICE_SKY_BUTTON_EFFECT_ID, "effect", Loop::yes);
    // Sent when the skill is ready and when anger is down to 0, but not for the values between.
    // It's repeated at each such update, not just at a change.
    if (isReady || (allowed && anger == 0)) eventBus().dispatch(Event::AngerSkillTurn{});
}

void SpecialButtons::updateStrongerGuideButton() {
    bool mayImprove = !StrongerGuideDefine::getLevelUpList().empty();
    strongerguide->setVisible(mayImprove);
    refreshLightEffectInMainIcon(*strongerguide, mayImprove, 0.8f);
    // An open menu must follow the same badges, or it would offer entries that are already done.
    if (auto* menu = uiManager().opened<StrongerGuideUI>()) menu->refresh();
}
