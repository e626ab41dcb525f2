/*
 * Shows the titles in a list with groups that open, and previews the touched one with its
 * attributes, power, time left and buttons. previewTitleId_ is the shared state: preview() sets it
 * and draws what depends on the selection alone, and refreshView() draws what also changes with
 * the owned and worn titles or the bag. Events therefore call refreshView() and leave the
 * selection as it is. Wearing a title only sends a request, and the page changes when one of those
 * events arrives.
 */
#include "modules/char/ui/CharTitleUI.h"

#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "modules/char/ui/CharUI.h"
#include "modules/funcOpen/Gate.h"
#include "modules/master/Bag.h"
#include "modules/public/Public.h"
#include "modules/public/PublicDefine.h"
#include "modules/title/Title.h"
#include "modules/title/TitleInfo.h"

#include <fmt/format.h>

namespace {
struct TitleLine : Bound {
    Child<Image> icon{this, "icon"};
    Child<DisplayObject> wearSign{this, "wearSign"}, limitSign{this, "limitSign"}, itemChoose{this, "itemChoose"};
};
}

void CharTitleUI::build() {
    constexpr int textPutOn = 70165, textTakeOff = 69942;
    fight_ = createFightEffect(*fight, {.center = true, .fire = false});
    wear->setString(lang(textPutOn));      // 穿戴
    unload->setString(lang(textTakeOff));  // 卸下

    groupList->setBounceEnabled(false);
    groupList->setCallBack([this](DisplayObject& cell, RowPlace place) {
        // Sub 0 is the row of the group itself, and its titles count from 1.
        if (place.sub > 0) showTitleRow(cell, place);
        else showGroupRow(cell, place.group);
    });
    groupList->setTouchCallBack([this](DisplayObject&, RowPlace place, bool isOpen) { onRowTouched(place, isOpen); });
    wear->onClick = [this] { askToWear(true); };
    unload->onClick = [this] { askToWear(false); };
    for (Button* button : {wear.get(), unload.get()}) setHarmless(*button);
    goGet->onClick = [this] {
        // at() throws for an unknown title, but refreshView() hides this button while no title is
        // selected.
        const TitleRow& title = conf::title().at(previewTitleId_);
        goWayToOwn(title.getlist.link, title.firstItem());
    };
}

void CharTitleUI::onShow() {
    // Starts at the worn title, or at the first title of the first group if the worn id has no
    // place in the list.
    TitleInfo::Place start = titleInfo().placeOf(TitleInfo::getId()).value_or(TitleInfo::Place{1, 1});
    groupList->setData(titleInfo().groupSizes(), start.group);
    preview(titleInfo().titleAt(start));
    listen<Event::PlayerTitleUpdate, Event::TitleRefresh, Event::TitlePowerInit, Event::BagRefresh>(
        &CharTitleUI::refreshView);
    // The time left runs down without any event, so it is redrawn each second, without the cost of
    // the whole refreshView().
    every(1, [this] { showTime(); });
}

// ---- the list

void CharTitleUI::showGroupRow(DisplayObject& cell, int group) {
    const TitleTypeRow& type = conf::title_type().at(group);
    GroupRow& row = rowOf<GroupRow>(cell);
    row.show(type.name, titleInfo().getNum(group), type.sublist.size(), group == groupList->getSelectIndex());
    row.limitSign->setVisible(titleInfo().isTitleGroupHaveTimeLimit(group));
}

void CharTitleUI::showTitleRow(DisplayObject& cell, RowPlace place) {
    int titleId = titleInfo().titleAt({place.group, place.sub});
    TitleLine& row = rowOf<TitleLine>(cell);
    Title::showPicture(*row.icon, titleId);
    row.icon->shader(titleInfo().getHaveInfo(titleId) ? std::string() : Shader::SHADER_TYPE_GRAY);
    row.itemChoose->setVisible(titleId == previewTitleId_);
    row.wearSign->setVisible(titleId == TitleInfo::getId());
    row.limitSign->setVisible(conf::title().at(titleId).activate_time > 0);
    fadeInRow(cell, place.sub, titleId);
}

void CharTitleUI::onRowTouched(RowPlace place, bool isOpenGroup) {
    // If isOpenGroup is set, the preview goes back to the worn title. Otherwise a touch on a
    // group's row counts as one on its first title: {3, 0} becomes {3, 1}.
    int titleId = isOpenGroup ? TitleInfo::getId() : titleInfo().titleAt({place.group, std::max(place.sub, 1)});
    if (titleId != previewTitleId_) preview(titleId);
}

// ---- the selected title

void CharTitleUI::preview(int titleId) {
    // Set first, because refreshView() and the rows that it redraws read this id.
    previewTitleId_ = titleId;
    CharUI::previewBeside(*this).refreshFigure();
    CharUI::previewBeside(*this).refreshTitle(titleId);
    showAttributes(conf::title().find(titleId));
    refreshView();
}

void CharTitleUI::refreshView() {
    // Null if no title is selected. Each use below checks for that, which empties the texts and
    // hides the buttons and signs.
    const TitleRow* title = conf::title().find(previewTitleId_);
    bool isOwned = title && titleInfo().getHaveInfo(title->id), isWorn = title && title->id == TitleInfo::getId();
    groupList->refreshAllItems();
    titleName->setString(title ? title->name : "");
    // An owned title with a time limit shows its time left instead of the description, see
    // showTime().
    txtCon->setVisible(title && !(isOwned && title->activate_time > 0));
    txtCon->setString(title ? title->title_des : "");
    unget->setVisible(title && !isOwned);
    getFlag->setVisible(isOwned);
    wear->setVisible(isOwned && !isWorn);
    unload->setVisible(isOwned && isWorn);
    showWayToOwn(*goGet, title && !isOwned, title ? title->getlist.link : 0, title ? title->firstItem() : 0);
    fight_.setString(titleInfo().getPowerInfo(previewTitleId_));
    showTime();
}

void CharTitleUI::showTime() {
    const TitleRow* title = conf::title().find(previewTitleId_);
    // For an owned title the value is the time at which it ends. 0 hides the line, which covers
    // titles that are permanent, not owned or not selected.
    showLeftTime(*leftTime, title && title->activate_time > 0 ? titleInfo().getHaveInfo(title->id).value_or(0) : 0);
}

void CharTitleUI::showAttributes(const TitleRow* title) {
    std::vector<Bonus> bonuses;
    for (auto [type, value] : title ? title->attribute : EquipAttribs()) {
        // AATK is stored in hundredths of a percent: 250 becomes "+2.5%", while another attribute
        // with 250 becomes "+250".
        std::string text = type == AATK ? fmt::format("+{:.1f}%", double(value) / 100) : fmt::format("+{}", value);
        bonuses.push_back({Public::getAttName(type), text});
    }
    showBonuses(*attList, bonuses);
}

void CharTitleUI::askToWear(bool wanted) {
    // If the gate is closed, the player is told why and nothing is sent.
    if (!Gate().entry(ENTRY_CHAR_TITLE).when(Title::mayChangeHere, Title::textNotHere).checkOrSay()) return;
    network().sendMsg(CS_PLAYER_TITLE_USE_CHANGE{previewTitleId_, wanted});
}
