/*
 * Keeps the client's list of red packets that still wait for the player, in order of arrival. Each
 * method that changes the list ends in tellOfChange().
 */
#include "modules/chat/redPacket/RedPacketInfo.h"

#include "modules/chat/ChatInterface.h"

static constexpr std::size_t maxWaiting = 50;

// An id stays in the list at most once: a packet offered again, as after joining a guild, replaces
// its entry and moves to the end. A 51st entry pushes out the oldest.
void RedPacketInfo::addWaitGotRedBag(const RedBagVo& packet) {
    std::erase_if(redBagList_, [&](const RedBagVo& known) { return known.id == packet.id; });
    redBagList_.push_back(packet);
    if (redBagList_.size() > maxWaiting) redBagList_.erase(redBagList_.begin());
    tellOfChange();
}

void RedPacketInfo::clearEmptyRedPacket(const std::vector<std::int64_t>& ids) {
    std::erase_if(redBagList_, [&](const RedBagVo& packet) { return contains(ids, packet.id); });
    tellOfChange();
}

void RedPacketInfo::clearAllRechargeRedPacket() {
    std::erase_if(redBagList_, [](const RedBagVo& packet) { return packet.itype == RedPacketType::pay; });
    tellOfChange();
}

void RedPacketInfo::clearGuildRedPackets() {
    std::erase_if(redBagList_, [](const RedBagVo& packet) {
        return packet.itype == RedPacketType::guild || packet.itype == RedPacketType::guildPot;
    });
    tellOfChange();
}

void RedPacketInfo::tellOfChange() const {
    eventBus().dispatch(Event::ShowRedPacket{!redBagList_.empty()});
    eventBus().dispatch(Event::RefreshRedPacketPanel{});
}
