/*
 * Runs the skill page: the board holds the cells of four kinds of skill, and the sheet describes
 * the chosen one. build() fills the board, and onShow() then assigns the skills, chooses one and
 * starts to listen. A touch or a server update changes the choice or the skills, after which
 * refreshView() redraws the marks, the sheet, the practice bar and the light on the button.
 */
#include "modules/unused/charWindows/pages/HeroSkillUI.h"

#include "config/HeroSkillRow.h"
#include "core/ui/Effects.h"
#include "core/ui/Motions.h"
#include "core/utils/Lang.h"
#include "modules/char/Char.h"
#include "modules/heroSkill/HeroSkillInfo.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/PlayerDataUpdate.h"

#include <fmt/format.h>

void HeroSkillUI::build() {
    constexpr int xinfaCell = 41, textConditions = 70149;
    auto group = [this](const char* name) -> Control& { return *skill->getChild<Control>(name); };
    // The active skills go in first, since chooseDefault() falls back on the front cell.
    board_.addGroup(ActiveSkill, group("skill01"));
    board_.addGroup(LuomoSkill, group("skill02"), SKILL_POS_ROMO);
    board_.addGroup(UnActiveSkill, group("skill03"), HeroSkillDefine::FIRST_UNACTIVE_POS);
    board_.addGroup(XinfaSkill, group("skill04"), xinfaCell);
    for (SkillBoard::Cell& cell : board_.cells()) {
        // The handler keeps a reference to its cell, so the board's cells must stay where they are
        // after build().
        cell.node->on<Event::TouchEvent>([this, &cell](const Event::TouchEvent& event) {
            // Only the start of a touch chooses; moving and lifting the finger are ignored.
            if (event.touch.etype != TouchPhase::began) return;
            board_.choose(&cell);
            refreshView();
        });
    }
    sheet_.build(*describe, {.cooldown = 0, .afterItem = "："}, [] { openCharUI("neikung"); });
    skillexp->getChild<Label>("exptitle")->setString(lang(textConditions));
}

void HeroSkillUI::onShow() {
    board_.assignSkills();
    chooseDefault();
    refreshView();
    for (SkillBoard::Cell& cell : board_.cells()) actItemShowWithDelay_FadeTo(*cell.node, cell.type, 0.1f, 0.5f);
    listen(&HeroSkillUI::onRoleSkillUpdate);
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        if (update.changed(&PlayerData::level)) refreshView();
    });
}

// If only passive skills can be raised, the first of them; otherwise the first active skill.
void HeroSkillUI::chooseDefault() {
    // If no skill can be raised, 0 is looked up. A null cell and a cell of another kind both lead
    // to the front cell.
    SkillBoard::Cell* ready = board_.cellOf(kept<HeroSkillInfo>().getIsCanLevelSkill().value_or(0));
    board_.choose(ready && ready->type == UnActiveSkill ? ready : &board_.cells().front());
}

void HeroSkillUI::onRoleSkillUpdate(const Event::RoleSkillUpdate& update) {
    const HeroSkillInfo& skills = kept<HeroSkillInfo>();
    // The cells must take the new data before the chosen one is compared with the update.
    board_.assignSkills();
    if (board_.chosen()->id == update.skillID && board_.chosen()->type == UnActiveSkill) {
        sheet_.playLevelUpEffect();
        // The choice moves on only when this skill can't be raised again but some skill can.
        // Otherwise it stays, so that the player can go on with the same one.
        if (!skills.getIsLevelUp(update.skillID) && skills.getIsCanLevelSkill()) chooseDefault();
    }
    refreshView();
}

// Passive skills are raised with books. Active ones show the player's practice instead.
void HeroSkillUI::refreshView() {
    constexpr int readyEffect = 34025;
    board_.showLearnt();
    for (SkillBoard::Cell& cell : board_.cells()) {
        cell.onup->setVisible(cell.type == UnActiveSkill && kept<HeroSkillInfo>().getIsLevelUp(cell.id));
    }
    const SkillBoard::Cell& chosen = *board_.chosen();
    SkillDetail detail = sheet_.show(chosen.type, chosen.id);
    bool isPractised = chosen.type == ActiveSkill && detail.level;
    skillexp->setVisible(isPractised);
    if (isPractised) {
        describe->getChild("levelup")->setVisible(false);
        showPractice(chosen.id, *detail.level);
    }
    // The old light goes before a new one may be added; otherwise each refresh would leave one
    // more on the button. The weak reference is empty if the light has already gone.
    if (buttonLight_) buttonLight_->removeFromParent();
    if (detail.cost && detail.cost->isAffordable())
        buttonLight_ = addBtnEffect(sheet_.shownButton(), readyEffect).get();
}

void HeroSkillUI::showPractice(int skillId, SkillDetail::Level level) {
    const SkillMasteryRow* mastery = conf::skill_up_mastery().find(level.now);
    int needed = mastery ? mastery->exp : 0;
    // Practice beyond the need is cut off: 150 of 100 shows as 100/100 with a full bar, while 30
    // of 100 fills 30 percent. Without a mastery row the need is 0, the text 0/0 and the bar full.
    int practice = std::min(master().skills().skillList.at(skillId).skillExp, needed);
    // A full bar alone isn't enough: below the highest level the skill still counts as being
    // practised.
    SkillState state = practice >= needed && level.now >= level.max ? SkillState::practised : SkillState::practising;
    progress->setPercent(needed > 0 ? 100.0 * practice / needed : 100);
    txtexp->setString(fmt::format("{}/{}", practice, needed));
    txtexpdes->setString(HeroSkillDefine::SkillStateTxt(state));
    txtexpdes->setFontColor(HeroSkillDefine::SkillStateColor(state));
}
