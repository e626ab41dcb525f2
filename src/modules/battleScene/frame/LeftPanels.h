#pragma once

#include "modules/battleScene/frame/HudPiece.h"

// The slot at the left edge in which activities show their own panels, at most one of each name.
class LeftPanels : public HudPiece {
public:
    void onHide() override;

    void add(std::string_view name);
    void remove(std::string_view name);
    Panel* get(std::string_view name) const { return static_cast<Panel*>(slot->getChild(name)); }
    bool replacesTask() const;  // one of them stands where the quests would

private:
    Child<Control> slot{this, "layLeftMid"};
};
