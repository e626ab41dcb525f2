#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/CountPicker.h"
#include "core/ui/Helpers.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "modules/friend/FriendInterface.h"
#include "modules/presentFlower/PresentFlowerDefine.h"
#include "modules/presentFlower/PresentFlowerInterface.h"

// The player chooses a friend, a flower and a number. Missing flowers are offered for sale.
class PresentFlowerUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const FlowerChoice& choice);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

    void resetCount();

private:
    struct Flower;
    struct FriendRow;

    void build() override;
    void buildFlower(int itemTId);
    Flower& flower(int itemTId) const;

    void showOwnedFlowers();
    void touchFlower(int itemTId);
    void chooseFlower(int itemTId);
    void onCountChanged();

    void showFriends(Call<void()> onDone = {});
    void showFriend(FriendRow& row, const FriendVo& person);
    void updateFovar();  // the intimacy

    void send();

    Child<ListView> playerlist{this, "playerlist"};
    Child<Label> title{this, "title"}, nofriendTips{this, "nofriendTips"}, subhead{this, "subhead/chooseFlower"};
    Child<Label> txtinput{this, "selectinfo/flowerNum/txtinput"};
    Child<Button> minus{this, "selectinfo/minus"}, add{this, "selectinfo/add"}, max{this, "selectinfo/max"};
    Child<Button> btnSend{this, "selectinfo/send"};

    std::vector<FriendVo> friends_;  // online friends first, each group by intimacy
    PlayerId selectPlayer_{};
    int selectFlower_ = 0;  // the flower's item; 0: none
    CountPicker count_{[this] { onCountChanged(); }};
    Cooldown gift_{0.5};  // a double tap gives one flower
};
