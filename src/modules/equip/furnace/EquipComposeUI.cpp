/*
 * Runs the page where the player picks a product and a count, plus the materials if it is made of
 * fragments, and asks the server to make it. `reload` rebuilds the list and ends in `select`,
 * which redraws the rows, the preview and the recipe. `compose` keeps the product in `making_` and
 * sends the request that fits its type. A success event starts an animation, whose end leads to
 * `finishComposing`, as does a refusal or a lost connection. As long as `making_` isn't 0, no
 * second attempt starts and changes of the bag are left to the final reload.
 */
#include "modules/equip/furnace/EquipComposeUI.h"

#include "config/EquipTables.h"
#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/Offline.h"
#include "core/managers/AudioEngineManager.h"
#include "core/net/WindowRequests.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Messages.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/equip/EquipInfo.h"
#include "modules/equip/ui/PiecePage.h"
#include "modules/item/Item.h"
#include "modules/item/Needed.h"
#include "modules/master/Bag.h"
#include "platform/base/Change.h"

using EquipDefine::ComposeItemType;

static constexpr int textOnlyHad = 130221, textHowMany = 130222, textCompose = 130223, textOwned = 69801;
static constexpr int textNoMore = 6027, textUseButtons = 100193;
static constexpr int textFragmentRules = 86309, textStoneRules = 86310;
static constexpr float rowDotShift = -5;
static constexpr const char* flash = "flash";  // name of the effects on the materials and on the arrow

void EquipComposeUI::build() {
    onlyHad->label()->setString(lang(textOnlyHad));
    lblDes->setString(lang(textHowMany));
    btnCompose->setString(lang(textCompose));
    fragments_.build();
    // Row 0 of a group is its heading, so the products count from 1, as in ComposePlace.
    tbList->setCallBack([this](DisplayObject& cell, RowPlace row) {
        row.sub == 0 ? showGroupRow(cell, row.group) : showProductRow(cell, {row.group, row.sub});
    });
    tbList->setTouchCallBack([this](DisplayObject&, RowPlace row, bool) { onRowTap(row); });
    onlyHad->onChange = [this](bool) { onFilterChange(); };
    btnAdd->on<Event::TouchEvent>([this](const Event::TouchEvent& event) {  // called before the tap changes the count
        if (event.touch.etype == TouchPhase::began && count_.get() >= maxCount_) refuse(textNoMore);
    });
    count_.build(*btnMinus, *btnAdd, *btnMax, *lblCnt);
    numberBg->onClick = [] { say(textUseButtons); };
    btnHelp->onClick = [this] {
        showHelp(lang(texts::rules), lang(type() == ComposeItemType::CLIP ? textFragmentRules : textStoneRules),
                 btnHelp.get());
    };
    btnCompose->onClick = [this] { compose(); };
}

void EquipComposeUI::onShow(int itemTId) {
    // `onFilterChange` switches touch off for half a second, so a page that was closed in that
    // time has to start with it on again.
    onlyHad->touchEnabled = true;
    // The tab is looked up in the unfiltered list, so the item's tab opens even if the filter
    // hides the item itself.
    reload({}, itemTId ? Compose::tabWith(Compose::getComposeInfo(false), itemTId) : 0, itemTId);
    for (Control* part : {right.get(), mid.get(), bottom.get()}) fadePartIn(*part);
    listen(&EquipComposeUI::onBagRefresh);
    listen<Event::GemSyn>([this](const auto&) { playResult({&rowOf<SourceCell>(*source)}); });
    listen<Event::ItemCompose>([this](const auto&) { playResult(fragments_.cells()); });
    listen<Event::ComposeRefused>(&EquipComposeUI::finishComposing);
    listen<Event::ConnectionIsBack>([this](const auto&) { onAnswerOrLoss(); });  // the answer may be lost
}

// With `making_` at 0, an answer that comes late finds nothing to finish in `onAnswerOrLoss`. With
// `shown_` at 0, the next selection counts as a new product and doesn't take over the old count.
void EquipComposeUI::onHide() {
    endAnimation();
    making_ = 0;
    shown_ = 0;
    fragments_.hidePicker();
}

// ---- the list

