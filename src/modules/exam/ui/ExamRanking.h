#pragma once

#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/RankLine.h"
#include "modules/exam/ExamInfo.h"

// The right side of the quiz's screen.
class ExamRanking {
public:
    explicit ExamRanking(Panel& screen) : screen_(screen) {}
    void build();
    void begin();
    void showOwn();  // the player's rank and score
    void updateRankList();
    void updateRewardStatus();

    Bound nodes;

private:
    void onShowRankUI();  // claims a ready award; otherwise lists all awards
    void takeAward();

    Panel& screen_;
    Child<ListView> scoreRankList{&nodes, "scorerank/scoreRankList"};
    Child<Label> selfRank{&nodes, "scorerank/selfInfo/selfRank"}, selfName{&nodes, "scorerank/selfInfo/selfName"};

public:
    Child<Label> selfScore{&nodes, "scorerank/selfInfo/selfScore"};

private:
    Child<Button> reward{&nodes, "examreward/reward"};
    Child<Image> imgBox{&nodes, "examreward/reward/imgBox"};
    Child<DisplayObject> imgGot{&nodes, "examreward/reward/imgGot"}, redTips{&nodes, "examreward/redTips"};
};
