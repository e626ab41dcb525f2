// Packets that must reach a player exactly once: saved until his client confirms them.

#include "protocol/SystemProtocol.h"
#include "server/Body.h"
#include "server/Game.h"

namespace server {

struct Delivery {
    std::int64_t number = 0;
    std::string packet;
    std::int64_t until = 0;  // not sent later than that; 0: however late
    RECORD(number, packet, until)
};

struct Deliveries {
    std::vector<Delivery> waiting;
    std::int64_t last = 0;  // the number of the latest packet
    RECORD(waiting, last)
};

static void send(Player& player, const Delivery& one) { player.send(SC_SYS_DELIVERY{one.number, one.packet}); }

void Player::deliver(std::string packet, int seconds) {
    Deliveries& his = get<Deliveries>();
    his.waiting.push_back({++his.last, std::move(packet), seconds > 0 ? game.now() + seconds : 0});
    if (body->isShown) server::send(*this, his.waiting.back());  // otherwise it is sent when the player arrives
}

void Player::deliverAgain() {
    std::vector<Delivery>& waiting = get<Deliveries>().waiting;
    std::erase_if(waiting, [this](const Delivery& one) { return one.until != 0 && one.until < game.now(); });
    for (const Delivery& one : waiting) server::send(*this, one);
}

static void onCSSysReceipt(Player& player, const CS_SYS_RECEIPT& receipt) {
    std::erase_if(player.get<Deliveries>().waiting, [&](auto& one) { return one.number <= receipt.number; });
}

static const Feature deliveries("deliveries", [](Game& game) { game.on(onCSSysReceipt); });

}
