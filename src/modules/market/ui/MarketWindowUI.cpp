/*
 * Shows the market as tags at the left and one of three views beside them: the kinds of the chosen
 * tag, the offers of one kind, or the player's stall. Choosing a tag goes through selectItem,
 * which hides an open page, lists the kinds without counts and asks the server for them;
 * updateStatList then fills them in. The kinds are a fixed part of the skin, while the other two
 * views are pages of pages_, so whoever shows a page must hide the kinds first.
 */
#include "modules/market/ui/MarketWindowUI.h"

#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "core/ui/Inks.h"
#include "modules/item/Item.h"
#include "modules/market/ui/MarketChooseUI.h"
#include "modules/market/ui/MarketSellUI.h"

static constexpr int textMarket = 132006, textMyStall = 132007, textRecord = 132008, textNoRecord = 132009;
static constexpr int textOnSale = 132010;
static constexpr Color normalColor{255, 238, 226}, chosenColor{252, 228, 22};

WindowData MarketWindowUI::getWindowData() {
    return {.page = pageKind<MarketUI>("market/MarketUISkin"), .name = lang(textMarket)};
}

void MarketWindowUI::onBackKey() {
    auto* market = dynamic_cast<MarketUI*>(getChildUI());
    if (!market || !market->leaveOffers()) WindowUI::onBackKey();
}

void MarketUI::build() {
    btnSell->setString(lang(textMyStall));
    btnRecord->setString(lang(textRecord));
    btnSell->onClick = [this] { openStall(); };
    disable(*btnRecord, [] { refuse(textNoRecord); });
    tagList->setBounceEnabled(false);
}

void MarketUI::onClear() {
    pages_.clear();
    Panel::onClear();
}

void MarketUI::onShow() {
    listen(&MarketUI::updateStatList);
    // An empty table leaves tag_ null. showTags reads tag_ only while filling a row, so it needs
    // no test there.
    if (!conf::market().rows().empty()) selectItem(conf::market().rows().front());
}

// ---- the tags

struct MarketUI::Tag : Bound {
    Child<Control> tag{this, "."};
    Child<PictureBase> ground{this, "ground"};
    Child<Label> name{this, "name"};
};

void MarketUI::showTags() {
    // The test for a shown page comes first, so that two nulls don't count as an open stall.
    bool isStallOpen = pages_.shown() && pages_.shown() == pages_.find("sell");
    fill(*tagList, conf::market().rows(), [&](Tag& row, const MarketRow& tag, int) {
        bool isChosen = tag.type == tag_->type && !isStallOpen;
        row.ground->setImageState(isChosen ? "down" : "normal", {.fallback = true});
        row.name->setString(lang(tag.language));
        row.name->setFontColor(ink::ofTab(isChosen));
        onTap(*row.tag, [this, type = tag.type] { selectItem(conf::market().at(type)); });
    });
    sellSelect->setVisible(isStallOpen);
    btnSell->label()->setFontColor(isStallOpen ? chosenColor : normalColor);
}

void MarketUI::selectItem(const MarketRow& tag) {
    tag_ = &tag;
    // The old counts belong to another tag. Without them the cells show no number until the answer
    // arrives, rather than a wrong one or a zero.
    counts_.reset();
    pages_.hide();
    right->setVisible(true);
    showTags();
    fill(*kindList, tag.sublist, [this](Kind& cell, const MarketSubTag& kind, int) { showKind(cell, kind); },
         {.columns = 2, .cell = "kind"});
    kept<MarketInfo>().resetData();
    network().sendMsg(CS_SALE_STAT{tag.type});
}

// ---- the kinds below a tag

struct MarketUI::Kind : Bound {
    Child<Control> kind{this, "."};
    Child<Image> icon{this, "icon"};
    Child<Label> name{this, "name"}, count{this, "count"};
};

void MarketUI::showKind(Kind& cell, const MarketSubTag& kind) {
    int count = 0;
    for (const SaleCount& onSale : counts_.value_or(std::vector<SaleCount>())) {
        // Subtype 0 stands for the whole tag. With 3 goods on sale in subtag 1 and 4 in subtag 2,
        // it shows 7, and the kind of subtype 2 shows 4.
        if (kind.subtype == 0 || onSale.subTag == kind.subtype) count += onSale.count;
    }
    cell.icon->setSpriteFrameByName(Item::getItemIcon(kind.icon));
    cell.name->setString(lang(kind.name));
    cell.count->setString(counts_ ? lang(textOnSale, count) : "");
    onTap(*cell.kind, [this, subtype = kind.subtype] { openKind(*getConfigByBigTagAndSubTag(tag_->type, subtype)); });
}

void MarketUI::updateStatList(const Event::MarketSaleStat& event) {
    counts_ = event.list;
    kindList->refreshAllItems();
}

// ---- the pages beside the tags

void MarketUI::openKind(const MarketSubTag& kind) {
    right->setVisible(false);
    pages_.show("choose", pageKind<MarketChooseUI>("market/MarketChooseUISkin"), MarketKind{tag_->type, kind.subtype});
}

bool MarketUI::leaveOffers() {
    // An open stall also gives false, so there the back key closes the window.
    if (!pages_.shown() || pages_.shown() != pages_.find("choose")) return false;
    selectItem(*tag_);
    return true;
}

void MarketUI::openStall() {
    // A second tap keeps the stall as it is.
    if (pages_.shown() && pages_.shown() == pages_.find("sell")) return;
    right->setVisible(false);
    pages_.show("sell", pageKind<MarketSellUI>("market/MarketSellUISkin"));
    // Comes after show(), as the highlight depends on the page that is shown.
    showTags();
}
