/*
 * Lets the player select a slot, choose a rune from the bag for it and inlay that rune.
 * selectPosition sets position_, from which showWorn and showBag draw; a tap on an offer sets
 * chosenItemId_, which inlay sends. The answer arrives in onPutResult, which opens RuneResultUI,
 * and onLanded redraws the slot once that screen reports back. isInlaying_ spans the time from
 * request to answer. The power display is paused from the request on, so each outcome must either
 * end the pause or leave that to the result screen.
 */
#include "modules/rune/ui/RuneUI.h"

#include "config/RuneRow.h"
#include "core/SystemEvents.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Effects.h"
#include "core/ui/Progress.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/Gate.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/Item.h"
#include "modules/master/Master.h"
#include "modules/power/Power.h"
#include "modules/rune/RuneDefine.h"
#include "modules/rune/ui/RuneLooks.h"

static constexpr int textRunes = 100985, textWorn = 130700, textInBag = 132223, textInlay = 50151001, textScore = 92999;
static constexpr int textSlotEmpty = 100977, textNoneInBag = 100978, textHelp = 100979;
static constexpr int textOpensAt = 100980, textRuneNeedsLevel = 100981, textHoleClosed = 100982;
static constexpr float turnSeconds = 0.3f;

static int openLevelOf(int pos) { return conf::rune_hole_data().at(pos).open_lv; }
static void sayWhyClosed(int pos) {
    auto opensWith = SYSFUNCDEFINE(conf::rune_hole_data().at(pos).open);
    Gate().level(openLevelOf(pos), textHoleClosed).func(opensWith).checkOrSay();
}
static bool isMarked(int pos) { return kept<RuneInfo>().isRed[std::size_t(pos)]; }

WindowData RuneWindowUI::getWindowData() { return {pageKind<RuneUI>("rune/RuneUISkin"), lang(textRunes)}; }

struct RuneUI::Slot : Bound {
    Child<Control> slot{this, "."};
    Child<ItemGrid> icon{this, "icon"};
    Child<DisplayObject> selectImg{this, "selectImg"}, lockNode{this, "lockNode"};
    Child<Label> level{this, "lockNode/level"};
};

// Positions count from 1, like the children item1, item2 and so on of the group.
RuneUI::Slot& RuneUI::slotAt(int pos) const { return rowOf<Slot>(*group->getChild("item" + std::to_string(pos))); }

void RuneUI::build() {
    wornTitle->setString(lang(textWorn));
    bagTitle->setString(lang(textInBag));
    wornHint->setString(lang(textSlotEmpty));
    bagHint->setString(lang(textNoneInBag));
    btnInlay->setString(lang(textInlay));
    btnInlay->onClick = [this] { inlay(); };
    btnHelp->onClick = [this] { showHelp(lang(texts::rules), lang(textHelp), btnHelp.get(), {20, 0}); };
    btnOverview->onClick = [this] { turnOverviewButton(-90, [] { uiManager().openUI(Screen::RuneOverView); }); };
    // Starting to scroll drops the choice, which also hides the inlay button until a rune is
    // tapped again.
    baglist->on<Event::ScrollEvent>([this](const Event::ScrollEvent& scroll) {
        if (scroll.etype == ScrollKind::began) selectRune(0);
    });
    for (int pos = 1; pos <= RUNE_SLOTS; ++pos) {
        slotAt(pos).icon->setTouchable(false);
        slotAt(pos).level->setString(lang(textOpensAt, openLevelOf(pos)));
        onTap(*slotAt(pos).slot, [this, pos] {
            // A tap on the slot already selected is ignored; selectPosition would clear the chosen
            // rune.
            if (pos != position_) selectPosition(pos);
        });
    }
}

