#pragma once
// The player's costumes.

#include "config/EquipRow.h"
#include "core/managers/UIManager.h"
#include "modules/item/AwardList.h"

namespace Event {
struct PlayerDressUpdate {
    int dressId;
};
struct DressRefresh {  // the owned costumes have arrived, or one got a star
    int dressId;       // the worn one, or the one with the star
};
struct DressFightRefresh {  // a costume's detail has arrived
    int dressId;
};
struct RefreshDressRedPoint {};
struct DressOverviewRefresh {};  // the collection's attributes have arrived
struct RefreshDressUpStar {      // a star was won
    int dressId;
};
struct DressGetClosed {  // the pop-up for a new costume or title has closed
    int titleId;         // 0: none
};
}

// Content of the pop-up. When it closes, the costume is put on.
struct DressGet {
    int activeID = 0;  // the costume; 0: the worn one
    int titleId = 0;   // a new title, shown above the costume; 0: none
    RECORD(activeID, titleId)
};
SCREEN(DressGetUI, DressGet);

namespace Dress {

bool owns(int dressId);
bool isOffered(int itemTId);  // a new costume from a gift: a pop-up offers to put it on
Awards awardsBesideOffers(const std::vector<BagUnit>& gained);  // without costumes that are offered
EquipAttribs getAttributes(int dressId);                        // without stars

}
