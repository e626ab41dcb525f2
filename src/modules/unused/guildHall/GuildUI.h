/*
 * Declares the tabbed guild window and three of its pages. GuildUI derives from the frame and
 * gives it the title, the tabs and the reaction to a chosen tab through overrides. The hall and
 * the member list attach their handlers in build() and write their data in refresh(), which
 * onShow() and events call.
 */
#pragma once
// An older window of the player's guild.

#include "core/frames/TabFrame.h"
#include "core/ui/RichText.h"
#include "core/ui/TableView.h"
#include "modules/guild/GuildActions.h"
#include "modules/guild/ui/JoinUI.h"

SCREEN(GuildUI, int tab);  // from 1; the third has the guild's dungeon

class GuildUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;
    void onShow(int tab);  // 0: the first

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override;
    void addEvents() override;
    void onTabChosen(const TabCnf& tab) override;
    // Belongs to this window object and is never set back to false, so the dot for open fights
    // stays off for as long as the object lives.
    bool hasSeenDungeon_ = false;
};

class GuildHallPage : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void refresh();

    // The strings are paths in the page's skin, with a slash for each level, and must match its
    // node names.
    Child<Control> figure{this, "leader/figure"};
    Child<DisplayObject> taken{this, "welfare/taken"};
    Child<RichText> mastName{this, "leader/mastName"};
    Child<Label> name{this, "name"}, rank{this, "rank"}, lv{this, "lv"}, num{this, "num"}, fame{this, "fame"};
    Child<Label> fund{this, "fund"}, bulletin{this, "bulletin"};
    Child<CheckBox> autoAccept{this, "autoAccept"};
    Child<Button> donate{this, "donate"}, apply{this, "apply"}, edit{this, "edit"}, welfare{this, "welfare"};
    Child<Button> skill{this, "skill"}, station{this, "station"}, mine{this, "mine"}, war{this, "war"};
    GuildMasterFigure leader_;
};

class GuildMembersPage : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void refresh();

    Child<TableView> list{this, "list"};
    Child<Label> online{this, "online"};
    Child<Button> impeach{this, "impeach"}, quit{this, "quit"};
    // An id and not a line, because refresh() fills the lines anew.
    PlayerId chosen_{};
};

class GuildRankPage : public GuildBrowser {
public:
    explicit GuildRankPage(Skin skin) : GuildBrowser(std::move(skin), 1) {}
};