// Chooses a pair of slots: the requested slot's, or else the last pair for which the bag has a better rune. Returns the
// pair's second slot if only that one can be improved, else the first.
static int firstChoice(int asked) {
    // Without a valid request the search runs down from the last slot and stops at the first
    // marked one, or at 1 if none is marked.
    if (!RuneDefine::isSlot(asked)) {
        asked = RUNE_SLOTS;
        while (asked > 1 && !isMarked(asked)) --asked;
    }
    // If the pair is 5 and 6, the result is 6 only when 6 is marked and 5 isn't; with both or
    // neither marked it is 5. A request for the second slot can therefore end at the first.
    int first = RuneDefine::firstOfPair(asked);
    return !isMarked(first) && isMarked(first + 1) ? first + 1 : first;
}

void RuneUI::onShow(int pos) {
    listen(&RuneUI::onPutResult);
    listen(&RuneUI::onLanded);
    listen<Event::RefreshAllAworr>(&RuneUI::followBag);
    listen<Event::RefreshRuneSlot>(&RuneUI::showSlots);
    listen<Event::RuneOverViewAni>([this](const Event::RuneOverViewAni&) { turnOverviewButton(0); });
    listen<Event::Disconnect>(&RuneUI::resumePower);
    listen<Event::UIGuideMsg>(&RuneUI::checkGuide);
    uiManager().closeSilently(Screen::ItemFastUseUI);
    // showSlots doesn't wait for an answer to this message: it draws what RuneInfo holds now, and
    // RefreshRuneSlot calls it again later.
    network().sendMsg(CS_RUNE_PANEL{});
    showSlots();
    // If a slot is already selected, it stays so and pos is ignored.
    if (position_ == 0) selectPosition(firstChoice(pos));
    checkGuide();
}

// ---- the slots

void RuneUI::showSlots() {
    for (int pos = 1; pos <= RUNE_SLOTS; ++pos) showSlot(pos);
    showMarks();
    showWorn();
    showBag();
}

void RuneUI::showSlot(int pos) {
    // pos must name an existing slot: unlike showWorn, this takes the pointer to be non-null.
    const RuneSlot& worn = *RuneInterface::getSlotByPos(pos);
    showRune(*slotAt(pos).icon, worn.id, worn.att);
}

void RuneUI::showMarks() {
    for (int pos = 1; pos <= RUNE_SLOTS; ++pos) {
        slotAt(pos).lockNode->setVisible(!RuneInterface::isHoleFunctionOpen(pos));
        refreshLevelUpIconAct(*slotAt(pos).slot, isMarked(pos));
    }
}

void RuneUI::selectPosition(int pos) {
    // A closed slot leaves the selection as it was. On the first show position_ can thus stay 0,
    // with no slot selected.
    if (!RuneInterface::isHoleFunctionOpen(pos)) return sayWhyClosed(pos);
    position_ = pos;
    // Must come before showBag, which would keep the old choice if that rune also fits the new
    // slot.
    chosenItemId_ = 0;
    for (int each = 1; each <= RUNE_SLOTS; ++each) slotAt(each).selectImg->setVisible(each == pos);
    showWorn();
    showBag();
}

struct WornRuneLine : RuneLine {
    Child<Progress> goodpg{this, "goodpg"}, badpg{this, "badpg"};
};

void RuneUI::showWorn() {
    // On the first show this runs while position_ is still 0, hence the test for null. Without a
    // slot even the hint for an empty one stays hidden.
    const RuneSlot* worn = RuneInterface::getSlotByPos(position_);
    bool isFilled = worn && worn->id != 0;
    wornName->setVisible(isFilled);
    wornScore->setVisible(isFilled);
    wornHint->setVisible(worn && !isFilled);
    emptyStand->setVisible(wornHint->isVisible());
    // Filled for an empty slot too, with no attributes, so that the lines of the slot shown before
    // don't remain.
    fill(*pglist, isFilled ? worn->att : std::vector<RuneAttribute>(),
         [](WornRuneLine& line, const RuneAttribute& attribute, int) {
        line.show(attribute);
        line.goodpg->setVisible(attribute.good == 1);
        line.badpg->setVisible(attribute.good != 1);
        // A value of 30 with a maximum of 120 gives 25 percent. A maximum of 0 gives 0 instead of
        // a division by zero, and a value above the maximum is held at 100 by the clamp.
        double percent = attribute.maxvalue > 0 ? 100.0 * double(attribute.value) / double(attribute.maxvalue) : 0;
        for (Progress* bar : {line.goodpg.get(), line.badpg.get()}) bar->setPercent(std::clamp(percent, 0.0, 100.0));
    });
    if (!isFilled) return;
    Item::showName(*wornName, worn->id);
    wornScore->setString(lang(textScore, RuneInfo::wornScore(position_)));
}

