#pragma once
// Shared by the files of this feature only.

#include "core/Kept.h"
#include "core/dialogs/ValidWhileSame.h"
#include "modules/dup/DupTeam.h"

class Client;

namespace Dup {

constexpr int textFromLevel = 70550;

// For the code that handles packets or follows the run. Screens ask dupInfo(), or call a function that says what happens.
inline DupInfo& record() { return kept<DupInfo>(); }

// Asks in front of the open window. `confirm` runs after "yes".
void ask(std::string markup, ValidWhileSame validWhileSame, Call<void()> confirm);

// Calls `run` after that time, unless the map has changed or the player has reconnected by then.
void laterOnThisMap(double seconds, Call<void()> run);

// For screens of other features.
void openIfRegistered(auto screen, const auto&... args) {
    if (uiManager().isRegistered(screen.name)) uiManager().openUI(screen, args...);
}
// For panels that follow the run: later changes reach them by events.
void openOnce(auto screen) {
    if (!uiManager().isUIOpened(screen)) openIfRegistered(screen);
}

// After the team lobby has opened by itself, or the player has left a team, the lobby's box "join automatically" is
// unticked.
struct AutoJoinPause : NewAtLogin {
    bool isOn = false;  // the lobby must still untick the box
    // The player is still in the team of his last run. He isn't made ready automatically for the next run.
    bool isInOldTeam = false;
};
inline bool& mustUntickAutoJoin() { return kept<AutoJoinPause>().isOn; }

void dupReport(int dupId, const DupAwardGroups& awards);  // shows the result of a won fight

// ---- for the result's screen
void awaitClaim(const DupResult& result);
void claimResult(const DupResult& result);
void goToNextTeamRun();
void goToNextFloor(int dupId);  // of the tower
void goToNextFloorAfterReconnect(int dupId);

void leaveForAdvice(int promptId);  // to the place that the advice after a defeat names
void showMarryHint();               // shows in the couples' dungeon which monsters each of the two can attack
void sayHasLeftTeam(const std::string& playerName);

// Each adds the listeners and packet handlers of one file.
void addEntry(Client&), addLobby(Client&), addRunHandlers(Client&), addKindHandlers(Client&), addTeamHandlers(Client&);
void watchFullTeam(Client& client);

}
