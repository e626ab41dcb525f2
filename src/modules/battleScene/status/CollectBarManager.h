#pragma once

#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/battleScene/frame/HudPiece.h"

// The progress bar for gathering and digging. When full, it closes and sends an event. A step, an attack by the player,
// his death or a lost connection closes it earlier.
class CollectBarManager : public HudPiece {
public:
    void build() override;

    void showCollectBar(double seconds, const std::string& text);  // a running bar only gets the new time and text
    void hideCollectBar();
    bool isPlaying() const { return collect->isVisible(); }

private:
    void tick();
    void setCollectBarPercent(double percent);
    void onDisConnect();

    Child<Control> collect{this, "overlay/collect"};
    Child<Progress> bar{this, "overlay/collect/collect"};
    Child<DisplayObject> collectpghead{this, "overlay/collect/collectpghead"};
    Child<Label> collecttxt{this, "overlay/collect/collecttxt"};

    double collectTime_ = 0, elapsed_ = 0;
    Ref<TimerRecord> timer_;
};