// ---- the bag's runes

struct RuneUI::Offer : Bound {
    Child<Control> row{this, "."}, attlist{this, "attlist"};
    Child<ItemGrid> defaultItem{this, "defaultItem"};
    Child<Label> name{this, "name"}, score{this, "score"};
    Child<DisplayObject> select{this, "select"};
    std::int64_t itemId = 0;
};

void RuneUI::showBag() {
    std::vector<RuneInfo::Candidate> candidates = RuneInfo::getItemDataListByPos(position_);
    // With no slot selected the list is no statement about the bag, so the hint stays hidden.
    bagHint->setVisible(position_ != 0 && candidates.empty());
    fill(*baglist, candidates,
         [this, worn = RuneInfo::wornScore(position_)](Offer& offer, const RuneInfo::Candidate& candidate, int) {
        showOffer(offer, candidate, worn);
    });
    auto isChosen = [this](const RuneInfo::Candidate& one) { return one.unit.itemId == chosenItemId_; };
    // A refill keeps the choice as long as the rune is still offered, and drops it otherwise.
    // selectRune is called in both cases, because the button and chooseHint depend on the new list
    // as well.
    selectRune(std::ranges::any_of(candidates, isChosen) ? chosenItemId_ : 0);
}

// The list doesn't change while the server's answer to an inlay is outstanding.
void RuneUI::followBag() {
    showMarks();
    if (!isInlaying_) showBag();
}

void RuneUI::showOffer(Offer& offer, const RuneInfo::Candidate& candidate, std::int64_t worn) {
    offer.itemId = candidate.unit.itemId;
    offer.row->setEffect(candidate.isUsable ? Shader::SHADER_EFFECT_TYPE_NONE : Shader::SHADER_EFFECT_TYPE_GRAY);
    showRune(*offer.defaultItem, candidate.unit.itemTId, candidate.unit.rune);
    offer.defaultItem->setTouchable(false);
    offer.defaultItem->setLock(!candidate.isUsable, candidate.minlv);
    // An equal score earns no mark: against a worn score of 500, a usable rune with 500 gets none
    // and one with 501 does. A rune the player can't use yet gets none however good it is.
    refreshLevelUpIconAct(*offer.defaultItem, candidate.isUsable && candidate.score > worn);
    Item::showName(*offer.name, candidate.unit.itemTId);
    if (!candidate.isUsable) offer.name->setColor({160, 160, 160});
    offer.score->setString(lang(textScore, candidate.score));
    offer.select->setVisible(offer.itemId == chosenItemId_);
    showRuneLines(*offer.attlist, candidate.unit.rune);
    onTap(*offer.row, [this, &candidate] {
        if (!candidate.isUsable) return refuse(textRuneNeedsLevel, candidate.minlv);
        selectRune(candidate.unit.itemId);
        if (guideInfo().checkInGuide(GUIDE_ID::RUNE_GUIDE, 2)) {  // the guide accepts any rune
            GuideInterface::removeGuideArrow(baglist->getParent());
            guideInfo().setCurGuideStep(GUIDE_ID::RUNE_GUIDE, 3);
        }
        // Comes after the selection and the change of step, since step 3 points at the button only
        // when a rune is chosen.
        checkGuide();
    });
}

// An itemId of 0 means no choice: the button disappears, and chooseHint shows if there are rows to
// choose from. The marks are changed on the existing rows, without filling the list again.
void RuneUI::selectRune(std::int64_t itemId) {
    chosenItemId_ = itemId;
    btnInlay->setVisible(itemId != 0);
    chooseHint->setVisible(itemId == 0 && baglist->getItemNum() > 0);
    for (const Ref<DisplayObject>& row : baglist->getItems()) {
        Offer& offer = rowOf<Offer>(*row);
        offer.select->setVisible(offer.itemId == itemId);
    }
}

