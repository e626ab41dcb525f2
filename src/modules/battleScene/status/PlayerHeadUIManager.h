/*
 * Binds the nodes under topleft/char and declares two ways to bring them up to date: refresh() for
 * everything, and onPlayerDataUpdate() for single changed fields. Both end in the private refresh
 * methods, so a field looks the same whichever way it came.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/master/PlayerDataUpdate.h"

// The player's portrait and data, at the upper left.
class PlayerHeadUIManager : public HudPiece {
public:
    void build() override;
    void refresh() override;
    // The box stays owned by this piece; BattleUIInterface::getMasterHeadNode() passes it on to
    // others.
    Control& avatarBox() const { return *avatar; }

private:
    void onPlayerDataUpdate(const Event::PlayerDataUpdate& update);
    void onHeadTouch(const TouchRecord& touch);
    void add18Add();

    void refreshAvatar();
    void refreshLevel();
    void refreshFight();
    void refreshVip();
    void refreshGold();
    // `gain` may be zero or negative. The whole update is passed because its data tell whether the
    // coins have flown already.
    void showGain(const char* currency, int text, std::int64_t gain, const Event::PlayerDataUpdate& update);

    Child<Control> hero{this, "topleft/char"}, head{this, "topleft/char/head"}, avatar{this, "topleft/char/avatar"};
    Child<Label> nameTxt{this, "topleft/char/nameTxt"}, levellabel{this, "topleft/char/levellabel"};
    Child<Label> fightlabel{this, "topleft/char/fightlabel"};
    Child<Control> gold{this, "topleft/char/gold"};
    Child<Label> goldlabel{this, "topleft/char/gold/goldlabel"}, bindgoldlabel{this, "topleft/char/gold/bindgoldlabel"};
    Child<Button> vip{this, "topleft/char/vip"};
    Child<Label> viplabel{this, "topleft/char/vip/viplabel"};
};
