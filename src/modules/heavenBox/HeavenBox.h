#pragma once
// Twice a day boxes fall upon two places of the capital, and whoever opens as many as he may gets a gift besides.

#include "core/managers/UIManager.h"
#include "core/utils/Clock.h"

namespace HeavenBoxDefine {
inline constexpr int PLACE_ID_A = 1, PLACE_ID_B = 2;
inline constexpr int HEAVEN_BOX_TID = 3210701;        // the boxes themselves
inline constexpr int HEAVEN_BOX_ITEM_TID = 19010050;  // what is in each box
inline constexpr int textEnough = 50135002;           // he has had his share
inline constexpr const char* HEAVEN_BOX_UI_NAME = "HeavenBoxUI";
}

// What the server has told: moduleInfo<HeavenBoxInfo>()
struct HeavenBoxInfo {
    struct Progress {
        int value = 0, limit = 0;
    };
    std::optional<Progress> progress;           // none before the first word, and while no boxes fall
    std::optional<ServerTime> nextRefreshTime;  // when new boxes fall
};

namespace HeavenBoxInterface {

bool isHeavenBoxOpen(bool showMsg = false);  // his level and the server allow it
bool checkInOpenTime(bool showMsg = false);  // the same, and boxes fall now
bool checkCompleted();                       // he has opened as many as he may
int getCurHeavenBoxAcrivityId();             // of its two times the one that the server has told of; 0: neither
std::string getOpenWeekNote();

void gotoHeavenBox();                    // to the capital, and on to one of the places
void enterHeavenBoxActivity(bool walk);  // the same without a word; without `walk` only the panel comes
void enterHeavenBoxPlace(std::optional<int> placeId = {});  // PLACE_ID_A or _B, else by chance; there he fights

}

SCREEN(HeavenBoxHallWindowUI, bool returnsToHall);  // tells of the boxes
