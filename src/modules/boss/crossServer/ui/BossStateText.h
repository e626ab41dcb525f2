/*
 * Turns the state of a cross-server boss into the words and the colour shown for it. Both go
 * through the same cases, the player's level before the boss's own state, so a case added to one
 * has to be added to the other as well.
 */
#pragma once

#include "config/MonsterRow.h"
#include "core/Kept.h"
#include "core/utils/Lang.h"
#include "modules/boss/crossServer/CrossServerBossInfo.h"
#include "modules/master/Master.h"
#include "platform/base/Geometry.h"
#include "protocol/PlayerProtocol.h"

/* Strictly below: a level 70 player isn't too low for a level 70 boss. */
inline bool isAbovePlayersLevel(const CrossBossState& state) {
    return master().attributes().level < conf::monster().at(state.bossTId).lv;
}

inline std::string stateTextOf(const CrossBossState& state) {
    constexpr int textFromLevel = 13503, textIsThere = 71009, textComesAt = 100574, textNotYet = 100900;
    if (isAbovePlayersLevel(state)) return lang(textFromLevel, conf::monster().at(state.bossTId).lv);
    if (state.killed == BOSS_STATE_NOT_REFRESH) return lang(textNotYet);
    if (state.killed != BOSS_STATE_DEAD) return lang(textIsThere);
    /* The bosses share one list of times, so the answer doesn't depend on which of them is dead. */
    return getNextBossShowTime(kept<CrossServerBossInfo>().refreshTimeList) + lang(textComesAt);
}

struct BossStateColors {
    Color tooHigh, notYet, there, dead;

    Color of(const CrossBossState& state) const {
        if (isAbovePlayersLevel(state)) return tooHigh;
        return state.killed == BOSS_STATE_NOT_REFRESH ? notYet : state.killed == BOSS_STATE_DEAD ? dead : there;
    }
};
