#pragma once
// What the world asks of features, which it doesn't know. Each fills in its own answer when it is added:
//     worldNeeds().npcStatus = Task::getNpcStatus;
// Without that feature the answer given here is true.

#include "platform/base/Call.h"

#include <optional>
#include <string>

namespace Event {
struct FeastUpdate {};  // it has become known whose feast it is
}

enum NpcStatus { NPC_STATUS_NIL, NPC_STATUS_ACCEPT, NPC_STATUS_FINISH };  // no quest; one under way; one to hand in

struct WorldNeeds {
    // Quests
    Call<NpcStatus(int npcId)> npcStatus = [](int) { return NPC_STATUS_NIL; };
    Call<bool()> isMainChapter = [] { return false; };  // the first quests, which teach the game, are under way
    Call<int()> taskChapter = [] { return 0; };         // of the main quest; 0: there is none
    Call<void()> removeCollectDropHpBar;                // the main player has gathered something
    Call<void()> gotoMonsterOnHook;                     // sends an idle player to the monsters of his level
    // The guide: a gourd carries the player to and from its dungeons.
    Call<bool(int mapId, int otherMapId)> isGuideInDup = [](int, int) { return false; };
    // Bosses: a boss map is an elite boss's, or else a world boss's.
    Call<bool()> isEliteBoss = [] { return false; };
    // Growth lines: the step of the main player's pet.
    Call<int()> petStep = [] { return 1; };
    Call<std::optional<int>()> mountFigureStep = [] { return std::optional<int>(); };  // of the mount that he shows
    // The siege: titles of those who hold the city, which they keep there; the row of the tower that is to fall next.
    Call<bool(int title)> isSiegeTitle = [](int) { return false; };
    Call<int()> siegeTarget = [] { return 0; };
    // Chat: a line that tells of the map that he has come to.
    Call<void(int mapId)> addUpdateSceneContent;
    // The maze, in the earlier world: who stands at one of its jumps asks where it ends, and tells that he has landed.
    Call<void(int jumpIndex)> askMazeJump;
    Call<void()> tellMazeLanding;
    // The flight that a feature wishes for the next change of map: MAP_CHANGE_EFFECT_TYPE_FLY_OUT_. It is asked once.
    Call<std::optional<int>()> takeChangeMapEffect = [] { return std::optional<int>(); };
    // Feasts: the name of something to gather, where it is another than its row's; asked again on Event::FeastUpdate.
    Call<std::string(int configId)> thingName = [](int) { return std::string(); };
    // Boxes: the player has had his share of these things, so auto-fight leaves them to others.
    Call<bool(int configId)> hasHadEnoughOf = [](int) { return false; };
    // The guild war: the guild that holds its boss.
    Call<std::string()> guildWarHolder = [] { return std::string(); };
};

WorldNeeds& worldNeeds();
