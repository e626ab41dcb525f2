/*
 * Connects flowers with the rest of the client. It registers the screen for giving and the window
 * for receiving, and opens the first from a used flower item or from the menu of a player. The
 * server's answer to a gift resets the count in the open screen, while the gift itself arrives as
 * a second message, which goes to the giver and to the receiver.
 */
#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "modules/friend/FriendInterface.h"
#include "modules/item/GainWays.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/presentFlower/PresentFlowerInterface.h"
#include "modules/presentFlower/ui/PresentFlowerUI.h"
#include "modules/presentFlower/ui/ReceFlowerUI.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textFlowersGiven = 71711, textOnlyForFriends = 50150001;
static constexpr int flowerUseCode = 40;

int PresentFlowerInterface::FlowerRecommend() {
    using namespace PresentFlowerDefine;
    // The best flower comes first: with ten of Flower1ID and three of Flower2ID the result is
    // Flower2ID.
    for (int flower : {Flower3ID, Flower2ID, Flower1ID}) {
        if (Bag::getCntByItemTId(flower) > 0) return flower;
    }
    return Flower3ID;
}

void PresentFlowerInterface::rainFlowers(int itemTId) {
    const ItemRow* flower = conf::item_data().find(itemTId);
    // An unknown item, or one whose effect_param1 is 0, rains nothing.
    if (flower && flower->effect_param1 != 0) createFlowerEffect(flower->effect_param1);
}

static void onSCFlowerWoo(const SC_FLOWER_WOO& answer) {
    if (answer.result == Granted::yes) {
        say(textFlowersGiven);
        audioEngineManager().playEffect("ui_hecheng");
    }
    // A refusal resets the count, too. The player may have closed the screen before the answer
    // comes, hence the check.
    if (auto* screen = uiManager().opened<PresentFlowerUI>()) screen->resetCount();
}

// Flowers rain at once for the player's own gift, and for a gift from others when its window opens.
static void onSCFlowerAccept(const SC_FLOWER_ACCEPT& gift) {
    // Both sides get the same message, so the sender's id decides which of them this client is.
    if (gift.SendplayerId == master().attributes().playerId) PresentFlowerInterface::rainFlowers(gift.itemId);
    else uiManager().openUI(Screen::ReceFlowerUI, gift);
}

static const Feature presentFlower("presentFlower", [](Client& client) {
    client.on(onSCFlowerWoo);
    client.on(onSCFlowerAccept);

    client.uiManager.add<PresentFlowerUI>(Screen::PresentFlowerUI, {}, {.itemTId = PresentFlowerDefine::Flower2ID});
    client.uiManager.add<ReceFlowerUI>(Screen::ReceFlowerUI, {},
                                       {FIRST_BOT, "东方月初", PresentFlowerDefine::Flower2ID, 9});
    popUps().addGathering(Screen::ReceFlowerUI, Turn::news);

    using PresentFlowerInterface::openPresentFlowerUI;
    useCodes().add(flowerUseCode,
                   [](const BagUnit& unit) { openPresentFlowerUI(FlowerChoice{.itemTId = unit.itemTId}); });
    addPlayerMenuAction(PlayerMenu::PresentFlower, [](const PlayerMenuData& player) {
        // The server refuses gifts to strangers as well; this check tells the player before the
        // screen opens.
        if (FriendInterface::getFriendById(player.playerId)) openPresentFlowerUI(player.playerId);
        else refuse(textOnlyForFriends);
    });
});
