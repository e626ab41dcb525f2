#pragma once
// The inner arts. Each has a skill, called its halo.

#include "core/frames/PageHost.h"
#include "core/managers/UIManager.h"

enum LuoMoStatus { NO_CAN_GETED, ALREADY_GETED, CAN_GETED };

namespace Event {
struct LuoMoInfoRefresh {};  // all arts have arrived, and master().state().loginDays with them
struct LuoMoLingWu {};       // an art was learnt
struct LuoMoUseCallbackEvent {
    int step;  // the number of the art that the player wears now; 0: none
};
struct LuoMoAttrRefresh {};                 // an art's attributes have arrived
struct LuoMoInfoZhulingMaterialRefresh {};  // the player's spirit, which practice costs, has changed
struct LuoMoZhulingCallbackEvent {          // an art was practised
    int step, times;                        // the art's number and its new level
};
}

namespace LuoMo {

void openLuomo();                         // or says why not
PageKind page();                          // of the inner arts
LuoMoStatus getLuoMoStatus(int skillId);  // of the art with this halo
bool hasArtOf(int bookTId);               // has the player learnt this book's art?
bool checkRedNotice();                    // can an art be learnt or practised? (the badge "romo")

}

SCREEN(LuoMoWindowUI);
