#pragma once

#include "config/SystemParamRow.h"
#include "protocol/PlayerProtocol.h"

#include <algorithm>

namespace MarryDefine {

constexpr int MARRY_NPC = 8053, MARRY_NPC_MAP = 103;

// Items: the ring that each partner needs for a proposal, and the ring that represents a married couple.
constexpr int MARRY_NO_WEDDING_RING_ID = 17020001, MARRY_WEDDING_RING_ID = 17020002;

// One for the player, and one for a partner.
constexpr int ringsLacking(bool hasRing, bool isMarried) { return (hasRing ? 0 : 1) + (isMarried ? 0 : 1); }

// The minimum level and intimacy of the partners.
inline int MARRY_LEVEL_CONDITION() { return conf::systemParam(187); }
inline int MARRY_FOVAR_CONDITION() { return conf::systemParam(292); }

inline int promisedPower() { return conf::systemParam(289); }  // on the introduction page

constexpr int weddingTypes = 3;
constexpr int MARRY_TITLE_ID[weddingTypes] = {5017, 5018, 5019};
inline bool isMarryTitle(int titleId) { return contains(MARRY_TITLE_ID, titleId); }

constexpr int MAN_MARRY_DRESS = 21010009, WEMAN_MARRY_DRESS = 21010018;
constexpr int dressOf(bool isMan) { return isMan ? MAN_MARRY_DRESS : WEMAN_MARRY_DRESS; }

}
