/*
 * Connects the four festival games, pyramid, wheel, eggs and digging, with the server. A
 * description message fills a game's state and starts its activity, which gives it a tab, and
 * later messages bring the player's progress. The answer to a draw is kept as unshown prizes and
 * announced by an event, so that the pages can show it in their own time. If the activity ends
 * first, those prizes are opened directly. The feature at the end registers the message handlers,
 * the windows and the tabs.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/festivalGames/ui/ChestRewardUI.h"
#include "modules/festivalGames/ui/FestivalRecordUI.h"
#include "modules/festivalGames/ui/FestivalRewardUI.h"
#include "modules/festivalGames/ui/KickEggUI.h"
#include "modules/festivalGames/ui/LuckyTurnplateUI.h"
#include "modules/festivalGames/ui/PyramidUI.h"
#include "modules/festivalGames/ui/SearchGoldUI.h"
#include "modules/item/Award.h"
#include "modules/item/GainWays.h"

// ---- common to all games

static void start(FestivalGame game, int activityId, std::int64_t end) {
    festivals().start(keyOf(game), activityId, end);
}

// Copies what the games' descriptions share. The last three fields exist in some messages only, so
// each is tested at compile time, and a field that the message lacks leaves the state as it was.
template <class Description> static void copyDescription(FestivalGameState& state, const Description& data) {
    state.goldType = data.goldType;
    state.oneGold = data.oneGold;
    state.rewardList = data.rewardList;
    if constexpr (requires { data.tenGold; }) state.tenGold = data.tenGold;
    if constexpr (requires { data.freeTime; }) state.freeTime = data.freeTime;
    if constexpr (requires { data.boxList; }) state.boxList = data.boxList;
}

// Replaces the free draws counted by the client with the server's number, so a difference between
// the two lasts until the next progress message at most.
template <class Progress> static void copyProgress(FestivalGameState& state, const Progress& data) {
    state.lotteryTime = data.lotteryTime;
    state.freeTime = data.freeTime;
    state.gotBoxList = data.gotBoxList;
}

// Keeps a draw's prizes until the player has seen them. An answer without prizes clears the earlier ones.
static void keepPrizes(FestivalGame game, std::vector<GamePrize> list, std::int64_t rewardGold = 0) {
    FestivalGameState& state = festivalGames().of(game);
    state.unshown.reset();
    if (!list.empty()) state.unshown = FestivalReward{game, std::move(list), rewardGold};
    // Sent even when there are no prizes, so that a page waiting for the answer learns that it has
    // come.
    eventBus().dispatch(Event::FestivalRewardData{game});
}

// The server sends the remaining free draws too late for the next draw's price, so the client counts them itself.
static void useFreeDraws(FestivalGameState& state, std::size_t draws) {
    // The count stops at 0. With 3 free draws left, one draw leaves 2 and ten draws leave 0.
    state.freeTime -= std::min(state.freeTime, int(draws));
}

// The answer names prizes by id, so the game's description must have arrived before. An id that
// isn't in it is left out, and the result can be shorter than the answer.
static std::vector<GamePrize> prizesOf(FestivalGame game, const std::vector<DrawnPrize>& drawn) {
    std::vector<GamePrize> prizes;
    for (const DrawnPrize& one : drawn) {
        if (const GamePrize* prize = festivalGames().of(game).prize(one.rewardId)) prizes.push_back(*prize);
    }
    return prizes;
}

// Shows a box's contents once the server lists the box as taken.
static void showTakenBox(FestivalGameState& state) {
    // requestedBox holds the box the player asked for, and 0 stands for none. The progress must be
    // copied before this call, because isTaken judges by it.
    const GameBox* box = state.box(state.requestedBox);
    if (!box || !state.isTaken(*box)) return;
    // Cleared before the awards are shown, so the next progress message doesn't show them again.
    state.requestedBox = 0;
    Awards awards;
    for (const BoxItem& item : box->rewardList) awards.push_back({.itemTId = item.itemId, .cnt = item.cnt});
    showAwards({.awards = awards});
}

static void onRecords(const std::vector<Winner>& list) { eventBus().dispatch(Event::FestivalRecordData{list}); }

// If a draw is running, the player still sees its prizes.
static void onClosed(const Event::FestivalActivityClosed& closed) {
    for (FestivalGame game : {FestivalGame::pyramid, FestivalGame::wheel, FestivalGame::eggs, FestivalGame::digging}) {
        if (closed.key != keyOf(game)) continue;
        // Copied before the game is closed, because closing may clear its state.
        std::optional<FestivalReward> unshown = festivalGames().of(game).unshown;
        festivalGames().close(game);
        if (!unshown) continue;
        // The wheel and the digging game report to the server here, before their prizes are shown.
        // The other two games send nothing.
        if (game == FestivalGame::wheel) network().sendMsg(CS_LUCKY_AWARD{});
        if (game == FestivalGame::digging) network().sendMsg(CS_SEARCHGOLD_AWARD{});
        uiManager().openUI(Screen::FestivalRewardUI, std::move(*unshown));
    }
}

// The next player mustn't see the last one's prizes, and chooses himself whether to skip the animations.
static void forgetPlayer(const Event::BackLogin&) {
    festivalGames().withoutAnimation.clear();
    for (FestivalGame game : {FestivalGame::pyramid, FestivalGame::wheel, FestivalGame::eggs, FestivalGame::digging}) {
        // Only what belongs to the player is dropped. The game's description and prices stay.
        festivalGames().of(game).unshown.reset();
        festivalGames().of(game).requestedBox = 0;
    }
}

// ---- the pyramid

static void onSCPyramidData(const SC_PYRAMID_DATA& data) {
    PyramidState& state = festivalGames().pyramid;
    copyDescription(state, data);
    state.level = data.level;
    state.chargeForFree = data.chargeForFree;
    state.consumeForFree = data.consumeForFree;
    state.pay = data.pay;
    state.cost = data.cost;
    // The activity starts after the state is filled, so whatever reacts to the start finds the new
    // values.
    start(FestivalGame::pyramid, data.activityId, data.restTime);
    eventBus().dispatch(Event::PyramidData{});
}

static void onSCLotteryResult(const SC_LOTTERY_RESULT& answer) {
    bool isDrawn = answer.result == GameAnswer::done;
    if (isDrawn) {
        // This answer carries the free draws and the level itself, so nothing is counted here as
        // it is for the wheel.
        festivalGames().pyramid.freeTime = answer.freeTime;
        festivalGames().pyramid.level = answer.level;
    } else if (answer.result != GameAnswer::wrongRequest) refuse(texts::noGold);
    keepPrizes(FestivalGame::pyramid, isDrawn ? answer.rewardList : std::vector<GamePrize>());
}

// Renews the payments and free draws between two full descriptions and leaves prices and rewards
// as they are.
static void onSCPyramidPaydata(const SC_PYRAMID_PAYDATA& data) {
    PyramidState& state = festivalGames().pyramid;
    state.pay = data.pay;
    state.cost = data.cost;
    state.freeTime = data.freeTime;
    eventBus().dispatch(Event::PyramidData{});
}

static void onSCPyramidRecord(const SC_PYRAMID_RECORD& data) { onRecords(data.recordList); }

// ---- the wheel

static void onSCLuckyConfig(const SC_LUCKY_CONFIG& data) {
    WheelState& state = festivalGames().wheel;
    copyDescription(state, data);
    state.poolInitGold = data.poolInitGold;
    state.initFreeTime = data.initFreeTime;
    start(FestivalGame::wheel, data.activityId, data.restTime);
    eventBus().dispatch(Event::LuckyTurnplateData{});
}

// The pages hear of the new progress before a box's contents open over them.
static void onSCLuckyPanel(const SC_LUCKY_PANEL& data) {
    WheelState& state = festivalGames().wheel;
    copyProgress(state, data);
    state.poolGold = data.poolGold;
    eventBus().dispatch(Event::LuckyTurnplatePanelData{});
    showTakenBox(state);
}

static void onSCLuckyRandom(const SC_LUCKY_RANDOM& data) {
    // Counted before keepPrizes sends its event, so a page that reacts to it already sees the next
    // price. The size of the answer is used and not that of the prizes found, because a draw with
    // an unknown id was still a draw.
    useFreeDraws(festivalGames().wheel, data.rewardList.size());
    keepPrizes(FestivalGame::wheel, prizesOf(FestivalGame::wheel, data.rewardList), data.rewardGold);
}

static void onSCLuckyLogs(const SC_LUCKY_LOGS& data) { onRecords(data.recordList); }

// ---- the eggs

static void onSCKickeggData(const SC_KICKEGG_DATA& data) {
    EggsState& state = festivalGames().eggs;
    copyDescription(state, data);
    state.resetGold = data.resetGold;
    state.initFreeTime = data.initFreeTime;
    start(FestivalGame::eggs, data.activityId, data.restTime);
    eventBus().dispatch(Event::KickEggData{});
}

static void onSCKickeggPanelData(const SC_KICKEGG_PANEL_DATA& data) {
    EggsState& state = festivalGames().eggs;
    copyProgress(state, data);
    state.rewardState = data.rewardState;
    eventBus().dispatch(Event::KickEggPanelData{});
    showTakenBox(state);
}

// A failed hit gives no prizes and leaves the free hits alone. A lack of gold is also told to the
// player.
static void onSCKickeggOpenone(const SC_KICKEGG_OPENONE& answer) {
    bool isOpened = answer.result == GameAnswer::done;
    if (answer.result == GameAnswer::cantPay) refuse(texts::noGold);
    EggsState& eggs = festivalGames().eggs;
    // free hits are used only if there are enough for all these eggs
    if (isOpened && std::ssize(answer.rewardList) <= eggs.freeTime) useFreeDraws(eggs, answer.rewardList.size());
    keepPrizes(FestivalGame::eggs, isOpened ? answer.rewardList : std::vector<GamePrize>());
}

static void onSCKickeggReset(const SC_KICKEGG_RESET& answer) {
    // Just announces the success. The state of the eggs changes with the panel message.
    if (answer.result == GameAnswer::done) eventBus().dispatch(Event::KickEggReset{});
}

static void onSCKickeggRecord(const SC_KICKEGG_RECORD& data) { onRecords(data.recordList); }

static void onSCKickeggGetBoxaward(const SC_KICKEGG_GET_BOXAWARD& answer) {
    // A box taken from the eggs closes their reward window if the server agreed.
    if (answer.result == GameAnswer::done) eventBus().dispatch(Event::CloseFestivalRewardUI{FestivalGame::eggs});
}

// ---- digging

static void onSCSearchgoldData(const SC_SEARCHGOLD_DATA& data) {
    DiggingState& state = festivalGames().digging;
    copyDescription(state, data);
    state.consumeForFree = data.consumeForFree;
    // The description is stored first here too, since prizesOf needs the reward list to turn drawn
    // ids into prizes.
    start(FestivalGame::digging, data.activityId, data.restTime);
}

static void onSCSearchgoldPanel(const SC_SEARCHGOLD_PANEL& data) {
    DiggingState& state = festivalGames().digging;
    copyProgress(state, data);
    state.dayFreeTime = data.dayFreeTime;
    eventBus().dispatch(Event::SearchGoldPanelData{});
    showTakenBox(state);
}

static void onSCSearchgoldRandom(const SC_SEARCHGOLD_RANDOM& data) {
    // As with the wheel, the free draws go down before the event about the prizes is sent.
    useFreeDraws(festivalGames().digging, data.rewardList.size());
    keepPrizes(FestivalGame::digging, prizesOf(FestivalGame::digging, data.rewardList));
}

static void onSCSearchgoldLogs(const SC_SEARCHGOLD_LOGS& data) { onRecords(data.recordList); }

static Call<bool()> hasAward(FestivalGame game) {
    // Worked out anew on each call, so the red dot follows the state. It also marks a game that
    // still counts as new.
    return [game] { return festivals().isNew(keyOf(game)) || festivalGames().hasAward(game); };
}

static const Feature festivalGamesFeature("festivalGames", [](Client& client) {
    client.on(onSCPyramidData);
    client.on(onSCLotteryResult);
    client.on(onSCPyramidPaydata);
    client.on(onSCPyramidRecord);
    client.on(onSCLuckyConfig);
    client.on(onSCLuckyPanel);
    client.on(onSCLuckyRandom);
    client.on(onSCLuckyLogs);
    client.on(onSCKickeggData);
    client.on(onSCKickeggPanelData);
    client.on(onSCKickeggOpenone);
    client.on(onSCKickeggReset);
    client.on(onSCKickeggRecord);
    client.on(onSCKickeggGetBoxaward);
    client.on(onSCSearchgoldData);
    client.on(onSCSearchgoldPanel);
    client.on(onSCSearchgoldRandom);
    client.on(onSCSearchgoldLogs);
    // These two handlers listen to the client's own events and not to server messages.
    client.hear(onClosed);
    client.hear(forgetPlayer);

    client.uiManager.add<FestivalRewardUI>(
        Screen::FestivalRewardUI,
        {.foreground = Foreground::presentation, .layout = "festivalActivity/FestivalRewardSkin"},
        {FestivalGame::eggs, {{.itemId = 7170001, .cnt = 5, .isBest = 1}}});
    client.uiManager.add<ChestRewardUI>(
        Screen::ChestRewardUI, {.foreground = Foreground::presentation, .layout = "festivalActivity/ChestAwardUISkin"},
        {FestivalGame::eggs, 4});
    client.uiManager.add<FestivalRecordUI>(Screen::FestivalRecordUI, {.layout = "festivalActivity/FestivalRecordSkin"},
                                           {{{"凌小霜", 1700000000, {{7170001, 5}}}}});
    client.uiManager.add<FestivalPreviewUI>(Screen::FestivalPreviewUI,
                                            {.layout = "festivalActivity/FestivalPreviewUISkin"},
                                            {{{.itemId = 7170001, .cnt = 5, .isBest = 1}}});

    FestivalTabs& tabs = festivalTabs();
    // The order fields place the eggs first of these games, then the pyramid and the wheel, and
    // digging after them with 999.
    tabs.add<Event::KickEggPanelData>({.key = keyOf(FestivalGame::eggs),
                                       .order = 3,
                                       .name = 105000,
                                       .page = pageKind<KickEggUI>("festivalActivity/FestivalEggSkin"),
                                       .bg = "map/8022/eggs.jpg",
                                       .function = KICKEGG,
                                       .button = FUNCBTNDEFINE::KICKEGG,
                                       .hasAward = hasAward(FestivalGame::eggs)});
    // The answer to a draw changes the pyramid's free draws but sends no PyramidData, so the event
    // about the prizes is named here as well.
    tabs.add<Event::PyramidData, Event::FestivalRewardData>(
        {.key = keyOf(FestivalGame::pyramid),
         .order = 4,
         .name = 100829,
         .page = pageKind<PyramidUI>("festivalActivity/PyramidSkin"),
         .bg = "map/8024/pyramid.jpg",
         .function = PYRAMID,
         .button = FUNCBTNDEFINE::PYRAMID,
         .hasAward = hasAward(FestivalGame::pyramid)});
    tabs.add<Event::LuckyTurnplatePanelData>({.key = keyOf(FestivalGame::wheel),
                                              .order = 5,
                                              .name = 100477,
                                              .page = pageKind<LuckyTurnplateUI>("festivalActivity/LuckyTurnplateSkin"),
                                              .bg = "map/8023/wheel.jpg",
                                              .function = TURNPLATE,
                                              .button = FUNCBTNDEFINE::TURNPLATE,
                                              .hasAward = hasAward(FestivalGame::wheel)});
    tabs.add<Event::SearchGoldPanelData>({.key = keyOf(FestivalGame::digging),
                                          .order = 999,
                                          .name = 133220,
                                          .page = pageKind<SearchGoldUI>("festivalActivity/SearchGoldUISkin"),
                                          .bg = "map/8025/digging.jpg",
                                          .function = SEARCHGOLD,
                                          .button = FUNCBTNDEFINE::SEARCHGOLD,
                                          .hasAward = hasAward(FestivalGame::digging)});

    constexpr int useMedal = 74;
    // The medal itself plays no part. Using it goes through openFestivalPage, which tells the
    // player the opening condition if the wheel is still locked.
    useCodes().add(useMedal, [](const BagUnit&) { FestivalActivity::openFestivalPage(keyOf(FestivalGame::wheel)); });
});
