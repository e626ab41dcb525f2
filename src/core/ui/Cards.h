#pragma once
// Small invitations over the world: screens with ScreenEntry::isCard. All are shown in the same place, above the skills
// and below all windows. A card's face is its screen's first child; the screen itself is as large as the window.

#include "core/base/Panel.h"

DisplayObject& faceOf(Panel& card);
// isAside: moves it to the left while the function buttons are in its usual place
void placeCard(Panel& card, bool isAside);
void showLatestCard(const std::vector<Panel*>& latestFirst, bool isPlaceFree);
// near the map's right edge the hero would stand under the card: it moves to his other side, if that is free
void makeRoomForHero(DisplayObject& face, bool hasOtherSide);
