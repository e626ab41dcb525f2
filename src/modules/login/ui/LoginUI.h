#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/Sprite.h"
#include "modules/login/Screens.h"

struct ServerEntry;

// The title screen.
class LoginUI : public Panel {
public:
    using Panel::Panel;
    void onShow(TitleVisit visit);

    void updateServer();
    void updateVersion();
    // hides server, start button and corner buttons while the player enters an account
    void hideServerAndLoginBtn(bool hide);

private:
    void build() override;
    void initLayout() override;
    void onReady() override;
    void onHide() override;
    void onFrame(double seconds) override;

    void addScenery();

    // The steps from a tap on start to the connection.
    void startGame();
    void callOff();
    void checkServer();
    void checkUpdate(const ServerEntry& chosen);
    void checkVersion();
    void connect();
    // A callback that does nothing once the screen has closed, or while isStarting_ is false.
    Call<void()> whileOpen(void (LoginUI::*step)());

    Child<Control> topLeft{this, "topLeft"}, topRight{this, "topRight"}, bottomRight{this, "bottomRight"},
        bottom{this, "bottom"};
    Child<Control> server{this, "server"};
    Child<DisplayObject> chart{this, "topRight/chart"};
    Child<Button> startbtn{this, "startbtn"}, change{this, "server/change"}, notice{this, "topLeft/notice"},
        switch_{this, "topLeft/switch"};
    Child<Label> starttxt{this, "startbtn/starttxt"}, changetxt{this, "server/change/changetxt"},
        nametxt{this, "server/nametxt"};
    Child<DisplayObject> smooth{this, "server/status/smooth"}, hot{this, "server/status/hot"};
    Child<DisplayObject> full{this, "server/status/full"}, maintain{this, "server/status/maintain"};
    Child<Label> version{this, "bottomRight/version"}, corporation{this, "bottom/corporation"},
        isbn{this, "bottom/isbn"}, health{this, "bottom/health"};

    Ref<Image> scenery_[2];
    Ref<Spine> swordsman_;
    Ref<FrameAnimation> swordLight_;
    float flown_ = 0;  // how far the background has moved
    Color nameColor_;
    bool isStarting_ = false;    // start was tapped, and not cancelled
    bool hasJustTried_ = false;  // to connect
};
