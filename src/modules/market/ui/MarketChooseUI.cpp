/*
 * Shows the market's offers of one kind as a scrolling list with an optional filter drop-down.
 * onShow and choose fill search_, and search sends it; the offers are kept in the shared
 * MarketInfo, and events tell the list to redraw from there. The list has totalNum rows, while
 * saleItemList holds just the pages loaded so far. Drawing a row near the end of those pages makes
 * checkNextPage ask for another. searching_ holds that back until a new search is answered, and
 * beginsAtTop_ decides whether the answer starts the list afresh or keeps its place.
 */
#include "modules/market/ui/MarketChooseUI.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/net/WindowRequests.h"
#include "core/ui/Flights.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "core/ui/Pieces.h"
#include "modules/item/Item.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/market/MarketLogic.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/rune/Rune.h"

static constexpr int NUM_TO_SALE_ITEM_LIST_END = 10;  // rows left when the next page is requested
static constexpr int textItem = 132011, textOperation = 132014;
static constexpr int textScore = 132016, textPower = 132017, textTip = 132019, textNone = 132053;
// textFirstQuality is the first of seven consecutive text ids, 132023 to 132029; filters() adds
// the index of the quality to it.
static constexpr int textAnyStep = 132022, textStage = 13043, textFirstQuality = 132023;
static constexpr int qualities = 7;  // "any" is the first of them
static constexpr float filterStep = 49, filterMargin = 10, filterSpace = 16, arrowSwing = 5, nameDrop = 16;

static MarketInfo& info() { return kept<MarketInfo>(); }

void MarketChooseUI::build() {
    titleItem->setString(lang(textItem));
    titleUnit->setString(lang(textUnitPrice));
    titleTotal->setString(lang(textTotalPrice));
    titleOperate->setString(lang(textOperation));
    tips->setString(lang(textTip));
    noneText->setString(lang(textNone));
    // Hidden because it is only a pattern: buildFilters makes the real buttons from its skin.
    btnModel->setVisible(false);
    // The anchor moves to the middle first, so that the half turn leaves the arrow where it is.
    down->setAnchorPointInplace(0.5f, 0.5f);
    down->setRotation(180);
    attention->onClick = [this] { showMarketHelp(*attention); };
    btnChoose->onClick = [this] { unfold(!btnGroup->isVisible()); };
    onTap(*touchBg, [this] { unfold(false); });
    list->setLoadEffectType(LoadEffect::rightLeft);
    list->setCallBack([this](DisplayObject& cell, int number) { showRow(rowOf<Row>(cell), number); });
}

void MarketChooseUI::onShow(const MarketKind& kind) {
    kind_ = kind;
    search_ = {.bigTag = kind.bigTag, .subTag = kind.subTag};
    beginsAtTop_ = true;
    search();
    listen<Event::MarketSaleItemRefresh>(&MarketChooseUI::showList);
    listen<Event::MarketSeleItemAppend>(&MarketChooseUI::onAppend);
    // Needs no event type in angle brackets, as onDelete names it in its parameter.
    listen(&MarketChooseUI::onDelete);
    // Neither of these two searches sets beginsAtTop_, so the player keeps both the chosen filter
    // and the place in the list.
    listen<Event::EnterGameStart>([this](auto&) { search(); });   // a reconnect drops the offers
    listen<Event::AnswersAreStale>([this](auto&) { search(); });  // a new day brings other offers
    // MarketInfo outlives the panel's showing, so the rows of the kind shown before are dropped
    // until the answer comes.
    list->setDataCount(0);
    none->setVisible(false);
    unfold(false);
    buildFilters();
}

// ---- the offers

struct MarketChooseUI::Row : Bound {
    Child<Control> row{this, "."}, content{this, "content"};
    Child<ItemGrid> goods{this, "content/qk.img.goods01"};
    Child<Label> name{this, "content/name"}, powerTitle{this, "content/powerTitle"}, power{this, "content/power"};
    Child<Label> unitPrice{this, "content/unitPrice"}, totalPrice{this, "content/totalPrice"};
    Child<Button> btnOperate{this, "content/btnOperate"};
    Child<DisplayObject> rise{this, "content/qk.img.rise01"}, fall{this, "content/qk.img.rise02"};

    float nameY = -1;  // the name's y if there is a second line; -1: not known yet

    // The original y is stored once and both positions are worked out from it. Moving the label
    // relative to its current y would shift it by another 16 whenever the row is reused.
    void showName(bool isAlone) {
        if (nameY < 0) nameY = name->getPositionY();
        name->setPositionY(isAlone ? nameY - nameDrop : nameY);
    }
    void showArrow(int better) {
        rise->setVisible(better > 0);
        fall->setVisible(better < 0);
        for (DisplayObject* arrow : {rise.get(), fall.get()}) showUpAndDownAct(*arrow, arrowSwing);
    }
};

