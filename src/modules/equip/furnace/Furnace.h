#pragma once

#include "core/base/Panel.h"
#include "core/ui/FightNumber.h"

std::vector<int> getNumList(int level);  // its numerals: 0 to 9, and 10 for the sign of ten

// The furnace of the smelting page, with its level, power and attributes. The fire in it rises with its experience, and
// after a smelting it takes its time to come to what the server has told.
class Furnace {
public:
    explicit Furnace(Bound* page) : page_(page) {}
    void build();

    void takeState();  // the server's, at once
    void flareUp();    // runes have fallen in: from now on it rises to the server's state
    void rise(double seconds);
    bool isRising() const { return isRising_; }
    DisplayObject& mouth() const { return *moveTarget; }

private:
    void passLevel();
    void showFire();
    void showLevel();
    void showAttributes();

    Bound* page_;
    Child<Control> mid{page_, "mid"}, sprBg{page_, "mid/sprEffect/sprBg"}, sprStep{page_, "mid/sprStep"};
    Child<Control> bottom{page_, "bottom"};
    Child<DisplayObject> moveTarget{page_, "mid/sprEffect/moveTarget"}, sprMaxSign{page_, "mid/sprMaxSign"};
    Child<Label> lblPresent{page_, "mid/sprEffect/lblPresent"}, lblPowerCur{page_, "mid/power/lblPowerCur"};
    FightEffect power_;
    Ref<DisplayObject> fire_, glow_;

    int step_ = 0;  // as shown
    double value_ = 0;
    bool isRising_ = false;
};
