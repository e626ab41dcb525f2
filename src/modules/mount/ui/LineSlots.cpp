/*
 * Fills the slots around a growth line's figure and answers taps on them. refresh() redraws the
 * skills, equipment, pills and change button for the line that the page shows at that moment, and
 * the events in listen() do nothing but call it. No item or skill data is kept between two
 * refreshes. The page has to select its line before refresh() runs, as the slots read their type,
 * bag and step row from it.
 */
#include "modules/mount/ui/LineSlots.h"

#include "config/EquipTables.h"
#include "config/ItemRow.h"
#include "core/base/Shader.h"
#include "core/net/Network.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/Tips.h"
#include "modules/master/Bag.h"
#include "modules/master/SkillBook.h"
#include "modules/mount/LineEquip.h"
#include "modules/mount/MountLogic.h"
#include "modules/mount/ui/MountContentUINew.h"

#include <fmt/format.h>

// The paths start at one slot's node, so refresh() can use the same struct for skill1, skill2 and
// so on.
struct LineSlots::SkillSlot : Bound {
    Child<Button> button{this, "icon"};
    Child<Image> icon{this, "icon/icon"};
    Child<Control> lock{this, "icon/lock"};
    Child<Label> lockText{this, "icon/lock/lblSkillName"};
};

struct LineSlots::PillSlot : Bound {
    Child<Button> button{this, "icon"};
    Child<Image> icon{this, "icon/icon"};
    Child<Control> count{this, "icon/numBg"}, lock{this, "icon/lock"};
    Child<Label> countText{this, "icon/numBg/txtbag"}, lockText{this, "icon/lock/lblOpen"};
};

void LineSlots::build() {
    bind(page_, "newMountUI");
    // slideAside() fades the group nodes themselves, so their children have to take over the
    // opacity.
    for (Control* group : std::initializer_list<Control*>{skills.get(), equipGroup.get(), change.get()}) {
        group->setCascadeOpacityEnabled(true);
    }
    change->onClick = [this] {
        // The type is copied first, so that nothing is read from the page after its window was
        // closed.
        MountType type = page_.kind().sType;
        uiManager().closeUI(Screen::MountUI);
        lineLooks().open(type);
    };
}

void LineSlots::listen() {
    auto hear = [this]<class... Events>() {
        (eventBus().listen<Events>(page_.scope(), [this](const Events&) { refresh(); }), ...);
    };
    // The lambda has no parameter from which the event types could be deduced, so operator() is
    // named with its list. A further event that should redraw the slots just joins this list.
    hear.operator()<Event::BagRefresh, Event::EquipUpdate, Event::RoleSkillUpdate, Event::MountUIUpdateAptiTimes,
                    Event::MountUIUpdateNeidianTimes>();
}

void LineSlots::refresh() {
    refreshChangeBtn();
    // Without a step row the rest can't be drawn: showSkill() and showPill() dereference it. The
    // change button doesn't need it and is refreshed before.
    if (!page_.stepRow()) return;
    std::vector<int> all = MountInfo::getShowSkillsByType(page_.kind().sType);
    // Slots count from 1, the vector from 0: with three skills, slot 3 shows all[2] and slot 4 is
    // hidden. The number also tells the skill window which skill to open.
    for (int number = 1; number <= MountDefine::SKILL_ICON_NUM; ++number) {
        DisplayObject& slot = *skills->getChild("skill" + std::to_string(number));
        slot.setVisible(number <= std::ssize(all));
        if (slot.isVisible()) showSkill(rowOf<SkillSlot>(slot), all[std::size_t(number - 1)], number);
    }
    // The place is used in three ways: in the cell's name, as the position in the line's own bag,
    // and as the subtype by which fitting items are found.
    for (int place = 1; place <= MountDefine::EQUIP_ICON_NUM; ++place) {
        showPiece(*equipGroup->getChild<ItemGrid>("equip" + std::to_string(place)), place);
    }
    showPill(rowOf<PillSlot>(*aptitude), Mount::USE_PILL_TYPE_ZZ);
    showPill(rowOf<PillSlot>(*growth), Mount::USE_PILL_TYPE_CZ);
}

void LineSlots::slideAside(bool aside) {
    using namespace engine;
    constexpr float seconds = 0.5f, distance = 100;
    for (Control* group : std::initializer_list<Control*>{skills.get(), equipGroup.get(), change.get()}) {
        // The skills leave to the left, the equipment and the change button to the right. The
        // target is counted from home(), not from the present position, so a slide that is
        // interrupted and reversed still ends at the right place.
        float shift = !aside ? 0 : group == skills.get() ? -distance : distance;
        group->stopAllActions();
        group->noBoundingBox = aside;
        group->runAction(together(moveTo(seconds, group->home() + Vec2{shift, 0}), fadeTo(seconds, aside ? 0 : 255)));
    }
}

void LineSlots::showSkill(SkillSlot& slot, int skillId, int number) {
    constexpr int textOpensAt = 132205;
    MountType type = page_.kind().sType;
    bool isStepSkill = MountInfo::isStepSkill(skillId);
    // A skill without an opening big step gets 0, which keeps its lock hidden. With 3, the lock
    // shows at big step 2 and is gone at 3.
    int opensAt = MountInfo::getSkillOpenBigStepByFunStr(skillId, type).value_or(0);
    auto open = [type, number] { uiManager().openUI(Screen::MountSkillUI, type, number); };

    slot.icon->setSpriteFrameByName(getSkillRoundIconRes(skillId));
    slot.button->onClick = open;
    // The button depends on the skills in the step row, the lock on the big step. A disabled skill
    // button is given the same open handler, unlike a pill, which gets a refusal.
    if (isStepSkill || contains(page_.stepRow()->skill, skillId)) enable(*slot.button);
    else disable(*slot.button, open);
    slot.lock->setVisible(!isStepSkill && page_.line().bigStep() < opensAt);
    slot.lockText->setString(lang(textOpensAt, opensAt));
    commonUI().setRedDot(*slot.button, MountInfo::canAffordNextLevel(skillId));
}

