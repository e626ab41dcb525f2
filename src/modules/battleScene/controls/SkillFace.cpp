/*
 * Draws the state of one skill button: icon, lock, cooldown cover, countdown and description. A
 * face stores its button, its position and whether it follows the active halo; everything else is
 * read from the skill book at each call, so callers must call again after a change. learntSkill()
 * picks the skill, and the show methods build on it. onHold() works for any button, with or
 * without a face.
 */
#include "modules/battleScene/controls/SkillFace.h"

#include "config/SkillRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/SkillBook.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/define/ScreenDefine.h"

// Written names of the halos' effects: slow, stun, bleed.
static constexpr const char* ROMO_SKILL_SPRITE_FRAME_NAME[] = {"BattleUI.obtuse", "BattleUI.vertigo",
                                                               "BattleUI.bloody"};

SkillFace& SkillFace::of(Button& button, int position) {
    SkillFace& face = rowOf<SkillFace>(button);
    face.button = &button;
    face.position = position;
    face.cd->setReverseDirection(true);
    face.cd->setOpacity(200);  // the skill behind it stays recognizable
    return face;
}

// Until the server has sent the active halo, the first one counts as active.
int SkillFace::learntSkill() const {
    const SkillBook& book = master().skills();
    if (showsCurrentHalo && book.curHaloSkillId) return book.curHaloSkillId;
    return valueIn(book.skillPosList, position);
}

int SkillFace::shownSkill() const {
    int learnt = learntSkill();
    return learnt ? learnt : getSkillIdWithPos(position, int(master().attributes().sex));
}

static void showHalo(Button& button, int position, bool isLearnt) {
    using namespace engine;
    // Guards the index into the table of names: the first halo position gives 0, and the three
    // positions must be consecutive to fit the table.
    bool isHalo = position >= SKILL_POS_ROMO_1 && position <= SKILL_POS_ROMO_3;
    if (auto name = button.getChild<::Image>("imgname")) {
        name->setVisible(isLearnt && isHalo);
        if (isHalo) name->setSpriteFrameByName(ROMO_SKILL_SPRITE_FRAME_NAME[position - SKILL_POS_ROMO_1]);
    }
    if (DisplayObject* frame = button.getChild("skillneikungframe")) {
        frame->setVisible(isLearnt);
        // showIcon() runs at each refresh. Without the stop, rotations would add up and the frame
        // would turn faster each time.
        frame->stopAllActions();
        if (isLearnt) frame->runAction(repeatForever(rotateBy(BattleDefine::BATTLE_UI_ROMO_ROTATE_TIME, 360)));
    }
}

// Uses a tint, because the button removes shaders after a press.
void SkillFace::showIcon() {
    bool isLearnt = learntSkill() != 0;
    const SkillRow* row = conf::skill().find(shownSkill());
    skill->setSpriteFrameByName(row ? getSkillRoundIconRes(row->id) : "skill1_02");
    skill->setColor(isLearnt ? Color::WHITE : Color{84, 84, 84});
    skilllock->setVisible(!isLearnt);
    // The skill's own position wins, because a face that follows the active halo keeps the same
    // `position` whichever halo that is.
    showHalo(*button, row ? row->pos : position, isLearnt);
}

CoolDown coolDownOf(int skillId) {
    const SkillBook& book = master().skills();
    auto* known = findIn(book.skillList, skillId);
    const SkillRow* row = conf::skill().find(skillId);
    if (!known || !row) return {};
    // The skill book counts in seconds, the table in milliseconds.
    double left = known->cd, whole = row->cd / 1000.0;
    auto* group = findIn(book.skillPublicCdList, row->gcd);
    // The group wins just when it's strictly longer. With 0.3 of 6 seconds left and 0.75 of 1 in
    // the group, the result is 0.75 seconds and a share of 0.75. With 0.6 left in both, the
    // skill's own 6 seconds count: share 0.1.
    if (row->gcd != 0 && group && left < *group) {
        left = *group;
        whole = getSkillPublicCdConfig(row->gcd).cd / 1000.0;
    }
    // A rest longer than the table's time still gives a full cover, and a time of 0 gives none
    // instead of a division by zero.
    return whole > 0 ? CoolDown{left, std::min(1.0, left / whole)} : CoolDown{};
}

void SkillFace::showCoolDown() {
    CoolDown wait = coolDownOf(learntSkill());
    cd->setVisible(wait.share > 0);
    cd->setPercent(100 * wait.share);
    // 2.3 seconds read "3". In the last second the number is gone, while the cover still shrinks.
    cdTxt->setVisible(wait.seconds > 1);
    if (wait.seconds > 1) cdTxt->setString(int(std::ceil(wait.seconds)));
}

void SkillFace::showTips() {
    const auto& known = master().skills().skillList;
    int level = known.contains(shownSkill()) ? known.at(shownSkill()).skillLevel : 0;
    showInfoTips(*button, getSkillDesc(shownSkill(), level), {1, 0});
}

void onHold(Button& button, double seconds, Call<void(bool holds)> tell) {
    button.on<Event::TouchEvent>(
        [&button, seconds, tell, waiting = Ref<engine::Action>()](const Event::TouchEvent& event) mutable {
        TouchPhase phase = event.touch.etype;
        // Moving neither ends nor restarts the wait, so a trembling finger still counts as
        // holding.
        if (phase == TouchPhase::moved || phase == TouchPhase::over) return;
        // Any other phase ends the pending wait first. A touch released early therefore gets
        // `tell(false)` without a `tell(true)` before it.
        button.stopAction(std::exchange(waiting, nullptr));
        if (phase == TouchPhase::began) waiting = button.delayCall([tell] { tell(true); }, float(seconds));
        else tell(false);
    });
}