// Handles the answer to a search. The flag is cleared as it is read, so a later refresh without a
// new choice goes through onAppend and doesn't start the list again.
void MarketChooseUI::showList() {
    searching_ = false;
    none->setVisible(info().totalNum == 0);
    if (std::exchange(beginsAtTop_, false)) list->setDataCountWithEffect(info().totalNum);
    else onAppend();
}

// The row count is the total, not the number loaded, so a further page usually leaves it
// unchanged. The rows must then be refreshed explicitly, or those that were empty would not show
// their new offers.
void MarketChooseUI::onAppend() {
    if (list->getDataCount() == info().totalNum) list->refreshAllItems();
    else list->setDataCountInPlace(info().totalNum);
}

// The row is looked up by its index before the list shrinks, since afterwards that index may
// belong to another offer. The icon flies to the bag only after a successful purchase, and only if
// both the row and a bag are there to animate; the count is corrected in any case.
void MarketChooseUI::onDelete(const Event::MarketSaleItemDelete& gone) {
    DisplayObject* row = list->getItemByIndex(gone.index);
    bool wasBought = gone.success && gone.opType == SaleOperation::buy && row;
    if (DisplayObject* bag = wasBought ? bagInSight() : nullptr) rowOf<Row>(*row).goods->moveIcon(*bag);
    none->setVisible(info().totalNum == 0);
    list->setDataCountInPlace(info().totalNum);
}

namespace {
// The power or score of an offered piece. `better`: 1 if it beats the worn piece, -1 if it is worse.
struct Rating {
    int title = 0;
    std::int64_t value = 0;  // 0: not shown
    int better = 0;
};
}

// A default Rating means no second line and no arrow; a rune without a score or another item
// without power gets it. An empty place counts as worse than the offer, so `better` is 1 there.
// With a worn rune of score 100, an offered 120 gives 1, 100 gives 0 and 80 gives -1.
static Rating ratingOf(const SaleItem& offer) {
    const ItemRow& item = Item::getItemConfig(offer.itemTId);
    auto compare = [](std::int64_t one, std::int64_t other) { return int(one > other) - int(one < other); };
    if (Item::isRune(item)) {
        std::int64_t score = RuneInterface::getRuneSorce(toBagUnit(offer));
        if (score == 0) return {};
        BagUnit worn = RuneInterface::getRuneUnitByPos(item.subtype);
        return {textScore, score, worn.itemTId == 0 ? 1 : compare(score, RuneInterface::getRuneSorce(worn))};
    }
    if (offer.power == 0) return {};
    // Other items show their power but get no arrow, as there is nothing to compare them with
    // here.
    if (!Item::isGrowthLineEquip(item)) return {textPower, offer.power};
    const BagUnit* worn = Bag::getWornInPlaceOf(item);
    // The number shown is the power, but the arrow goes by step: an offer of step 3 against a worn
    // piece of step 5 gives -1, whatever their powers are.
    return {textPower, offer.power, worn ? compare(offer.step, worn->step) : 1};
}

// Opens the comparison if the player wears something in the same place, otherwise the plain tip
// with the buy option. An empty rune place is known by itemTId 0, an empty equipment place by a
// null pointer.
static void openOffer(const SaleItem& offer) {
    const ItemRow& item = Item::getItemConfig(offer.itemTId);
    bool isWorn = Item::isRune(item) ? RuneInterface::getRuneUnitByPos(item.subtype).itemTId > 0
                                     : Item::isGrowthLineEquip(item) && Bag::getWornInPlaceOf(item);
    if (!isWorn) return showSaleTip(offer, EquipTipType::MARKET_BUY);
    EquipDetail detail{.power = offer.power,
                       .baseAttr = offer.baseAttr,
                       .strengthAttr = offer.strengthAttr,
                       .refineAttr = offer.refine,
                       .refinement_lv = offer.refinement_lv,
                       .refinement_attr = offer.refinement_attr};
    uiManager().openUI(
        Screen::EquipCompareUI,
        {.unit = toBagUnit(offer), .saleId = offer.saleId, .price = offer.totalPrice, .equipAtts = detail});
}

// A row whose page hasn't come yet stays empty until then.
void MarketChooseUI::showRow(Row& row, int number) {
    constexpr int textBuy = 132015;
    bool isHeld = number <= std::ssize(info().saleItemList);
    row.content->setVisible(isHeld);
    // Runs before the early return, so that scrolling onto rows without an offer also asks for
    // their page.
    checkNextPage(number);
    // The cell may have shown an offer before; the empty handler takes its tap action away.
    if (!isHeld) return onTap(*row.row, {});

    // Row numbers start at 1, the vector at 0.
    const SaleItem& offer = info().saleItemList[std::size_t(number - 1)];
    setTapTarget(*row.row, offer.saleId);
    showOffer(offer, *row.goods, *row.name);
    Rating rating = ratingOf(offer);
    row.powerTitle->setString(rating.value ? lang(rating.title) : "");
    row.power->setString(rating.value ? std::to_string(rating.value) : "");
    row.showName(rating.value == 0);
    row.showArrow(rating.better);
    row.unitPrice->setString(offer.unitPrice);
    row.totalPrice->setString(offer.totalPrice);
    row.btnOperate->setString(lang(textBuy));
    // Holds a copy of the offer, because saleItemList can change between drawing the row and the
    // tap.
    auto open = [offer] { openOffer(offer); };
    row.btnOperate->onClick = open;
    onTap(*row.row, open);
}

