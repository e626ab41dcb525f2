#pragma once
// The player who sits here: master().login().account, master().attributes().level. Each notion has its own header.

#include "platform/base/Types.h"

struct LoginState;                      // modules/master/LoginState.h
struct ServerDirectory;
struct PlayerData;                      // protocol/PlayerProtocol.h
class WebLogic;                         // modules/master/WebLogic.h

class Master {
public:
    LoginState& login();
    ServerDirectory& servers();
    PlayerData& attributes();
};

Master& master();
WebLogic& webLogic();
