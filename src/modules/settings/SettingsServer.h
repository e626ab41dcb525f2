#pragma once

#include "modules/settings/SettingsDefine.h"

namespace server {

class Player;
bool refuses(Player& player, SysServerSetting what);  // guild invitations, private talk, friendships
int avatarOf(const Player& player);  // where there is no room for his sex: his usual picture by its number

}
