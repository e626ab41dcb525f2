/*
 * Fills a window with the awards of one box on a game's bar and sends the claim for it. onShow
 * finds the box in the game's record by its boxTime and sets the button to match. A tap on the
 * button leads to take, which asks the server through requestBox, notes the box in the record as
 * requested and closes the window.
 */
#include "modules/festivalGames/ui/ChestRewardUI.h"

#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/festivalGames/FestivalGamesInfo.h"
#include "modules/item/ui/ItemGrid.h"

void ChestRewardUI::build() {
    constexpr int textTitle = 50127001, textTake = 86301;
    title->setString(lang(textTitle));
    receive->getChild<Label>("lbl")->setString(lang(textTake));
    receive->onClick = [this] { take(); };
}

void ChestRewardUI::onShow(const ChestReward& chest) {
    constexpr int textAfterDraws = 100853, textInTheBag = 100854;
    constexpr float gap = 20;
    // Kept because take runs later, on the tap, and needs the game and the boxTime again.
    chest_ = chest;
    const FestivalGameState& record = festivalGames().of(chest.game);
    const GameBox* box = record.box(chest.boxTime);
    if (!box) return closeUI();  // the box's game has ended, or started anew
    tips->setString(lang(textAfterDraws, chest.boxTime));
    centre(showIn(cellsOf(*reward, "item"), toAwards(box->rewardList)), gap);
    bool isTaken = record.isTaken(*box);
    if (record.isReached(*box) && !isTaken) enable(*receive);
    else disable(*receive, [isTaken] { refuse(isTaken ? textInTheBag : texts::cannotClaimYet); });
}

static bool requestBox(FestivalGame game, int boxTime) {
    switch (game) {
    case FestivalGame::wheel: return network().sendMsg(CS_LUCKY_AWARD_TIMES{boxTime});
    case FestivalGame::eggs: return network().sendMsg(CS_KICKEGG_GET_BOXAWARD{boxTime});
    case FestivalGame::digging: return network().sendMsg(CS_SEARCHGOLD_AWARD_TIMES{boxTime});
    case FestivalGame::pyramid: break;  // the pyramid has no boxes
    }
    return false;
}

void ChestRewardUI::take() {
    // requestBox sends the message, so it is tested last. If it returns false, as for the pyramid,
    // requestedBox keeps its value and the window stays open.
    if (!uiManager().isUIOpened(Screen::FestivalUI) || !requestBox(chest_.game, chest_.boxTime)) return;
    festivalGames().of(chest_.game).requestedBox = chest_.boxTime;
    closeUI();
}
