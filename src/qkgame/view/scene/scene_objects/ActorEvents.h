#pragma once
// Events of the objects on the map, for the features.

namespace Event {

struct MainPlayerHpAdd {};       // his figure is about to gain hit points
struct MainPlayerCampChange {};  // also sent when his name plate is only drawn anew
struct MainPlayerUnionChange {};
struct BattleUIConvoyIconUpdate {};  // his titles may have changed

}
