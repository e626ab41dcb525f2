#pragma once

#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/battleScene/frame/HudPiece.h"

// The player's life and anger. A pale second bar follows a loss of life and runs ahead of a gain. A full anger bar
// glows and sends sparks to the button of the anger skill.
class PlayerBars : public HudPiece {
public:
    void build() override;
    void refresh() override;

private:
    void lookForChanges();
    void refreshHpShow(std::int64_t now, std::int64_t max);
    void onHpRefresh();  // a step of the bar's animation
    void playAddHpTxtAni(std::int64_t gain);
    void refreshAngerShow(bool animated);
    void flySparks();

    Child<Control> hero{this, "topleft/char"}, overlay{this, "overlay"},
        skillxinfa{this, "bottomright/skill/skillxinfa"};
    Child<Progress> hp{this, "topleft/char/hp"}, tempBar{this, "topleft/char/tempBar"},
        anger{this, "topleft/char/anger"};
    Child<Label> hptxt{this, "topleft/char/hptxt"};

    std::int64_t shownHp_ = 0, shownMaxHp_ = 0, shownAnger_ = 0;
    std::vector<WeakRef<Label>> gains_;
};
