#include "modules/master/Master.h"

#include "core/Kept.h"
#include "modules/master/LoginState.h"
#include "modules/master/WebLogic.h"
#include "protocol/PlayerProtocol.h"

template <class T> static T& part() {
    return kept().get<T>(typeNumber<T>(), [] { return T(); });
}

Master& master() { return part<Master>(); }
LoginState& Master::login() { return part<LoginState>(); }
ServerDirectory& Master::servers() { return part<ServerDirectory>(); }
PlayerData& Master::attributes() { return part<PlayerData>(); }
WebLogic& webLogic() { return part<WebLogic>(); }
