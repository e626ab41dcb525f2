#pragma once

#include "core/base/Panel.h"
#include "modules/friend/FriendInterface.h"

class ListView;

// A page of a friend window. A tap on a row opens the player's menu; the row of a request has only its two buttons.
class FriendListPage {
public:
    void build(FriendDefine::TabBar kind, DisplayObject& page, const char* emptyTip);
    void setVisible(bool on) { page_->setVisible(on); }
    void refresh();

    const FriendVo* chosen() const;  // the selected player; nullptr: none, or he has left the list
    void remove(PlayerId) const;     // from this page's list
    static void answer(PlayerId asker, int answer);

private:
    struct Row;

    const FriendInfo::List& players() const;
    void showRow(Row&, const FriendVo&);
    void wireButtons(Control& row, const FriendVo&) const;
    void choose(const FriendVo&, Vec2 at);

    FriendDefine::TabBar kind_{};
    Control* page_ = nullptr;
    ListView* list_ = nullptr;
    DisplayObject* emptyTip_ = nullptr;
    PlayerId chosen_{};
};
