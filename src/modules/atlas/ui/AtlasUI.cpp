/*
 * Shows a tab's cards in pages and the details of one selected card. The selection is the pair
 * page_ and slot_, both counted from 1; select() changes it and redraws the pages involved, and
 * showPage() redraws the details when it draws the selected page. Upgrades are only requested
 * here: asked_ remembers the card and its level, and onCards() compares them with new data to
 * recognise success. isHisChoice_ keeps updates from moving a selection that the player made.
 */
#include "modules/atlas/ui/AtlasUI.h"

#include "config/MonsterRow.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/ui/Messages.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/atlas/ui/AtlasAttrUI.h"
#include "modules/atlas/ui/AtlasPlaceListUI.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/view/ModelFrameAnimation.h"
#include "qkgame/view/render/ModelResManager.h"

#include <fmt/format.h>

using State = ATLAS_INFO_STATE;

static constexpr int textAll = 100069, textRulesOfCards = 86671;
static constexpr int cardsPerPage = 6, cardsPerLine = 3;

struct AtlasUI::Card : Bound {
    Child<Control> self{this, "."};
    Child<Image> bg{this, "bg"}, sign{this, "sign"}, head{this, "head"};
    Child<Label> lblAttr{this, "lblAttr"}, lblRate{this, "lblRate"};
    Child<Progress> sprPg{this, "sprPg"};
    Child<DisplayObject> select{this, "select"};
    int id = 0;
};

struct AtlasUI::PageNodes : Bound {
    Child<Control> self{this, "."};
    Child<Label> lblTitle{this, "title/lblTitle"};
    Child<Control> title{this, "title"};
    // The node "card" plus slot must exist in the item, because the result of find() is
    // dereferenced.
    Card& card(int slot) { return rowOf<Card>(*self->find("card" + std::to_string(slot))); }
};

static std::string copiesText(const AtlasRow& row) {
    std::int64_t needed = copiesNeeded(row);
    bool isLast = getCardStateById(row) == State::LEVEL_MAX;
    // A card at its highest level reads as full whatever its count: with 5 needed it shows 5/5.
    return fmt::format("{}/{}", isLast ? needed : atlasInfo().getCard(row.id).num, needed);
}

static double copiesPercent(const AtlasRow& row) {
    std::int64_t needed = copiesNeeded(row);
    // Returning early also keeps a zero from the division below.
    if (getCardStateById(row) == State::LEVEL_MAX || needed <= 0) return 100;
    return std::min(100.0, 100.0 * double(atlasInfo().getCard(row.id).num) / double(needed));
}

void AtlasUI::build() {
    power_ = createFightEffect(*lblFight, {.scale = 0.8f});
    btnSift->onClick = [this] {
        if (!uiManager().isUIOpened(Screen::AtlasPlaceListUI)) uiManager().openUI(Screen::AtlasPlaceListUI, tab_);
    };
    btnAttr->onClick = [] {
        if (!uiManager().isUIOpened(Screen::AtlasAttrUI)) uiManager().openUI(Screen::AtlasAttrUI);
    };
    btnHelp->onClick = [this] { showHelp(lang(texts::rules), lang(textRulesOfCards), btnHelp.get(), {-220, -48}); };
}

void AtlasUI::onShow(ATLAS_TAB tab) {
    tab_ = tab;
    // The tabs share this page, so nothing selected or requested on an earlier tab may remain.
    // With page_ at 0, fillPages() marks no card and selectNext() is sure to select.
    page_ = slot_ = 0;
    isHisChoice_ = false;
    asked_ = {};
    network().sendMsg(CS_ATLAS_DATA{});
    listen<Event::AtlasUIRefresh>(&AtlasUI::onCards);
    listen<Event::AtlasUIUpdateNum>(&AtlasUI::onCounts);
    listen<Event::AtlasUIUpdateProAndPower>(&AtlasUI::onPower);
    listen(&AtlasUI::onPlace);
    place->setString(lang(textAll));
    onPower();
    // The pages are drawn from what atlasInfo() holds now, without waiting for an answer to the
    // request above.
    fillPages();
    selectNext();
}

// Clears the figure and sets shownModel_ to 0, so the next opening builds it again and fades it
// in.
void AtlasUI::onHide() { showModel(nullptr); }

void AtlasUI::onPower() { power_.setString(atlasInfo().getPower()); }

// ---- the pages, with one or two lines of cards

void AtlasUI::fillPages() {
    tbList->clearAllItems();
    const auto& pages = atlasInfo().getPageData(tab_);
    for (int page = 1; page <= int(pages.size()); ++page) {
        // showPage() applies the same limit when it counts slots. Both must agree, or it would
        // look for cards that a low item may not have.
        bool isLow = pages[std::size_t(page - 1)].size() <= cardsPerLine;
        tbList->insertItemModel(Refresh::later, isLow ? "low" : "high");
        // The item must be inserted first, since showPage() ignores pages beyond the list's item
        // count.
        showPage(page);
    }
    // The items were inserted with Refresh::later, so the list is refreshed once here, before it
    // scrolls.
    tbList->refresh();
    tbList->jumpToTop();
}

