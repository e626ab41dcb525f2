#pragma once
// Flowers for friends, which raise their intimacy.

#include "core/managers/UIManager.h"
#include "protocol/FriendProtocol.h"

// The selection when the screen opens. Only one of the two is set.
struct FlowerChoice {
    int itemTId = 0;      // this flower, for the first friend
    PlayerId playerId{};  // this friend, and the recommended flower
    RECORD(itemTId, playerId)
};

SCREEN(PresentFlowerUI, FlowerChoice);
SCREEN(ReceFlowerUI, SC_FLOWER_ACCEPT gift);

namespace PresentFlowerInterface {

int FlowerRecommend();  // the best one that the player owns; without any, the best of all
void rainFlowers(int itemTId);

inline void openPresentFlowerUI(FlowerChoice choice) { uiManager().openUI(Screen::PresentFlowerUI, choice); }
inline void openPresentFlowerUI(PlayerId friendId) { openPresentFlowerUI(FlowerChoice{.playerId = friendId}); }
inline void createUIByChatLink() { openPresentFlowerUI(FlowerChoice{.itemTId = FlowerRecommend()}); }

}
