/*
 * Switches the player's halo with one button. A short tap asks the server for the next learnt
 * halo; holding the button opens a selector, where the finger slides to a halo and is lifted to
 * choose it. The touch passes from the button's handler to a timer, then to open(), which hands
 * the finger to onRomo() until choose() or close() ends it. Both ways share curSelectRomoPos_, the
 * position that is highlighted and from which a tap counts on.
 */
#include "modules/battleScene/controls/HaloSelector.h"

#include "config/SkillRow.h"
#include "core/Client.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/scene/MainScene.h"
#include "core/utils/ColorText.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/frame/Placement.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/SkillBook.h"

static constexpr int textNoHalo = 16002, textOnlyOneHalo = 89342, textShinesAlready = 100102,
                     textHaloNotLearnt = 100103;
static constexpr float holdSeconds = 0.3f, spreadSeconds = 0.2f, deadZone = 50;

template <class... Args> static void refuseAtHalo(int text, const Args&... args) {
    audioEngineManager().playEffect(Sound::REFUSED);
    commonUI().showCenterMsg(richLang(text, args...), CommonUI::messageColor, BattleUIInterface::getTipsPos());
}

// Node names count from 1: "romo" with SKILL_POS_ROMO_1 gives "romo1".
static std::string numbered(const char* name, int position) {
    return name + std::to_string(position - SKILL_POS_ROMO_1 + 1);
}

void HaloSelector::build() {
    skillromo->on<Event::TouchEvent>([this](const Event::TouchEvent& event) { onSkillRomo(event.touch.etype); });
    // The selector needs no touches of its own, because open() hands it the finger that is already
    // on the button.
    selector->touchEnabled = false;
}

SkillFace& HaloSelector::option(int position) const {
    return rowOf<SkillFace>(*selector->getChild(numbered("romo", position)));
}

// The sign appears under the same condition as switching: with a single halo, onSkillRomo()
// refuses.
void HaloSelector::updateRomoBtnState() { switchIcon->setVisible(master().skills().getHaloSkillOpenNum() > 1); }

// ---- the button

// Ignores TouchPhase::out: the finger may slide off the button.
void HaloSelector::onSkillRomo(TouchPhase phase) {
    // While opening_ is set, the button hasn't been held long enough, so lifting the finger is a
    // short tap. Once open() has cleared it, the release belongs to onRomo().
    if (phase == TouchPhase::ended && opening_) {
        screen().delTimer(std::exchange(opening_, nullptr));
        fastSelectRomoSkill();
    }
    if (phase != TouchPhase::began) return;
    int current = rowOf<SkillFace>(*skillromo).learntSkill();
    if (!current) return refuseAtHalo(textNoHalo);
    if (master().skills().getHaloSkillOpenNum() == 1) return refuseAtHalo(textOnlyOneHalo);
    // fastSelectRomoSkill() computes an index from this position, so it must lie within the three
    // halo positions.
    curSelectRomoPos_ = std::clamp<int>(getSkillConfig(current).pos, SKILL_POS_ROMO_1, SKILL_POS_ROMO_3);
    // A timer left from an earlier touch would open the selector too soon.
    screen().delTimer(opening_);
    opening_ = after(holdSeconds, [this] { open(); });
}

void HaloSelector::fastSelectRomoSkill() {
    // Tries the other two halos in a circle: from the second (index 1) it looks at index 2, then
    // at 0. If neither is learnt, nothing is sent.
    for (int step = 1; step < 3; ++step) {
        int next = option(haloPositions[(curSelectRomoPos_ - SKILL_POS_ROMO_1 + step) % 3]).learntSkill();
        if (next) return void(network().sendMsg(CS_PLAYER_HALO_SKILL{next}));
    }
}

// ---- the selector

int HaloSelector::sectorOf(Vec2 fromCentre) {
    // Near the centre no halo is meant, so a finger that has hardly moved chooses nothing.
    if (fromCentre.length() <= deadZone) return 0;
    // The two diagonals divide the plane into four sectors. With y upwards, (10, 80) is up and
    // gives SKILL_POS_ROMO_1, (-80, 10) is left and gives SKILL_POS_ROMO_2, (10, -80) is down and
    // gives SKILL_POS_ROMO_3. The right, such as (80, 10), gives 0.
    bool upOrLeft = fromCentre.x - fromCentre.y < 0, downOrLeft = fromCentre.x + fromCentre.y < 0;
    if (upOrLeft && downOrLeft) return SKILL_POS_ROMO_2;
    if (upOrLeft) return SKILL_POS_ROMO_1;
    return downOrLeft ? SKILL_POS_ROMO_3 : 0;
}