// ---- equipment

int LineSlots::templateOf(int place) const {
    // The first matching item stands for an empty place, as the grey icon and in the tip. It is 0
    // if there is no such item.
    std::vector<int> templates = Item::getItemsByType(page_.kind().equipType, place);
    return templates.empty() ? 0 : templates.front();
}

// showPiece() and onPieceTapped() share this filter, so the marks on a cell and a tap on it deal
// with the same candidates.
static Bag::Units wearablePieces(const MountKind& kind, int place) {
    Bag::Units pieces = Bag::getItemByTypeAndSubType(kind.equipType, place);
    std::erase_if(pieces, [](const BagUnit* piece) { return !MountLogic::checkCanWear(*piece); });
    return pieces;
}

// Called when no candidate has a higher step or strength. A piece of equal step and strength can
// still have more power, say 520 against 500, and that is enough here.
static bool canBeImproved(const BagUnit& worn, const Bag::Units& pieces) {
    bool refinable = worn.refinement_lv < Item::getEquipRefinementMaxLvByStep(worn.step) &&
                     Mount::getMountEquipStateByItemTId(worn.itemTId) == MOUNT_EQUIP_STATE::CAN_REFINE;
    return refinable || std::ranges::any_of(pieces, [&](const BagUnit* piece) { return piece->power > worn.power; });
}

void LineSlots::showPiece(ItemGrid& cell, int place) {
    const BagUnit* worn = Bag::getItemByPos(page_.kind().bagType, place);
    Bag::Units pieces = wearablePieces(page_.kind(), place);
    // Pairs compare the step first and the strength only on a tie: (4, 1) beats (3, 5), and an
    // equal pair is not better. For an empty place, any wearable piece counts.
    bool hasBetter = std::ranges::any_of(pieces, [&](const BagUnit* piece) {
        return !worn || std::pair(piece->step, piece->strength) > std::pair(worn->step, worn->strength);
    });

    // The guide arrow is taken off at each refresh and put back at the end only while a better
    // piece is there.
    GuideInterface::removeGuideArrow(&cell);
    cell.clearGrid();
    if (worn) {
        cell.setIcon(worn->itemTId, 1, worn->step, worn->strength);
        cell.setStep(fmt::format("+{}", worn->refinement_lv), "step");
        cell.shader();
    } else {
        cell.setIcon(templateOf(place));
        cell.setStep();
        cell.setQuality(1);
        cell.shader(Shader::SHADER_TYPE_GRAY);
    }
    // The plus: a piece of a higher step or strength. The arrow: this one can be refined, or another has more power.
    cell.setPlusLeftBottom(hasBetter);
    // worn is tested first because canBeImproved() dereferences it. Testing hasBetter keeps the
    // plus and the arrow from showing together.
    cell.setLvup(worn && !hasBetter && canBeImproved(*worn, pieces));
    cell.onTap = [this, place] { onPieceTapped(place); };
    if (hasBetter) GuideInterface::doGuide(&cell, GUIDE_ID::MOUNT_EQUIP_STEP_GUIDE, worn ? 1 : 2);
}

// The bag is read again at the tap, since it may have changed after the cell was drawn. A worn
// piece opens the refining window, and an empty place without candidates shows a tip.
void LineSlots::onPieceTapped(int place) {
    const MountKind& kind = page_.kind();
    if (Bag::getItemByPos(kind.bagType, place)) return MountLogic::openEquipRefineUI({kind.sType, place});
    Bag::Units pieces = wearablePieces(kind, place);
    if (pieces.empty()) return Item::showEquipTip({.unit = {.itemTId = templateOf(place)}});
    // max() needs a range that isn't empty, which the return above ensures. The choice goes by
    // power, not by step and strength as for the plus.
    const BagUnit* strongest = std::ranges::max(pieces, {}, &BagUnit::power);
    network().sendMsg(
        CS_BAG_DRAG{.fromBag = BagType::BAG, .fromPos = strongest->pos, .toBag = kind.bagType, .toPos = place});
}

// ---- pills and illusions

void LineSlots::showPill(PillSlot& slot, Mount::Pill pill) {
    constexpr int textOpensAt = 111227;
    MountType type = page_.kind().sType;
    PillLimit limit = MountInfo::pillOf(*page_.stepRow(), pill);
    // The table gives a step, while the lock and its text work with big steps.
    int opensAt = MountDefine::getBigStepByStep(MountInfo::getPillOpenStep(type, pill));

    slot.icon->setSpriteFrameByName(fmt::format("mountdrug_{}_{}", page_.kind().oldType, int(pill)));
    slot.button->onClick = [=] { MountLogic::openUsePillUI(type, pill, limit.itemTId); };
    // The pill's limit in the present step row decides whether the button works. If it is 0, a tap
    // tells the big step at which the pill opens.
    if (limit.max > 0) enable(*slot.button);
    else disable(*slot.button, [=] { refuse(textOpensAt, opensAt); });
    slot.count->setVisible(mountInfo().canTakePill(type, pill));
    slot.countText->setString(Bag::getCntByItemTId(limit.itemTId));
    slot.lock->setVisible(page_.line().bigStep() < opensAt);
    slot.lockText->setString(lang(textOpensAt, opensAt));
}

void LineSlots::refreshChangeBtn() {
    MountType type = page_.kind().sType;
    change->setVisible(lineLooks().areOffered(type));
    commonUI().setRedDot(*change, lineLooks().hasSomethingToDo(type));
}
