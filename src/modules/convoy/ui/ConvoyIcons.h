#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"

// The bar above the chat during the player's own escort. An arrow reminds him if he stands still.
class ConvoyIconsUI : public Control, private Bound {
public:
    static Ref<Control> make();
    explicit ConvoyIconsUI(Skin skin) : Control(std::move(skin)) {}
    void updateBlessStatus(int useTimes);

private:
    void init() override;
    void showTime();
    void passSecond();
    void useBlessing();
    void callGuild();
    void goOn();

    Child<Button> bless{this, "bless"}, help{this, "help"}, convoy{this, "convoy"};
    Child<Label> time{this, "time"};
    Child<DisplayObject> arrow{this, "arrow"};
    int useTimes_ = 0, idleTime_ = 0;
    bool mayCall_ = true;
};

// The bar of a player who guards another player's escort, with the button to go there.
class ConvoyGuardIconsUI : public Control, private Bound {
public:
    static Ref<Control> make();
    explicit ConvoyGuardIconsUI(Skin skin) : Control(std::move(skin)) {}

private:
    void init() override;
    Child<Button> protect{this, "protect"};
};
