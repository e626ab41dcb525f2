#pragma once

#include "core/ui/RichText.h"
#include "core/utils/ColorText.h"

#include <deque>

// The marquee: announcements that run through the top of the main screen, one at a time. Up to three more can wait,
// even before the main screen is ready.
class SystemNotice {
public:
    void addOneSystemNotice(Markup content);
    void showNext();  // does nothing while an announcement is running
    void clear();

private:
    bool buildBand();
    void run(const Markup& content);

    std::deque<Markup> waiting_;
    WeakRef<Control> band_;
    WeakRef<RichText> label_;
    bool isRunning_ = false;
};
