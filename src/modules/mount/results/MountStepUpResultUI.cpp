/*
 * Presents a line's rise by a step. onShow gets the look, power and rewards from resultOf, hands
 * them to celebrate and then picks one of two lower halves. A new big step below the top shows
 * what it opens and, if known, what the next one will; a mere star, the top or a step that opens
 * nothing shows the attributes with their gains. The rewards wait in rewards_ until the screen
 * closes and are then named one by one.
 */
#include "modules/mount/results/MountStepUpResultUI.h"

#include "config/SkillRow.h"
#include "config/TitleRow.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Helpers.h"
#include "core/utils/Lang.h"
#include "modules/item/Item.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "modules/mount/MountAttributes.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/ui/LineModel.h"

#include <fmt/format.h>

// ---- the growth line's look

static ResultEffect resultLookOf(MountType type, int step) {
    // Starts from the line's usual look and moves it for this screen; the shifts are added to the
    // offsets it already has.
    ResultEffect look = LineModel::lookOf(type, step);
    auto shift = [&](Vec2 stand, Vec2 intro) {
        look.offset = look.offset + stand;
        look.offset2 = look.offset2 + intro;
    };
    if (type == TYPE_FQ && step <= 5) shift({0, -60}, {0, -60});  // a step, not a big step
    if (type == TYPE_LC) shift({0, 25}, {-38, 10});
    if (type == TYPE_ZQ) shift({0, 10}, {-40, 0});
    if (type == TYPE_LQ) shift({0, 35}, {});
    // A look with a second model goes without the additional one.
    if (look.id2 > 0) look.addid = 0;
    return look;
}

// The big step is padded to two digits in the name's picture: an oldType of 2 at big step 3 gives
// mountname_2_03.
ResultShowParams MountLogic::resultOf(MountType type, int step, std::int64_t curPower, std::int64_t upPower) {
    int bigStep = MountDefine::getBigStepByStep(step);
    ResultShowParams params{.titleNameRes = "qk.type.advancedsuccess",
                            .modelNameRes =
                                fmt::format("mountname_{}_{:02}", MountDefine::kindOf(type).oldType, bigStep),
                            .effect = resultLookOf(type, step),
                            .curPower = curPower,
                            .upPower = upPower};
    // The rewards belong to the step just completed: on reaching step 11 they come from the row
    // for step 10. Without such a row there are none.
    const StepRow* passed = MountInfo::getMountConfig(type, step - 1);
    if (passed) params.rewards = awardsFor(master().attributes().sex, passed->step_award);
    return params;
}

// ---- what a big step opens

enum class Opens { now, next };

// One layout for three places: nowOpen when it stands alone, now and next when there are two.
struct MountStepUpResultUI::OpenedPanel : Bound {
    Child<Image> title{this, "open"}, icon{this, "icon"}, drugType{this, "drugType"};
    Child<DisplayObject> ring{this, "ring"};
    Child<ItemGrid> item{this, "itemCon"};
    Child<Label> name{this, "lblName"};

    void show(const StepUpOpen& opened, const MountKind& kind, Opens when);
    void showSkill(int skillId);
    void showPill(Mount::Pill pill, const MountKind& kind);
    void showItem(const Award& award);
};

// What comes next has just two titles, for items and for everything else; what opens now has one
// for each sort.
static const char* titleOf(StepUpOpen::Kind kind, Opens when) {
    bool isItem = kind == StepUpOpen::award || kind == StepUpOpen::title;
    if (when == Opens::next) return isItem ? "qk.type.MountStepUp05" : "qk.type.MountStepUp06";
    if (isItem) return "qk.type.MountStepUp01";
    if (kind == StepUpOpen::skill) return "qk.type.MountStepUp02";
    return kind == StepUpOpen::zz ? "qk.type.MountStepUp04" : "qk.type.MountStepUp03";
}

static int itemOfTitle(int titleId) {
    const TitleRow* title = conf::title().find(titleId);
    return title ? title->firstItem() : 0;
}

