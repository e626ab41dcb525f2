#pragma once

#include "core/base/Panel.h"
#include "core/game/BattleCodes.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"

// Offers to revive a dead player: here for a potion or its price, at home for free. After 50 seconds he is sent home.
// The panel stays open until the server has revived him.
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

    void onHold();  // a tap on `hold`
    void askRelive(BattleDefine::ReliveType where);

    Child<RichText> title{this, "title"}, fight{this, "fight"};
    Child<Control> feature{this, "feature"}, gold{this, "gold"};
    Child<Label> swordcomparetip{this, "swordcomparetip"}, autoHome{this, "auto"}, item{this, "item"};
    Child<Label> price{this, "gold/num"}, ladyIsLost{this, "ladyIsLost"};
    Child<Button> hold{this, "hold"}, home{this, "home"};  // hold: revives here

    // diedAt_ is a time of timers(); the others are seconds after it.
    double diedAt_ = 0, reviveHereFrom_ = 0, homeFrom_ = 0, askAgainFrom_ = 0;
    double covered_ = 0;  // time under other windows, which doesn't count
    bool hasTimedOut_ = false;
};
