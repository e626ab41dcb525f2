#pragma once

namespace ConvoyDefine {

constexpr int AcceptNPCID = 8013, FinishNPCID = 8083;
constexpr int PointTypeStart = 1, PointTypeEnd = 2;     // rows of special_fly_point: an escort's start and end
constexpr int ConvoyTimeMin = 20;                       // an escort's time limit, in minutes
constexpr int TokenItemID = 7200001;                    // the name card for a nobler lady
constexpr int MaxConvoyTimes = 3, MaxProtectTimes = 2;  // escorts, and awards for guarding others, per day
constexpr int ConvoyTitle = 5063, escortsToTitle = 10;
constexpr float FIGURE_SHOW_TIME = 1.2f;

}
