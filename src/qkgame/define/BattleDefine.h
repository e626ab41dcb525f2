#pragma once
// All constants of the world that the whole client shares, in the namespace BattleDefine (also called BattleConsts).
// Lengths are in pixels of the map and times in seconds, unless a comment says otherwise.

#include "core/game/BattleCodes.h"
#include "qkgame/define/ActorDefine.h"
#include "qkgame/define/FightDefine.h"
#include "qkgame/define/LabelDefine.h"
#include "qkgame/define/MapDefine.h"
#include "qkgame/define/MoveDefine.h"
