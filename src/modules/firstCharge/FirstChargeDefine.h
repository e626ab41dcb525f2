#pragma once

#include "core/ui/SharedEffects.h"
#include "modules/mount/MountDefine.h"

// The growth line that the daily gifts improve, by the day of the week, counted from the server's first day.
constexpr MountType lineOfDay[] = {TYPE_ZQ, TYPE_XY, TYPE_SB, TYPE_FQ, TYPE_LC, TYPE_LW, TYPE_LQ};

// Cells appear one by one: seconds between two cells, and seconds for each to fade in.
constexpr float FIRST_CHARGE_ACTION_TIME_DELAY = 0.07f, FIRST_CHARGE_ACTION_TIME_FADE_TO = 0.25f;

constexpr int LANG_TIP_REWARD_GOT = 50128004;
constexpr int LIGHT_OF_CLAIM = effects::claimLight;  // the effect that runs around a claim button
constexpr float SECONDS_OF_A_TURN = 40;              // of the beams behind a highlighted item
