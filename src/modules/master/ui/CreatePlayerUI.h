#pragma once

#include "core/ui/Button.h"
#include "core/ui/EditBox.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "core/ui/Sprite.h"
#include "modules/master/Screens.h"

// Man or woman, and a name.
class CreatePlayerUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

    void selectSex(int sex);
    void randomName();

private:
    // What belongs to one of the two.
    struct Choice {
        int sex;
        DisplayObject* ring;                            // around the button of the chosen one
        Control* words;
        Progress *first, *second;                       // lines of a poem, which unroll
        Ref<Control> figure;
    };

    void build() override;
    void initLayout() override;
    void createPlayer();
    void nameChanged();
    void dropIn(Choice& choice);

    Child<Button> btnClose{this, "btnClose"}, btnMan{this, "btnMan"}, btnWoman{this, "btnWoman"};
    Child<DisplayObject> heading{this, "heading"};
    Child<DisplayObject> manRing{this, "btnMan/man"}, womanRing{this, "btnWoman/woman"};
    Child<Control> right{this, "right"}, man{this, "right/man"}, woman{this, "right/woman"};
    Child<Progress> man2{this, "right/man/progress2"}, man3{this, "right/man/progress3"};
    Child<Progress> woman2{this, "right/woman/progress2"}, woman3{this, "right/woman/progress3"};
    Child<Button> btnDice{this, "right/btnDice"}, btnStart{this, "right/btnStart"};
    Child<Label> playerName{this, "right/btnName/playerName"}, starttxt{this, "right/btnStart/starttxt"};

    Choice choices_[2];
    Ref<EditBox> name_;
    std::string defaultName_;                           // the last one that the dice gave
    int sex_ = -1, voice_ = 0;
};
