/*
 * Fills a window with the skills of one growth line and the details of the selected one. onShow
 * stores the line and the slot, subscribes to skill, bag and step events and runs showSkills,
 * which redraws the slots and ends in selectSkillItem. That one picks between two layouts:
 * showComparison for a learnt skill that an item can still raise, showAlone for the rest. The
 * button sends a request and changes no level itself; a new level appears when an event runs
 * showSkills again.
 */
#include "modules/mount/popups/MountSkillUI.h"

#include "config/SkillRow.h"
#include "config/SkillUpRow.h"
#include "core/base/Shader.h"
#include "core/managers/AudioEngineManager.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Motions.h"
#include "core/ui/RichText.h"
#include "core/ui/SharedEffects.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"
#include "modules/master/SkillBook.h"
#include "modules/mount/MountInfo.h"

#include <fmt/format.h>

static constexpr int textLevelUnit = 86024;

// The table's text for a level has two parts: the effect of that level, and of the next one. For level 0 they say how
// to learn the skill, and its first effect.
struct SkillTexts {
    std::string first, second;
    std::int64_t fight = 0;
};

// Cuts the level's text at the first separator: if that were a bar, "A|B" would give first = "A"
// and second = "B". Without a separator the whole text lands in first. The marker is removed once,
// from first. An unknown skill or a level beyond the table gives empty texts and a fight of 0.
// Only the upper end is checked, so the level must be 0 or more.
static SkillTexts textsOf(int skillId, int level) {
    constexpr int textMarker = 86022, textSeparator = 86023;
    const SkillDesRow* row = conf::skill_des().find(skillId);
    if (!row || level >= std::ssize(row->index)) return {};
    const SkillLevelText& text = row->index[std::size_t(level)];
    std::string marker = lang(textMarker), separator = lang(textSeparator);
    std::size_t split = text.des.find(separator);
    SkillTexts words{text.des.substr(0, split), "", text.fight};
    // Needs the check: npos plus the separator's length would wrap round to a small offset, and
    // second would repeat part of the first text.
    if (split != std::string::npos) words.second = text.des.substr(split + separator.size());
    if (std::size_t at = words.first.find(marker); at != std::string::npos) words.first.erase(at, marker.size());
    return words;
}

struct MountSkillUI::Slot : Bound {
    Child<Image> icon{this, "icon"};
    Child<Label> name{this, "name"}, level{this, "skilllevel"}, notLearnt{this, "btnTxt"};
    Child<DisplayObject> arrow{this, "arrow"}, selectIcon{this, "selectIcon"};
};

struct MountSkillUI::Detail : Bound {
    Child<Image> icon{this, "skillicon"};
    Child<Label> name{this, "skillName"}, power{this, "powernode/powerNum"};
    Child<Control> powerNode{this, "powernode"};
    Child<RichText> description{this, "currSkillDesc"};

    void show(const SkillRow& skill, int level, const std::string& text);
};

// The caller supplies the text because it doesn't always belong to the level shown: for a skill
// not learnt yet, showAlone passes level 1 with the second part of the text for level 0. The power
// is looked up here, under the level shown, and stays hidden for step skills.
void MountSkillUI::Detail::show(const SkillRow& skill, int level, const std::string& text) {
    constexpr int textStepLevel = 86030, textLevel = 86031;
    bool isStepSkill = MountInfo::isStepSkill(skill.id);
    icon->setSpriteFrameByName(getSkillIconRes(skill.id));
    name->setString(
        isStepSkill ? fmt::format("{}·{}{}{}", skill.name, lang(textStepLevel), skill.sub_level, lang(textLevelUnit))
                    : skill.name + " " + lang(textLevel, level));
    powerNode->setVisible(!isStepSkill);
    power->setString(textsOf(skill.id, level).fight);
    description->setString(text);
}

void MountSkillUI::build() {
    buttonLight_ = addBtnEffect(*lvup, effects::awardLight);
    lvup->onClick = [this] { onLevelupHandler(); };
    for (int number = 1; number <= MountDefine::SKILL_ICON_NUM; ++number) {
        onTap(slotNode(number), [this, number] { selectSkillItem(number); });
        showUpAndDownAct(*rowOf<Slot>(slotNode(number)).arrow, 5);
    }
}

