#pragma once

#include "core/ui/Button.h"
#include "core/ui/FightNumber.h"
#include "core/ui/Label.h"
#include "modules/arena/Arena.h"
#include "qkgame/view/FigurePortrait.h"

// The arena's page: three rivals on the terrace, whom the player can challenge, and his data of today.
class ArenaUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    struct Rival : Bound {
        Child<Control> figure{this, "figure"}, reflection{this, "reflection"};
        Child<Label> rankingtxt{this, "rivalInfo/rankingtxt"}, nametxt{this, "rivalInfo/nametxt"};
        Child<Label> fighttxt{this, "rivalInfo/fighttxt"};
        Child<Button> challeng{this, "challeng"};
        Ref<FigurePortrait> portrait;
        FightEffect fight;
    };
    static constexpr int RIVAL_NUM = 3;

    void build() override;
    void buildRival(int number);
    void refresh();
    void pointForGuide();

    void updateFight();
    void updateRanking();
    void updateRankingHonor();
    void updateTimes();
    void updateCd();
    void updateRival();
    void updateAwardButton();
    void updateRefreshCd();

    void reflectionEffect();  // shows changing masks while new rivals are searched
    void onFrame(double delay) override;
    void showReflection(bool on);
    void showMask(int number, int mask);

    void onChallenge(int number);
    void onTimes();
    void onCd();
    void onRefresh();
    void onAward();

    Rival& rival(int number) { return rowOf<Rival>(*(*slots_[std::size_t(number - 1)])); }

    Child<Control> rival1{this, "rival1"}, rival2{this, "rival2"}, rival3{this, "rival3"};
    const std::array<Child<Control>*, RIVAL_NUM> slots_{&rival1, &rival2, &rival3};
    Child<Label> rankingtiteltxt{this, "own/rankingtiteltxt"}, rankingtxt{this, "own/rankingtxt"};
    Child<Label> fighttitletxt{this, "own/fighttitletxt"}, fighttxt{this, "own/fighttxt"};
    Child<Label> rankinghonortiteltxt{this, "own/rankinghonor/rankinghonortiteltxt"};
    Child<Label> rankinghonortxt{this, "own/rankinghonor/rankinghonortxt"};
    Child<Label> timestiteltxt{this, "foot/timestiteltxt"}, timestxt{this, "foot/timestxt"};
    Child<Label> cdtiteltxt{this, "foot/cdtiteltxt"}, cdtxt{this, "foot/cdtxt"};
    Child<Button> times{this, "foot/times"}, cd{this, "foot/cd"};
    Child<Button> refreshButton{this, "foot/refresh"}, award{this, "foot/award"};
    Child<Label> refreshtxt{this, "foot/refresh/btntxt"}, awardtxt{this, "foot/award/btntxt"};
    Child<Button> shop{this, "shop"}, ranking{this, "ranking"}, log{this, "log"};

    std::int64_t refreshTime_ = 0;  // the last search for new rivals, on the client's clock in milliseconds
    int framesLeft_ = 0, iconIndex_ = 0;
    bool justClickAward_ = false;   // the player has taken today's honour; the amount will be shown when it arrives
    std::int64_t oldHonorNum_ = 0;  // the player's honour before he took today's
};
