#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"

// Notes beside the trace panel: the last wave's experience (oneTimesExp), and the gift for five waves (fiveTimesExp).
class WaveNotes : public Bound {
public:
    void hide();
    void updateOneTimeExpShow(int wave, std::int64_t exp);
    bool updateFiveTimesGift();  // false: no gift is left to show
    bool isGiftShown() const { return fiveTimesExp->isVisible(); }
    void flyGiftToBag();

private:
    void showGift(int wave, bool canBeTaken);
    void adjustTimesExpPos();

    Child<Control> oneTimesExp{this, "oneTimesExp"}, fiveTimesExp{this, "fiveTimesExp"}, box{this, "fiveTimesExp/box"};
    Child<Label> waveTitle{this, "oneTimesExp/title"}, exptxt{this, "oneTimesExp/exptxt"};
    Child<Label> giftTitle{this, "fiveTimesExp/title"}, tips{this, "fiveTimesExp/box/tips"};
};

// The best award of the tower's current chapter, and how many floors away it is.
struct TowerPreview : Bound {
    bool show();  // false: the chapter has no highlighted award

    Child<Control> preshow{this, "preshow"}, model{this, "preshow/model"};
    Child<Label> btntxt{this, "preshow/btntxt"};
};