void MountSkillUI::onShow(MountType type, int slot) {
    constexpr int textMountSkills = 89351;  // a title for each line, in their order
    type_ = type;
    // type_ must be set by now, as skillAt reads it. A slot number without a skill falls back to
    // the first slot.
    selectIdx_ = skillAt(slot) ? slot : 1;
    // The titles follow the order of the line types: TYPE_ZQ takes 89351, and the type one above
    // it takes 89352.
    uititle->setString(lang(textMountSkills + type - TYPE_ZQ));
    listen(&MountSkillUI::onSkillUpdate);
    listen<Event::BagRefresh>(&MountSkillUI::showSkills);
    listen<Event::MountUIStepSet>([this](const Event::MountUIStepSet& event) {
        if (event.funType == type_) showSkills();
    });
    showSkills();
}

// An update that leaves the level where it was needs no redraw.
void MountSkillUI::onSkillUpdate(const Event::RoleSkillUpdate& update) {
    if (MountInfo::skillLevelOf(update.skillID) != update.preLevel) showSkills();
}

// ---- the skills

Control& MountSkillUI::slotNode(int number) const {
    return *lefticons->getChild<Control>("skillcon" + std::to_string(number));
}

// Slots count from 1 and the list from 0, so slot 1 holds all[0]. The usable range ends at the
// number of icons or of skills, whichever is smaller. Callers must expect null, for a number
// outside it or a skill that the table lacks.
const SkillRow* MountSkillUI::skillAt(int number) const {
    std::vector<int> all = MountInfo::getShowSkillsByType(type_);
    bool isThere = number >= 1 && number <= std::min(MountDefine::SKILL_ICON_NUM, int(all.size()));
    return isThere ? conf::skill().find(all[std::size_t(number - 1)]) : nullptr;
}

// For a step skill, the variant for the line's current step; other skills have only one.
const SkillRow& MountSkillUI::variantOf(const SkillRow& skill) const {
    const StepRow* row = mountInfo().currentRow(type_);
    if (!row || skill.sub_level <= 0) return skill;
    // If the step's row lists no step skill, the skill that was passed in stands in for the
    // variant.
    auto* variant = findIf(row->skill, MountInfo::isStepSkill);
    return variant ? conf::skill().at(*variant) : skill;
}

// Asks under the variant's id, not the one listed for the slot, since the two can differ for a
// step skill once its line has moved on.
int MountSkillUI::levelOf(const SkillRow& skill) const { return MountInfo::skillLevelOf(variantOf(skill).id); }

void MountSkillUI::showSkills() {
    for (int number = 1; number <= MountDefine::SKILL_ICON_NUM; ++number) {
        slotNode(number).setVisible(skillAt(number));
        if (const SkillRow* skill = skillAt(number)) showSlot(rowOf<Slot>(slotNode(number)), *skill);
    }
    // Runs after the slots to refresh the details as well; passing the stored number keeps the
    // player's selection through a redraw.
    selectSkillItem(selectIdx_);
}

void MountSkillUI::showSlot(Slot& slot, const SkillRow& skill) {
    const MountInfo& info = mountInfo();
    const StepRow* row = info.currentRow(type_);
    bool isStepSkill = MountInfo::isStepSkill(skill.id);
    // Step skills keep their colours at every step. Others are grey until the row of the line's
    // current step lists them, and also when there is no such row.
    bool isReached = isStepSkill || (row && contains(row->skill, skill.id));
    int level = levelOf(skill);
    slot.icon->setSpriteFrameByName(getSkillIconRes(skill.id));
    slot.icon->setEffect(isReached ? Shader::SHADER_EFFECT_TYPE_NONE : Shader::SHADER_EFFECT_TYPE_GRAY);
    slot.name->setString(skill.name);
    slot.notLearnt->setVisible(level == 0);
    // A learnt step skill shows the line's big step in place of its own level: with the line at
    // big step 3 the slot says 3, even if the skill's level is 1.
    slot.level->setString(
        level == 0 ? "" : std::to_string(isStepSkill ? info[type_].bigStep() : level) + lang(textLevelUnit));
    slot.arrow->setVisible(MountInfo::canAffordNextLevel(skill.id));
}

// ---- the selected skill

