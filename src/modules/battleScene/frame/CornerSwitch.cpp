/*
 * Slides and fades one button layer out of the corner while the other comes in, and turns the
 * arrow with them. Each change goes through turn(), which skips a state that already holds, then
 * places the cards and dispatches HudCornerSwitch. switchButton() makes a lasting change and
 * forgets the presentations; showFunctionsDuring() makes a passing one, tied to a Scope, and the
 * skills return when its last presentation is cleared.
 */
#include "modules/battleScene/frame/CornerSwitch.h"

#include "config/SceneRow.h"
#include "core/base/TapMeaning.h"
#include "core/base/UserAction.h"
#include "core/managers/UIManager.h"
#include "core/scene/MainScene.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/frame/Placement.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/define/FightDefine.h"
#include "qkgame/define/ScreenDefine.h"
#include "qkgame/model/util/MapTypeUtil.h"

static constexpr float switchSeconds = 0.12f, arrowTurned = -135;
static constexpr Vec2 switchedAway{100, -100};

void CornerSwitch::build() {
    makeHudButton(*button, BattleUIInterface::onSwitch);
    listen<Event::SwitchToSkillLayer>([this](auto&) { switchButton(HudCorner::skills, Motion::animated); });
    // Gathering sends this event, too, but needs no skill buttons. getIsAutoBattle() is false then.
    listen<Event::OnHookStart>([this](const Event::OnHookStart& start) {
        if (onHook().getIsAutoBattle() && !start.goesOn) switchButton(HudCorner::skills, Motion::animated);
    });
    listen(&CornerSwitch::onMapChange);
}

// Stops the actions of an earlier switch first, so that a quick change back does not compete with
// a fade that still runs.
static void showLayer(Control& layer, bool shown, float seconds) {
    layer.stopAllActions();
    if (shown) Placement::of(layer).slideBack(Offset::switchedAway, Hidden::switchedAway, seconds);
    else Placement::of(layer).slideAway(Offset::switchedAway, Hidden::switchedAway, switchedAway, seconds);
    int opacity = shown ? 255 : 0;
    if (seconds > 0) layer.runAction(engine::fadeTo(seconds, opacity));
    else layer.setOpacity(opacity);
}

void CornerSwitch::switchButton(HudCorner shown, Motion how) {
    // Cleared before the turn: when one of these presentations ends later, erase() finds nothing
    // and the corner stays as it was set here.
    presentations_.clear();
    turn(shown, how);
}

struct CornerSwitch::Presentation : Counted {
    explicit Presentation(CornerSwitch& from) : corner(from), screen(&from.screen()) {}
    void onClear() override {
        // The order of the tests matters: the screen must still exist before the corner is
        // touched, and erase() yields 0 if switchButton() has dropped this presentation. Of two
        // presentations, only the second to end turns the corner back.
        if (screen && corner.presentations_.erase(this) && corner.presentations_.empty())
            corner.turn(HudCorner::skills, Motion::animated);
    }
    CornerSwitch& corner;
    WeakRef<Panel> screen;
};

// The skills stay during a fight and shortly after it, unless a window covers them.
void CornerSwitch::showFunctionsDuring(Scope& owner, Motion how) {
    bool areSkillsNeeded = popUps().fight() != Fight::none && !uiManager().isCovered(*skill);
    // Skills that show give way only if no fight needs them. Function buttons that show without a
    // presentation were set by switchButton() and must stay afterwards, so nothing is added. If a
    // presentation already runs, this one joins it: turn() changes nothing, and the corner waits
    // for both.
    if (isSwitchSkill() ? areSkillsNeeded : presentations_.empty()) return;
    turn(HudCorner::functions, how);
    requireReading(*entry);  // a tap at this moment may be meant for a skill
    auto presentation = make<Presentation>(*this);
    presentations_.insert(presentation.get());
    owner.add(presentation);
}

void CornerSwitch::turn(HudCorner shown, Motion how) {
    const bool toSkills = shown == HudCorner::skills;
    // The optional is empty until the first call and then equals neither value, so that call sets
    // up both layers whichever side it asks for.
    if (isSwitchSkill_ == toSkills) return;
    // If the function buttons have just appeared by themselves, a tap on the switch was meant to show them, not to hide
    // them.
    if (!toSkills && !UserAction::isCurrent()) {
        mainScene().tapGuard().disappears(*skill);
        requireReading(*button);
    }
    // Set before placeCards(), which reads it through isSwitchSkill().
    isSwitchSkill_ = toSkills;
    float seconds = how == Motion::animated ? switchSeconds : 0;
    showLayer(*skill, toSkills, seconds);
    showLayer(*entry, !toSkills, seconds);

    float turn = toSkills ? 0 : arrowTurned;
    arrow->stopAllActions();
    if (how == Motion::animated) arrow->runAction(engine::rotateTo(seconds, turn));
    else arrow->setRotation(turn);
    placeCards();
    eventBus().dispatch(Event::HudCornerSwitch{});
}

// The cards' usual place is also that of the function buttons, of a battlefield's war skills and of the calls to arms.
void CornerSwitch::placeCards() {
    bool hasMoreSkills =
        !BattleDefine::WarSkillCnf(currentMapType()).empty() || MapTypeUtil::isUnionBattle(currentMapType());
    uiManager().setCardsAside(!isSwitchSkill() || hasMoreSkills);
}

void CornerSwitch::onMapChange(const Event::MapChange& change) {
    // Done even for a return or an unknown scene, because the map's type alone can move the cards.
    placeCards();
    const SceneRow* scene = conf::scene().find(change.mapId);
    if (!scene || change.isReturn) return;
    if (scene->operateType == BattleDefine::OPERATE_CHANGE_TYPE_SKILL) switchButton(HudCorner::skills, Motion::none);
    if (scene->operateType == BattleDefine::OPERATE_CHANGE_TYPE_FUNC) switchButton(HudCorner::functions, Motion::none);
}

void BattleUIInterface::switchButton(HudCorner shown, Motion how) {
    if (auto* corner = hudPiece<CornerSwitch>()) corner->switchButton(shown, how);
}

void BattleUIInterface::showFunctions(Scope& owner, Motion how) {
    if (auto* corner = hudPiece<CornerSwitch>()) corner->showFunctionsDuring(owner, how);
}

bool BattleUIInterface::isSwitchSkill() {
    auto* corner = hudPiece<CornerSwitch>();
    return corner && corner->isSwitchSkill();
}
