#pragma once

#include "core/base/Motion.h"
#include "modules/battleScene/CornerPanel.h"
#include "modules/battleScene/frame/HudPiece.h"

// Panels of activities at the left edge. Each CornerPanel takes turns with the quests.
class LeftPanels : public HudPiece {
public:
    void build() override;
    void refresh() override;
    void onHide() override;

    void add(std::string_view name);
    void remove(std::string_view name);
    Panel* get(std::string_view name) const { return slot->getChild<Panel>(name); }
    bool replacesTask() const;  // a panel has the quests' place for itself, without taking turns

    void turnTo(CornerPanel* panel);  // null: shows the quests
    void choose(std::string_view name);
    void giveWay(CornerPanel& panel);  // brings back the panel that was in front before it
    void turnPage();                   // to the next panel; after the last one to the quests
    Button* turnButton() const { return front_ ? front_->change_.get() : nullptr; }  // calls turnPage()

private:
    std::vector<CornerPanel*> cornerPanels() const;
    void placeTurnButton(Motion how);
    void hidePanelsWithQuests();

    Child<Control> slot{this, "layLeftMid"}, quests{this, "lefttask"};
    WeakRef<CornerPanel> front_;
    WeakRef<CornerPanel> before_;  // was in front until a newer panel opened automatically; returns when that closes
    std::string chosen_;           // the panel of the activity that the player has chosen; it may not exist yet
    Ref<TimerRecord> turning_;
    bool areQuestsFolded_ = false;
};
