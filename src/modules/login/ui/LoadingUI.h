#pragma once

#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/login/Screens.h"

class LoadingUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const Loading& loading);

    // Loads the resources for the main player's place, calls `finished`, and closes. If the screen is closed earlier,
    // `finished` isn't called.
    void start(Call<void()> finished);

    void setProgress(double part);  // 0 to 1
    void setTips(const std::string& text);
    void updateVersion();

protected:
    void build() override;
    void initLayout() override;
    void onHide() override;

private:
    void onFrame(double seconds) override;
    void playDoors();
    void finish();

    Child<Control> bottom{this, "bottom"}, bottomRight{this, "bottomRight"};
    Child<Progress> progress{this, "bottom/progress"};
    Child<DisplayObject> progressbg{this, "bottom/progressbg"}, progresshead{this, "bottom/progresshead"};
    Child<DisplayObject> words{this, "words"};
    Child<Label> tipstxt{this, "bottom/tipstxt"}, version{this, "bottomRight/version"};

    std::string paintingFile_;
    Ref<DisplayObject> painting_;
    Call<void()> callBack_;
    double loaded_ = 0, shown_ = 0;  // from 0 to 1
};
