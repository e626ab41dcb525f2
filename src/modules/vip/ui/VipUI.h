#pragma once

#include "config/VipRow.h"
#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/PageView.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/vip/Vip.h"
#include "modules/vip/ui/VipBar.h"

// A page for each VIP level: its treasure, two of its privileges, its one-time gift and its weekly gift.
class VipUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int level);  // 0: one with a gift to claim, if any
    unsigned uiEffect() override { return kSnapshotBg; }

private:
    struct Gift : Bound {
        Child<Label> title{this, "title"};
        Child<Button> btnGet{this, "btnGet"};
        Child<DisplayObject> imgGet{this, "imgGet"};
    };
    struct Privilege : Bound {
        Child<Image> picture{this, "picture"};
        Child<Label> name{this, "name"};
    };
    struct Page : Bound {
        Child<Control> all{this, "."}, vipBestPrivilege{this, "vipBestPrivilege"},
            stage{this, "vipBestPrivilege/stage"};
        Child<DisplayObject> rays{this, "vipBestPrivilege/rays"};
        Child<Image> titleImg{this, "vipBestPrivilege/titleImg"}, effectImg{this, "vipBestPrivilege/effectImg"};
        Child<Control> fight{this, "vipBestPrivilege/fight"};
        Child<Label> fightNum{this, "vipBestPrivilege/fight/fightNum"};
        Child<Button> btnMore{this, "btnMore"};
        Child<Control> vipPrivilege1{this, "panSpecial/vipPrivilege1"}, vipPrivilege2{this, "panSpecial/vipPrivilege2"};
        Child<Control> normalGift{this, "normalGift"}, weekGift{this, "weekGift"};
        Child<ItemGrid> weekItem{this, "weekGift/weekItem"};
        Child<Label> weekNote{this, "weekGift/note"}, weekCount{this, "weekGift/count"};
    };

    void build() override;
    void onHide() override;
    void refresh();
    void onGetOnceAward();

    void refreshTabs();
    int getDefaultPage() const;
    void selectPage(int level);
    void turnTo(int level);  // the same, unless it is selected already
    void showNextClaim();

    Page& page(int level);
    void showPage(int level);
    void showBest(Page& page, const VipRow& row);
    void showPrivilege(Control& place, const VipRow& row, int number);
    void showOnceGift(Page& page, const VipRow& row);
    void showWeekGift(Page& page, const VipRow& row);
    void showGiftButton(Control& gift, int level, bool isTaken, const std::string& caption, Call<void()> take);
    void playEntrance(Page& page);

    Child<Label> titleTxt{this, "titleTxt"};
    Child<Button> btnRecharge{this, "btnRecharge"}, btnLeft{this, "btnLeft"}, btnRight{this, "btnRight"};
    Child<RadioButtonGroup> tabCon{this, "tabCon"};
    Child<PageView> content{this, "content"};

    VipBar bar_;
    std::vector<RadioButton*> tabs_;
    int selectedPage_ = 0;    // 0: none chosen since the screen opened
    int requestedLevel_ = 0;  // whose one-time gift was requested; 0: none
    int claimPage_ = 0;       // the level of the last claimed gift, of either kind
};
