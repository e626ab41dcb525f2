#pragma once
// Small invitations over the world: screens with ScreenEntry::isCard. All have one place, above the skills and under all
// windows. A card's face is its screen's first child; the screen itself is as large as the window.

#include "core/base/Panel.h"

DisplayObject& faceOf(Panel& card);
void placeCard(Panel& card, bool isAside);  // aside: the function buttons lie where the skills are otherwise
void showLatestCard(const std::vector<Panel*>& latestFirst, bool isPlaceFree);
void makeRoomForHero(DisplayObject& face, bool hasOtherSide);  // at the map's right edge he stands where the cards lie
