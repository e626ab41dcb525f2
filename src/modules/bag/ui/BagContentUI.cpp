/*
 * Shows one tab of the main bag: BagCells keeps the list and the selection, and the code here
 * describes the selected item and offers to use, discard or trace it. A new selection runs
 * showChosen, which builds the description by the item's kind and then has showUse decide what the
 * use button does. Bag events change the cells, and events about worn equipment, opened functions
 * or the level draw the description again. Attributes come later from the server: showChosen asks
 * for them, and the event that brings them draws the item once more without asking.
 */
#include "modules/bag/ui/BagContentUI.h"

#include "config/ItemRow.h"
#include "core/SystemEvents.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/ui/Pieces.h"
#include "core/ui/Rt.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagDefine.h"
#include "modules/bag/BagWindow.h"
#include "modules/bag/UseCheck.h"
#include "modules/equip/Equip.h"
#include "modules/equipSuite/Suites.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/item/GainWays.h"
#include "modules/item/Item.h"
#include "modules/itemTips/TipHeads.h"
#include "modules/master/PlayerDataUpdate.h"

static constexpr int textTidy = 100078, textNotSoFast = 50107, textUse = 237, textMore = 100079;
static constexpr int textNothingHere = 132207, textChooseFirst = 100081, textCapacity = 50107001;
static constexpr int textWays = 130443, textOperation = 132014;
static constexpr int textCount = 241, textSmeltValue = 89325;
static constexpr int textPower = 50107002, textBetterThanWorn = 50107003, textWorseThanWorn = 50107004;
static constexpr int textAsGoodAsWorn = 50107005, textReallyWear = 50107006;
static constexpr float moreFadeTime = 0.3f, moreMargin = 18, moreGap = 10;
static constexpr Color roomLeftInk{182, 162, 133}, noRoomInk{255, 99, 84};

void BagContentUI::build() {
    constexpr int textDiscard = 238;
    cells_.build(*lvItems, BagDefine::PER_NUM);
    noting->setString(lang(textNothingHere));
    use->setString(lang(textUse));
    more->setString(lang(textMore));
    wautxt->setString(lang(textWays));
    operatetxt->setString(lang(textOperation));
    discard->setString(lang(textDiscard));
    tidy->onClick = [this] { onTidy(); };
    use->onClick = [this] {
        onUse();
        // An unexpected yes/no question takes no tap until the player can have read it.
        if (Panel* question = uiManager().getOpenedUI(Screen::TipsUI.name)) requireReading(*question);
    };
    more->onClick = [this] { onMore(); };
    discard->onClick = [this] {
        // Closed before the item is looked up, so the panel goes away even if nothing is selected.
        showMore(false);
        if (const BagUnit* unit = chosenOrSay()) Bag::discardItemById(unit->itemId);
    };
}

void BagContentUI::onShow(BagTab tab) {
    // With the fade off, showMore applies the closed state even if isMoreOpen_ is already false,
    // which also ends a fade that is still running.
    showMore(false, false);
    cells_.show(tab);
    showCapacity();
    // The wait isn't reset when a tab is shown, so the button may still be counting down from an
    // earlier tidying.
    showTidy();
    every(1, [this] { showTidy(); });
    addEvents();
}

void BagContentUI::addEvents() {
    listen<Event::BagDataIni>([this](const Event::BagDataIni& event) {
        if (event.bagType == BagType::BAG) cells_.reloadAll();
        else if (event.bagType == BagType::EQUIP) showChosen();  // the text compares the item with the worn piece
    });
    listen<Event::BagAdd>([this](const Event::BagAdd& event) { cells_.add(event.addIds); });
    listen<Event::BagUpdate>([this](const Event::BagUpdate& event) { cells_.update(event.refreshIds); });
    listen<Event::BagDel>([this](const Event::BagDel& event) { cells_.remove(event.delIds); });
    // The effect needs the item's cell, so it must start before remove turns that place into a
    // gap.
    listen<Event::BagDelSuccess>([this](const Event::BagDelSuccess& event) {
        cells_.playDiscard(event.itemId);
        cells_.remove({event.itemId});
    });
    listen<Event::BagDataIni, Event::BagRefresh>(&BagContentUI::showCapacity);
    listen<Event::BagRefresh>(&BagContentUI::refreshCount);
    listen(&BagContentUI::onEquipDetail);
    // Events that may only bring data asked for earlier pass false. Asking again on each answer
    // could go round in circles.
    listen<Event::RoleEquipDetail>([this](const Event::RoleEquipDetail&) { showChosen(false); });
    listen<Event::RoleEquipUpdate>([this](const Event::RoleEquipUpdate&) { showChosen(); });
    listen<Event::OpenCertainFunc>([this](const Event::OpenCertainFunc&) { showChosen(false); });
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        // a pill may have raised the level, on which a piece's attributes depend
        if (update.changed(&PlayerData::level)) showChosen();
    });
}

