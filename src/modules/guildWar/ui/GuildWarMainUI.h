/*
 * Declares the guild war's entry window and the page inside it. The page fits into BattlefieldPage
 * by overriding the reasons for a refusal, the act of joining and the button's caption, and adds a
 * list of rooms on top.
 */
#pragma once

#include "core/frames/WindowUI.h"
#include "core/ui/ListView.h"
#include "modules/dailyplay/ui/BattlefieldPage.h"

class GuildWarMainWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};

class GuildWarMainUI : public BattlefieldPage {
public:
    /* The activity is fixed here, so the base page works with the guild war's settings. */
    explicit GuildWarMainUI(Skin skin) : BattlefieldPage(std::move(skin), ACTIVITY_ID::GUILD_WAR) {}
    void onShow();

private:
    void build() override;
    PlayHall::Refusal whyNot() override;
    void join() override;
    std::string openCaption() override;
    void refreshUI();
    void toggleRoomList();
    /* Takes the place in the list, counted from 1, not the room's id. */
    void chooseRoom(int place);

    Child<Label> txtWinner{this, "last/txtWinner"}, txtLeader{this, "last/txtLeader"};
    Child<Label> txtNeeds{this, "txtEnterDesc1"}, txtNeeded{this, "txtLv"};
    Child<Button> btnRules{this, "btnHelp"};
    Child<Label> txtRoom{this, "txtRoom"}, txtRooms{this, "rooms/txtRooms"};
    Child<Button> btnRank{this, "last/btnRank"}, btnRoom{this, "btnRoom"}, btnCloseRooms{this, "rooms/btnClose"};
    /* The pop-up list with its own title and close button; hidden on each show and when the
       activity isn't open. */
    Child<Control> rooms{this, "rooms"};
    Child<ListView> roomList{this, "rooms/roomList"};
};
