/*
 * Shows the options of auto-fight and stores each change at once. build ties the boxes to their
 * settings, onShow loads the stored values, and showSkills fits icons, names and usable boxes to
 * the skills the player has. showSkills runs again whenever the skills change, so a skill learnt
 * while the page is open becomes usable.
 */
#include "modules/settings/ui/HookSettingsUI.h"

#include "config/SkillRow.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/SkillBook.h"
#include "modules/settings/Settings.h"
#include "protocol/PlayerProtocol.h"

struct HookSettingsUI::Skill : Bound {
    Child<CheckBox> box{this, "."};
    Child<Image> icon{this, "icon"};
    Child<Label> name{this, "name"};
    Child<DisplayObject> tickGround{this, "tickGround"}, tick{this, "tick"};
    Child<Label> always{this, "always"};
};

HookSettingsUI::Skill& HookSettingsUI::skillAt(int position) {
    return rowOf<Skill>(*getChild("skill" + std::to_string(position)));
}

static void setUsable(CheckBox& box, bool usable) {
    box.touchEnabled = usable;
    box.setEffect(usable ? Shader::SHADER_EFFECT_TYPE_NONE : Shader::SHADER_EFFECT_TYPE_GRAY);
}

void HookSettingsUI::build() {
    constexpr int textUseRageSkill = 130724, textReviveAtHome = 130725, textAlways = 132224;
    // The loop leaves out the first position, which has no switch. Position 3 is the child skill3
    // and, as the table starts at 0, its element 2.
    for (int position = SKILL_POS_2; position <= SKILL_POS_4; ++position) {
        connect(*skillAt(position).box, SETTINGS_ID_HOOK_SKILL[position - 1]);
    }
    connect(*xinfa, SETTINGS_ID_HOOK_XINFA);
    connect(*home, SETTINGS_ID_HOOK_HOME);
    xinfa->label()->setString(lang(textUseRageSkill));  // 怒气满时释放绝技
    home->label()->setString(lang(textReviveAtHome));   // 阵亡后自动回城复活

    Skill& plainHit = skillAt(SKILL_POS_1);
    plainHit.tickGround->setVisible(false);
    plainHit.tick->setVisible(false);
    plainHit.always->setVisible(true);
    plainHit.always->setString(lang(textAlways));  // 自动释放
}

// The handler keeps the pointer and not a copy of the text, so the id must be a constant that
// outlives the box.
void HookSettingsUI::connect(CheckBox& box, const char* settingsId) {
    box.onChange = [settingsId](bool on) { Settings::setSettings(settingsId, on); };
}

void HookSettingsUI::onShow() {
    listen<Event::RoleSkillInit, Event::RoleSkillUpdate>(&HookSettingsUI::showSkills);
    // Written at every show, so a stored false for the basic attack doesn't last.
    Settings::setSettings(SETTINGS_ID_HOOK_SKILL1, true);
    for (int position = SKILL_POS_2; position <= SKILL_POS_4; ++position) {
        skillAt(position).box->setSelected(Settings::isOn(SETTINGS_ID_HOOK_SKILL[position - 1]),
                                           CheckBox::Tell::nobody);
    }
    xinfa->setSelected(Settings::isOn(SETTINGS_ID_HOOK_XINFA), CheckBox::Tell::nobody);
    home->setSelected(Settings::isOn(SETTINGS_ID_HOOK_HOME), CheckBox::Tell::nobody);
    showSkills();
}

void HookSettingsUI::showSkills() {
    const std::map<int, int>& placed = master().skills().skillPosList;
    for (int position = SKILL_POS_1; position <= SKILL_POS_4; ++position) {
        bool learnt = placed.contains(position);
        // An empty position still shows the skill that belongs there for the player's sex, but
        // greyed.
        int skillId = learnt ? placed.at(position) : getSkillIdWithPos(position, int(master().attributes().sex));
        Skill& skill = skillAt(position);
        skill.icon->setSpriteFrameByName(getSkillIconRes(skillId));
        skill.name->setString(getSkillConfig(skillId).name);
        setUsable(*skill.box, learnt);
    }
    // Must follow the loop, which makes the box touchable once the skill is learnt. Just the touch
    // is taken away, so the box isn't greyed by this.
    skillAt(SKILL_POS_1).box->touchEnabled = false;
    setUsable(*xinfa, placed.contains(SKILL_POS_XINFA));
}