void BagContentUI::showCapacity() {
    capacity->setString(lang(textCapacity, Bag::getBagByType(BagType::BAG).size(), Bag::getCapacity()));
    capacity->setFontColor(Bag::getRemainCapacity() > 0 ? roomLeftInk : noRoomInk);
}

// ---- the selected item

static std::string getNorItemDesc(const BagUnit& unit, const ItemRow& item) {
    constexpr int textNoDiscard = 69502;
    std::string text;
    if (item.destroyable == 0) text += lang(textNoDiscard) + rt::br;
    if (unit.expTime > 0) text += Tip::expiry(unit.expTime) + rt::br;
    return text + Tip::descriptionOf(item, unit.cnt);
}

// The new piece takes over what was forged into the worn one.
static BagUnit afterExchange(BagUnit unit, const BagUnit& worn) {
    // The unit is passed by value, so the piece in the bag keeps its own values and only this
    // trial copy changes.
    std::tie(unit.strength, unit.stone, unit.refine) = std::tie(worn.strength, worn.stone, worn.refine);
    return unit;
}

namespace {

struct Exchange {
    std::string worn;       // the name of the piece that would be replaced
    std::int64_t more = 0;  // additional power, without sets
    std::int64_t moreWithSets = 0;
};

}

// Negative if the exchange breaks a set
static std::int64_t gainOfSets(const BagUnit& unit, const BagUnit& worn) {
    // Compares the sets of everything worn now with the same list after one piece is swapped. The
    // sum covers the whole equipment, as one exchange can break one set and complete another. If
    // the sets give 900 before and 550 after, the result is -350.
    std::vector<BagUnit> before, after;
    for (const auto& [pos, piece] : Bag::getBagByType(BagType::EQUIP)) {
        before.push_back(piece);
        after.push_back(piece.itemId == worn.itemId ? afterExchange(unit, worn) : piece);
    }
    return Suites::fightPowerOf(after) - Suites::fightPowerOf(before);
}

// Nothing until the server has sent the attributes. `request` asks for them.
static std::optional<Exchange> exchangeFor(const BagUnit& unit, const ItemRow& item, bool request = false) {
    // With nothing worn in that place there is nothing to compare, so the result is empty, just as
    // when attributes are missing. Callers that must tell the two apart look at getWornInPlaceOf
    // themselves.
    const BagUnit* worn = Bag::getWornInPlaceOf(item);
    const EquipDetail* rival = worn ? Item::getEquipDetail(*worn, BagType::EQUIP, 0, request) : nullptr;
    // Both details are fetched before either is tested, so that one call with `request` can ask
    // for both.
    const EquipDetail* inItsPlace =
        worn ? Item::getEquipDetail(afterExchange(unit, *worn), BagType::BAG, 0, request) : nullptr;
    if (!rival || !inItsPlace) return {};
    // The new piece is measured with the worn one's forging, not as it lies in the bag. With 1000
    // for the worn piece, 1200 for the new one in its place and -350 from the sets, more is 200
    // and moreWithSets is -150.
    std::int64_t more = inItsPlace->power - rival->power;
    return Exchange{Item::getItemConfig(worn->itemTId).name, more, more + gainOfSets(unit, *worn)};
}

// False if the exchange makes the player weaker, or while the server hasn't sent the attributes.
static bool isNoLoss(const BagUnit& unit, const ItemRow& item) {
    std::optional<Exchange> exchange = exchangeFor(unit, item);
    // An empty place can't lose anything and counts as no loss. An unknown result doesn't, so the
    // button isn't marked harmless too early.
    return !Bag::getWornInPlaceOf(item) || (exchange && exchange->moreWithSets >= 0);
}

