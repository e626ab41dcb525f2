#pragma once
// Brings the main player onto a map: after a login, and whenever the server sends him to another one. A change by
// flight waits until he has risen out of sight; packets that arrive meanwhile still concern the old map.

#include "platform/base/Geometry.h"

class Client;

namespace MapChange {

void init(Client& client);
void enterAfterLogin(bool isRelogin);
void changeTo(int mapId, Vec2 at);

}
