/*
 * Keeps the state of the exploration board in step with the server and connects the board to the
 * rest of the client. Packets update the shared explorationInfo() first and then raise an event,
 * so listeners find the new values there. The state is requested when the game is entered and on a
 * new day, while resets are sent after a confirmation. The registration at the end hooks up the
 * packets, screens, badge, button and the item links, which open the board through the same gate.
 */
#include "config/ExplorationRow.h"
#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/TipsUI.h"
#include "core/managers/BringToFront.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/Hud.h"
#include "modules/exploration/ui/ExplorationAwardUI.h"
#include "modules/exploration/ui/ExplorationBattleUI.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/FuncOpenInfo.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/Award.h"
#include "modules/item/GainWays.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/NewDay.h"
#include "protocol/PlayerProtocol.h"

// ---- the board's numbers

int ExplorationDefine::lastCell() { return conf::exploration_data().rows().back().id; }

// Both arguments are ids of system parameters, not the item and the count themselves.
static Award awardOfParams(int item, int count) {
    return {.itemTId = conf::systemParam(item), .cnt = conf::systemParam(count)};
}

Award ExplorationDefine::finalAward() { return awardOfParams(241, 242); }
Award ExplorationDefine::resetAward() { return awardOfParams(243, 244); }

// ---- for other features

std::int64_t Exploration::getMaterialCnt() { return Bag::getCntByItemTId(ExplorationDefine::MATERIAL_ITEMTID); }

bool Exploration::isShowRedDot() {
    const ExplorationInfo& info = explorationInfo();
    // At the end of the board there is nothing to roll for.
    return info.rreeCount > 0 && info.curPos < ExplorationDefine::lastCell();
}

bool Exploration::openExplorationBattleUI() {
    constexpr int textOver = 71409;
    auto isOver = [] {
        // The board is over when it is closed for this player although the server has it open.
        // This test comes first in the gate, so its own text is given instead of the general one.
        return !FuncOpen::checkSysFuncOpen(EXPLORATION) && kept<FuncOpenInfo>().isServerFuncOpen(EXPLORATION);
    };
    Gate gate = Gate().when(std::not_fn(isOver), textOver).func(EXPLORATION).entry(ENTRY_EXPLORATION);
    if (!gate.checkOrSay()) return false;
    // A board that is already open is only brought to the front. It is opened if that fails.
    if (!bringToFront(Screen::ExplorationBattleUI)) uiManager().openUI(Screen::ExplorationBattleUI);
    return true;
}

void Exploration::askReset(Call<void()> onYes) {
    constexpr int textAsk = 100769, textYes = 100015, textNo = 100016;
    // The price is read once, so the sum in the question is the one checked on confirmation. The
    // question is tied to the current position, because a move on the board makes it outdated.
    int price = conf::systemParam(ExplorationDefine::paramResetPrice);
    showTips(windowInFront, {.text = lang(textAsk, price), .validWhileSame = [] {
        return explorationInfo().curPos;
    }, .confirm = [price, onYes] {
        if (master().checkGold(price)) network().sendMsg(CS_EXPLORATION_RESET{});
        onYes();
    }, .yes = lang(textYes), .no = lang(textNo)});
}

// ---- packets

static void askForBoard(const Event::EnterGameStart& entry) {
    ExplorationInfo& info = explorationInfo();
    if (!entry.isRelogin) {  // they may be another player's
        info.isSelect = false;
        // With 0 here the count in the answer can't be lower, so another player's old count
        // doesn't pass for a paid reset in onSCExplorationInfo().
        info.resetCount = 0;
    }
    network().sendMsg(CS_EXPLORATION_INFO{});
}

// A new day brings free rolls. An open board sends the request itself once the figure stands still: the answer places
// the figure, and would interrupt its walk.
static void onNewDay(const Event::PassDay&) {
    if (!uiManager().isUIOpened(Screen::ExplorationBattleUI)) network().sendMsg(CS_EXPLORATION_INFO{});
}

static void onSCExplorationInfo(const SC_EXPLORATION_INFO& data) {
    ExplorationInfo& info = explorationInfo();
    // A paid reset lowers the count, the free one at midnight doesn't.
    bool isPaid = data.resetCount < info.resetCount;
    // The old count is overwritten below, so isPaid had to be settled before. A change from 2 to 1
    // shows the reset award, one from 1 to 2 doesn't.
    info.rreeCount = data.rreeCount;
    info.resetCount = data.resetCount;
    // The position is kept on the board, which the limits in onSCExplorationRoll() rely on.
    info.curPos = std::clamp(data.curPos, 0, ExplorationDefine::lastCell());
    info.awardList = data.awardList;
    eventBus().dispatch(Event::ExplorationRefresh{});
    if (isPaid) showAwards({.awards = {ExplorationDefine::resetAward()}});
}

static void onSCExplorationRoll(const SC_EXPLORATION_ROLL& roll) {
    ExplorationInfo& info = explorationInfo();
    info.rreeCount = std::max(0, info.rreeCount - 1);
    // A roll can't lead past the last cell: from 57 on a board that ends at 60, a roll of 5 moves
    // 3. The upper limit would be negative if the position were beyond the end.
    info.curPos += std::clamp(roll.steps, 0, ExplorationDefine::lastCell() - info.curPos);
    eventBus().dispatch(Event::ExplorationRoll{roll});
}

static const Feature exploration("exploration", [](Client& client) {
    client.hear(askForBoard);
    client.hear(onNewDay);
    client.on(onSCExplorationInfo);
    client.on(onSCExplorationRoll);
    client.uiManager.add<ExplorationBattleUI>(Screen::ExplorationBattleUI,
                                              {.isFullScreen = true, .hidesMainUI = false});
    client.uiManager.add<ExplorationAwardUI>(Screen::ExplorationAwardUI, {.foreground = Foreground::presentation},
                                             ExplorationGain{8300002, 5, 20, 2});
    // The badge is tied to the two events that follow a change of the rolls or the position, the
    // values its test reads.
    badges().add<Event::ExplorationRefresh, Event::ExplorationRoll>("exploration", Exploration::isShowRedDot);
    hud().addButton(FUNCBTNDEFINE::EXPLORATION, {.open = Exploration::openExplorationBattleUI});
    gainWays().add(123, [](int) { return Exploration::openExplorationBattleUI(); });
    useCodes().add(123, [](const BagUnit&) { Exploration::openExplorationBattleUI(); });
});
