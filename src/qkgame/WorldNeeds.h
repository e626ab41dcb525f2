#pragma once
// Functions of features that the world calls, without knowing the features. Each feature sets its own when it is added:
//   worldNeeds().npcStatus = Task::getNpcStatus;

#include "platform/base/Call.h"

#include <optional>
#include <string>

namespace Event {
struct FeastUpdate {};  // the feast's host has become known
}

enum NpcStatus { NPC_STATUS_NIL, NPC_STATUS_ACCEPT, NPC_STATUS_FINISH };  // no quest; one under way; one to hand in

struct WorldNeeds {
    // Quests
    Call<NpcStatus(int npcId)> npcStatus = [](int) { return NPC_STATUS_NIL; };
    Call<bool()> isMainChapter = [] { return false; };  // the tutorial quests are under way
    Call<int()> taskChapter = [] { return 0; };         // the main quest's chapter; 0: it has none
    Call<void()> removeCollectDropHpBar;                // called when the main player has gathered something
    Call<void()> gotoMonsterOnHook;                     // sends an idle player to the monsters of his level
    // Whether one of the maps is a tutorial dungeon. A gourd carries the player into and out of it.
    Call<bool(int mapId, int otherMapId)> isGuideInDup = [](int, int) { return false; };
    // The map's boss is an elite boss, not a world boss.
    Call<bool()> isEliteBoss = [] { return false; };
    // Growth lines: the step of the main player's pet.
    Call<int()> petStep = [] { return 1; };
    // The step of the mount that the main player shows.
    Call<std::optional<int>()> mountFigureStep = [] { return std::optional<int>(); };
    // Whether a title belongs to the players who hold the city of the siege: it stays visible there.
    Call<bool(int title)> isSiegeTitle = [](int) { return false; };
    Call<int()> siegeTarget = [] { return 0; };  // the table row of the tower that must be destroyed next
    // Chat: adds a line about the map that the player has entered.
    Call<void(int mapId)> addUpdateSceneContent;
    // The maze, in the earlier world:
    Call<void(int jumpIndex)> requestMazeJump;  // asks the server where this jump point leads
    Call<void()> reportMazeLanding;
    // How the player should fly at the next change of map: a MAP_CHANGE_EFFECT_TYPE_FLY_OUT_ value. Reading clears it.
    // Only the earlier world asks.
    Call<std::optional<int>()> takeChangeMapEffect = [] { return std::optional<int>(); };
    // Feasts: the name of a thing to gather, if it differs from the one in its table row; read again on
    // Event::FeastUpdate.
    Call<std::string(int configId)> thingName = [](int) { return std::string(); };
    // Boxes: the player has reached his limit for these things, so auto-fight leaves them to others.
    Call<bool(int configId)> hasReachedLimitOf = [](int) { return false; };
    // The guild that holds the guild war's boss.
    Call<std::string()> guildWarHolder = [] { return std::string(); };
};

WorldNeeds& worldNeeds();
