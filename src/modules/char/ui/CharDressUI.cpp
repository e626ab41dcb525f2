/*
 * Lists the costumes by group and shows the selected one on the figure, with its stars,
 * attributes, cost and remaining time. The selection is previewId_; refreshView redraws the page
 * from it and from the data in dressInfo(). The buttons change nothing here themselves: they send
 * a request, and the server's answer comes back as an event that triggers the redraw. build
 * connects the callbacks once, while onShow fills the list and starts the listeners and the timer.
 */
#include "modules/char/ui/CharDressUI.h"

#include "core/Client.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Effects.h"
#include "core/ui/Inks.h"
#include "core/ui/SharedEffects.h"
#include "modules/char/ui/CharUI.h"
#include "modules/dress/DressInfo.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/tips/TipRows.h"
#include "modules/master/Bag.h"

#include <fmt/format.h>

static constexpr int textNotOwned = 70163, textWorn = 70164, textTooFewCopies = 100923, textCollected = 70154;
// The layout names its stars star1 to star5, so the loop below counts from 1.
static constexpr int starsInARow = 5;

namespace {
// The parts of one costume's cell, found by their names in the layout.
struct CostumeRow : Bound {
    Child<Image> icon{this, "icon"};
    Child<Label> dressName{this, "dressName"};
    Child<Control> starInfo{this, "starInfo"};
    Child<DisplayObject> redFlag{this, "redFlag"}, wearSign{this, "wearSign"}, limitSign{this, "limitSign"};
    Child<DisplayObject> itemChoose{this, "itemChoose"};
};
}

// Hides the row for a costume that isn't owned or has no stars. Otherwise level 2 shows star1 and
// star2 and hides the other three.
static void showStars(Control& row, const OwnedDress* owned) {
    row.setVisible(owned && owned->maxlevel != 0);
    for (int i = 1; owned && i <= starsInARow; ++i)
        row.getChild(fmt::format("star{}", i))->setVisible(i <= owned->level);
}

void CharDressUI::build() {
    constexpr int textPutOn = 70165, textStarTitle = 105162, textAllAttributes = 70152, textCollectionAward = 70155;
    fight_ = createFightEffect(*fight, {.center = true, .fire = false});
    wear->setString(lang(textPutOn));         // 穿戴
    upgrade->setString(lang(textStarTitle));  // 升星
    tips->getChild<Label>("title")->setString(lang(textAllAttributes));
    tips->getChild<Label>("awardDes")->setString(lang(textCollectionAward));
    // Only effects are played in this node, so it must let taps through to what lies below.
    effectnode->touchEnabled = false;

    dressList->setBounceEnabled(false);
    // A place with sub 0 is a group's header; its costumes count from 1.
    dressList->setCallBack([this](DisplayObject& cell, RowPlace place) {
        if (place.sub > 0) showDressRow(cell, place);
        else showSuitRow(cell, place.group);
    });
    dressList->setTouchCallBack([this](DisplayObject&, RowPlace place, bool isOpen) { onRowTouched(place, isOpen); });
    detail->onClick = [this] { toggleTips(); };
    onTap(*tips, [this] { toggleTips(); });
    wear->onClick = [this] { onWear(); };
    upgrade->onClick = [this] { onUpgrade(); };
    // The selection is read when the button is tapped. The lookup finds a row, because showMarks
    // offers the button only for a costume that is in the table.
    goGet->onClick = [this] {
        const DressRow& dress = conf::dress_info().at(previewId_);
        goWayToOwn(dress.get_path.link, dress.item());
    };
}

// Starts with the first costume if the wanted one isn't listed.
void CharDressUI::onShow(int dressId) {
    int start = dressId != 0 ? dressId : DressInfo::getId();
    suits_ = DressInfo::getDressList();
    std::vector<int> sizes;
    // The group's number counted from 1, with 0 for not found. If the second group has the
    // costume, sizes holds two entries at that moment and open becomes 2.
    int open = 0;
    for (const DressSuitRow* suit : suits_) {
        sizes.push_back(int(suit->dress_id_list.size()));
        if (open == 0 && contains(suit->dress_id_list, start)) open = int(sizes.size());
    }
    // The fallback needs a first group with at least one costume, or dressAt throws. The selection
    // is set before the list gets its data, because the rows compare themselves with it.
    previewId_ = open > 0 ? start : dressAt({.group = 1, .sub = 1});
    dressList->setData(sizes, std::max(open, 1));
    refreshView();

    listen<Event::PlayerDressUpdate>([this](const Event::PlayerDressUpdate& worn) {
        refreshView();
        // no message if the server replaces an expired costume by one that isn't selected
        if (worn.dressId == previewId_) say(textWorn);
    });
    // Details can arrive for a costume that was selected earlier; those don't concern the page.
    listen<Event::DressFightRefresh>([this](const Event::DressFightRefresh& event) {
        if (event.dressId == previewId_) refreshView();
    });
    // The bag matters as well, since the copies in it decide on the cost text and the red marks.
    listen<Event::DressRefresh, Event::BagRefresh>(&CharDressUI::refreshView);
    listen<Event::DressOverviewRefresh>(&CharDressUI::showTips);
    listen(&CharDressUI::onStarWon);
    // Only the countdown is renewed each second, not the whole page.
    every(1, [this] { showTime(); });
}

