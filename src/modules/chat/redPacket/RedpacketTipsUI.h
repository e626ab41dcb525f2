/*
 * Declares the panel for handing out a red packet. Its state is the config row, the type and the
 * number of shares; the private setters keep the display in step with them.
 */
#pragma once

#include "config/ChatRow.h"
#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "protocol/RedPacketProtocol.h"

// The player chooses the number of shares, and whether the packet goes to the world or his guild.
class RedpacketTipsUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int row);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    void setShares(int shares);
    void setType(RedPacketType type);
    void chooseGuild();
    void send();

    Child<Label> title{this, "title"}, quantity{this, "operate/quantity"}, number{this, "operate/number"};
    Child<RichText> rttipcontent{this, "rttipcontent"};
    Child<Button> cutBackBtn{this, "operate/cutBackBtn"}, plusBtn{this, "operate/plusBtn"};
    Child<Button> maxBtn{this, "operate/maxBtn"};
    Child<Button> guild{this, "guild"}, world{this, "world"}, confirm{this, "confirm"};

    // Set by onShow(); the limits in setShares() and the request in send() are read from it.
    const PlayerRedbagRow* row_ = nullptr;
    RedPacketType type_ = RedPacketType::world;
    // Only a first proposal: onShow() fits it to the limits of the row.
    int shares_ = 5;
};
