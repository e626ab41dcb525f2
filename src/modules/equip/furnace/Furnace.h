#pragma once

#include "core/base/Panel.h"
#include "core/ui/FightNumber.h"

std::vector<int> getNumList(int level);  // the level's numerals: 0 to 9, and 10 for 十

// The furnace on the smelting page, with its level, power and attributes. The height of the fire shows the experience.
class Furnace {
public:
    explicit Furnace(Bound* page) : page_(page) {}
    void build();

    void takeState();  // shows the server's values at once
    void flareUp();    // runes have fallen in: the fire starts to rise to the server's values
    void rise(double seconds);
    bool isRising() const { return isRising_; }
    DisplayObject& mouth() const { return *moveTarget; }

private:
    bool isBehind() const;  // the server's values are higher than the shown ones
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

    int step_ = 0;      // the shown level
    double value_ = 0;  // the shown experience towards the next level
    bool isRising_ = false;
};
