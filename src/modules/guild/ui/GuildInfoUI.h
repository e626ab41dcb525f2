/*
 * Declares the panels for a guild's members: the main page, the bulletin editor, the member list,
 * the choice of a position for one member, and the impeachment window. Their Child members name
 * parts of the skin by path, so a renamed part in the skin needs the same change here. What a
 * panel works on is held as plain state beside them: the member list remembers an id, while the
 * position panel gets its member through onShow() and remembers it together with the position to
 * give.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/TableView.h"
#include "modules/guild/GuildActions.h"

// The name alone is enough for the Ref below; code that uses the box itself needs EditBox.h.
class EditBox;

class GuildInfoUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void onHide() override;
    void refresh();
    void showGuide();

    Child<Control> figure{this, "leader/figure"}, info{this, "info"};
    Child<DisplayObject> taken{this, "welfare/taken"};
    Child<Label> mastName{this, "leader/mastName"}, name{this, "info/name"}, rank{this, "info/rank"};
    Child<Label> lv{this, "info/lv"}, num{this, "info/num"}, fund{this, "info/fund"}, fame{this, "info/fame"};
    Child<Label> bulletin{this, "bulletin"};
    Child<Button> help{this, "info/help"}, donate{this, "info/donate"}, edit{this, "edit"}, welfare{this, "welfare"};
    Child<Button> skill{this, "skill"}, war{this, "war"}, station{this, "station"};
    Child<Button> dungeon{this, "dungeon"}, mining{this, "mining"};
    Child<Button> redpacket{this, "redpacket"};
    GuildMasterFigure leader_;
};

class GuildBulltinUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void showCount();
    Child<Control> paper{this, "paper"};
    Child<Label> words{this, "paper/words"}, count{this, "count"};
    Child<Button> save{this, "save"};
    // Has no path into the skin, unlike the Child members, so it's empty until code assigns a box.
    Ref<EditBox> edit_;
};

class GuildMemberUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    bool closeMenu();  // false: the menu wasn't open

private:
    void build() override;
    void refreshList(bool jumpToTop);
    void refreshMenu();
    void showMenu(bool open);

    Child<TableView> list{this, "list"};
    Child<CheckBox> autoAccept{this, "autoAccept"};
    Child<Control> menu{this, "menu"};
    Child<DisplayObject> layer{this, "layer"}, ground{this, "menu/ground"};
    Child<Button> manage{this, "manage"}, applyList{this, "menu/applyList"}, impeach{this, "menu/impeach"};
    Child<Button> supportImpeachment{this, "menu/second"}, quit{this, "menu/quit"};
    // An id instead of a row or pointer, so it doesn't depend on the list keeping its rows.
    PlayerId chosen_{};
};

class GuildPositionSetUI : public Panel {
public:
    using Panel::Panel;
    void onShow(PlayerId member);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    // The path "." binds the card itself, and the other paths are looked up inside it.
    struct Choice : Bound {
        Child<Button> card{this, "."};
        Child<DisplayObject> select{this, "select"};
        Child<Label> count{this, "count"};
    };
    void build() override;
    // Built anew for each call; the pointers don't own the buttons and are valid only as long as
    // the panel.
    std::map<int, Button*> cards() const;  // by position
    void refresh();
    void choose(int position);

    Child<Button> position2{this, "position2"}, position3{this, "position3"}, position4{this, "position4"};
    Child<Button> position5{this, "position5"}, change{this, "change"};
    Child<Label> name{this, "name"};
    PlayerId member_{};
    int position_ = 0;  // to be given to the member; 0: the player may give none
};

class GuildImpeachUI : public Panel {
public:
    using Panel::Panel;
    // The window holds one fixed button, so there's nothing to refresh when it's shown.
    void onShow() {}
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    Child<Button> impeach{this, "impeach"};
};
