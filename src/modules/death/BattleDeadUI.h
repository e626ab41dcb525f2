#pragma once

#include "core/base/Panel.h"
#include "core/game/BattleCodes.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"

// Shown when the player has fallen in the open: who felled him, where he is weaker, and two ways back to life, on the
// spot for a potion or its price, or at home for nothing. After 50 seconds it chooses home. It stays until the server
// has raised him, so that he can ask again.
class BattleDeadUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const std::string& killerName, int deathType, std::int64_t fightDiff, std::int64_t extra);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void updateCost();
    void updateFeature(int deathType, std::int64_t fightDiff);
    void updateTimes();
    void checkClose();

    void onHold();
    void askRelive(BattleDefine::ReliveType where);

    Child<RichText> title{this, "title"}, fight{this, "fight"};
    Child<Control> feature{this, "feature"}, gold{this, "gold"};
    Child<Label> swordcomparetip{this, "swordcomparetip"}, autoHome{this, "auto"}, item{this, "item"};
    Child<Label> price{this, "gold/num"}, ladyIsLost{this, "ladyIsLost"};
    Child<Button> hold{this, "hold"}, home{this, "home"};

    // In seconds since he fell.
    double fellAt_ = 0, holdFrom_ = 0, homeFrom_ = 0, askAgainFrom_ = 0;
    double covered_ = 0;  // for so many seconds something else lay over it
    bool hasAskedByItself_ = false;
};
