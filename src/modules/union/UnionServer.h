#pragma once
// The server's side of the war of the factions: what its files share.
//     land_server.cpp      owners of the cities, officers, rankings
//     UnionWarServer.h     the battle itself, and its files
//     tasks_server.cpp     tasks and awards
//     growth_server.cpp    military ranks and talents

#include "modules/union/UnionDefine.h"
#include "server/Play.h"

namespace server {

// ---- cities

bool isHome(int mapId);  // a faction's home can't be taken
std::vector<int> warMaps();
std::vector<int> neighboursOf(int mapId);
int ownerOf(Game&, int mapId);
void setOwner(Game&, int mapId, int faction);
std::vector<GvgOwner> ownersOf(Game&);
int cityCountOf(Game&, int faction);  // without its home
void tellLand(Player&);               // with the awards that cities owe the player
void noteDueCities(Player&);          // those that pay the player today: what he doesn't claim is mailed later
void skipCityAwards(Player&);         // after a change of faction: only the old faction's cities still pay today

// ---- players in the war

int postOf(Player&);  // the player's post as an officer of his faction; 0: none
const GvgRankRow* rankRowOf(const std::vector<GvgRankRow>& ranking, const Player&);  // nullptr: the player has no score
std::vector<GvgRankRow> rankingOf(Game&, GvgRanking);
void tellScores(Player&);

struct CallsOfToday {  // how often the player has called his faction to him
    int day = 0, free = 0, paid = 0;
    void newDay() { free = paid = 0; }
    RECORD(day, free, paid)
};

// ---- tasks and awards

void advance(Player&, Union::PersonalTaskKind);  // counts one more for the player's tasks of that kind
void advance(Game&, int faction, Union::CampTaskKind, int mapId = 0);
void renewCampTasks(Game&);
// Removes the unfinished tasks. A task to hold a city is finished if the faction owns it.
void decideCampTasks(Game&);
void dropOpenCampTasks(Game&);
void updateScoreAwards(Player&);  // after the score has increased
void settleCampTasks(Player&);    // mails their awards, before the player joins the other faction

}
