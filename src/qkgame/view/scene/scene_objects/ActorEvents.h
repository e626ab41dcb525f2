#pragma once
// What the things on the map tell the features on the event bus.

class CollectDropSo;

namespace Event {

struct MainPlayerHpAdd {};       // his figure is about to gain life
struct MainPlayerCampChange {};  // also when his name plate is only drawn anew
struct MainPlayerUnionChange {};
struct BattleUIConvoyIconUpdate {};  // his titles may have changed

struct UnionCollectShow {  // what an elite boss has left to be gathered comes into view
    CollectDropSo& so;
};

}
