/*
 * Draws the list of advance dungeons held in dupInfo() as columns, and turns a tap on a column's
 * button into a message or an entry. knownDups filters the list for both the columns and the
 * scroll target, so that a place in one is the same place in the other. nextStepOf alone decides
 * which button a column offers and which column is scrolled to. The panel keeps no copy of the
 * list: the events that onShow listens to make showColumns read it again and refill the columns.
 */
#include "modules/dupPages/advance/DupAdvanceUI.h"

#include "config/AwardRow.h"
#include "config/DupPageRow.h"
#include "config/FigureRow.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/sdk/SdkDefine.h"
#include "modules/sdk/SdkUtil.h"

static constexpr int textMayDrop = 69920, textNoneLeft = 10597, textSoManyLeft = 69927, textOpensAt = 69918;
static constexpr int textSweepIt = 70391, textFightIt = 70389, textResetIt = 70390;

namespace {

// The order counts: updateJumpIndex takes everything up to fight as playable without a reset.
enum class NextStep { sweep, fight, reset, none };

// A sweep goes before a fight, and a reset is offered only when no attempt is left. With maxNum 3
// and num 3, remainNum 2 gives reset and remainNum 0 gives none.
NextStep nextStepOf(const AdvanceDup& dup) {
    if (dup.sweep > 0) return NextStep::sweep;
    if (dup.maxNum > dup.num) return NextStep::fight;
    return dup.remainNum > 0 ? NextStep::reset : NextStep::none;
}

// The number of resets already bought is the index of the next one's price, so resetTime 0 reads
// the first entry. A value outside the table gives 0 instead of reading past its end.
int resetPriceOf(const AdvanceDup& dup) {
    bool hasPrice = dup.resetTime >= 0 && dup.resetTime < std::ssize(DupDefine::ResetAdvanceCost);
    return hasPrice ? DupDefine::ResetAdvanceCost[std::size_t(dup.resetTime)] : 0;
}

// True from the second reset on, or after the first once nothing is left to sweep, provided that a
// reset or a sweep remains. For example, resetTime 1 with sweep 0 and remainNum 1 passes, while
// resetTime 1 with sweep 1 does not.
bool hasExtraAward(const AdvanceDup& dup) {
    bool isSecondReset = dup.resetTime > 1 || (dup.resetTime == 1 && dup.sweep == 0);
    return isSecondReset && (dup.remainNum != 0 || dup.sweep != 0) && SdkUtil::isArea(AREA_VIETNAM);
}

struct AdvanceColumn : Bound {
    Child<Image> dupName{this, "dupName"};
    Child<Control> dupIcon{this, "dupIcon"}, cost{this, "cost"};
    Child<ItemGrid> award1{this, "award1"}, award2{this, "award2"}, award3{this, "award3"};
    Child<Label> difficulty{this, "difficulty"}, passAwardTxt{this, "passAwardTxt"}, dropAwardTxt{this, "dropAwardTxt"};
    Child<Label> remainTime{this, "remainTime"}, openLvTip{this, "openLvTip"}, costTxt{this, "cost/costTxt"};
    Child<Button> fight{this, "fight"}, wipe{this, "wipe"}, reset{this, "reset"};
    Child<DisplayObject> passed{this, "passed"}, extAwardTip{this, "extAwardTip"};
    int dupId = 0;

    void show(const AdvanceDup& dup) {
        const DupRow& row = Advance::rowOfDup(dup);
        dupName->setSpriteFrameByName(Advance::artOfKind(row.type, DupType::ADVANCEzhanji).titleName);
        difficulty->setString(row.name);
        // The figure is rebuilt only when the column gets another dungeon, so a plain refresh
        // leaves the running animation alone. The initial 0 makes the first call build it.
        if (dupId != dup.dupId) {
            dupId = dup.dupId;
            updateModelInfo(row);
        }
        updateAward(row);
        showState(dup, row);
        connect(dup);
    }