void MountStepUpResultUI::OpenedPanel::show(const StepUpOpen& opened, const MountKind& kind, Opens when) {
    title->setSpriteFrameByName(titleOf(opened.kind, when));
    title->setFrameSize();
    // Each of the methods below turns on only what it needs, so everything optional goes off
    // first. The ring comes back on because showItem hides it.
    icon->setVisible(false);
    drugType->setVisible(false);
    item->setVisible(false);
    ring->setVisible(true);
    switch (opened.kind) {
    case StepUpOpen::skill: return showSkill(opened.id);
    case StepUpOpen::zz: return showPill(Mount::USE_PILL_TYPE_ZZ, kind);
    case StepUpOpen::cz: return showPill(Mount::USE_PILL_TYPE_CZ, kind);
    // One piece of the item, with the step and strength it is given at.
    case StepUpOpen::award: return showItem({opened.id, 1, opened.step, opened.streng_lv});
    case StepUpOpen::title: return showItem({itemOfTitle(opened.id)});
    }
}

void MountStepUpResultUI::OpenedPanel::showSkill(int skillId) {
    const SkillRow* skill = conf::skill().find(skillId);
    name->setString(skill ? skill->name : "");
    icon->setVisible(skill);
    if (skill) icon->setSpriteFrameByName(getSkillRoundIconRes(skillId));
}

void MountStepUpResultUI::OpenedPanel::showPill(Mount::Pill pill, const MountKind& kind) {
    constexpr int textAptitudePill = 111218, textGrowthPill = 111219;
    bool isAptitudePill = pill == Mount::USE_PILL_TYPE_ZZ;
    name->setString(lang(isAptitudePill ? textAptitudePill : textGrowthPill));
    icon->setVisible(true);
    // The frame combines the line and the pill kind: an oldType of 2 and a pill value of 1 give
    // mountdrug_2_1.
    icon->setSpriteFrameByName(fmt::format("mountdrug_{}_{}", kind.oldType, int(pill)));
    drugType->setVisible(true);
    drugType->setSpriteFrameByName(isAptitudePill ? "qk.type.mount03" : "qk.type.mount02");
}

void MountStepUpResultUI::OpenedPanel::showItem(const Award& award) {
    name->setString(Item::getItemName(award.itemTId));
    ring->setVisible(false);
    item->setVisible(true);
    item->show(award);
}

// ---- the screen

void MountStepUpResultUI::onShow(const Event::MountUIStepChange& rise) {
    const MountKind& kind = MountDefine::kindOf(rise.funType);
    int bigStep = MountDefine::getBigStepByStep(rise.step);
    // The halves left from an earlier rise go first, as only the chosen one is turned on again
    // below.
    for (Control* part : {starInfo.get(), attrGroup.get(), nowOpen.get(), doubleOpen.get()}) part->setVisible(false);
    // Closes before celebrate has started the countdown or anything has been drawn.
    if (rise.step <= 1 || !MountInfo::getMountConfig(kind.sType, rise.step)) return closeUI();

    // If steps 12 and 13 both belong to big step 2, a rise from 12 to 13 is only a star and gets
    // the other title.
    const bool isOnlyAStar = MountDefine::getBigStepByStep(rise.oldStep) >= bigStep;
    // The gain is the difference of the two powers: 1200 after 1000 gives 200.
    ResultShowParams params = MountLogic::resultOf(kind.sType, rise.step, rise.curPower, rise.curPower - rise.prePower);
    if (isOnlyAStar) params.titleNameRes = "qk.type.advancedsuccess04";
    rewards_ = params.rewards;
    celebrate(params);
    // Plays in addition to the sound from celebrate, for this one type and only if the big step
    // has a sound.
    if (std::string sound = Sound::rideUpdate(bigStep); kind.sType == TYPE_ZQ && !sound.empty()) {
        audioEngineManager().playEffect(sound);
    }

    bool isTop = bigStep >= kind.maxStep();
    if (isTop) showStars(MountDefine::getStarByStep(rise.step));
    std::optional<StepUpOpen> opened;
    // Stays empty at the top and for a mere star, which leads to the attributes below.
    if (!isTop && !isOnlyAStar) opened = MountInfo::getStepUpOpen(kind.sType, rise.step);
    if (!opened) return showAttributes(rise.oldProperty, rise.curProperty);
    // Looks exactly one big step ahead. If that opens something too, the double panel appears,
    // otherwise the single one.
    std::optional<StepUpOpen> coming = MountInfo::getStepUpOpen(kind.sType, rise.step + MountDefine::STEPS_OF_BIG_STEP);
    (coming ? doubleOpen : nowOpen)->setVisible(true);
    rowOf<OpenedPanel>(coming ? *now : *nowOpen).show(*opened, kind, Opens::now);
    if (coming) rowOf<OpenedPanel>(*next).show(*coming, kind, Opens::next);
}

