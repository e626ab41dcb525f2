#pragma once
// What the files of this feature share, and nobody else needs.

#include "core/dialogs/ValidWhile.h"
#include "modules/dup/DupTeam.h"

class Client;

namespace Dup {

constexpr int textFromLevel = 70550;

void ask(std::string markup, ValidWhile validWhile, Call<void()> confirm);  // from a window
void askToLeave(Call<void()> leave);

// After so many seconds, unless the map has changed by then.
void laterOnThisMap(double seconds, Call<void()> run);

// Opens a screen that another feature adds, if it does.
void offer(auto screen, const auto&... args) {
    if (uiManager().isRegistered(screen.name)) uiManager().openUI(screen, args...);
}
// A panel that follows the run is opened once; it takes what comes later from events.
void openOnce(auto screen) {
    if (!uiManager().isUIOpened(screen)) offer(screen);
}

// The teams' lobby has opened without his asking, or he has just left a team: he isn't put into the next one there
// before he ticks that.
struct TeamPause {
    bool isOn = false;
    bool isInOldTeam = false;  // its run has ended without his choice to go on: he gets ready himself, if he wants to
};
inline bool& isTeamPause() { return untilConnect<TeamPause>().isOn; }

void dupReport(int dupId, const DupAwardGroups& awards);  // a fight is won
void showMarryHint();                                     // in the couples' dungeon: who is to strike whom
void sayHasLeftTeam(const std::string& playerName);

// Each adds its listeners and its handlers of packets.
void addEntry(Client&), addLobby(Client&), addRunHandlers(Client&), addKindHandlers(Client&), addTeamHandlers(Client&);
void watchFullTeam(Client& client);

}
