#pragma once

#include "modules/settings/SettingsDefine.h"

namespace server {

class Player;
bool refuses(Player& player, SysServerSetting what);  // guild invitations, private talk, friendships
int avatarOf(const Player& player);  // for packets without the player's sex: the default picture has an id for each sex

}
