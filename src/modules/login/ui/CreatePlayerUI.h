/*
 * Declares the panel on which a player picks a man or a woman and a name. The layout's nodes are
 * bound by path, and two Choice records group what belongs to one sex, so that the same methods
 * can work on either.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/EditBox.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "core/ui/Sprite.h"
#include "modules/login/Screens.h"

class CreatePlayerUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

    void selectSex(int sex);
    void randomName();

private:
    // The nodes of the man or the woman.
    struct Choice {
        // The raw pointers below only borrow their nodes and must not outlive them, while the Ref
        // members share ownership of theirs.
        int sex;
        DisplayObject* light;  // around the selected button
        Control* face;
        Control* words;
        Progress *first, *second;  // lines of a poem, which appear gradually
        Ref<Spine> figure;
        Ref<FrameAnimation> nameLight;
    };

    void build() override;
    void initLayout() override;
    void onHide() override;
    void addFigures();
    void createPlayer();
    void nameChanged();
    void dropIn(Choice& choice);
    void unroll(Choice& choice);

    // Each path leads from this panel down through the names of nested nodes, so it has to change
    // together with the layout.
    Child<Button> btnClose{this, "btnClose"}, btnMan{this, "btnMan"}, btnWoman{this, "btnWoman"};
    Child<DisplayObject> heading{this, "heading"}, chart{this, "chart"};
    Child<DisplayObject> manLight{this, "btnMan/man"}, womanLight{this, "btnWoman/woman"};
    Child<Control> manFace{this, "btnMan/face"}, womanFace{this, "btnWoman/face"}, diceFace{this, "right/btnDice/face"};
    Child<Control> right{this, "right"}, man{this, "right/man"}, woman{this, "right/woman"};
    Child<Progress> man2{this, "right/man/progress2"}, man3{this, "right/man/progress3"};
    Child<Progress> woman2{this, "right/woman/progress2"}, woman3{this, "right/woman/progress3"};
    Child<Button> btnDice{this, "right/btnDice"}, btnStart{this, "right/btnStart"};
    Child<Label> playerName{this, "right/btnName/playerName"}, starttxt{this, "right/btnStart/starttxt"};

    Choice choices_[2];
    Vec2 feet_;  // where the selected figure stands
    Ref<EditBox> name_;
    std::string defaultName_;  // the random name; empty once changed
    // -1 stands for no sex selected yet, and must not be used as an index into choices_.
    int sex_ = -1, voice_ = 0;
};