static TipRows rowsOfRoleEquip(const BagUnit& unit, const ItemRow& item, bool request) {
    const EquipDetail* detail = Item::getEquipDetail(unit, BagType::BAG, 0, request);
    // Called before the test of detail, so that the attributes for the comparison are requested
    // even while the piece's own are missing.
    std::optional<Exchange> exchange = exchangeFor(unit, item, request);
    if (!detail) return {};
    TipRows rows = {Tip::title(textPower, std::to_string(detail->power))};
    if (exchange) {
        // The text leaves the sets out, while onUse counts them. A piece can therefore be
        // described as 200 better and still raise the question, because a broken set costs 350.
        std::int64_t more = exchange->more;
        if (more == 0) rows.push_back({richLang(textAsGoodAsWorn, exchange->worn)});
        else
            rows.push_back(
                {richLang(more > 0 ? textBetterThanWorn : textWorseThanWorn, exchange->worn, std::abs(more))});
    }
    Tip::append(rows, Tip::equipRows(*detail, Tip::Length::brief));
    return rows;
}

// Chooses the rows by kind. Runes show what they are worth in smelting, equipment of growth lines
// only its attributes, and everything else a description, to which role equipment adds the
// comparison. Rows that depend on attributes stay out until these have arrived, and showChosen
// then runs again.
static TipRows rowsInBag(const BagUnit& unit, const ItemRow& item, bool request) {
    constexpr int textDescription = 21079;
    if (Item::isRune(item)) {
        TipRows rows = Tip::runeRows(unit);
        rows.push_back({.left = lang(textSmeltValue, EquipInterface::getMeltingExp(item.id)), .isTitle = true});
        return rows;
    }
    if (!Item::isGrowthLineEquip(item)) {
        TipRows rows = Tip::description(textDescription, getNorItemDesc(unit, item));
        if (Item::isRoleEquip(item)) Tip::append(rows, rowsOfRoleEquip(unit, item, request));
        return rows;
    }
    const EquipDetail* detail = Item::getOtherEquipCache(unit, BagType::BAG, request);
    return detail ? Tip::equipRows(*detail, Tip::Length::brief) : TipRows();
}

// An expired pile counts alone, any other shows the total for its kind. With piles of 99 and 20
// the number is 119 for both; an expired pile of 5 shows 5.
static std::int64_t countToShow(const BagUnit& unit) {
    return Bag::isExpired(unit) ? unit.cnt : Bag::getCntByItemTId(unit.itemTId);
}

// Draws everything that depends on the selected item, or the empty state if there is none. It may
// run many times for the same item, so whatever should happen only on a change of item belongs
// inside the test of shownId_.
void BagContentUI::showChosen(bool request) {
    const BagUnit* unit = cells_.chosen();
    std::int64_t itemId = unit ? unit->itemId : 0;
    // A mere redraw, as after an answer from the server, must not close the panel the player has
    // just opened.
    if (shownId_ != itemId) {
        shownId_ = itemId;
        showMore(false);
        usedItemChanged(*use);
    }
    // The targets are set on every run, also to 0 without an item, so that the tap guard knows
    // which item a tap would now concern.
    setTapTarget(*use, itemId);
    setTapTarget(*moreTip, itemId);
    detail->setVisible(unit);
    empty->setVisible(!unit);
    noting->setVisible(!unit);
    // The grey button still calls onUse, which finds no item and tells the player to choose one
    // first.
    if (!unit) return disable(*use, [this] { onUse(); });

    const ItemRow& item = Item::getItemConfig(unit->itemTId);
    TipHead head = Tip::headOf(*unit);
    head.notDestroyable = false;  // the description says so already
    // Remembered for growth lines' equipment too, although its head shows no number, because
    // refreshCount compares with it for every kind.
    shownCount_ = countToShow(*unit);
    if (!Item::isGrowthLineEquip(item)) head.numLine = Tip::labelled(textCount, std::to_string(shownCount_));
    detail->showHead(head);
    detail->showPower(Item::isGrowthLineEquip(item) ? std::optional(unit->power) : std::nullopt);
    detail->showRows(rowsInBag(*unit, item, request));
    // The card goes back to the height of its skin after the rows are filled in, however many
    // there are.
    detail->setHeight(detail->getSkin()->height);
    showUse(*unit, item);
}

