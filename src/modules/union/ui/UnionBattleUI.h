/*
 * Declares the page from which players enter the war and the window with its rules. Their controls
 * are bound by layout paths, which must match the layout files.
 */
#pragma once

#include "core/frames/UnfoldingPanel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "core/ui/TableView.h"
#include "modules/union/UnionDefine.h"

class UnionMapUI;

// The page with the map of the land, the hours of the war, and the button to enter.
class UnionBattleUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void onHide() override;
    void showState();
    void onGo();

    Child<Control> mid{this, "mid"};
    Child<Label> lblDes{this, "bottom/lblDes"}, lblLevel{this, "bottom/lblLevel"};
    Child<Label> lblTime1Des{this, "bottom/lblTime1Des"}, lblTime1{this, "bottom/lblTime1"};
    Child<Label> lblTime2Des{this, "bottom/lblTime2Des"}, lblTime2{this, "bottom/lblTime2"};
    Child<Button> btnGo{this, "bottom/btnGo"}, btnHelp{this, "bottom/btnHelp"}, btnRank{this, "bottom/btnRank"};
    Child<Button> btnAward{this, "bottom/btnAward"};
    // Null until the first onShow creates it, so onHide has to test it. It is kept between
    // showings.
    Ref<UnionMapUI> land_;
};

// Shows the rules one chapter at a time and unfolds from the anchor given to onShow. The same
// window serves the help buttons and the guide.
class UnionBattleHelpUI : public UnfoldingPanel {
public:
    using UnfoldingPanel::UnfoldingPanel;
    void onShow(Union::HelpPage page, const WeakRef<DisplayObject>& anchor);

private:
    void build() override;
    void choose(int page);

    Child<TableView> tbList{this, "ui/left/tbList"};
    Child<Control> picture{this, "ui/infoBg/picture"};
    Child<RichText> lblInfo{this, "ui/infoBg/lblInfo"};
    Child<Button> btnClose{this, "ui/btnClose"};
    // The chapter on screen. choose replaces it before drawing and accepts an unknown page by
    // falling back.
    int page_ = 1;
};
