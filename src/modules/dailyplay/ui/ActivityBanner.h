#pragma once

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/playHall/PlayHallInfo.h"

// The banner under the radar: the scheduled activity that is running or about to start, with its countdown. If there is
// none, the next start within two hours. A fight with the new-year beast has priority.
class ActivityBanner : public HudPiece {
public:
    void build() override;
    void refresh() override { showRunningActivity(); }

private:
    void showRunningActivity();
    void onBossNews();
    std::optional<RunningActivityRecord> chooseActivity() const;
    void showNextStart();
    void showIconAndTitle(const std::string& icon, const std::string& title);
    void showState(std::optional<ActivityState> state);
    void showCountdown();
    void onTimePreshow();  // a tap on the banner

    Child<Control> timetable{this, "topright/timetable"};
    Child<Button> preshow{this, "topright/timetable/preshow"};
    Child<Control> preshowImg{this, "topright/timetable/preshow/preshowImg"};
    Child<Label> btntxt{this, "topright/timetable/preshow/btntxt"};
    Child<Label> time{this, "topright/timetable/preshow/time"}, nexttime{this, "topright/timetable/preshow/nexttime"};
    Child<Image> imgInRunning{this, "topright/timetable/preshow/imgInRunning"};
    Child<Image> imgInReady{this, "topright/timetable/preshow/imgInReady"};

    std::optional<RunningActivityRecord> runningActivity_;
    bool isFirstTime_ = true;
    ServerTime end_;  // the end of the countdown; unset: there is none
    bool isBeastFight_ = false, owesBeastNotice_ = false;
};