// The preview belongs to the window, not to this page, so the star effect would stay on the figure
// without this.
void CharDressUI::onHide() { CharUI::previewBeside(*this).refreshLevelEffect(0); }

// ---- the list

int CharDressUI::dressAt(RowPlace place) const {
    // Places count from 1 and the vectors from 0: group 2, sub 1 is suits_[1] and its first
    // costume. A header with sub 0 must not get here, as the index would wrap around and at()
    // throw.
    return suits_.at(std::size_t(place.group - 1))->dress_id_list.at(std::size_t(place.sub - 1));
}

void CharDressUI::showSuitRow(DisplayObject& cell, int suit) {
    const DressSuitRow& row = *suits_.at(std::size_t(suit - 1));
    rowOf<GroupRow>(cell).show(row.suit_name, dressInfo().countOwned(row), row.dress_id_list.size(),
                               suit == dressList->getSelectIndex());
}

void CharDressUI::showDressRow(DisplayObject& cell, RowPlace place) {
    constexpr Color ownedName{255, 255, 255}, otherName{150, 150, 150};
    const DressRow& dress = conf::dress_info().at(dressAt(place));
    // Null if the player doesn't own it; the checks below rely on that.
    const OwnedDress* owned = dressInfo().getHaveInfo(dress.id);
    CostumeRow& row = rowOf<CostumeRow>(cell);
    row.icon->setTexture(fmt::format("ui/icon/dressCircleIcon/{}.png", dress.id));
    // Icon and name are set for both cases, because the same row is drawn again after its costume
    // was gained or has expired.
    row.icon->shader(owned ? std::string() : Shader::SHADER_TYPE_GRAY);
    row.dressName->setString(dress.name);
    row.dressName->setFontColor(owned ? ownedName : otherName);
    row.itemChoose->setVisible(dress.id == previewId_);
    row.wearSign->setVisible(dress.id == DressInfo::getId());
    // The table must give the costume a time limit and the owned one must have an end; a permanent
    // copy shows no sign.
    row.limitSign->setVisible(!dress.time_limit.empty() && owned && owned->endTime > 0);
    row.redFlag->setVisible(dressInfo().canRaiseStar(dress.id));
    showStars(*row.starInfo, owned);
    fadeInRow(cell, place.sub, dress.id);
}

void CharDressUI::onRowTouched(RowPlace place, bool isOpenGroup) {
    if (showsTips_) toggleTips();  // the panel covers the buttons of the costume
    // A costume's row selects that costume. The header of the open group goes back to the worn
    // one, which may be in another group, and any other header selects the first costume of its
    // group.
    if (place.sub > 0) preview(dressAt(place));
    else preview(isOpenGroup ? DressInfo::getId() : dressAt({.group = place.group, .sub = 1}));
}

// ---- the selected costume

void CharDressUI::preview(int dressId) {
    previewId_ = dressId;
    refreshView();
}

void CharDressUI::refreshView() {
    const OwnedDress* owned = dressInfo().getHaveInfo(previewId_);
    // Without ownership or without a table row for this level there is no star, and the figure
    // gets effect 0, which clears the previous one.
    const DressStarRow* star = owned ? conf::dressStar(previewId_, owned->level) : nullptr;
    CharUI::previewBeside(*this).refreshFigure(previewId_);
    CharUI::previewBeside(*this).refreshLevelEffect(star ? star->effect : 0);
    // All rows are redrawn, since the mark of the selection has to leave one row and appear in
    // another.
    dressList->refreshAllItems();
    showStars(*starInfo, owned);
    showMarks(owned);
    showTime();
    showAttributes(owned);
    showCost(owned);
    showTips();
}

// The player may wear a costume that he doesn't own, such as a uniform.
void CharDressUI::showMarks(const OwnedDress* owned) {
    const DressRow* dress = conf::dress_info().find(previewId_);
    // isToGet implies that dress isn't null, which the last line of this method depends on. A
    // costume without a table row gets an empty name and no way to own it.
    bool isWorn = previewId_ == DressInfo::getId(), isToGet = dress && !owned;
    dressName->setString(dress ? dress->name : "");
    wearSign->setVisible(isWorn);
    wear->setVisible(owned && !isWorn);
    unget->setVisible(!owned);
    getFlag->setVisible(owned && owned->maxlevel == 0);
    showWayToOwn(*goGet, isToGet && !isWorn, dress ? dress->get_path.link : 0, dress ? dress->item() : 0);
    txtCon->setString(isToGet ? lang(dress->get_path.lang_id) : "");
}

