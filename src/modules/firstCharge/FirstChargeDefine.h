#pragma once

#include "core/ui/SharedEffects.h"

// Cells appear one by one: seconds between two cells, and seconds for each to fade in.
constexpr float FIRST_CHARGE_ACTION_TIME_DELAY = 0.07f, FIRST_CHARGE_ACTION_TIME_FADE_TO = 0.25f;

constexpr int LANG_TIP_REWARD_GOT = 50128004;
constexpr int LIGHT_OF_CLAIM = effects::claimLight;  // the effect that runs around a claim button
constexpr float SECONDS_OF_A_TURN = 40;              // of the beams behind a highlighted item
