#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "modules/friend/FriendInterface.h"

// The friends whom the player could marry, the closest first.
class MarryTargetListUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return kGray | kTouch2Close; }

    void recieveListInfo();  // the data of another friend has arrived

private:
    struct Row;

    void build() override;
    void askWhoIsSingle();
    void showRow(Row& row, const FriendVo& person);
    void onFriendDataChange(const Event::FriendDataChange& change);
    void choose(Row& row);
    void lookForFriends();

    Child<ListView> list{this, "list"};
    Child<Control> empty{this, "empty"};
    Child<Label> title{this, "title"}, emptyText{this, "empty/text"};
    Child<Button> find{this, "empty/find"};
};
