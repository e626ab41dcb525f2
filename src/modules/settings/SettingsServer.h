#pragma once

#include "modules/settings/SettingsDefine.h"

namespace server {

class Player;
bool refuses(Player& player, SysServerSetting what);  // guild invitations, private talk, friendships

}
