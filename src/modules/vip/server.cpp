#include "modules/vip/VipServer.h"

#include "config/VipRow.h"
#include "protocol/VipProtocol.h"
#include "server/Game.h"

namespace server {

struct VipRecord {
    std::int64_t exp = 0;
    RECORD(exp)
};

static int levelOf(std::int64_t exp) {
    int level = 0;
    for (const VipRow& row : conf::vip_data().rows())
        if (exp >= row.exp) level = row.id;
    return level;
}

void gainVipExp(Player& player, std::int64_t gain) {
    std::int64_t exp = player.get<VipRecord>().exp += gain;
    player.set(UPDATE_VIP, levelOf(exp));
    player.send(SC_VIP_LEVEL{exp, int(player.data.vip)});
}

static const Feature vip("vip", [](Game& game) {
    game.onEnter([](Player& player) {
        player.send(SC_VIP_INFO{.vipExp = player.get<VipRecord>().exp, .vipLevel = int(player.data.vip)});
    });
});

}