    void updateAward(const DupRow& row) {
        auto showOne = [](ItemGrid& cell, int awardId, std::size_t place) {
            Awards awards = doubled(conf::awardsOf(awardId), DupDefine::isDoubleNow(DupType::ADVANCE));
            // A cell with no award at its place is hidden. With a single pass award, award1 is
            // filled and award2 disappears.
            cell.setVisible(place < awards.size());
            if (place < awards.size()) cell.show(awards[place]);
        };
        showOne(*award1, row.pass_award, 0);
        showOne(*award2, row.pass_award, 1);
        showOne(*award3, row.drop_award, 0);
        passAwardTxt->setString(lang(DupText::passAward));
        dropAwardTxt->setString(lang(textMayDrop));
    }

    void updateModelInfo(const DupRow& row) {
        dupIcon->removeAllChildren();
        const AdvanceFigureRow* shown = conf::dup_jinjie().find(row.id);
        // Without a figure row the icon stays empty, since the old figure has already been
        // removed.
        if (!shown) return;
        const Table<FigureRow>& figures = conf::figure(shown->show1);
        // This one test picks the figure, its scale and its offset. The three belong together: the
        // fb_ values fit only the fb_ figure.
        bool isHere = checkEffectExt(figures.at(shown->show2).show_id);
        const FigureRow& figure = figures.at(isHere ? shown->show2 : shown->fb_show2);
        std::string name = "mount" + std::to_string(row.id);
        Vec2 addOffset{figure.show_add_offset_x.value_or(0), figure.show_add_offset_y.value_or(0)};
        auto effect = figure.show_add_id
                          ? EffectManager::createEffectMirrorById(name, figure.show_id, *figure.show_add_id, addOffset)
                          : EffectManager::createEffectById(name, figure.show_id);
        dupIcon->addChild(effect);
        effect->setScale(isHere ? shown->suofang : shown->fb_suofang);
        effect->setPosition(dupIcon->centerInner() + (isHere ? Vec2{shown->pianyi_x, shown->pianyi_y}
                                                             : Vec2{shown->fb_pianyi_x, shown->fb_pianyi_y}));
        effect->playAnimation(Loop::yes);
        if (!hasLevelFor(row)) effect->setEffect(Shader::SHADER_EFFECT_TYPE_GRAY);
    }

    // An open dungeon shows exactly one of wipe, fight, reset and passed; a closed one shows none
    // of them, but the level at which it opens. With maxNum 3 and num 1, the fight button comes
    // with a text for 2 attempts left.
    void showState(const AdvanceDup& dup, const DupRow& row) {
        bool isOpen = hasLevelFor(row);
        NextStep step = nextStepOf(dup);
        std::int64_t left = std::int64_t(dup.maxNum) - dup.num;
        openLvTip->setVisible(!isOpen);
        openLvTip->setString(lang(textOpensAt, row.enter_lev));
        remainTime->setVisible(isOpen && step != NextStep::reset);
        remainTime->setString(lang(left == 0 ? textNoneLeft : textSoManyLeft, left));
        wipe->setVisible(isOpen && step == NextStep::sweep);
        fight->setVisible(isOpen && step == NextStep::fight);
        reset->setVisible(isOpen && step == NextStep::reset);
        passed->setVisible(isOpen && step == NextStep::none);
        // Reads back the visibility set just above, so it has to come after the reset button's
        // line.
        cost->setVisible(reset->isVisible());
        costTxt->setString(resetPriceOf(dup));
        extAwardTip->setVisible(hasExtraAward(dup));
    }