void HaloSelector::onRomo(const TouchRecord& touch) {
    // The touch is converted to the selector's own coordinates, in which the centre's position is
    // given.
    int sector = sectorOf(selector->convertToNodeSpace(touch.p) - centre->getPosition());
    if (touch.etype == TouchPhase::ended) return choose(sector);
    if (touch.cancelled) return close(0);
    if (touch.etype != TouchPhase::moved) return;
    // The highlight moves only to learnt halos. Over one that isn't learnt it stays where it was,
    // though the tips are shown.
    if (sector && option(sector).learntSkill()) curSelectRomoPos_ = sector;
    updateSkillRomoSelect();
    // Moves within one sector leave the tips alone instead of showing them anew each time.
    if (tipsPos_ == sector) return;
    tipsPos_ = sector;
    if (sector) option(sector).showTips();
    else hideInfoTips();
}

void HaloSelector::choose(int position) {
    if (!position) return close(0);
    const SkillFace& chosen = option(position);
    // The name comes from the skill shown, because the refusal below must name a halo that isn't
    // learnt and so has no learnt skill.
    const std::string& name = getSkillConfig(chosen.shownSkill()).name;
    if (!chosen.learntSkill()) {
        refuseAtHalo(textHaloNotLearnt, name);
        return close(0);
    }
    if (chosen.learntSkill() == master().skills().curHaloSkillId) refuseAtHalo(textShinesAlready, name);
    else network().sendMsg(CS_PLAYER_HALO_SKILL{chosen.learntSkill()});
    curSelectRomoPos_ = position;
    updateSkillRomoSelect();
    close(position);
}

void HaloSelector::open() {
    // Cleared first, so that lifting the finger from now on doesn't count as a short tap as well.
    opening_ = nullptr;
    bool isHeld = mainScene().handFingerTo(selector->lifetime(), [this](const TouchRecord& touch) { onRomo(touch); });
    // Nothing has been changed on the screen yet, so if the finger can't be handed over, there is
    // nothing to undo.
    if (!isHeld) return;
    Placement::of(*skill).hide(Hidden::byDialog, true);
    // A close() shortly before may still be running its actions on the selector, and on the
    // buttons below.
    selector->stopAllActions();
    selector->setVisible(true);
    showArrows(false);
    for (int position : haloPositions) {
        Button& button = *option(position).button;
        button.stopAllActions();
        button.setVisible(true);
        // The buttons start together in the centre and spread to their home places in 0.2 seconds;
        // the arrows appear after that.
        button.setPosition(centre->getPosition());
        button.runAction(engine::moveTo(spreadSeconds, button.home()));
    }
    updateSkillRomoSelect();
    selector->delayCall([this] { showArrows(true); }, spreadSeconds);
}

// The selected halo flies back to the middle.
void HaloSelector::close(int chosen) {
    // Without this, the next opening would show no tips if the finger went to the same sector
    // first.
    tipsPos_ = 0;
    hideInfoTips();
    Placement::of(*skill).hide(Hidden::byDialog, false);
    selector->stopAllActions();
    showArrows(false);
    for (int position : haloPositions) {
        Button& button = *option(position).button;
        button.stopAllActions();
        // With 0 no position matches, so all three halos disappear at once.
        button.setVisible(position == chosen);
        // Puts each button back home first, as it may have been stopped halfway; the chosen one
        // starts its flight from there.
        button.setPosition(button.home());
        if (position == chosen) button.runAction(engine::moveTo(spreadSeconds, centre->getPosition()));
    }
    // The selector itself stays visible for 0.2 seconds, or the flight of the chosen halo couldn't
    // be seen.
    selector->delayCall([this] { selector->setVisible(false); }, spreadSeconds);
}

void HaloSelector::showArrows(bool shown) {
    slidebg->setVisible(shown);
    for (int position : haloPositions) selector->getChild(numbered("arrows", position))->setVisible(shown);
}

void HaloSelector::updateSkillRomoSelect() {
    for (int position : haloPositions) {
        bool selected = position == curSelectRomoPos_;
        option(position).skill->shader(selected ? Shader::SHADER_TYPE_HIGHLIGHT : "");
        selector->getChild<Image>(numbered("arrows", position))->setImageState(selected ? "down" : "normal");
    }
}

// Gives the point for messages near the skills, with x from the third skill and y from the tab. It
// is empty if the main screen isn't open or the tab is too low, for example at y = 20.
std::optional<Vec2> BattleUIInterface::getTipsPos() {
    Panel* main = uiManager().getOpenedUI(Screen::BattleUI);
    if (!main) return {};
    auto corner = [main](const char* path) { return main->find(path)->convertToWorldSpace({}); };
    constexpr float lineHeight = 30;
    Vec2 place{corner("bottomright/skill/skill3").x, corner("bottomright/skill/tab").y};
    if (place.y < lineHeight) return {};  // the function buttons have replaced the skills
    return place;
}