void EquipComposeUI::reload(std::optional<ComposePlace> wanted, int tab, int chosen) {
    list_ = Compose::getComposeInfo(onlyHad->getSelected());
    selected_ = wanted ? *wanted : Compose::getFirstCanComposeIndex(list_, tab);
    // The wanted place may have become empty, or its materials may be used up. Then the first
    // product of the same tab that can be made takes over.
    if (product() == 0 || Compose::maxComposable(type(), product()) == 0) {
        selected_ = Compose::getFirstCanComposeIndex(list_, selected_.tab);
    }
    // With the filter, a tab can become empty.
    if (product() == 0) selected_ = Compose::getFirstCanComposeIndex(list_, 0);
    // `chosen` is looked up by item and not by place, because the filter can move a product to
    // another index. It overrides the choice made above, even if the item can't be made.
    int place = placeIn(tabAt(selected_.tab).sub, chosen);
    if (place > 0) selected_.index = place;
    // After an attempt, the unfiltered list keeps its rows, so the table isn't filled again and
    // stays where the player has scrolled it. With the filter, used materials can remove rows.
    bool hasSameRows = wanted && !onlyHad->getSelected();
    if (!hasSameRows) {
        std::vector<int> rows;
        for (const ComposeTab& tab : list_) rows.push_back(int(tab.sub.size()));
        tbList->setData(rows, selected_.tab);
        tbList->jumpToItemTop(selected_.tab);
        // The sum is the row among headings and products when only the selected tab is open. For
        // tab 2 and index 3 it is row 5: two headings, then the third product.
        if (place > 0) tbList->scrollIntoView(selected_.tab + selected_.index);
    }
    select(selected_);
}

int EquipComposeUI::product() const {
    const std::vector<int>& products = tabAt(selected_.tab).sub;
    // The index counts from 1. In an empty tab, index 1 is greater than the size 0, which gives 0
    // for "no product".
    return selected_.index <= std::ssize(products) ? products[std::size_t(selected_.index - 1)] : 0;
}

void EquipComposeUI::showGroupRow(DisplayObject& cell, int number) {
    struct Row : Bound {
        Child<Control> all{this, "."};
        Child<Label> lblName{this, "lblName"};
        Child<DisplayObject> select{this, "select"};
    };
    constexpr Color otherTab{183, 152, 132};
    Row& row = rowOf<Row>(cell);
    const ComposeTab& tab = tabAt(number);
    row.lblName->setString(tab.title);
    row.lblName->setFontColor(number == selected_.tab ? Color::WHITE : otherTab);
    row.select->setVisible(number == selected_.tab);
    bool isRed = tab.type != ComposeItemType::CLIP && Compose::checkAnyItemCanCompose(tab);
    commonUI().setRedDot(*row.all, isRed, rowDotShift, rowDotShift);
}

void EquipComposeUI::showProductRow(DisplayObject& cell, ComposePlace place) {
    struct Row : Bound {
        Child<Control> all{this, "."};
        Child<ItemGrid> icon{this, "icon"};
        Child<Label> lblName{this, "lblName"}, lblCnt{this, "lblCnt"};
        Child<DisplayObject> sprSelect{this, "sprSelect"};
        float lift = 0;  // moves the name up if there is a second line
    };
    Row& row = rowOf<Row>(cell);
    const ComposeTab& tab = tabAt(place.tab);
    int itemTId = tab.sub.at(std::size_t(place.index - 1));
    bool isClip = tab.type == ComposeItemType::CLIP;
    float lift = isClip ? 14 : 0;
    row.icon->setIcon(Item::itemForOwnSex(itemTId));
    row.icon->setTouchable(false);
    Item::showName(*row.lblName, Item::itemForOwnSex(itemTId));
    // The position is changed by a difference, because a cell is reused for other rows and drawn
    // repeatedly. A new cell that shows a fragment moves by 14 - 0 = 14, the next drawing by 14 -
    // 14 = 0, and a stone in the same cell later by 0 - 14 = -14, back to the start.
    row.lblName->setPositionYAdd(lift - std::exchange(row.lift, lift));
    row.lblCnt->setString(isClip ? lang(textOwned, Bag::getCntByItemTId(itemTId)) : "");
    row.sprSelect->setVisible(place == selected_);
    commonUI().setRedDot(*row.all, !isClip && Compose::maxComposable(tab.type, itemTId) > 0, rowDotShift, rowDotShift);
}

// A tap on a heading selects the first product of that group that can be made. A tap on the
// selected product does nothing, so that the chosen count and the filled slots stay.
void EquipComposeUI::onRowTap(RowPlace row) {
    if (row.sub == 0) return select(Compose::getFirstCanComposeIndex(list_, row.group));
    if (ComposePlace{row.group, row.sub} == selected_) return;
    select({row.group, row.sub});
    tbList->scrollIntoView(row.row);
}

