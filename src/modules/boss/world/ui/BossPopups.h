#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/playHall/ui/ActivityOpenUI.h"
#include "protocol/PlayerProtocol.h"

// The player may throw dice once for a prize, and sees the best throw so far. Closes when the time is up.
class WorldBossDiceUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int awardId, int seconds, std::int64_t begun);
    void updateDice(int point, bool isBest);
    void showBestThrow();

private:
    void initLayout() override;

    Child<Control> ui{this, "ui"};
    Child<ItemGrid> prize{this, "ui/prize"};
    Child<Label> txtPoint{this, "ui/txtPoint"}, txtBest{this, "ui/txtBest"}, txtTime{this, "ui/txtTime"};
    Child<Button> btnShake{this, "ui/btnShake"}, btnClose{this, "ui/close"};
};

// The content of the boss's red packet, and the first guild and player of the ranking.
class WorldBossAwardPoolUI : public Panel {
public:
    using Panel::Panel;
    void onShow(std::int64_t pool, const std::string& topGuild, const std::string& topPlayer);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    Child<Label> txtPool{this, "txtPool"}, txtGuild{this, "txtGuild"}, txtPlayer{this, "txtPlayer"};
};

// The player has died. He may pay to be revived at once, or waits a little and respawns at the entrance.
class WorldBossTipsUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const SC_PLAYER_DEAD& death);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void offerReviveHere();

    Child<Label> txtKiller{this, "txtKiller"}, txtTime{this, "txtTime"}, txtCost{this, "txtCost"};
    Child<Button> btnHere{this, "btnHere"};
};

// Announces the return of an elite boss that the player has ticked in the list.
class ActivityBossOpenUI : public ActivityNotice {
public:
    using ActivityNotice::ActivityNotice;
    void onShow(int bossId);
};
