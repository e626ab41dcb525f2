#pragma once

#include "core/ui/FightNumber.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Progress.h"
#include "modules/atlas/AtlasInfo.h"

// The cards of one tab, in pages that are named after places, and the selected card.
class AtlasUI : public Panel {
public:
    using Panel::Panel;
    void onShow(ATLAS_TAB tab);

private:
    struct Card;
    struct PageNodes;

    void build() override;
    void onHide() override;

    // ---- the pages
    void fillPages();
    void showPage(int page);
    void showPages();
    void showCard(Card& card, const AtlasRow& row, bool isChosen);

    // ---- the selected card
    const AtlasRow* selected() const;
    void select(int page, int slot);
    // Selects an upgradable card of the page, or else its first card. With page 0, it looks on all pages, or else keeps
    // the selection.
    void selectNext(int page = 0);
    void showDetail();
    void showModel(const AtlasRow* row);
    void showButton(const AtlasRow& row);
    void upgradeOrHunt();

    // ---- updates
    void onCards();
    void onCounts() { showPages(); }
    void onPower();
    void onPlace(const Event::AtlasRefreshPlaceList& place);

    Child<Button> btnSift{this, "top/btnSift"}, btnAttr{this, "top/btnAttr"}, btnHelp{this, "top/btnHelp"};
    Child<Label> place{this, "top/btnSift/lblDes"}, lblFight{this, "top/lblFight"};
    Child<ListView> tbList{this, "tbList"};
    Child<Label> lblName{this, "info/lblName"}, lblPlace{this, "info/lblPlace"}, lblLevel{this, "info/lblLevel"},
        lblRate{this, "info/lblRate"}, lblAttr{this, "info/lblAttr"}, lblAddAttr{this, "info/addAttr/lblAddAttr"};
    Child<Control> info{this, "info"}, addAttr{this, "info/addAttr"}, model{this, "info/model"};
    Child<Image> sprTitleBg{this, "info/sprTitleBg"};
    Child<Progress> sprPg{this, "info/sprPg"};
    Child<Button> btnSynthesize{this, "info/btnSynthesize"};
    Child<DisplayObject> highest{this, "info/highest"};

    FightEffect power_;
    ATLAS_TAB tab_ = YeWai;
    int page_ = 0, slot_ = 0;   // 0: none selected
    bool isHisChoice_ = false;  // the player has selected a card: only an upgrade selects another one
    int shownModel_ = 0;
    struct {  // the card whose upgrade was requested, and its level before that
        int card = 0, level = 0;
    } asked_;
};