void AtlasUI::showPages() {
    for (int page = 1; page <= tbList->getItemNum(); ++page) showPage(page);
}

void AtlasUI::showPage(int page) {
    const AtlasInfo::Page* cards = atlasInfo().getPageData(tab_, page);
    if (!cards || cards->empty() || page > tbList->getItemNum()) return;
    PageNodes& row = rowOf<PageNodes>(*tbList->getItem(page));
    row.lblTitle->setString(getCardPlaceNameById(*cards->front()));
    onTap(*row.title, [this, page] { uiManager().openUI(Screen::AtlasListView, tab_, page); });
    // 2 cards use three slots with the last one hidden; 5 cards use six, again with the last one
    // hidden.
    int slots = cards->size() <= cardsPerLine ? cardsPerLine : cardsPerPage;
    for (int slot = 1; slot <= slots; ++slot) {
        Card& card = row.card(slot);
        card.self->setVisible(slot <= int(cards->size()));
        if (!card.self->isVisible()) continue;
        showCard(card, *(*cards)[std::size_t(slot - 1)], page == page_ && slot == slot_);
        // The handler stores page and slot rather than the card, and every showPage() sets it
        // again.
        onTap(*card.self, [this, page, slot] {
            isHisChoice_ = true;
            select(page, slot);
        });
    }
    // Keeps the details in step with the page: a new count or level reaches both through this one
    // call.
    if (page == page_) showDetail();
}

void AtlasUI::showCard(Card& card, const AtlasRow& row, bool isChosen) {
    State state = getCardStateById(row);
    // Sign and portrait depend only on the card's id, so they are loaded again only when the node
    // gets another card. What follows can change with each update.
    if (card.id != row.id) {
        card.id = row.id;
        card.sign->setSpriteFrameByName(getAttrSignUrlById(row));
        card.head->setTextureAsync(fmt::format("ui/avatar/{}.png", conf::monster().at(row.model_id).headid));
    }
    card.bg->setSpriteFrameByName(AtlasDefine::cardBackground(atlasInfo().getCard(row.id).level));
    card.lblAttr->setString(getCardAttrInfoById(row));
    card.lblRate->setString(copiesText(row));
    card.sprPg->setPercent(copiesPercent(row));
    card.select->setVisible(isChosen);
    card.self->shader(state == State::NOT_ACTIVATE || state == State::NOT_OPEN ? Shader::SHADER_TYPE_GRAY : "");
    commonUI().setRedDot(*card.self, state == State::CAN_ACTIVATE || state == State::CAN_LEVEL_UP, -6, -6);
}

// ---- the selected card

const AtlasRow* AtlasUI::selected() const {
    const AtlasInfo::Page* cards = atlasInfo().getPageData(tab_, page_);
    // Gives nullptr for slot 0, a slot past the page's end or a page without data; callers must
    // check.
    return cards && slot_ >= 1 && slot_ <= int(cards->size()) ? (*cards)[std::size_t(slot_ - 1)] : nullptr;
}

void AtlasUI::select(int page, int slot) {
    if (page == page_ && slot == slot_) return;
    // page_ and slot_ must both hold the new values before any drawing, because showPage()
    // compares them to place the mark. Redrawing the old page removes its mark.
    int before = std::exchange(page_, page);
    slot_ = slot;
    if (before != page) showPage(before);
    showPage(page);
}

void AtlasUI::selectNext(int page) {
    AtlasChoice choice = atlasInfo().getNextCanLevelUpCardInfo(tab_, page);
    // With card 3 of page 2 selected and page 0 asked for, finding nothing leaves the selection
    // alone. Asking for page 4 moves it even then, to the choice that was returned.
    if (choice.isFound || page != 0 || page_ == 0) {
        select(std::max(1, choice.page), choice.slot);
        tbList->jumpToItemByAction(page_);
    }
    // select() does nothing when the choice is already selected, and showPage() returns early on
    // an empty page, so the details are drawn here in any case.
    showDetail();
}

void AtlasUI::showDetail() {
    const AtlasRow* row = selected();
    info->setVisible(row);
    showModel(row);
    if (!row) return;
    const AtlasCard& card = atlasInfo().getCard(row->id);
    State state = getCardStateById(*row);
    place->setString(shortPlaceNameOf(*row));
    lblName->setString(conf::monster().at(row->model_id).name);
    lblPlace->setString(getCardPlaceNameById(*row));
    lblLevel->setString(std::to_string(card.level));
    lblRate->setString(copiesText(*row));
    sprPg->setPercent(copiesPercent(*row));
    lblAttr->setString(getCardAttrInfoById(*row));
    addAttr->setVisible(state != State::LEVEL_MAX);
    lblAddAttr->setString(getCardAddAttrById(*row));
    sprTitleBg->setSpriteFrameByName(AtlasDefine::titleBackground(card.level));
    showButton(*row);
}

