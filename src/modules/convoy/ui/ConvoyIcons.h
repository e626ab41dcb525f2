#pragma once
// The bars over the chat while an escort is under way.

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"

// Of his own: a blessing, a call for help, the way on and the time that is left. Who stands about is shown the way.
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

// Of another's, whom he guards: the way to her.
class ConvoyGuardIconsUI : public Control, private Bound {
public:
    static Ref<Control> make();
    explicit ConvoyGuardIconsUI(Skin skin) : Control(std::move(skin)) {}

private:
    void init() override;
    Child<Button> protect{this, "protect"};
};
