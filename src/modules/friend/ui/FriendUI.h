#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/friend/ui/FriendListPage.h"

// No feature opens this window. Players see their friends in the chat window: chat/ui/FriendPage.h.
class FriendUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int tabIndex);
    unsigned uiEffect() override { return kGray; }

    void forceChangePage(int tabIndex);  // a number without a tab does nothing
    bool showsFriends() const { return curTabIndex_ == FriendDefine::FRIEND; }
    const FriendVo* getCurOptVo() const;  // the selected player on the page that is shown
    void doDelClick();                    // removes the selected player from that page's list

protected:
    void build() override;

    Child<Button> close{this, "close"};

private:
    void changeTabbar(int tabIndex);
    void refreshPage(FriendDefine::TabBar);
    void refreshCounts();
    void agreeToAll();
    void clearBlackList();
    template <FriendDefine::TabBar page, class... Events> void refreshOn();

    Child<RadioButtonGroup> tabbar{this, "tabbar"};
    Child<DisplayObject> applyredpt{this, "applyredpt"};
    Child<Label> friendNum{this, "pagefriend/txtfriendnum"}, friendNumOnRequests{this, "pageapply/txtfriendnum"};
    Child<Label> blackNum{this, "pageblacklist/txtblacknum"};
    Child<Button> allagree{this, "pageapply/allagree"}, allremove{this, "pageblacklist/allremove"};

    std::map<FriendDefine::TabBar, FriendListPage> pages_;
    FriendDefine::TabBar curTabIndex_ = FriendDefine::FRIEND;
};