void AtlasUI::showModel(const AtlasRow* row) {
    int modelId = row ? conf::monster().at(row->model_id).cid : 0;
    // Updates call this often; without the check each would restart the animation and the fade. No
    // card counts as model 0, which empties the node once.
    if (shownModel_ == modelId) return;
    shownModel_ = modelId;
    model->removeAllChildren();
    if (!row) return;
    constexpr float fadeSeconds = 0.8f;
    float scale = float(row->scale) / 10000;
    auto figure = create<ModelFrameAnimation>("monster", modelId);
    figure->setScale(scale);
    figure->setPosition(model->bottomInner() + ModelResManager::getOffset(modelId) * scale +
                        Vec2{0, float(row->offset_y)});
    figure->playAnimation(BattleDefine::MODEL_RES_ACTION_STAND, BattleDefine::DIRECTION_RIGHT_DOWN, Loop::yes);
    // Opacity must pass to the figure's children for the fade from 0 to cover them too.
    figure->setCascadeOpacityEnabled(true);
    figure->setOpacity(0);
    model->addChild(figure);
    figure->runAction(engine::fadeIn(fadeSeconds));
}

void AtlasUI::showButton(const AtlasRow& row) {
    constexpr int textGoThere = 85105, textActivate = 100070, textRaise = 70515, textClosed = 100071,
                  textOpensAtLevel = 71024;
    State state = getCardStateById(row);
    btnSynthesize->setVisible(state != State::LEVEL_MAX);
    highest->setVisible(state == State::LEVEL_MAX);
    btnSynthesize->setString(lang(state == State::CAN_ACTIVATE   ? textActivate
                                  : state == State::CAN_LEVEL_UP ? textRaise
                                  : state == State::NOT_OPEN     ? textClosed
                                                                 : textGoThere));
    // One handler serves all captions, as upgradeOrHunt() reads the state again at the click.
    btnSynthesize->onClick = [this] { upgradeOrHunt(); };
    setTapTarget(*btnSynthesize, row.id);
    if (state == State::NOT_OPEN) disable(*btnSynthesize, [&row] { refuse(textOpensAtLevel, row.open_lvl); });
    else enable(*btnSynthesize);
}

void AtlasUI::onPlace(const Event::AtlasRefreshPlaceList& place) {
    // Set before selecting, so that later updates leave the chosen place alone.
    isHisChoice_ = true;
    selectNext(place.index);
}

void AtlasUI::upgradeOrHunt() {
    const AtlasRow* row = selected();
    if (!row) return;
    constexpr int textTooFewCopies = 46040;
    State state = getCardStateById(*row);
    if (state == State::CAN_ACTIVATE || state == State::CAN_LEVEL_UP) {
        // The count is checked besides the state. A refusal here sends nothing and leaves asked_
        // as it was.
        if (atlasInfo().getCard(row->id).num < copiesNeeded(*row)) return refuse(textTooFewCopies);
        // The level is stored before sending, as the comparison in onCards() needs the value from
        // before the upgrade.
        asked_ = {row->id, atlasInfo().getCard(row->id).level};
        return void(network().sendMsg(CS_ATLAS_UPGRADE{row->id}));
    }
    huntCard(*row);
}

void AtlasUI::onCards() {
    constexpr double animationSeconds = 1.4;
    // Asked at level 2, a card now at level 3 counts as upgraded. Still at 2, the request stays
    // pending for the next update.
    bool isUpgraded = asked_.card != 0 && atlasInfo().getCard(asked_.card).level > asked_.level;
    showPages();
    // After an upgrade the choice of the next card waits for the animation below.
    if (!isUpgraded && !isHisChoice_) selectNext();
    if (!isUpgraded) return;
    // Clearing asked_ makes sure that one upgrade is celebrated once, even if more updates follow.
    auto [upgraded, levelBefore] = std::exchange(asked_, {});
    if (!selected() || selected()->id != upgraded) return;  // the player has selected another card meanwhile
    createAutoreleaseEffect(*model, effects::success, "success");
    artWordScaleInEffect(*model, levelBefore == 0 ? "atlasopen" : "atlasup");
    // The animation belongs to this card. After it the next card is selected, unless this one can be upgraded again.
    after(animationSeconds, [this, card = selected()] {
        if (card && card == selected() && getCardStateById(*card) != State::CAN_LEVEL_UP) selectNext();
    });
}
