#pragma once

#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/master/PlayerDataUpdate.h"

// The progress to the next level, along the window's lower edge. The bar runs to a new value, and fills once for each
// new level. Gains also show beside the chat, up to three at a time.
class ExpBar : public HudPiece {
public:
    void build() override;
    void refresh() override;

private:
    void updateExpShow();
    void onUpdateExpFrame();
    void show(double percent);
    void showAddExpTextAni(const Event::ShowAddExpText& gain);

    Child<Control> bar{this, "bottomexp/exp"}, bottommid{this, "bottommid"}, expNode{this, "overlay/expNode"};
    Child<Progress> exp{this, "bottomexp/exp/exp"};
    Child<Label> lblExp{this, "bottomexp/exp/lblExp"};

    std::int64_t shownLevel_ = 0;
    bool isRunning_ = false;
    int gainNumber_ = 0;
};
