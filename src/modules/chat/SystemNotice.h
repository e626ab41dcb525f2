#pragma once

#include "core/ui/RichText.h"
#include "core/utils/ColorText.h"

#include <deque>

// The marquee: announcements run from right to left through a band near the top of the main screen, one at a time.
// Up to three wait meanwhile, also for a main screen that isn't there yet. kept<SystemNotice>()
class SystemNotice {
public:
    void addOneSystemNotice(Markup content);
    void showNext();  // unless one is running
    void clear();

private:
    bool buildBand();
    void run(const Markup& content);

    std::deque<Markup> waiting_;
    WeakRef<Control> band_;
    WeakRef<RichText> label_;
    bool isRunning_ = false;
};
