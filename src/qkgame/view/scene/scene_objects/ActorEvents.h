#pragma once
// What the things on the map tell the features on the event bus.

namespace Event {

struct MainPlayerHpAdd {};       // his figure is about to gain life
struct MainPlayerCampChange {};  // also when his name plate is only drawn anew
struct MainPlayerUnionChange {};
struct BattleUIConvoyIconUpdate {};  // his titles may have changed

}
