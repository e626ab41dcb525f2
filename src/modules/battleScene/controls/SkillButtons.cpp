/*
 * Ties the round skill buttons to positions in the player's skill book and keeps their icons and
 * cooldowns current. build() wraps each button in a SkillFace, collects these in faces_ and
 * subscribes to events; refresh() and updateSkillCd() then walk through that list. A tap asks its
 * face for the learnt skill at that moment, so a changed skill book needs no new wiring. The halo
 * selector's faces are in the same list, but their taps aren't handled here.
 */
#include "modules/battleScene/controls/SkillButtons.h"

#include "core/dialogs/InfoTipsUI.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/controls/HaloSelector.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/SkillBook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/define/ScreenDefine.h"

static constexpr int textNotLearnt = 16001, textCoolsDown = 26560;
// Five faces to cast plus skill/skillromo. getskillIcon() stops after them, so build() must add
// the selector's faces last, and another button on the main screen raises this number.
static constexpr std::size_t facesOutsideSelector = 6;

static void onSkill(const SkillFace& face) {
    int skillId = face.learntSkill();
    if (!skillId) return refuse(textNotLearnt);
    if (master().skills().isSkillCd(skillId)) say(textCoolsDown);  // no sound: in a fight, players tap again and again
    else sceneProxy().useSkill(skillId);
}

void SkillButtons::build() {
    const std::pair<const char*, int> toCast[] = {{"skill/skill1", SKILL_POS_1},
                                                  {"skill/skill2", SKILL_POS_2},
                                                  {"skill/skill3", SKILL_POS_3},
                                                  {"skill/skill4", SKILL_POS_4},
                                                  {"skill/skillxinfa", SKILL_POS_XINFA}};
    for (auto [path, position] : toCast) {
        SkillFace& face = addFace(path, position);
        makeHudButton(*face.button, [&face] { onSkill(face); });
        face.button->killClickSound = true;
        // At an empty position the end of the wait takes the else branch, so no bubble opens.
        onHold(*face.button, BattleDefine::BATTLE_UI_SKILL_TIPS_TIME, [&face](bool holds) {
            if (holds && face.learntSkill()) face.showTips();
            else hideInfoTips();
        });
    }
    // skillromo is the sixth face, the last that getskillIcon() can return. It and the selector's
    // centre share a position and follow the active halo.
    addFace("skill/skillromo", SKILL_POS_ROMO).showsCurrentHalo = true;
    addFace("romo/romo", SKILL_POS_ROMO).showsCurrentHalo = true;
    addFace("romo/romo1", SKILL_POS_ROMO_1);
    addFace("romo/romo2", SKILL_POS_ROMO_2);
    addFace("romo/romo3", SKILL_POS_ROMO_3);

    listen<Event::RoleSkillInit, Event::HaloSkillUpdate>(&SkillButtons::refresh);
    listen(&SkillButtons::onRoleSkillUpdate);
    listen<Event::SkillCdUpdate, Event::PlayerSkillUse>(&SkillButtons::updateSkillCd);
    listen<Event::StageClick>([](const Event::StageClick& click) {
        if (click.touch.etype == TouchPhase::ended) hideInfoTips();
    });
}

SkillFace& SkillButtons::addFace(const char* path, int position) {
    auto& button = *screen().find<Button>(std::string("bottomright/") + path);
    return *faces_.emplace_back(&SkillFace::of(button, position));
}

void SkillButtons::refresh() {
    for (SkillFace* face : faces_) face->showIcon();
    updateSkillCd();
    hudPiece<HaloSelector>()->updateRomoBtnState();
}

void SkillButtons::updateSkillCd() {
    for (SkillFace* face : faces_) {
        // The faces at these two positions get their icons in refresh(), but no cooldown.
        if (face->position != SKILL_POS_1 && face->position != SKILL_POS_XINFA) face->showCoolDown();
    }
}

// A guide presents some new skills, and refreshes their buttons afterwards.
void SkillButtons::onRoleSkillUpdate(const Event::RoleSkillUpdate& update) {
    if (!update.isNewSkill || !checkNewGuideSkillId(update.skillID)) refresh();
}

Button* SkillButtons::getskillIcon(int position) const {
    // For SKILL_POS_ROMO this finds the button on the main screen, not its double in the selector.
    for (const SkillFace* face : std::span(faces_).first(facesOutsideSelector)) {
        if (face->position == position) return face->button;
    }
    return nullptr;
}

Control* BattleUIInterface::getskillIcon(int position) {
    auto* buttons = hudPiece<SkillButtons>();
    return buttons ? buttons->getskillIcon(position) : nullptr;
}

void BattleUIInterface::onRoleSkillUpdate() {
    // Skips the new-skill check of SkillButtons::onRoleSkillUpdate() and refreshes at once.
    // Without the HUD piece nothing happens.
    if (auto* buttons = hudPiece<SkillButtons>()) buttons->refresh();
}
