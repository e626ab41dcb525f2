#pragma once
// A countdown of ten seconds before the player leaves a map, after a battle or at the end of a race. Each feature adds
// its own way to leave:
//     exitCountdown().add(BattleDefine::MAP_TYPE_MAZE, [] { network().sendMsg(CS_EXIT_MAZE{}); });
//     uiManager().openUI(Screen::AttackCityCDUI);

#include "core/Kept.h"
#include "core/managers/UIManager.h"
#include "qkgame/define/BattleDefine.h"

class ExitCountdown {
public:
    void add(BattleDefine::MapType map, Call<void()> leave) { ways_.emplace_back(map, std::move(leave)); }
    void leave(BattleDefine::MapType map) const {
        for (const auto& [left, way] : ways_) {
            if (left == map) way();
        }
    }

private:
    std::vector<std::pair<BattleDefine::MapType, Call<void()>>> ways_;
};

inline ExitCountdown& exitCountdown() { return kept<ExitCountdown>(); }

SCREEN(AttackCityCDUI);
