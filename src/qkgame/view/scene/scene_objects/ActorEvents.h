#pragma once

namespace Event {

struct MainPlayerHpAdd {};       // the main player's figure is about to gain hit points
struct MainPlayerCampChange {};  // also sent when only the name plate is drawn anew
struct MainPlayerUnionChange {};
struct BattleUIConvoyIconUpdate {};  // the main player's titles may have changed

}
