#pragma once

#include "config/FirstChargeRow.h"
#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/item/ui/ItemGrid.h"

// The gifts for the day's recharges, on two pages: a small gift, and a larger one for five times as much. The second
// page also shows the growth line that today's gift improves, as it will look six steps later. While the first
// recharge's gift is offered, the window shows that gift instead, and presents its best item after a claim.
class FirstChargeUI : public Panel {
public:
    using Panel::Panel;
    void onShow(std::optional<FirstChargePage> page);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    struct BestFrame {
        BestFrame(Bound* owner, const char* frame, const char* holder, const char* power, const char* info)
            : frame(owner, frame), holder(owner, holder), power(owner, power), info(owner, info) {}
        Child<Control> frame, holder;
        Child<Label> power;
        Child<Button> info;
    };

    void build() override;
    void onHide() override;
    void onRefresh(const Event::FirstChargeRefresh&);
    void onPresentationEnd();
    void showTip();

    void choosePage();
    void select(FirstChargePage page);
    void redraw();
    void showAwards();
    void showDailyPictures();
    void showTreasure();
    void showLine();
    void showBestThings();
    void showButtons();
    void claimOrRecharge();
    FirstChargeState status() const;

    std::vector<ItemGrid*> cells_;
    Child<Control> items{this, "items"}, model{this, "bg/model"};
    Child<DisplayObject> point{this, "bg/model/point"}, beauty{this, "bg/beauty"}, rays{this, "bg/rays"};
    Child<RadioButtonGroup> pages{this, "pages"};
    Child<RadioButton> btnFirstChange{this, "pages/btnFirstChange"};
    Child<RadioButton> btnRepeatedCharge{this, "pages/btnRepeatedCharge"};
    Child<Button> btnGetReward{this, "btnGetReward"}, btnClose{this, "btnClose"};
    Child<DisplayObject> sprGet{this, "btnGetReward/sprGet"}, sprNot{this, "btnGetReward/sprNot"},
        sprGot{this, "sprGot"};
    Child<RichText> rtTips{this, "tips/rtTips"};
    Child<Label> firstChargeDesc{this, "firstChargeDesc"};
    Child<Control> commonTitle{this, "commonTitle"}, commonDay{this, "commonDay"};
    Child<Image> titleHead{this, "commonDay/titleHead"}, model6{this, "model6"};
    Child<Image> model30dayBefore7{this, "model30dayBefore7"}, model30dayAfter7{this, "model30dayAfter7"};
    BestFrame sword_{this, "itemCore2", "itemCore2/sprCoreBg", "itemCore2/txtPower", "itemCore2/btnInfo"};
    BestFrame art_{this, "itemCore1", "itemCore1/sprCoreBg", "itemCore1/txtPower", "itemCore1/btnInfo"};

    std::optional<FirstChargePage> wanted_;
    FirstChargePage page_ = FIRST_CHARGE_SELECT_PAGE_FIRST;
    ChargeAwards awards_;
    bool fadesIn_ = false;  // one cell after the other
    bool asked_ = false;    // the server hasn't answered the claim yet
    int presented_ = 0;     // the row of funcopen_show that is presented after the claim; 0: none
};