// If the item can't be used, the button is grey, and a tap on it tells why. For growth lines' equipment it is always
// enabled, but a tap does nothing if the bag has a better piece or the line is too low.
void BagContentUI::showUse(const BagUnit& unit, const ItemRow& item) {
    auto function = SYSFUNCDEFINE(item.funcid);
    bool isNotOpenYet = item.funcid != 0 && !FuncOpen::checkSysFuncOpen(function);
    bool hasPage = (item.uicode != 0 && Item::isGrowthLineEquip(item)) || Bag::useCodeOf(item) != 0;
    // An expired item doesn't lead to its page. It can still be enabled by one of the other two
    // conditions below.
    bool leadsToPage = hasPage && !Bag::isExpired(unit);
    Bag::Usable usable = Bag::checkItemCanUse(unit, unit.cnt);
    bool isUsable = leadsToPage || Bag::checkIsBattleFiag(unit.itemId) || usable;
    bool opensWindow = (Bag::useCodeOf(item) != 0 && item.effect == 0) || Bag::asksHowMany(item, usable.count);
    // Harmless means that a hurried tap costs nothing: it merely opens a window, or the item is
    // used without loss and doesn't replace a stronger piece.
    setHarmless(*use, opensWindow || (Bag::isUsedWithoutLoss(item) && isNoLoss(unit, item)));
    // A function that isn't open yet comes before everything else. Even a usable item then gets a
    // grey button, whose tap names the condition for opening.
    if (isNotOpenYet) disable(*use, [function] { refuse(FuncOpen::getOpenCondition(function)); });
    else if (isUsable) enable(*use);
    else disable(*use, [this] { onUse(); });
}

void BagContentUI::refreshCount() {
    const BagUnit* unit = cells_.chosen();
    // The total can change through another pile of the same kind, without an update of the
    // selected cell. Drawing only on a real difference spares the work on other refreshes.
    if (unit && countToShow(*unit) != shownCount_) showChosen(false);
}

void BagContentUI::onEquipDetail(const Event::OtherEquipDetail& event) {
    const BagUnit* unit = cells_.chosen();
    // Compared by kind, not by item id, so details of another piece of the same kind also cause a
    // redraw. It costs little, as nothing is requested.
    if (unit && unit->itemTId == event.detail.itemTId) showChosen(false);
}

const BagUnit* BagContentUI::chosenOrSay() {
    const BagUnit* unit = cells_.chosen();
    if (!unit) refuse(textChooseFirst);
    return unit;
}

// ---- using and tidying

// Asks before the player puts on a weaker piece. If the tab shows nothing else, the old piece is selected after the
// exchange: a second tap would put it on again.
void BagContentUI::onUse() {
    showMore(false);
    const BagUnit* unit = chosenOrSay();
    if (!unit) return;
    const ItemRow& item = Item::getItemConfig(unit->itemTId);
    // A piece that can't be worn gets no question about power and goes straight to useItemById.
    bool canWear = Item::isRoleEquip(item) && Bag::checkItemCanUse(*unit, unit->cnt).canUse;
    std::optional<Exchange> exchange = canWear ? exchangeFor(*unit, item) : std::nullopt;
    // Keeps the id instead of the pointer, as the unit may have left the bag by the time the
    // player confirms.
    auto use = [itemId = unit->itemId] { Bag::useItemById(itemId); };
    // Without a comparison, because the place is empty or attributes are missing, the item is used
    // at once. A result of 0 needs no question either.
    if (!exchange || exchange->moreWithSets >= 0) return use();
    showTips(windowInFront, {.text = richLang(textReallyWear, item.name, exchange->worn, -exchange->moreWithSets),
                             .validWhileSame =
                                 [&item, itemId = unit->itemId] {
        // The question holds only for this pair of pieces: the value changes if another piece is
        // worn in the meantime or if the new one leaves the bag.
        const BagUnit* worn = Bag::getWornInPlaceOf(item);
        return std::pair(worn ? worn->itemId : 0, Bag::getBagUnitByItemId(itemId) != nullptr);
    },
                             .key = "WearWeaker",
                             .confirm = use});
}

