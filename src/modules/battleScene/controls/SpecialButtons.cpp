#include "modules/battleScene/controls/SpecialButtons.h"

#include "core/ui/Badges.h"
#include "core/ui/Effects.h"
#include "core/ui/Label.h"
#include "core/ui/Motions.h"
#include "modules/attackCity/AttackCity.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/controls/StrongerGuideUI.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/Notices.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/SkillBook.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/union/Union.h"
#include "protocol/LoginProtocol.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

using namespace BattleDefine;

static constexpr MapType withoutAngerSkill[] = {MAP_TYPE_BUEL_HUASHAN, MAP_TYPE_CROSS_MUL_PVP, MAP_TYPE_CITY_BATTLE,
                                                MAP_TYPE_SYN_1V1};

static void onHookClick() {
    if (onHook().getIsAutoBattle()) onHook().stopOnHook();
    else onHook().startHookByCondition();
}

void SpecialButtons::build() {
    makeHudButton(*skilljump, [] { sceneProxy().playerDoJump(); });
    makeHudButton(*tab, [] { sceneProxy().playerChangeTarget(true); });
    makeHudButton(*hook, onHookClick);
    makeHudButton(*strongerguide, [this] { uiManager().openUI(Screen::StrongerGuideUI, strongerguide.get()); });
    makeHudButton(*skillchariot, AttackCity::useChariotSkill);
    makeHudButton(*btn1, [] { eventBus().dispatch(Event::UnionOpenCallAnswerUI{}); });
    makeHudButton(*btn2, [] { eventBus().dispatch(Event::UnionOpenCallUI{}); });
    rotate(*hook->find("hooking/swirl"), 1.5f);

    listen<Event::PlayerDataUpdate, Event::RefreshJumpTimes>(&SpecialButtons::updateJumpTimes);
    listen<Event::BehaviorChange, Event::OnHookStart, Event::OnHookEnd>(&SpecialButtons::showHookBtnType);
    listen<Event::MapChange, Event::RoleSkillInit, Event::RoleSkillUpdate>(&SpecialButtons::updateIceSkyButton);
    listen<Event::MapChange>(&SpecialButtons::refreshTempBtn);

    // One change in the bag refreshes many badges; the list is looked at once after them all.
    listen<Event::BadgeRefresh>([this](auto&) {
        if (!strongerCheck_ || strongerCheck_->dead())
            strongerCheck_ = after(0.1, [this] { updateStrongerGuideButton(); });
    });
}

void SpecialButtons::refresh() {
    bool isMan = master().attributes().sex == SEX_MAN;
    static_cast<Image*>(skillchariot->getChild("skill"))
        ->setSpriteFrameByName(isMan ? "BattleUI.skill11" : "BattleUI.skill16");
    updateJumpTimes();
    showHookBtnType();
    updateStrongerGuideButton();
    refreshTempBtn();
}

void SpecialButtons::updateJumpTimes() {
    for (int i = 1; i <= ROLE_JUMP_TIMES_MAX; ++i) {
        step->getChild("step" + std::to_string(i))->setVisible(master().attributes().flash >= i);
    }
}

void SpecialButtons::showHookBtnType() {
    hook->getChild("hooking")->setVisible(onHook().getIsAutoBattle());
    hook->getChild("hook")->setVisible(!onHook().getIsAutoBattle());
}

void SpecialButtons::updateIceSkyButton() {
    std::int64_t anger = master().attributes().anger;
    bool allowed = !holds(withoutAngerSkill, currentMapType());
    bool isLearnt = master().skills().skillPosList.contains(SKILL_POS_XINFA);
    bool isReady = allowed && isLearnt && anger >= ICE_SKY_FULL_ANGER;
    skillxinfa->setVisible(isReady);
    if (!isReady) skillxinfa->removeChildByName("effect");
    else if (!skillxinfa->getChild("effect")) createEffect(*skillxinfa, ICE_SKY_BUTTON_EFFECT_ID, "effect", true);
    if (isReady || (allowed && anger == 0)) GuideInterface::checkXinFaSkillGuide();
}

void SpecialButtons::showChariotSkill(bool on) {
    for (const char* name : {"skill1", "skill2", "skill3", "skill4", "skillromo", "skilljump"}) {
        skill->getChild(name)->setVisible(!on);
    }
    skillchariot->setVisible(on);
}

void SpecialButtons::updateStrongerGuideButton() {
    bool mayImprove = !StrongerGuideDefine::getLevelUpList().empty();
    strongerguide->setVisible(mayImprove);
    refreshLightEffectInMainIcon(*strongerguide, mayImprove, 0.8f);
}

void SpecialButtons::refreshTempBtn() {
    for (Button* button : {btn1.get(), btn2.get()}) button->setVisible(Union::isInUnionBattleMap(currentMapType()));
}

void SpecialButtons::setCallCount(int button, int count) {
    Button& calls = button == 1 ? *btn1 : *btn2;
    calls.getChild("redDotNum")->setVisible(count > 0 && calls.isVisible());
    static_cast<Label*>(calls.find("redDotNum/lblNum"))->setString(count);
}

void BattleUIInterface::showChariotSkill(bool on) {
    if (auto* buttons = hudPiece<SpecialButtons>()) buttons->showChariotSkill(on);
}

void BattleUIInterface::setTempBtn1RedDotNum(int count) {
    if (auto* buttons = hudPiece<SpecialButtons>()) buttons->setCallCount(1, count);
}

void BattleUIInterface::setTempBtn2RedDotNum(int count) {
    if (auto* buttons = hudPiece<SpecialButtons>()) buttons->setCallCount(2, count);
}