    void connect(const AdvanceDup& dup) {
        wipe->setString(lang(textSweepIt));
        fight->setString(lang(textFightIt));
        reset->setString(lang(textResetIt));
        commonUI().setRedDot(*wipe, true);
        commonUI().setRedDot(*fight, true);
        // The handlers keep their own copy of dup, because the list it comes from lives only as
        // long as showColumns runs. Each refresh replaces them, so they act on the latest numbers.
        wipe->onClick = [dup] { network().sendMsg(CS_DUP_SWEEP{dup.dupId}); };
        fight->onClick = [dup] { Advance::join(dup.dupId); };
        reset->onClick = [dup] {
            // The message is sent only if checkGold accepts the price. The server works out the
            // price again from its own count.
            if (master().checkGold(resetPriceOf(dup))) network().sendMsg(CS_DUP_ADVANCE_RESET{dup.dupId});
        };
    }
};

std::vector<AdvanceDup> knownDups() {
    std::vector<AdvanceDup> dups = dupInfo().advanceDupInfo;
    // Dungeons without a config row are left out here, because a column draws its texts, awards
    // and level from that row.
    std::erase_if(dups, [](const AdvanceDup& dup) { return !conf::duplicate().find(dup.dupId); });
    return dups;
}

// The place, from 1, of the first dungeon that can be swept or fought; else of the first that can be reset.
int updateJumpIndex(const std::vector<AdvanceDup>& dups) {
    // Steps of none, reset, fight give 3; none, reset, none give 2; if nothing can be done, the
    // result is 1.
    auto target = std::ranges::find_if(dups, [](auto& dup) { return nextStepOf(dup) <= NextStep::fight; });
    if (target == dups.end()) target = std::ranges::find(dups, NextStep::reset, nextStepOf);
    return target == dups.end() ? 1 : int(target - dups.begin()) + 1;
}

}

void DupAdvanceUI::build() {
    itemList->setDirectionHorizontal();
    resetTip->setString(lang(DupText::resetsDaily));
}

void DupAdvanceUI::onShow() {
    Advance::askForListIfMissing();
    listen<Event::AdvanceDupRefresh>(&DupAdvanceUI::onRefreshUI);
    listen<Event::AdvanceDupChange, Event::OperateActivityDoubleUpdate>(&DupAdvanceUI::showColumns);
    // If the list has not arrived yet, this draws no columns and showNext does nothing;
    // onRefreshUI makes the first jump later.
    showColumns();
    showNext();
    after(0.1, [this] { checkNewGuide(); });
}

void DupAdvanceUI::onRefreshUI() {
    // Must be read before showColumns fills the list. Only the first filling scrolls, so later
    // refreshes do not move the list under the player's finger.
    bool isFirst = itemList->getItemNum() == 0;
    showColumns();
    if (isFirst) showNext();
}

void DupAdvanceUI::showNext() {
    if (itemList->getItemNum() == 0) return;
    // Jumps to the item before the target, which leaves the target second in view. Target 4 jumps
    // to 3, and target 1 stays at 1 because of the lower limit.
    itemList->jumpToItemOffsetTop(std::max(1, updateJumpIndex(knownDups()) - 1));
    checkPoolGuide();
}

void DupAdvanceUI::showColumns() {
    std::vector<AdvanceDup> dups = knownDups();
    itemList->setItemNum(int(dups.size()));
    itemList->setHideInvisible(true);
    for (std::size_t i = 0; i < dups.size(); ++i) rowOf<AdvanceColumn>(*itemList->getItems()[i]).show(dups[i]);
}

void DupAdvanceUI::checkNewGuide() {
    if (itemList->getItemNum() == 0) return;
    guide::showStep(GUIDE_ID::DUP_ADVANCE_GUIDE, 2, *rowOf<AdvanceColumn>(*itemList->getItem(1)).fight);
}

void DupAdvanceUI::checkPoolGuide() {
    if (!takePoolGuiding(GUIDE_ID::DUP_ADVANCE_GUIDE, 2)) return;
    for (const Ref<DisplayObject>& item : itemList->getItems()) {
        AdvanceColumn& column = rowOf<AdvanceColumn>(*item);
        // Relies on the dupId that show() stored, so the columns must be filled first. The first
        // dungeon that can be entered gets the arrow, and the return ends the search.
        if (!Dup::isDupCanEnter(DupType::ADVANCE, column.dupId)) continue;
        item->setZOrder(1);
        return GuideInterface::createGuideArrow(*column.fight, lang(DupText::tapToFight), GUIDE_ARROW_DIR::RIGHT);
    }
}
