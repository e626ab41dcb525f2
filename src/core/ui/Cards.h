#pragma once
// Small invitations over the world: screens with ScreenEntry::isCard. All are shown in the same place, above the skills
// on the screen, and behind all windows. A card's face is its screen's first child; the screen itself fills the window.

#include "core/base/Panel.h"

DisplayObject& faceOf(Panel& card);
// `isAside`: the function buttons take the card's usual place.
void placeCard(Panel& card, bool isAside);
void showLatestCard(const std::vector<Panel*>& latestFirst, bool isPlaceFree);
void makeRoomForHero(DisplayObject& face, bool isLeftFree);  // moves the card while it would cover the hero
