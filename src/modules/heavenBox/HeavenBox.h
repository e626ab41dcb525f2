#pragma once
// Twice a day boxes fall at two places in the capital. A player who has opened the allowed number gets a gift.

#include "core/Kept.h"
#include "core/managers/UIManager.h"
#include "core/utils/Clock.h"
#include "modules/playHall/PlayHallDefine.h"

namespace HeavenBoxDefine {
inline constexpr int PLACE_ID_A = 1, PLACE_ID_B = 2;
inline constexpr int HEAVEN_BOX_TID = 3210701;        // the boxes themselves
inline constexpr int HEAVEN_BOX_ITEM_TID = 19010050;  // what is in each box
inline constexpr int textEnough = 50135002;
inline constexpr const char* HEAVEN_BOX_UI_NAME = "HeavenBoxUI";
}

// The server's data: kept<HeavenBoxInfo>()
struct HeavenBoxInfo : NewAtLogin {
    struct Progress {
        int value = 0, limit = 0;
    };
    std::optional<Progress> progress;           // none: the server hasn't sent it, or no boxes fall
    std::optional<ServerTime> nextRefreshTime;  // when new boxes fall
};

namespace HeavenBoxInterface {

bool checkInOpenTime();  // the player may take part, and boxes fall now
bool checkCompleted();   // the player has opened as many boxes as he may
// Each of the two times a day is an activity with its own id. Returns the first that the server has sent; 0: none.
int getCurHeavenBoxAcrivityId();
std::string getOpenWeekNote();  // the hours at which boxes fall

bool gotoHeavenBox();  // goes to the capital, and on to one of the places; false: the player may not
// goes to PLACE_ID_A or _B, by default a random one, and opens boxes there
void enterHeavenBoxPlace(std::optional<int> placeId = {});

}

SCREEN(HeavenBoxHallWindowUI, ClosesTo);
