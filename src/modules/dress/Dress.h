#pragma once
// What other features may ask of the player's costumes. All that is known of them is in DressInfo.h.

#include "config/EquipRow.h"
#include "core/managers/UIManager.h"

namespace Event {
struct PlayerDressUpdate {  // he wears another one
    int dressId;
};
struct DressRefresh {  // what he owns has changed, or the stars of that one
    int dressId;
};
struct DressFightRefresh {  // its detail has come
    int dressId;
};
struct RefreshDressRedPoint {};
struct DressOverviewRefresh {};  // what the collection gives has come
struct RefreshDressUpStar {};    // a star was won
struct DressGetClosed {          // the pop-up that celebrated a costume, or a title
    int titleId;                 // 0: none
};
}

// What the pop-up celebrates. When it closes, the costume is put on.
struct DressGet {
    int activeID = 0;  // the costume; 0: the one he wears when it opens
    int titleId = 0;   // a title over it, which is then the news; 0: none
    RECORD(activeID, titleId)
};
SCREEN(DressGetUI, DressGet);

namespace Dress {

bool owns(int dressId);
EquipAttribs getAttributes(int dressId);  // what it gives without a star

}