void MountSkillUI::selectSkillItem(int number) {
    constexpr int textLevelUp = 70144, textGoStepUp = 130559;
    const SkillRow* skill = skillAt(number);
    // Leaves the earlier selection in place, as selectIdx_ hasn't been touched yet.
    if (!skill) return;
    selectIdx_ = number;
    for (int other = 1; other <= MountDefine::SKILL_ICON_NUM; ++other) {
        rowOf<Slot>(slotNode(other)).selectIcon->setVisible(other == number);
    }

    int level = levelOf(*skill);
    // With a maximum of 10, an ordinary skill at level 3 gets the comparison and the button to
    // raise it. At level 0 it stands alone, with the button that points to the line's steps; at
    // level 10 it stands alone without a button.
    bool canStillRise = level > 0 && level < skill->max_lv && !MountInfo::isStepSkill(skill->id);
    skillComp->setVisible(canStillRise);
    skillOne->setVisible(!canStillRise);
    lvup->setVisible(canStillRise || level == 0);
    lvup->setString(lang(canStillRise ? textLevelUp : textGoStepUp));
    // Clears what showCost may have left behind for another skill. It has to come before
    // showComparison, whose showCost may disable the button again or turn on its light.
    enable(*lvup);
    buttonLight_->setVisible(false);
    if (canStillRise) showComparison(*skill, level);
    else showAlone(variantOf(*skill), level);
}

void MountSkillUI::showAlone(const SkillRow& skill, int level) {
    constexpr int textDistance = 86020, textCoolDown = 86021, textEvery = 12442, textSeconds = 50619;
    constexpr int textAtTop = 86027, textNeverRises = 86028, textRisesWithLine = 86029;
    bool isStepSkill = MountInfo::isStepSkill(skill.id);
    // Step skills use just the table's first two entries: level 0 stays 0, and level 5 reads the
    // text for level 1.
    SkillTexts words = textsOf(skill.id, isStepSkill ? std::min(level, 1) : level);
    // The text for level 0 starts with how to learn the skill, which goes into the notice further
    // down. The first effect is its second part, so that becomes the description, under level 1.
    rowOf<Detail>(*skillOne).show(skill, std::max(level, 1), level == 0 ? words.second : words.first);
    notLearnt->setVisible(level == 0);
    // The table's value is divided by 1000 to get seconds: 8000 gives 8.
    skillCD->setString(isStepSkill ? lang(textCoolDown, lang(textEvery), skill.cd / 1000.0, lang(textSeconds)) : "");
    skillDistance->setString(isStepSkill ? lang(textDistance, skill.dis) : "");

    if (level == 0) notice->setString(words.first);
    else if (!isStepSkill) notice->setString(lang(textAtTop));
    else if (skill.max_lv <= 1) notice->setString(lang(textNeverRises));
    else notice->setString(lang(textRisesWithLine, MountLogic::getStrByType(type_)));
}

// Both descriptions come from the current level's text, which already includes the next effect.
// The gain in power needs the entries of both levels: 500 now and 650 next show 150.
void MountSkillUI::showComparison(const SkillRow& skill, int level) {
    SkillTexts words = textsOf(skill.id, level);
    rowOf<Detail>(*currlevel).show(skill, level, words.first);
    rowOf<Detail>(*nextlevel).show(skill, level + 1, words.second);
    addPower->setString(textsOf(skill.id, level + 1).fight - words.fight);
    // Costs are filed under the level to be reached: going from 3 to 4 reads the row for 4.
    // Without a row the button disappears too, although selectSkillItem has just shown it.
    const SkillUpRow* cost = conf::skillUp(skill.id, level + 1);
    levelupcon->setVisible(cost);
    lvup->setVisible(cost);
    if (cost) showCost(*cost);
}

void MountSkillUI::showCost(const SkillUpRow& cost) {
    constexpr int textTooLittleToRaise = 21027;
    std::int64_t owned = Bag::getCntByItemTId(cost.item_id);
    // Owning exactly the number needed is enough: 5/5 is green and lights the button.
    bool enough = owned >= cost.item_num;
    skillBook->setIcon(cost.item_id);
    costText->setString(fmt::format("{} {}/{}", Item::getItemName(cost.item_id), owned, cost.item_num));
    costText->setFontColor(enough ? Color{0, 255, 0} : Color{255, 80, 64});
    buttonLight_->setVisible(enough);
    if (!enough) disable(*lvup, [] { refuse(textTooLittleToRaise); });  // 材料不足，无法升级
}

// A skill that isn't learnt yet comes with a step of the line: the button only closes this window.
void MountSkillUI::onLevelupHandler() {
    const SkillRow* skill = skillAt(selectIdx_);
    if (!skill || levelOf(*skill) == 0) return closeUI();
    // The reply may come after the window has closed, hence the weak reference. The slot number is
    // copied, so the effect plays on the skill that was raised even if the player has selected
    // another one meanwhile.
    network().sendMsg(CS_PLAYER_SKILL_UP{skill->id}, [screen = WeakRef(this), number = selectIdx_] {
        if (!screen) return;
        createAutoreleaseEffect(screen->slotNode(number), effects::improved, "success");
        audioEngineManager().playEffect(Sound::ITEM_LEVEL_UP);
    });
}
