#pragma once
// The player on this device: master().login().account, master().attributes().level.

#include "core/utils/Clock.h"
#include "platform/base/Types.h"

struct LoginState;  // modules/master/LoginState.h
struct ServerDirectory;
struct PlayerData;   // protocol/PlayerProtocol.h
struct PlayerState;  // modules/master/PlayerState.h
class BuffBook;
class SkillBook;
enum ClosedEntry : int;  // modules/master/ClosedEntry.h

namespace Event {
// The server has sent all initial data, also after a reconnect.
struct EnterGameStart {
    bool isRelogin;
};
// The world is ready, also after a reconnect.
struct EnterGameEnd {
    bool isRelogin;
};
struct ClosedEntryUpdate {};
}

class Master {
public:
    LoginState& login();
    ServerDirectory& servers();
    PlayerData& attributes();
    PlayerState& state();
    BuffBook& buffs();    // modules/master/BuffBook.h
    SkillBook& skills();  // modules/master/SkillBook.h

    // Calendar days, counted from 1.
    int getOpenDays();  // since the server was opened
    int getOpenDays(ServerTime when);
    int getMergeDays();         // since the server was merged; 0: never
    int getCreatePlayerDays();  // since the merge; without one, since the character was created
    int getLoginDays();
    int getCurMapId();

    bool isClosedEntry(ClosedEntry entry);  // closed by the server for everybody
    bool checkGold(std::int64_t amount);    // false: too little; offers to recharge
    void openRechargeUI();
};

Master& master();