void EquipComposeUI::onFilterChange() {
    constexpr double restSeconds = 0.5;
    // Each change rebuilds the whole list, so the check box rests for half a second between two of
    // them.
    onlyHad->touchEnabled = false;
    after(restSeconds, [this] { onlyHad->touchEnabled = true; });
    reload({});
}

// A hurried tap must not make another product or another number than the player has seen.
void EquipComposeUI::updateTapMeaning() { setTapTarget(*btnCompose, product() * 1'000'000LL + count_.get()); }

void EquipComposeUI::select(ComposePlace place) {
    selected_ = place;
    // another selection ends the animation, so that the next product can be made at once
    if (resultAnimation_ && product() != making_) {
        endAnimation();
        // `finishComposing` reloads and so calls `select` again. It is put off until this call is
        // done, and then finds the new product selected and keeps it.
        after(0, [this] { finishComposing(); });
    }
    bool isSame = !changeTo(shown_, product());
    // Both values must be read before `showRecipe`, which replaces the count and the maximum. If a
    // stone had 3 of 10 chosen, it keeps 3 when the maximum grows to 12. If it had 10 of 10, it
    // follows the new maximum to 12.
    std::int64_t chosen = count_.get();
    bool wantsAll = chosen >= maxCount_;
    updateTapMeaning();
    tbList->refreshAllItems();
    showPreview();
    showRecipe();
    if (isSame && !wantsAll) count_.set(chosen);
}

std::vector<int> EquipComposeUI::materials() const {
    if (product() == 0) return {};
    if (type() == ComposeItemType::CLIP) return EquipDefine::otherFragments(product());
    return {Compose::recipeOf(type(), product()).sourceTId};
}

// New items refresh the selected product only if they are material for it.
void EquipComposeUI::onBagRefresh(const Event::BagRefresh& change) {
    // Nothing is lost by skipping the refresh here, because `finishComposing` reloads the list and
    // the recipe at the end of the attempt.
    if (making_ != 0) return;
    bool concernsProduct = std::ranges::any_of(materials(), [&](int itemTId) { return change.concerns(itemTId); });
    // Fragments can't take this way, because `select` leads to `showRecipe`, which empties their
    // slots.
    if (concernsProduct && type() != ComposeItemType::CLIP) return select(selected_);
    tbList->refreshAllItems();
    if (concernsProduct) setMax(fragments_.max(), count_.get());  // the fragments in the slots stay there
}

// ---- the selected product

void EquipComposeUI::showPreview() {
    preview->setIcon(Item::itemForOwnSex(product()));
    Item::showName(*previewName, Item::itemForOwnSex(product()));
    const StoneRow* stone = Item::getStoneAttr(product());
    bool hasGain = stone && !stone->attrib.empty();
    previewGain->setVisible(hasGain);
    if (hasGain) {
        auto [key, value] = stone->attrib[0];
        previewGain->setString(EquipDefine::attrName(key) + " +" + std::to_string(value));
    }
    btnHelp->setVisible(type() != ComposeItemType::ITEM);
}

// Stones and items start with the highest count, fragments with empty slots.
void EquipComposeUI::showRecipe() {
    bool isClip = type() == ComposeItemType::CLIP;
    if (isClip && product() != 0) fragments_.begin(product());
    else fragments_.clear();
    showFlames(fragments_.cells().size());
    source->setVisible(!isClip && product() != 0);
    // The slots of a fragment recipe are still empty here, so nothing can be made yet. Each change
    // of a slot then calls `setMax` again through the callback given to `fragments_`.
    if (!source->isVisible()) return setMax(0, 1);

    auto [sourceTId, need] = Compose::recipeOf(type(), product());
    SourceCell& cell = rowOf<SourceCell>(*source);
    cell.item->setIcon(sourceTId);
    Item::showName(*cell.lblName, sourceTId);
    showMaterialCount(*cell.lblCnt, Bag::getCntByItemTId(sourceTId), need);
    std::int64_t max = Compose::maxComposable(type(), product());
    setMax(max, max);
}

// `effect1` burns for each recipe. Two slots add `effect2`, four slots add all three others, and a
// recipe without slots adds none. A flame is created when its place is first shown and is then
// only hidden and shown with it.
void EquipComposeUI::showFlames(std::size_t slots) {
    constexpr int flame = 34080;
    if (!effect1->getChild("flame")) createEffect(*effect1, flame, "flame", Loop::yes)->setScale(1, 1.4f);
    for (auto [name, fromSlots] : {std::pair("effect2", 2u), {"effect3", 4u}, {"effect4", 4u}}) {
        auto& place = *items->getChild<Control>(name);
        place.setVisible(slots >= fromSlots);
        if (place.isVisible() && !place.getChild("flame"))
            createEffect(place, flame, "flame", Loop::yes)->setScale(0.35f);
    }
}

