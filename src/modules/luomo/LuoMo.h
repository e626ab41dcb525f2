#pragma once
// The inner arts, of which halos are the skills. What waits in them is the badge "romo".

#include "core/frames/PageHost.h"
#include "core/managers/UIManager.h"

enum LuoMoStatus { NO_CAN_GETED, ALREADY_GETED, CAN_GETED };

namespace Event {
struct LuoMoInfoRefresh {};  // all arts have been told, and with them master().state().loginDays
struct LuoMoLingWu {};       // one was taken
struct LuoMoUseCallbackEvent {
    int step;  // the art that the player wears now; 0: none
};
struct LuoMoAttrRefresh {};                 // what an art adds
struct LuoMoInfoZhulingMaterialRefresh {};  // the player's spirit
struct LuoMoZhulingCallbackEvent {          // an art has been practised
    int step, times;
};
}

namespace LuoMo {

void openLuomo();                         // or tells why not
PageKind page();                          // for a window that has a page of them
LuoMoStatus getLuoMoStatus(int skillId);  // of the art that has this halo
bool hasArtOf(int bookTId);               // which this book teaches
bool checkRedNotice();                    // one can be taken, or practised

}

SCREEN(LuoMoWindowUI);