void BagContentUI::onTidy() {
    if (!chosenOrSay()) return;
    showMore(false);
    std::int64_t now = std::int64_t(gameClock().seconds());
    // Tested here as well as in showTidy, since the button's look is renewed only once a second
    // and may lag behind the clock.
    if (now < nextTidyTime_) return refuse(textNotSoFast);
    nextTidyTime_ = now + BagDefine::TIDY_CD;
    // Showing the same tab again is what sorts it. It also scrolls to the top and selects the
    // first item.
    cells_.show(cells_.tab());
    showTidy();
}

void BagContentUI::showTidy() {
    std::int64_t left = nextTidyTime_ - std::int64_t(gameClock().seconds());
    tidy->setString(left > 0 ? lang(texts::seconds, left) : lang(textTidy));
    if (left > 0) disable(*tidy, [] { refuse(textNotSoFast); });
    else enable(*tidy);
}

// ---- more operations

void BagContentUI::onMore() {
    const BagUnit* unit = chosenOrSay();
    if (!unit) return;
    // Filled only on opening. On closing, the old content stays in place while it fades out.
    if (!isMoreOpen_) fillMore(Item::getItemConfig(unit->itemTId));
    showMore(!isMoreOpen_);
}

void BagContentUI::showMore(bool open, bool fade) {
    // Without a fade the state is applied even if it seems unchanged, which onShow and onHide rely
    // on.
    if (isMoreOpen_ == open && fade) return;
    isMoreOpen_ = open;
    arrow->setRotation(open ? 180 : 0);
    // A fade-out still running would otherwise hide the panel at its end, although it has been
    // opened again.
    moreTip->stopAllActions();
    // Taps are switched off at once on closing, so a panel that is still fading can't start an
    // operation.
    moreTip->touchEnabled = open;
    using namespace engine;
    if (!fade) {
        moreTip->setVisible(open);
    } else if (open) {
        moreTip->setVisible(true);
        moreTip->setOpacity(0);
        moreTip->runAction(fadeIn(moreFadeTime));
    } else {
        moreTip->runAction(sequence(fadeOut(moreFadeTime), call([this] { moreTip->setVisible(false); })));
    }
}

Button& BagContentUI::link(int number) {
    std::string name = "link" + std::to_string(number);
    // Further links are made from the first one's skin when needed, and are kept and reused for
    // later items.
    if (!moreTip->getChild(name)) moreTip->addChild(createUIWithSkin(link1->getSkin(), name));
    return *moreTip->getChild<Button>(name);
}

void BagContentUI::fillMore(const ItemRow& item) {
    std::vector<GainWay> ways = Item::gainWaysOf(item);
    // Hides the links left from the previous item, up to the first missing name. This works
    // because links are created in order, without gaps in their numbers.
    for (int number = 1; moreTip->getChild("link" + std::to_string(number)); ++number) link(number).setVisible(false);
    wautxt->setVisible(!ways.empty());

    float y = moreMargin;
    auto stack = [&y](DisplayObject& part) {
        part.setPositionY(y);
        y += part.getSkin()->height + moreGap;
    };
    stack(*discard);
    stack(*operatetxt);
    // Stacked from the last to the first, so the first way ends up next to the heading, which is
    // placed after them.
    for (int number = int(ways.size()); number >= 1; --number) {
        const GainWay& way = ways[std::size_t(number - 1)];
        Button& button = link(number);
        button.setVisible(true);
        button.setString(way.name);
        // The handler holds a reference to the config row, which must therefore live as long as
        // the button can be tapped.
        button.onClick = [this, &item, target = way.number] {
            showMore(false);
            gainWays().goFrom(&item, target);
        };
        stack(button);
    }
    if (!ways.empty()) stack(*wautxt);
    // The last gap is replaced by the margin. With parts of 40 and 30, y ends at 18+40+10+30+10 =
    // 108, and the height is 108-10+18 = 116.
    Size size{moreTip->getContentSize().width, y - moreGap + moreMargin};
    moreTip->setContentSize(size);
    fitBackground(*moreTip->getChild("bg"), size);
}
