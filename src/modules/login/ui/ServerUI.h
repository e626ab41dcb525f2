/*
 * Declares a panel with one list of groups and one of servers. Its controls are bound to nodes of
 * the layout by the path given to each child, so those paths must match the layout.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "modules/login/Screens.h"

// All servers: those played before, the recommended ones, then group by group.
class ServerUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

    void selectGroup(int group);
    void selectServer(int server);

private:
    void build() override;
    void showAll();
    void showGroups();
    void showServers();
    std::vector<int> serversOf(int group) const;
    void showServer(Control& cell, Button& button, int server);  // server 0: the cell stays empty

    Child<Button> close{this, "close"};
    Child<Label> titel{this, "titel"};
    // All four labels sit below the layout's "explain" node, and the path is part of each binding.
    Child<Label> fulltxt{this, "explain/fulltxt"}, hottxt{this, "explain/hottxt"}, smoothtxt{this, "explain/smoothtxt"},
        maintaintxt{this, "explain/maintaintxt"};
    Child<ListView> group{this, "group"}, server{this, "server"};

    int group_ = 0;
};