// The new maximum is set before the count, so that the count is held against the new limit and not
// the one of the last recipe. At 0 the button is disabled, but a tap on it still tells whether the
// player needs no more of the product or lacks material.
void EquipComposeUI::setMax(std::int64_t max, std::int64_t count) {
    maxCount_ = max;
    count_.setMax(max);
    count_.set(count);
    if (max > 0) enable(*btnCompose);
    else
        disable(*btnCompose,
                [this] { refuse(Item::stillNeeded(product()) == 0 ? Item::textHasIt : texts::noMaterial); });
}

// ---- composing

void EquipComposeUI::compose() {
    if (making_ != 0 || sayIfOffline()) return;
    // Set before sending, because `playResult` and `onAnswerOrLoss` compare with it when the
    // answer comes.
    making_ = product();
    // The answer can come after the page is gone, so the callback holds only a weak reference and
    // checks it.
    auto send = [page = WeakRef<EquipComposeUI>(this)](const auto& request) {
        auto end = [page] {
            if (page) page->onAnswerOrLoss();
        };
        network().sendMsg(request, end, end);
    };
    std::int64_t count = count_.get();
    if (type() == ComposeItemType::CLIP) return send(CS_ITEM_COMPOSE{product(), fragments_.uses(count)});
    auto [sourceTId, need] = Compose::recipeOf(type(), product());
    // This request carries the total of the source items, not the number of products: 4 products
    // that need 3 each send 12.
    if (type() == ComposeItemType::ITEM) return send(CS_ITEM_NORMAL_COMPOSE{product(), sourceTId, count * need});
    // The packet counts by the product's own material_num, which may differ from `need`.
    send(CS_GEM_SYN{sourceTId, count, count * conf::stone_data().at(product()).material_num});
}

// Ends the attempt unless the animation of a product is running. Some refusals have no packet of their own.
void EquipComposeUI::onAnswerOrLoss() {
    // If the animation is running, the attempt has succeeded and `onComposed` will finish it.
    // Finishing here would reload the page in the middle of the animation.
    if (making_ != 0 && !resultAnimation_) finishComposing();
}

void EquipComposeUI::playResult(std::vector<SourceCell*> sources) {
    constexpr int effectOnArrow = 34081;
    constexpr float untilGone = 0.8f, untilMade = 0.5f;
    audioEngineManager().playEffect(Sound::EQUIP_COMPOSE);
    if (making_ != 0 && product() != making_) return finishComposing();  // the player has selected another product
    // The cells are remembered so that `endAnimation` can remove their flashes if the player
    // leaves or selects something else.
    sources_ = std::move(sources);
    for (SourceCell* cell : sources_) createAutoreleaseEffect(*cell->item, effects::filled, flash);
    auto hideSources = engine::call([this] {
        for (SourceCell* cell : sources_) cell->item->setIconVisible(false);
        createAutoreleaseEffect(*arrow, effectOnArrow, flash);
    });
    // The materials vanish after 0.8 seconds and the arrow lights up. The product is shown as made
    // 0.5 seconds later, 1.3 seconds after the start.
    resultAnimation_ = runAction(engine::sequence(engine::delay(untilGone), hideSources, engine::delay(untilMade),
                                                  engine::call([this] { onComposed(); })));
}

// Leaves `making_` as it is. The callers see to that: `onHide` clears it directly, `select`
// through `finishComposing`.
void EquipComposeUI::endAnimation() {
    stopAction(std::exchange(resultAnimation_, nullptr));
    for (SourceCell* cell : std::exchange(sources_, {})) cell->item->removeChildByName(flash);
    arrow->removeChildByName(flash);
}

void EquipComposeUI::onComposed() {
    // Must be cleared before `finishComposing`. That sets `making_` to 0, and `select` would then
    // take the finished animation for one of another product and finish a second time.
    resultAnimation_ = nullptr;
    createAutoreleaseEffect(*preview, effects::success, "success");
    artWordScaleInEffect(*preview, "composeOK");
    audioEngineManager().playEffect(Sound::DUANZAO);
    finishComposing();
}

// If the player has selected another product meanwhile, it stays selected.
void EquipComposeUI::finishComposing() {
    bool hasChosenOther = product() != std::exchange(making_, 0);
    // If the product is still the one just made, 0 is passed, and `reload` may move on to another
    // one when the materials are used up. A product selected meanwhile is passed by its id and
    // stays, even if it can't be made.
    reload(selected_, 0, hasChosenOther ? product() : 0);
}
