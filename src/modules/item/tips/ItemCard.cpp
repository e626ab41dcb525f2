/*
 * Draws an item card from prepared texts and numbers. The show methods fill the parts and decide
 * which are visible; wantedHeight() adds up what is visible, and setHeight() stacks the parts and
 * gives the list what remains. So the height has to be worked out and set after the rows, the
 * power and the foot are settled. For market offers the card also sends the request, and closes
 * the tip when the offer is gone.
 */
#include "modules/item/tips/ItemCard.h"

#include "config/ItemDefine.h"
#include "core/base/WidgetFactory.h"
#include "core/net/Network.h"
#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "core/ui/Pieces.h"
#include "core/ui/SayCode.h"
#include "modules/item/Item.h"
#include "protocol/MarketProtocol.h"

static const WidgetKind itemCardKind = widgetKind<ItemCard>("ItemCard");

static constexpr int textNotDestroyable = 130442;
static constexpr float highestCard = 704, minRowsHeight = 130, lowerMargin = 16;
static constexpr float rowHeight = 30, titleHeight = 42, rowIndent = 12, spaceAroundText = 6;
static constexpr int qualityOpacity = 44, maxRowsAtOnce = 40;
static constexpr Color titleInk{241, 207, 134}, rowInk{248, 236, 212};

void ItemCard::init() {
    Control::init();
    // Connects the Child members to the layout, so it has to come before their first use below.
    bind(*this, getName());
    grid->setTouchable(false);
    notDestory->setString(lang(textNotDestroyable));
    quality->setOpacity(qualityOpacity);
    for (RichText* line : {typeLine.get(), lvLine.get(), numLine.get()}) line->ignoreContentAdaptWithSize(true);
    fight_ = createFightEffect(*power->getChild<Label>("fight"), {.scrolls = false});
    attList->setItemInterval(0, Refresh::later);
    attList->setTopInterval(0, Refresh::later);
    attList->setBottomInterval(0, Refresh::later);
    attList->setBounceIfItFits(false);
    // Hidden parts count as no height, so power and foot take no room until an owner shows them.
    power->setVisible(false);
    foot->setVisible(false);
}

void ItemCard::showHead(const TipHead& shown) {
    const BagUnit& unit = shown.unit;
    grid->clearGrid();
    grid->setIcon(unit.itemTId, 1, unit.step, unit.strength, unit.expTime);
    quality->setColor(qualityOf(Item::getShownColor(unit.itemTId, unit.step, unit.strength)).color);
    name->setString(shown.name);
    typeLine->setString(shown.typeLine);
    lvLine->setString(shown.lvLine);
    numLine->setString(shown.numLine);
    numLine->setHAlign("right");
    wearFlag->setVisible(shown.isWorn);
    notDestory->setVisible(shown.notDestroyable);
}

void ItemCard::showPower(std::optional<std::int64_t> value) {
    power->setVisible(value.has_value());
    fight_.setString(value.value_or(0));
}

// ---- rows

struct ItemCard::Row : Bound {
    Child<Control> row{this, "."};
    Child<DisplayObject> band{this, "band"};
    Child<RichText> left{this, "left"}, right{this, "right"};

    float show(const TipRow& shown);  // returns its height
};

