#pragma once

#include "modules/item/AwardPopups.h"
#include "modules/item/ui/AwardUI.h"

class AwardPopup : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

protected:
    enum class Reason { none, cancel, ok, touchOrTime };  // touchOrTime: a tap on the panel, or the countdown

    void showItems(const Awards& units, const std::string& title);
    void startCountdown(int seconds);
    void closeOnTouch(Call<bool()> may);  // closes at a tap outside the cells, if `may` allows it
    void leave(Reason reason);

    virtual RichText& titleText() = 0;
    virtual Label& countdownText() = 0;

    Child<Control> root{this, "root"};
    Child<ScrollView> reward{this, "root/reward"};
    AwardCells cells_;
    Awards shownItems_;
    Reason reason_ = Reason::none;
};

// A panel in the middle of the screen. It grows with its tip, its rows of four items and its buttons.
class AwardPanel : public AwardPopup {
public:
    using AwardPopup::AwardPopup;

protected:
    void build() override;
    void arrange(int rows);
    RichText& titleText() override { return *txtTitle; }
    Label& countdownText() override { return *txtcountdown; }

    Child<DisplayObject> bg{this, "root/bg"}, head{this, "root/head"};
    Child<RichText> txtTitle{this, "root/head/txtTitle"}, txtTip{this, "root/txtTip"};
    Child<Label> txtcountdown{this, "root/foot/txtcountdown"};
    Child<Button> btnOk{this, "root/foot/btn1"}, btnCancel{this, "root/foot/btn2"};
};

// Shows what was gained, what a box contains, or what a paid action gives.
class ItemAwardUI : public AwardPanel {
public:
    using AwardPanel::AwardPanel;
    void onShow(const ItemAward& award);
    bool maskLayerCb() override { return !hasBothButtons(); }
    std::optional<ExpItemFly> getExpItemFlyParams() const;

private:
    void build() override;
    void onHide() override;
    void showButtons();
    void press(const std::optional<AwardButton>& button, Reason reason);
    bool hasBothButtons() const { return award_.okBtn && award_.cancelBtn; }
    bool shallFly() const;

    ItemAward award_;
};

class ItemReceiveUI : public AwardPanel {
public:
    using AwardPanel::AwardPanel;
    void onShow(const Awards& rows, const std::string& title);

private:
    void onHide() override { flyToBag(cells_.cells()); }
};

// One line at the top of the window, for awards during a fight. Taps outside it go to the fight. An award that comes
// while it is open is added in front.
class ItemAwardUI2 : public AwardPopup {
public:
    using AwardPopup::AwardPopup;
    unsigned uiEffect() override { return 0; }
    void onShow(const ItemAward& award);

private:
    void build() override;
    void initLayout() override;
    void onHide() override;
    RichText& titleText() override { return *txtTitle; }
    Label& countdownText() override { return *txtcountdown; }

    Child<RichText> txtTitle{this, "root/txtTitle"};
    Child<Label> txtcountdown{this, "root/txtcountdown"};
    ItemAward award_;
};
