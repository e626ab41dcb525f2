#pragma once

#include "modules/settings/SettingsDefine.h"

namespace server {

class Player;
bool refuses(Player& player, SysServerSetting what);  // what: guild invitations, private talk or friendships
int avatarOf(const Player& player);  // never 0: a player without a picture has the default one of his sex

}