// ---- inlaying

// The gain of power is shown after the result screen.
void RuneUI::inlay() {
    if (master().attributes().level < openLevelOf(position_)) return refuse(texts::levelTooLow, openLevelOf(position_));
    // While an answer is outstanding, further taps on the button send nothing.
    if (chosenItemId_ == 0 || isInlaying_) return;
    // If sending fails, neither the flag nor the pause is set, as no answer would come to lift
    // them.
    if (!network().sendMsg(CS_RUNE_PUT{chosenItemId_})) return;
    isInlaying_ = true;
    Power::setIsPowerPause(true);
}

void RuneUI::resumePower() {
    // Only a call that finds the flag set ends the pause, so this can run on a refused inlay, a
    // lost connection and closing alike. Without that test, closing this panel could end a pause
    // that the result screen still needs.
    if (std::exchange(isInlaying_, false)) Power::setIsPowerPause(false);
}

void RuneUI::onPutResult(const Event::RunePutResult& result) {
    if (!result.slot) return resumePower();
    // Clears the flag without ending the pause, unlike resumePower. RuneResultUI ends it as it
    // closes, so the gain of power waits for the flight.
    isInlaying_ = false;
    btnInlay->setVisible(false);
    ItemGrid& cell = *slotAt(result.slot->pos).icon;
    // The flight ends at the middle of the slot's icon, given in world coordinates because the
    // result screen has its own nodes.
    uiManager().openUI(Screen::RuneResultUI, *result.slot, cell.convertToWorldSpace(cell.centerInner()));
}

void RuneUI::onLanded(const Event::RunePutAniCallBack& landed) {
    // Only the slot that changed is redrawn; the marks of all slots are left to followBag and
    // showSlots.
    showSlot(landed.ipos);
    showWorn();
    showBag();
}

void RuneUI::turnOverviewButton(float degrees, Call<void()> then) {
    // Drops a turn in progress together with its closing call, so two quick taps on the button
    // open the overview once.
    btnOverview->stopAllActions();
    btnOverview->runAction(engine::sequence(engine::rotateTo(turnSeconds, degrees), engine::call(then)));
}

// The guide points at the first slot, then at the best rune for it, then at the button.
void RuneUI::checkGuide() {
    using namespace GUIDE_ID;
    GuideInfo& info = guideInfo();
    if (info.checkInGuide(RUNE_GUIDE, 1)) {
        slotAt(1).slot->setZOrder(1);  // the guide's arrow must cover the slots beside it
        GuideInterface::doGuide(slotAt(1).slot.get(), RUNE_GUIDE, 2);
        GuideInterface::setGuideLog(GUIDE_RUNE_GUIDE, 1);
    } else if (info.checkInGuide(RUNE_GUIDE, 3) && chosenItemId_ != 0) {
        GuideInterface::doGuide(btnInlay.get(), RUNE_GUIDE, 4);
    } else if (info.checkInGuide(RUNE_GUIDE, 2)) {
        // Waits until the last tap has selected its slot. The arrow is attached to the panel, because the list would
        // clip it, and remove it when it is filled again.
        after(0.05, [this] {
            // The list is looked at only when the timer fires, and without a row there is nothing
            // to point at.
            if (baglist->getItemNum() == 0) return;
            Control& panel = *baglist->getParent();
            Control& best = *rowOf<Offer>(*baglist->getItem(1)).row;
            float height = panel.convertToNodeSpace(best.convertToWorldSpace(best.centerInner())).y;
            // The arrow needs the row's height relative to the panel's centre: a row at 300 in a
            // panel centred at 200 gives an offset of 100.
            GuideInterface::doGuide(&panel, RUNE_GUIDE, 3,
                                    {.offsetData = {0, height - panel.centerInner().y}, .pressed = &best});
        });
    }
}
