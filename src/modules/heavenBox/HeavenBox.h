#pragma once
// Twice a day boxes fall at two places of the capital. A player who opens all he may gets a gift.

#include "core/managers/UIManager.h"
#include "core/utils/Clock.h"

namespace HeavenBoxDefine {
inline constexpr int PLACE_ID_A = 1, PLACE_ID_B = 2;
inline constexpr int HEAVEN_BOX_TID = 3210701;        // the boxes themselves
inline constexpr int HEAVEN_BOX_ITEM_TID = 19010050;  // what is in each box
inline constexpr int textEnough = 50135002;           // he has opened all he may
inline constexpr const char* HEAVEN_BOX_UI_NAME = "HeavenBoxUI";
}

// As the server has sent it: moduleInfo<HeavenBoxInfo>()
struct HeavenBoxInfo {
    struct Progress {
        int value = 0, limit = 0;
    };
    std::optional<Progress> progress;           // none before the server sends it, and while no boxes fall
    std::optional<ServerTime> nextRefreshTime;  // when new boxes fall
};

namespace HeavenBoxInterface {

bool isHeavenBoxOpen(bool showMsg = false);  // his level and the server allow it
bool checkInOpenTime(bool showMsg = false);  // the same, and boxes fall now
bool checkCompleted();                       // he has opened as many as he may
int getCurHeavenBoxAcrivityId();             // the one of its two times that the server has sent; 0: neither
std::string getOpenWeekNote();

void gotoHeavenBox();                    // to the capital, and on to one of the places
void enterHeavenBoxActivity(bool walk);  // the same with fewer checks; without `walk` only the panel opens
void enterHeavenBoxPlace(std::optional<int> placeId = {});  // PLACE_ID_A or _B, else a random one; opens boxes there

}

SCREEN(HeavenBoxHallWindowUI, bool returnsToHall);  // explains the activity
