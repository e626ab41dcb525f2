#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "modules/chat/ChatInterface.h"
#include "modules/chat/redPacket/RedPacketInfo.h"

// A red packet of a player or a boss. Its button takes a share, then all taken shares are shown.
class WorldBossREUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const RedBagVo& packet);
    std::int64_t packetId() const { return packet_.id; }
    unsigned uiEffect() override { return UI_EFFECT_MELTING; }

private:
    void build() override;
    void onGrabbed(const Event::RefreshRedPacketView& result);
    void onOtherGrabbed(const Event::WorldBossRedUpdate& share);
    void showShares();

    Child<Label> sender{this, "sender"}, worth{this, "closed/worth"};
    Child<Label> gained{this, "opened/gained"}, summary{this, "opened/summary"};
    Child<Control> closed{this, "closed"}, opened{this, "opened"};
    Child<Button> btnGrab{this, "closed/btnGrab"};
    Child<ListView> list{this, "opened/list"};

    RedBagVo packet_;
    std::vector<RedBagShare> shares_;
};
