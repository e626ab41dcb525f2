#pragma once

#include "modules/battleScene/CornerPanel.h"
#include "modules/battleScene/frame/HudPiece.h"

// The slot at the left edge in which activities show their own panels, at most one of each name. Those that stand where
// the quests do take turns with them: one of them all is in front.
class LeftPanels : public HudPiece {
public:
    void build() override;
    void refresh() override;
    void onHide() override;

    void add(std::string_view name);
    void remove(std::string_view name);
    Panel* get(std::string_view name) const { return slot->getChild<Panel>(name); }
    bool replacesTask() const;  // one of them stands where the quests would, and takes no turns

    void turnTo(CornerPanel* panel);  // null: to the quests
    void choose(std::string_view name);
    void giveWay(CornerPanel& panel);  // it has nothing more to show
    void turnPage();                   // to the next; after the last come the quests
    Button* turnButton() const { return front_ ? front_->change_.get() : nullptr; }  // back to the quests

private:
    std::vector<CornerPanel*> cornerPanels() const;
    void showTurnButton(bool animated);
    void followQuests();

    Child<Control> slot{this, "layLeftMid"}, quests{this, "lefttask"};
    WeakRef<CornerPanel> front_;
    WeakRef<CornerPanel> before_;  // was in front until a newer one came by itself, and is again when that goes
    std::string chosen_;           // the name of the panel whose activity the player set out for; may not be there yet
    Ref<TimerRecord> turning_;
    bool areQuestsFolded_ = false;
};
