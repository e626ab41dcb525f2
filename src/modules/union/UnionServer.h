#pragma once
// The server's side of the war of the factions: what all of its files share.
//     land_server.cpp      who holds the cities, the officers, the rankings
//     UnionWarServer.h     the battle itself, and its files
//     tasks_server.cpp     tasks and awards

#include "modules/union/UnionDefine.h"
#include "server/Play.h"

namespace server {

// ---- the land

bool isHome(int mapId);  // of a faction: it can't be taken
std::vector<int> warMaps();
std::vector<int> neighboursOf(int mapId);
int ownerOf(Game&, int mapId);
void setOwner(Game&, int mapId, int faction);
std::vector<GvgOwner> ownersOf(Game&);
int citiesOf(Game&, int faction);  // without its home
void tellLand(Player&);            // with the awards of the cities

// ---- the warriors

int postOf(Player&);                                                               // 0: none
const GvgRankRow* placeOf(const std::vector<GvgRankRow>& ranking, const Player&);  // nullptr: he has no score
std::vector<GvgRankRow> rankingOf(Game&, GvgRanking);
void tellScores(Player&);

struct CallsOfToday {
    int day = 0, free = 0, paid = 0;
    void newDay() { free = paid = 0; }
    RECORD(day, free, paid)
};

// ---- tasks and awards

void advance(Player&, Union::PersonalTaskKind);  // one more of it
void advance(Game&, int faction, Union::CampTaskKind, int mapId = 0);
void renewCampTasks(Game&);                // while the war goes on, every few minutes
void endCampTasks(Game&, bool isDecided);  // with the war; to hold a city counts only if that is decided
void scoreHasGrown(Player&);               // the awards for it may be due
void leaveFaction(Player&);                // for the other: what he has earned with this one comes by mail

}