void CharDressUI::showTime() {
    // Looked up anew on each tick, because the costume may have expired since the last one.
    const OwnedDress* owned = dressInfo().getHaveInfo(previewId_);
    showLeftTime(*leftTime, owned ? owned->endTime : 0);
}

// With `next`, also what the next star would add.
static std::vector<Bonus> bonusesOf(const DressProperties& now, const DressProperties& next = {}) {
    std::vector<Bonus> bonuses;
    for (auto [key, value] : now) {
        // The number of bonuses so far is the index of the current attribute, so both lists must
        // have the same order. With 100 now and 130 next, the row gets "+100" and a gain of "30".
        // If next is shorter, the gain stays empty.
        std::string gain = bonuses.size() < next.size() ? std::to_string(next[bonuses.size()].value - value) : "";
        bonuses.push_back({Tip::attributeName(key), fmt::format("+{}", value), gain});
    }
    return bonuses;
}

void CharDressUI::showAttributes(const OwnedDress* owned) {
    // Null until the server has sent the details. The page then shows 0 and no attributes, and
    // DressFightRefresh fills them in.
    const SC_DRESS_DETAIL* known = dressInfo().getPowerInfo(previewId_);
    fight_.setString(known ? known->power : 0);
    if (!known) return showBonuses(*attList, {});
    showBonuses(*attList, bonusesOf(known->property, owned ? known->nextproperty : DressProperties()));
}

void CharDressUI::showCost(const OwnedDress* owned) {
    // At level 4 of 5, star 5 is looked up and its cost shown. At 5 of 5 there is no next star and
    // the sign for the maximum appears. Without ownership or stars, both parts stay hidden.
    bool hasStars = owned && owned->maxlevel != 0, isAtTop = hasStars && owned->level >= owned->maxlevel;
    const DressStarRow* next = hasStars && !isAtTop ? conf::dressStar(previewId_, owned->level + 1) : nullptr;
    maxlayer->setVisible(isAtTop);
    upgradelayer->setVisible(next);
    if (!next) return;
    bool isAffordable = dressInfo().canRaiseStar(previewId_);
    costItem->setIcon(previewId_);
    need->setString(fmt::format("{}/{}", Bag::getCntByItemTId(previewId_), next->cost()));
    need->setFontColor(isAffordable ? ink::jadeOnPaper : ink::redOnPaper);
    // The disabled button still reacts: its tap runs onUpgrade, which then says that there are too
    // few copies.
    if (isAffordable) enable(*upgrade);
    else disable(*upgrade, [this] { onUpgrade(); });
}

void CharDressUI::onWear() {
    // The page may still be open when its entry closes, so this is checked at the tap. The worn
    // costume changes only with the server's answer.
    if (!Gate().entry(ENTRY_CHAR_DRESS).checkOrSay()) return;
    if (!Dress::owns(previewId_)) return refuse(textNotOwned);
    if (previewId_ == DressInfo::getId()) return refuse(textWorn);
    network().sendMsg(CS_PUT_DRESS{previewId_});
}

void CharDressUI::onUpgrade() {
    // Checked again here, as this also runs for the disabled button and the bag may have changed
    // since the last redraw.
    if (dressInfo().canRaiseStar(previewId_)) network().sendMsg(CS_DRESS_UP_STAR{previewId_});
    else refuse(textTooFewCopies);
}

void CharDressUI::onStarWon(const Event::RefreshDressUpStar& won) {
    // The sound is played for any costume, the effect only if the upgraded one is still selected
    // when the answer arrives.
    audioEngineManager().playEffect("ui_item_level_up");
    if (won.dressId == previewId_) createAutoreleaseEffect(*effectnode, effects::starWon, "diaozhatian");
}

// ---- the collection

void CharDressUI::toggleTips() {
    using namespace engine;
    constexpr float seconds = 0.3f;
    showsTips_ = !showsTips_;
    // Without this, reopening during the fade-out would let the old sequence finish and hide the
    // panel again.
    tips->stopAllActions();
    if (!showsTips_) {
        tips->runAction(sequence(fadeOut(seconds), call([this] { tips->setVisible(false); })));
        return;
    }
    tips->setVisible(true);
    tips->setOpacity(0);
    tips->runAction(fadeIn(seconds));
    // Has to come after showsTips_ is switched, because showTips does nothing while the panel
    // counts as closed.
    showTips();
}

void CharDressUI::showTips() {
    // refreshView calls this on every redraw, so a closed panel costs nothing.
    if (!showsTips_) return;
    const auto& overview = dressInfo().getOverviewInfo();
    progressVal->setString(lang(textCollected, dressInfo().getHaveCount(), DressInfo::getMaxCount()));
    // Until the overview has arrived, the list is empty; DressOverviewRefresh then fills it.
    showBonuses(*tipsList, bonusesOf(overview ? overview->property : DressProperties()));
}
