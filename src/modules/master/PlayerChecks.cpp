/*
 * Answers questions about the player's looks, flights and server from the login state, the
 * player's record, the bag and the config tables. Nothing is changed or remembered here, so an
 * answer holds only for the moment of the call.
 */
#include "modules/master/PlayerChecks.h"

#include "config/ItemDefine.h"
#include "config/SceneRow.h"
#include "config/SystemParamRow.h"
#include "config/VipRow.h"
#include "modules/master/Bag.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"

// Rows of the table system_param.
static constexpr int DRESS_MAN = 32, DRESS_WOMAN = 33, FLY_LEVEL = 295;

static constexpr int DEFAULT_AVATR_ID_MAN = 1, DEFAULT_AVATR_ID_WOMAN = 101;
static constexpr int MAN_NPC_AVATAR = 1001, WOMAN_NPC_AVATAR = 1002;

// Both ends belong to the range: 381067 is special, 381068 is not. A single server is written as a
// range with the same number twice.
static constexpr std::pair<int, int> specialServers[] = {  // first and last server
    {381001, 381067}, {381501, 381558}, {383001, 383012}, {384001, 384002}, {100002, 100002}, {100006, 100006}};

namespace PlayerChecks {

int getDefaultDressId(int sex) { return conf::systemParam(sex == SEX_MAN ? DRESS_MAN : DRESS_WOMAN); }
int getDefaultAvatrId(int sex) { return sex == SEX_MAN ? DEFAULT_AVATR_ID_MAN : DEFAULT_AVATR_ID_WOMAN; }
int getPlayerNpcAvatar(int sex) { return sex == SEX_MAN ? MAN_NPC_AVATAR : WOMAN_NPC_AVATAR; }

static bool fliesFreely() {
    const VipRow* vip = conf::vip_data().find(master().attributes().vip);
    // A rank without a row in the table doesn't fly freely.
    return vip && vip->is_free_fly == 1;
}

bool hasFlightLeft() {
    return master().attributes().flyLeftCount > 0 || fliesFreely() || Bag::getCntByItemTId(ItemTId::Boot) > 0;
}

bool checkCanFly() {
    const PlayerData& player = master().attributes();
    // The level matters only for counted flights; a rank that flies freely passes at any level.
    // Boots don't help here, unlike in hasFlightLeft().
    return fliesFreely() || (player.flyLeftCount > 0 && player.level >= conf::systemParam(FLY_LEVEL));
}

bool isSpecialServer() {
    int server = master().login().serverId;
    auto holds = [&](auto range) { return server >= range.first && server <= range.second; };
    return std::ranges::any_of(specialServers, holds);
}

}
