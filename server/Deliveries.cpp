// Packets that must reach a player exactly once: saved until his client confirms them.

#include "protocol/SystemProtocol.h"
#include "server/Body.h"
#include "server/Game.h"

namespace server {

struct Deliveries {
    std::vector<SC_SYS_DELIVERY> waiting;
    std::int64_t last = 0;  // the number of the latest packet
    RECORD(waiting, last)
};

void Player::deliver(std::string packet) {
    Deliveries& his = get<Deliveries>();
    his.waiting.push_back({++his.last, std::move(packet)});
    if (body->isShown) send(his.waiting.back());  // otherwise it is sent when the player arrives, after earlier packets
}

void Player::deliverAgain() {
    for (const SC_SYS_DELIVERY& one : get<Deliveries>().waiting) send(one);
}

static void onCSSysReceipt(Player& player, const CS_SYS_RECEIPT& receipt) {
    std::erase_if(player.get<Deliveries>().waiting, [&](auto& one) { return one.number <= receipt.number; });
}

static const Feature deliveries("deliveries", [](Game& game) { game.on(onCSSysReceipt); });

}
