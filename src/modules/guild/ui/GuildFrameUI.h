/*
 * Declares the tabbed guild window, the list of all guilds and the window for applications. The
 * lists keep no guilds or applicants of their own: they read shared guild data at each refresh.
 */
#pragma once

#include "core/frames/TabFrame.h"
#include "core/ui/ListView.h"
#include "core/ui/TableView.h"
#include "modules/guild/GuildInfo.h"
#include "modules/master/PlayerDataUpdate.h"

class GuildFrameUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;
    void onShow(const std::string& pageName);
    void onBackKey() override;  // closes the members' small menu first

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override;
    void addEvents() override;
};

// The list of all guilds, without actions.
class GuildListUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void followOwnPower(const Event::PlayerDataUpdate&);
    void refreshList();
    Child<ListView> list{this, "list"};
    // True from opening until the first refresh of the list; only that refresh jumps to the top
    // and staggers the lines.
    bool isFirstPage_ = true;
};

class GuildApplyListUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void refreshList();
    void agreeTo(const GuildApplicant& applicant);
    void agreeToAll();
    // Returns false, with the applicants kept, if the message could not be sent.
    bool decline(std::vector<PlayerId> ids);

    Child<TableView> list{this, "list"};
    Child<DisplayObject> empty{this, "empty"};
    Child<Button> agreeAll{this, "agreeAll"}, refuseAll{this, "refuseAll"};
};
