/*
 * Shows one red packet either closed, with a button that asks the server for a share, or opened,
 * with the shares taken so far. onShow() chooses the state by the packet's id, and onGrabbed()
 * turns closed into opened when the server's answer arrives as an event. showShares() draws from
 * packet_ and shares_, so both have to be up to date before it is called.
 */
#include "modules/chat/redPacket/WorldBossREUI.h"

#include "core/Client.h"
#include "core/ui/Bounce.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textWhosePacket = 50115025, textWorth = 50115026, textTakenOf = 50115027, textTaken = 50115028;
static constexpr int textGained = 50115029, textLeft = 50115031;

struct ShareRow : Bound {
    Child<Label> name{this, "name"}, money{this, "money"};
    Child<DisplayObject> best{this, "best"};
};

void WorldBossREUI::build() {
    btnGrab->onClick = [this] { network().sendMsg(CS_REDBAG_GRAB{packet_.id}); };
}

void WorldBossREUI::onShow(const RedBagVo& packet) {
    packet_ = packet;
    sender->setString(lang(textWhosePacket, packet.playername));
    worth->setString(lang(textWorth, packet.money, packet.num));
    // A packet opened from the log comes without an id. Its shares are then read from
    // redBagDetails, which has to be filled before the window opens.
    bool waits = packet.id != 0;
    closed->setVisible(waits);
    opened->setVisible(!waits);
    shares_ = waits ? std::vector<RedBagShare>() : kept<RedPacketInfo>().redBagDetails.playerArr;
    showShares();
    listen(&WorldBossREUI::onGrabbed);
    listen(&WorldBossREUI::onOtherGrabbed);
}

void WorldBossREUI::onGrabbed(const Event::RefreshRedPacketView& result) {
    if (result.grab.id != packet_.id) return;
    shares_ = result.grab.playerArr;
    closed->setVisible(false);
    opened->setVisible(true);
    showShares();
    // Comes after showShares(), which sets the same label from the list by the player's name; the
    // amount in the answer has the last word.
    gained->setString(lang(textGained, result.grab.money));
    bubbleClick(*gained);
    audioEngineManager().playEffect(Sound::OBTAIN);
}

void WorldBossREUI::onOtherGrabbed(const Event::WorldBossRedUpdate& share) {
    if (share.redPacket != packet_.id) return;
    worth->setString(lang(textLeft, share.remain, share.num));
    // A share may already be known from the answer to the player's own grab; it must not be listed
    // twice.
    if (contains(shares_, share.playerName, &RedBagShare::name)) return;
    shares_.push_back({share.playerName, share.robNum});
    showShares();
}

void WorldBossREUI::showShares() {
    auto* own = findIn(shares_, master().attributes().playerName, &RedBagShare::name);
    gained->setString(own ? lang(textGained, own->money) : "");
    // A packet from the log has no number of shares, so the text without a total is used.
    summary->setString(packet_.num > 0 ? lang(textTakenOf, shares_.size(), packet_.num)
                                       : lang(textTaken, shares_.size()));
    // Row numbers count from 1, hence the addition. Of equal shares the first wins: 3, 9, 9 gives
    // 2. An empty list gives 1, which matches no row.
    int luckiest = int(std::ranges::max_element(shares_, {}, &RedBagShare::money) - shares_.begin()) + 1;
    bool hasRivals = shares_.size() > 1;
    fill(*list, shares_, [=](ShareRow& row, const RedBagShare& share, int number) {
        row.name->setString(share.name);
        row.money->setString(share.money);
        row.best->setVisible(hasRivals && number == luckiest);
    });
}
