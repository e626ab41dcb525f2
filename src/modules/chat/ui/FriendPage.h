/*
 * Declares the chat window's page for friends, friend requests and blocked players. Each list view
 * has a refresh method that fills it whether or not it is visible, so the two show...ListView()
 * methods only switch views.
 */
#pragma once

#include "modules/chat/ui/ChatPage.h"

class FriendPage : public ChatPage {
public:
    using ChatPage::ChatPage;
    void build() override;
    void show() override;
    /* Public because ChatUI forwards its method of the same name here. */
    void showFriendApplyListView();

private:
    void showFriendBlackListView();
    void refreshFriendList();
    void refreshFriendApplyList();
    void refreshFriendBlackList();
    void answerAll(bool accepts);

    Child<ListView> friends{this, "conent/friendlist"}, requests{this, "conent/friendapplication"};
    Child<ListView> blockedPlayers{this, "conent/blacklist"};
    /* Only two bars for three lists: the black list is shown without one. */
    Child<Control> friendBar{this, "input/friendlist"}, requestBar{this, "input/friendapplication"};
    Child<Label> friendnumber{this, "input/friendlist/friendnumber"};
    Child<Button> application{this, "input/friendlist/application"}, blacklist{this, "input/friendlist/blacklist"};
    Child<Control> friendapplyredpt{this, "input/friendlist/friendapplyredpt"};
    Child<Button> allconsent{this, "input/friendapplication/allconsent"};
    Child<Button> allrefuse{this, "input/friendapplication/allrefuse"};
};
