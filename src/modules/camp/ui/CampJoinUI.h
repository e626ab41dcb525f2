/*
 * Declares the window for joining a side: choose() asks for confirmation and sends the choice, but
 * the window stays open until onCampJoinScuess() runs, either on the server's answer or after a
 * reconnection that finds the player already in a faction.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/camp/Camp.h"
#include "protocol/CampProtocol.h"

// The player chooses his faction. Only a choice closes the window.
class CampJoinUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return kGray; }

private:
    void build() override;
    void onPanelOpen() override;
    void choose(CampChoice choice, const std::string& question);
    void onCampJoinScuess(const Event::CampJoinScuess& joined);

    Child<Button> btnJoinPositive{this, "btnJoinPositive"}, btnJoinEvil{this, "btnJoinEvil"};
    Child<Button> btnRandom{this, "btnRandom"};
    Child<Label> lblJoinRandom{this, "btnRandom/lblJoinRandom"}, lblAward{this, "lblAward"};
    Child<Label> lblAwardCnt{this, "lblAwardCnt"};
};