// Asks for one page at a time, and only while there are more. With 30 offers loaded, row 20 asks
// for nothing (30 > 30 is false), while row 21 does (31 > 30). reqNextPage is set before sending,
// so the other rows drawn meanwhile don't repeat the request.
void MarketChooseUI::checkNextPage(int number) {
    MarketInfo& held = info();
    bool isNearTheEnd = number + NUM_TO_SALE_ITEM_LIST_END > std::ssize(held.saleItemList);
    if (searching_ || held.reqNextPage || held.curPage >= held.totalPage || !isNearTheEnd) return;
    held.reqNextPage = true;
    // A copy, so search_ keeps its own page number and can be sent again as a new search.
    CS_SALE_PAGE next = search_;
    next.page = held.curPage + 1;
    network().sendMsg(next);
}

// ---- picking by quality or step

struct MarketChooseUI::Filter {
    std::string text;
    int quality = anyQuality, startStep = 0, endStep = 0;
};

// Gives the choices for the kind, "any" first; a kind unknown to the config, or one with neither
// flag, gets none. Quality wins if both flags are set.
std::vector<MarketChooseUI::Filter> MarketChooseUI::filters() const {
    std::vector<Filter> all;
    const MarketSubTag* kind = getConfigByBigTagAndSubTag(kind_.bigTag, kind_.subTag);
    if (kind && kind->defaultcolor == 1) {
        for (int i = 0; i < qualities; ++i) all.push_back({lang(textFirstQuality + i), anyQuality + i});
    } else if (kind && kind->step == 1) {
        all.push_back({lang(textAnyStep)});
        int start = 1;
        // step_num holds the last step of each range, and a range starts right after the one
        // before. For example 4, 5, 8 gives "1-4", "5" and "6-8", each followed by the stage text;
        // a range of one step is written without the dash.
        for (int end : kind->step_num) {
            std::string range = start == end ? "" : std::to_string(start) + "-";
            all.push_back({range + std::to_string(end) + lang(textStage), anyQuality, start, end});
            start = end + 1;
        }
    }
    return all;
}

// Rebuilds the drop-down, first removing the buttons of the previous kind. Without filters the
// opening button is hidden too.
void MarketChooseUI::buildFilters() {
    for (const Ref<DisplayObject>& button : buttons_) button->removeFromParent();
    buttons_.clear();
    std::vector<Filter> all = filters();
    btnChoose->setVisible(!all.empty());
    if (all.empty()) return;

    // The first filter gets the highest y and the last one filterMargin. With seven filters they
    // run from 10 + 49 * 6 = 304 down to 10, in a group 49 * 7 + 16 = 359 high.
    float y = filterMargin + filterStep * float(all.size() - 1);
    for (const Filter& filter : all) {
        Ref<DisplayObject> made = createUIWithSkin(btnModel->getSkin(), "btn" + std::to_string(buttons_.size() + 1));
        buttons_.push_back(made);
        group->addChild(made);
        made->setPositionY(y);
        y -= filterStep;
        auto& button = static_cast<Button&>(*made);
        button.setString(filter.text);
        button.onClick = [this, filter] { choose(filter); };
    }
    Size size{group->getContentSize().width, filterStep * float(all.size()) + filterSpace};
    group->setContentSize(size);
    fitBackground(*groupBg, size);
    btnChoose->setString(all.front().text);
}

void MarketChooseUI::choose(const Filter& filter) {
    // Replaced as a whole, so nothing of the previous filter stays: picking a step range also
    // resets the quality, and "any" resets both.
    search_ = {.bigTag = kind_.bigTag,
               .subTag = kind_.subTag,
               .quality = filter.quality,
               .startStep = filter.startStep,
               .endStep = filter.endStep};
    beginsAtTop_ = true;
    search();
    btnChoose->setString(filter.text);
    unfold(false);
}

// Clears reqNextPage because a page request of the previous search may still be marked as pending,
// which would block paging through the new results.
void MarketChooseUI::search() {
    searching_ = true;
    info().reqNextPage = false;
    network().sendMsg(search_);
}

void MarketChooseUI::unfold(bool open) {
    btnGroup->setVisible(open);
    up->setVisible(!open);
    down->setVisible(open);
}
