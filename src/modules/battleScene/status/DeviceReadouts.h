#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/battleScene/frame/HudPiece.h"

// The lower left corner: the settings button and, on phones that need it, signal, delay, battery and clock.
class DeviceReadouts : public HudPiece {
public:
    void build() override;

private:
    void refreshSignalBattery();
    void updateBottomSignal(int level);
    void updateBottomDelay(int milliseconds);
    void updateBottomBattery(int percent);

    Child<Button> setting{this, "bottomleft/setting"};
    Child<Control> info{this, "bottomleft/info"};
    // batterytxt shows the delay
    Child<Label> batterytxt{this, "bottomleft/info/batterytxt"}, time{this, "bottomleft/info/time"};
    Child<Progress> battery{this, "bottomleft/info/battery"}, battery2{this, "bottomleft/info/battery2"};
};
