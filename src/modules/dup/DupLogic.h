#pragma once
// Shared by the files of this feature only.

#include "core/dialogs/ValidWhile.h"
#include "modules/dup/DupTeam.h"

class Client;

namespace Dup {

constexpr int textFromLevel = 70550;

void ask(std::string markup, ValidWhile validWhile, Call<void()> confirm);  // from a window
void askToLeave(Call<void()> leave);

// Runs it after that time, unless the map has changed by then.
void laterOnThisMap(double seconds, Call<void()> run);

// Opens a screen of another feature, if that feature is there.
void offer(auto screen, const auto&... args) {
    if (uiManager().isRegistered(screen.name)) uiManager().openUI(screen, args...);
}
// Opens a panel that follows the run, unless it is open. Later news reaches it by events.
void openOnce(auto screen) {
    if (!uiManager().isUIOpened(screen)) offer(screen);
}

// After the team lobby has opened without being asked for, or after the player has left a team, joining a team
// automatically is off until he ticks it.
struct AutoJoinPause {
    bool isOn = false;
    // The player's last team run has ended, and he hasn't chosen to go on: he isn't made ready automatically.
    bool isInOldTeam = false;
};
inline bool& isAutoJoinPaused() { return untilConnect<AutoJoinPause>().isOn; }

void dupReport(int dupId, const DupAwardGroups& awards);  // a fight is won
void showMarryHint();                                     // in the couples' dungeon: which monsters each can attack
void sayHasLeftTeam(const std::string& playerName);

// Each adds its listeners and its handlers of packets.
void addEntry(Client&), addLobby(Client&), addRunHandlers(Client&), addKindHandlers(Client&), addTeamHandlers(Client&);
void watchFullTeam(Client& client);

}
