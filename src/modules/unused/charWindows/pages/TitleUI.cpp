/*
 * Lists the titles by group and lets the player put on or take off the chosen one. onShow() picks
 * the starting title, fills the list and listens; a touched row changes selectId_, and
 * refreshView() redraws everything that depends on it. Wearing is only requested from the server,
 * and the page follows when a title event comes back.
 */
#include "modules/unused/charWindows/pages/TitleUI.h"

#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "modules/funcOpen/Gate.h"
#include "modules/master/Master.h"
#include "modules/title/Title.h"
#include "modules/title/TitleInfo.h"
#include "protocol/PlayerProtocol.h"

void TitleUI::build() {
    constexpr int textWear = 69941, textTakeOff = 69942;
    WardrobePage::build();
    dress->setString(lang(textWear));
    undress->setString(lang(textTakeOff));
    dress->onClick = [this] { askToWear(true); };
    undress->onClick = [this] { askToWear(false); };
    for (Button* button : {dress.get(), undress.get()}) setHarmless(*button);
}

void TitleUI::onShow() {
    // Opens at the worn title, or at the first title of the first group if the worn one has no
    // place in the list.
    TitleInfo::Place start = titleInfo().placeOf(TitleInfo::getId()).value_or(TitleInfo::Place{1, 1});
    selectId_ = titleInfo().titleAt(start);
    begin(titleInfo().groupSizes(), start.group);
    // Drawn once, outside refreshView(), because choosing a title doesn't change the figure.
    showFigure(master().attributes().dressId);
    refreshView();
    listen<Event::PlayerTitleUpdate, Event::TitleRefresh>(&TitleUI::refreshView);
}

std::string TitleUI::groupName(int group) { return conf::title_type().at(group).name; }

void TitleUI::showRow(DisplayObject& cell, RowPlace place) {
    const TitleEntry& entry = *titleInfo().titleInfo.at(place.group).at(std::size_t(place.sub - 1));
    Row& row = rowOf<Row>(cell);
    row.showName(entry.name, titleInfo().getHaveInfo(entry.id).has_value());
    row.subchosen->setVisible(entry.id == selectId_);
    row.ondress->setVisible(entry.id == TitleInfo::getId());
    row.ontime->setVisible(conf::title().at(entry.id).activate_time > 0);
}

// Opening or closing a group chooses nothing.
void TitleUI::onRowTouched(RowPlace place, bool) {
    if (place.sub == 0) return;
    selectId_ = titleInfo().titleAt({place.group, place.sub});
    refreshView();
}

void TitleUI::refreshView() {
    constexpr int textAttributes = 69901;
    const TitleRow& row = conf::title().at(selectId_);
    // No value means that the title isn't owned, and 0 that it has no end. showTimeLeft() hides
    // the time for both, so the buttons must test the optional itself.
    std::optional<std::int64_t> endTime = titleInfo().getHaveInfo(selectId_);
    bool isWorn = selectId_ == TitleInfo::getId();
    titlelist->refreshAllItems();
    undress->setVisible(isWorn);
    dress->setVisible(!isWorn && endTime);
    nohave->setVisible(!isWorn && !endTime);
    Title::showPicture(*title, selectId_);
    power_.setString(titleInfo().getPowerInfo(selectId_));
    showAttributes(textAttributes, row.attribute);
    showWay(row.title_des);
    showTimeLeft(endTime.value_or(0));
}

void TitleUI::askToWear(bool wanted) {
    // Taking a title off passes the same checks as putting one on: first whether it may be changed
    // here, then whether the entry is open.
    if (!Gate().when(Title::mayChangeHere, Title::textNotHere).entry(ENTRY_CHAR_TITLE).checkOrSay()) return;
    network().sendMsg(CS_PLAYER_TITLE_USE_CHANGE{selectId_, wanted});
}
