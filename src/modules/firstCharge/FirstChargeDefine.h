#pragma once
// What the gift's screens share with other pages of things to claim.

// Cells come in one after another: so many seconds apart, each in so many.
constexpr float FIRST_CHARGE_ACTION_TIME_DELAY = 0.07f, FIRST_CHARGE_ACTION_TIME_FADE_TO = 0.25f;

constexpr int LANG_TIP_REWARD_GOT = 50128004;
constexpr int LIGHT_OF_CLAIM = 34024;    // runs around a button that hands something out
constexpr float SECONDS_OF_A_TURN = 40;  // of the beams behind what is praised
