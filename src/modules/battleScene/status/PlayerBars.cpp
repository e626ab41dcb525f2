/*
 * Draws the player's life and anger by comparing the present values with the ones last shown. A
 * timer calls lookForChanges() five times a second, which passes a difference on to
 * refreshHpShow() or refreshAngerShow(). A second, faster timer moves the pale bar towards the new
 * life, and its visibility is the sign that an animation is running. refresh() sets everything at
 * once, without animation.
 */
#include "modules/battleScene/status/PlayerBars.h"

#include "core/ui/Effects.h"
#include "core/ui/Motions.h"
#include "modules/battleScene/controls/SpecialButtons.h"
#include "modules/master/Master.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/define/ScreenDefine.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/scene/scene_objects/ActorEvents.h"

// A full bar takes a second, and a loss of half the life about half a second.
static constexpr double tempBarStep = 100.0 / 60;  // percent per 1/60 s

// The player's life. His record in the world is updated before master().attributes().
static std::int64_t presentHp() {
    const MainPlayerVo* record = sceneProxy().getPlayer();
    return record ? record->getHp() : master().attributes().hp;
}

void PlayerBars::build() {
    tempBar->shader(Shader::SHADER_TYPE_HIGHLIGHT);
    every(0.2, [this] { lookForChanges(); });
    // The player is about to gain life. Earlier losses are shown now, or the gain's number would be too low.
    listen<Event::MainPlayerHpAdd>(&PlayerBars::lookForChanges);
    every(1.0 / 60, [this] { onHpRefresh(); });
}

// shownHp_ is set first, so that refreshHpShow() sees a gain of 0 and shows no number. It also
// makes the pale bar visible, which is why the bar is hidden only afterwards.
void PlayerBars::refresh() {
    shownHp_ = presentHp();
    refreshHpShow(shownHp_, master().attributes().maxHp);
    hp->setPercent(percentOf(double(shownHp_), double(shownMaxHp_)));
    tempBar->setVisible(false);
    refreshAngerShow(false);
}

void PlayerBars::lookForChanges() {
    const PlayerData& now = master().attributes();
    if (presentHp() != shownHp_ || now.maxHp != shownMaxHp_) refreshHpShow(presentHp(), now.maxHp);
    if (now.anger != shownAnger_) refreshAngerShow(true);
}

// ---- life

void PlayerBars::refreshHpShow(std::int64_t now, std::int64_t max) {
    playAddHpTxtAni(now - shownHp_);
    shownHp_ = now;
    shownMaxHp_ = max;
    hptxt->setString(std::to_string(now) + "/" + std::to_string(max));
    // A pale bar that is still moving goes on from where it is. Only a new animation starts at the
    // end of the main bar.
    if (!tempBar->isVisible()) tempBar->setPercent(hp->getPercent());
    tempBar->setVisible(true);
    double goal = percentOf(double(now), double(max));
    if (goal < tempBar->getPercent()) hp->setPercent(goal);
}

void PlayerBars::onHpRefresh() {
    if (!tempBar->isVisible()) return;
    // Life above the maximum, such as 120 of 100, counts as a full bar.
    double goal = std::clamp(percentOf(double(shownHp_), double(shownMaxHp_)), 0.0, 100.0);
    double gap = goal - tempBar->getPercent();
    // The last, shorter piece is left to the lines below. A full step there would overshoot, and
    // the bar would swing around its goal.
    if (std::abs(gap) > tempBarStep)
        return tempBar->setPercent(tempBar->getPercent() + std::copysign(tempBarStep, gap));
    hp->setPercent(goal);
    tempBar->setVisible(false);
}

void PlayerBars::playAddHpTxtAni(std::int64_t gain) {
    using namespace engine;
    if (gain <= 0) return;
    Ref<Label> text = Label::createWithText("addHpAni", "+ " + std::to_string(gain), 20, Color::GREEN);
    text->enableStroke({20, 40, 24});
    addTemporary(*overlay, text, hp->convertToWorldSpace(hp->rightBottomInner() + Vec2{8, -2}));
    float line = text->getContentSize().height;
    // Labels that have removed themselves leave empty references, which must go before the loop
    // below uses them.
    std::erase_if(gains_, [](const WeakRef<Label>& earlier) { return !earlier; });
    // Earlier numbers move up by a line to make room. The new label joins the list only after
    // this, so it isn't pushed itself.
    for (const WeakRef<Label>& earlier : gains_) earlier->runAction(moveBy(0.5f, {0, line}));
    gains_.emplace_back(text.get());
    // The number stands for 0.7 s, then rises by two lines and fades, and is gone after 1.7 s.
    text->runAction(sequence(delay(0.7f), together(moveBy(1, {0, 2 * line}), fadeOut(0.5f)), removeSelf()));
}

// ---- anger

void PlayerBars::refreshAngerShow(bool animated) {
    using namespace BattleDefine;
    shownAnger_ = master().attributes().anger;
    anger->setPercent(percentOf(double(shownAnger_), ICE_SKY_FULL_ANGER));
    bool full = shownAnger_ >= ICE_SKY_FULL_ANGER;
    // The old glow goes first, or each refresh at full anger would add another one.
    hero->removeChildByName("angerEffect");
    if (full) {
        auto glow = createEffect(*hero, BATTLE_UI_EFFECT_ID_ANGER_PG_FULL, "angerEffect", Loop::yes);
        glow->setPosition(anger->getBoundingBox().maxX(), anger->getBoundingBox().centre().y);
        glow->setScale(0.3f);
    }
    auto showButton = [] { hudPiece<SpecialButtons>()->updateIceSkyButton(); };
    // Only anger that changes to full during play sends sparks. In the other cases the button is
    // brought up to date at once.
    if (!full || !animated) return showButton();
    after(BATTLE_UI_BUTTON_SWITCH_DELAY, [this] { flySparks(); });
    after(BATTLE_UI_EFFECT_ID_ANGER_TIME, showButton);
}

void PlayerBars::flySparks() {
    using namespace BattleDefine;
    using namespace engine;
    for (int i = 0; i < BATTLE_UI_EFFECT_ID_ANGER_NUM; ++i) {
        auto spark = createEffect(*overlay, BATTLE_UI_EFFECT_ID_ANGER_PARTICLE_EFFECT,
                                  "angerParticle" + std::to_string(i + 1), Loop::yes);
        spark->setPosition(anger->convertToWorldSpace(anger->rightTopInner()));
        // The sparks start one after another: the first without delay, the third after two
        // intervals.
        spark->runAction(sequence(delay(float(i) * BATTLE_UI_EFFECT_ID_ANGER_INTERVAL_TIME),
                                  moveTo(BATTLE_UI_EFFECT_ID_ANGER_TIME, middleInWindow(*skillxinfa)), removeSelf()));
    }
}
