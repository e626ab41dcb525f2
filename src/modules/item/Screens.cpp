// The screens that show awards, each with an example for tests.

#include "modules/item/Screens.h"

#include "config/ItemDefine.h"
#include "core/ui/PopUps.h"
#include "modules/item/popups/AwardPopup.h"

static constexpr int awardsZOrder = 700;

// A text cell gives only the units; the other members of the ItemAward stay as they are.
static void parseArgument(const std::string& cell, ItemAward& award) { parseCell(cell, award.units); }

// Registers five screens with their layer settings and sample arguments, then tells popUps() how
// four of them take turns. ItemViewTipsUI gets no turn.
void addItemScreens(UIManager& manager) {
    const ScreenEntry popup{.foreground = Foreground::presentation, .zOrder = awardsZOrder};
    const Awards some{{GOLD_CARD_TID, 2}, {BINDGOLD_CARD_TID, 30}, {ITEM_EXPLORATION, 5}};
    manager.add<ShowAwardUI>(Screen::ShowAwardUI, {.isAnchored = true, .zOrder = awardsZOrder}, {.awards = some});
    manager.add<ItemViewTipsUI>(Screen::ItemViewTipsUI, popup, {"宝箱奖励", some});
    manager.add<ItemAwardUI>(Screen::ItemAwardUI, popup, {.units = some, .flyToBag = true});
    manager.add<ItemAwardUI2>(Screen::ItemAwardUI2, {.foreground = Foreground::world},
                              {.units = some, .flyToBag = true});
    manager.add<ItemReceiveUI>(Screen::ItemReceiveUI, popup, some, "");
    popUps().add(Screen::ItemAwardUI, Turn::award);
    // This line is made for awards during a fight, so it is let in there. The other award screens
    // are added without inFights.
    popUps().add(Screen::ItemAwardUI2, {.turn = Turn::gain, .max = Foreground::talk, .inFights = true});
    popUps().add(Screen::ItemReceiveUI, Turn::award);
    popUps().addGathering(Screen::ShowAwardUI, Turn::award);
}