float ItemCard::Row::show(const TipRow& shown) {
    float width = row->getContentSize().width;
    left->setDefaultFontColor(shown.isTitle ? titleInk : rowInk);
    left->setVerticalSpace(spaceAroundText);
    float leftWidth = fitText(*left, shown.left, width - 2 * rowIndent).width;
    float rightWidth = fitText(*right, shown.right, width).width;
    float textHeight = left->getContentSize().height;
    // Titles are 42 high. Other rows grow with their text but not below 30: text of 20 gives 30,
    // text of 50 gives 56.
    float height = shown.isTitle ? titleHeight : std::max(rowHeight, textHeight + spaceAroundText);
    row->setContentSize({width, height});

    // The right text starts in the middle, or ends at the edge if the left one is long.
    float rightX = leftWidth + rowIndent < width / 2 ? width / 2 : width - rightWidth;
    // In a row 300 wide, a left text of 100 puts the right one at 150. A left text of 160 reaches
    // past the middle, so the right one is placed to end at 300.
    for (auto [text, x] : {std::pair{left.get(), rowIndent}, {right.get(), rightX}}) {
        text->setVerticalAlignment(engine::VAlign::middle);
        text->setAnchorPoint(0, 0.5f);
        text->setPosition(x, height / 2);
    }
    band->setVisible(shown.isTitle);
    band->setAnchorPoint(0.5f, 0.5f);
    band->setPosition(width / 2, height / 2);
    onTap(*row, shown.onTap);
    return height;
}

void ItemCard::showRows(TipRows rows) {
    rowsHeight_ = 0;
    fill(*attList, std::move(rows), [this](Row& row, const TipRow& shown, int) { rowsHeight_ += row.show(shown); },
         {.atOnce = maxRowsAtOnce});
}

// ---- the foot

bool ItemCard::showOffer(EquipTipType tipType, const TipOffer& offer, Panel& tip) {
    bool buys = tipType == EquipTipType::MARKET_BUY, isOffer = buys || tipType == EquipTipType::MARKET_CANCEL_SALE;
    auto& button = *foot->find<Button>("buy/btnBuy");
    foot->getChild("buy")->setVisible(isOffer);
    foot->find<Label>("buy/money")->setString(offer.price);
    button.setString(offer.btnLabel);
    // The sale's id is copied, but the tip is held by reference, so it must live as long as this
    // button can be tapped. If sending fails, the tip stays open.
    button.onClick = [buys, saleId = offer.saleId, &tip] {
        bool isSent = buys ? network().sendMsg(CS_SALE_BUY{saleId}) : network().sendMsg(CS_SALE_CANCEL{saleId});
        if (isSent) tip.closeUI();
    };
    // Set before listening, as onOfferGone compares the one and closes the other.
    saleId_ = offer.saleId;
    tip_ = &tip;
    if (isOffer) eventBus().listen(tip.scope(), this, &ItemCard::onOfferGone);
    return isOffer;
}

void ItemCard::onOfferGone(const Event::OfferGone& gone) {
    if (gone.saleId != saleId_) return;
    sayCode(SALE_IS_GONE);
    tip_->closeUI();
}

// ---- size

static float heightIfShown(const Control& part) { return part.isVisible() ? part.getContentSize().height : 0; }

float ItemCard::heightWithoutRows() const {
    return heightIfShown(*head) + heightIfShown(*power) + heightIfShown(*foot) + lowerMargin;
}

float ItemCard::wantedHeight() const {
    // With 250 for the other parts, 60 of rows still gets 130, which makes 380. Rows of 600 would
    // make 850, which is cut to 704, and the list scrolls.
    return std::min(highestCard, heightWithoutRows() + std::max(minRowsHeight, rowsHeight_));
}

void ItemCard::setHeight(float height) {
    Size size{getContentSize().width, height};
    // Needs the old height, so it comes before setContentSize. From 400 to 500 the lower edge goes
    // down by 50 and the upper one up by 50.
    setPositionYAdd((getContentSize().height - height) / 2);
    setContentSize(size);
    fitBackground(*bg, size);

    float top = height;
    for (Control* part : {head.get(), power.get()}) {
        top -= heightIfShown(*part);
        part->setPositionY(top);
    }
    float listHeight = height - heightWithoutRows();
    bool isAsBefore = attList->getContentSize().height == listHeight;
    attList->setContentSize({attList->getContentSize().width, listHeight});
    attList->setPositionY(top - listHeight);
    attList->refresh();
    // The list jumps back to its first row only if its height changed, so setting the same height
    // again causes no jump.
    if (!isAsBefore) attList->jumpToTop();
    foot->setPositionY(lowerMargin / 2);
}
