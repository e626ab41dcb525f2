#pragma once

#include "modules/playHall/ui/ActivityOpenUI.h"

SCREEN(FestivalActivityOpenUI, std::string page, int picture, std::string text);

// A card over the world that leads to one of the festival's pages. It closes after some seconds.
class FestivalActivityOpenUI : public ActivityNotice {
public:
    using ActivityNotice::ActivityNotice;
    void onShow(const std::string& page, int picture, const std::string& text);
};
