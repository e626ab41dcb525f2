#pragma once
// The player who sits here: master().login().account, master().attributes().level. Each notion has its own header.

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
// The server has told all first data.
struct EnterGameStart {
    bool isRelogin;
};
// And the world is open; after each reconnect, too.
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

    // Calendar days; the first one is 1.
    int getOpenDays();  // since the server opened
    int getOpenDays(ServerTime when);
    int getMergeDays();         // since it was merged with others; 0: never
    int getCreatePlayerDays();  // of the character, or since the merge
    int getLoginDays();
    int getCurMapId();

    bool isClosedEntry(ClosedEntry entry);  // closed by the server for everybody
    bool checkGold(std::int64_t amount);    // false: too little, and the player is offered to recharge
    void openRechargeUI();
};

Master& master();
