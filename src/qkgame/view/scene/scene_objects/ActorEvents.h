#pragma once

namespace Event {

struct MainPlayerHpAdd {};       // his figure is about to gain hit points
struct MainPlayerCampChange {};  // also sent when his name plate is only drawn anew
struct MainPlayerUnionChange {};
struct BattleUIConvoyIconUpdate {};  // his titles may have changed

}