// Names the rewards, which the panels usually don't show.
void MountStepUpResultUI::onButton() {
    constexpr int textGained = 71027;
    CelebrationUI::onButton();
    // Empties rewards_ while reading it, so a second call can't name the same rewards again.
    for (const Award& award : std::exchange(rewards_, {}))
        say(textGained, Item::colorName(award.itemTId, Item::getItemName(award.itemTId)), award.cnt);
}

void MountStepUpResultUI::showStars(int stars) {
    using namespace engine;
    // The stars appear one after another and shrink from double size: the first at once, the third
    // after 0.4 seconds.
    constexpr float each = 0.2f;
    starInfo->setVisible(true);
    for (int number = 1; number <= MountDefine::STEP_STAR; ++number) {
        DisplayObject& star = *starInfo->getChild("star" + std::to_string(number));
        // Resets every star, including those beyond the count, so that no animation from an
        // earlier rise goes on.
        star.stopAllActions();
        star.setVisible(false);
        star.setScale(2);
        if (number <= stars)
            star.runAction(sequence(delay(each * float(number - 1)), engine::show(), scaleTo(each, 1)));
    }
}

struct MountStepUpResultUI::AttributeRow : Bound {
    Child<Control> row{this, "."};
    Child<Label> name{this, "attName"}, value{this, "attValue"}, add{this, "addAttValue"};
    Child<DisplayObject> arrow{this, "arrow"};

    // A value of 130 after 100 shows a gain of 30. An attribute missing from the old list, or one
    // that hasn't risen, shows neither gain nor arrow. The name is left to the caller, as the
    // special attribute has a picture instead.
    void show(const LineAttribute& attribute, const LineAttributes& old) {
        const LineAttribute* before = MountAttributes::find(old, attribute.type);
        bool hasRisen = before && before->value < attribute.value;
        row->setVisible(true);
        value->setString(MountAttributes::valueText(attribute.type, attribute.value));
        add->setString(hasRisen ? MountAttributes::valueText(attribute.type, attribute.value - before->value) : "");
        arrow->setVisible(hasRisen);
    }
};

void MountStepUpResultUI::showAttributes(const LineAttributes& old, const LineAttributes& current) {
    // The last row is kept for the special attribute, which leaves seven for the listed types.
    constexpr int specialRow = 8;
    auto rowAt = [this](int number) -> AttributeRow& {
        return rowOf<AttributeRow>(*attrGroup->getChild("attr" + std::to_string(number)));
    };
    attrGroup->setVisible(true);
    for (int number = 1; number <= specialRow; ++number) rowAt(number).row->setVisible(false);
    int filled = 0;
    // This list sets the order of the rows. Types that the line lacks are skipped without leaving
    // a gap, as filled counts only the rows used.
    for (int type : MountDefine::PRO_LIST_TYPS) {
        const LineAttribute* attribute = MountAttributes::find(current, type);
        if (!attribute) continue;
        rowAt(++filled).show(*attribute, old);
        rowAt(filled).name->setString(MountAttributes::getPropertyStrByType(type));
    }
    if (const LineAttribute* special = MountAttributes::lastSpecial(current)) {
        rowAt(specialRow).show(*special, old);
        // For a special attribute the property's string is the name of a picture frame, not a text
        // to show.
        specialName->setSpriteFrameByName(MountAttributes::getPropertyStrByType(special->type));
    }
}
