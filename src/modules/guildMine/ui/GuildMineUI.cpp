/*
 * Runs the guild mining window with its three pages, and the small window that sells immediate
 * arrival. GuildMineUI picks a page from the minePages table and keeps the red dots up to date,
 * while the page itself does the work. The pages draw from guildMineInfo() and send requests with
 * network().sendMsg(); when an update event arrives, they rebuild their rows from the stored data.
 * Between events a timer renews the countdowns each second. Digging or refreshing for gold first
 * passes checks and then a question, which stays tied to the offers that were on show when it
 * opened.
 */
#include "modules/guildMine/ui/GuildMineUI.h"

#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/TipsUI.h"
#include "core/frames/Painting.h"
#include "core/ui/Helpers.h"
#include "core/ui/Rt.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guild/GuildDefine.h"
#include "modules/guildMine/ui/MineRow.h"
#include "modules/master/Master.h"
#include "modules/master/RechargeOffer.h"
#include "protocol/PlayerProtocol.h"

// ---- the window

namespace {

// Ties a tab button to its page. The name serves as the button's name in mineTab and as the key
// for switchPage(), and hasNews points to the check that decides on the red dot.
struct MinePage {
    const char* name;
    SYSFUNCDEFINE function;
    bool (GuildMineInfo::*hasNews)() const;
    PageKind page;
};

}

// The order is the priority in updatePageRed(): if both myMineList and assistList have news,
// myMineList is chosen. Each name must belong to a RadioButton in mineTab, because tab()
// dereferences what it finds. The first two pages depend on the same function, so they open
// together.
static const MinePage minePages[] = {
    {"dragList", GUILD_MIME, &GuildMineInfo::checkCanFreeDig, pageKind<DragListUI>("guildMine/DragListUISkin")},
    {"myMineList", GUILD_MIME, &GuildMineInfo::checkHasMineAward, pageKind<MyMineListUI>("guildMine/MyMineListUISkin")},
    {"assistList", GUILD_MINE_ASSIST, &GuildMineInfo::checkHasAssistAward,
     pageKind<AssistListUI>("guildMine/AssistListUISkin")}};

RadioButton& GuildMineUI::tab(std::string_view name) const { return *mineTab->getChild<RadioButton>(name); }

void GuildMineUI::build() {
    Painting::createIn(*painting)->showPicture("map/105/mine.jpg");
    painting->clipToBounds();
    // The name of the button is all that links a tap to a page, so it has to match an entry of
    // minePages.
    mineTab->onChange = [this](RadioButton& chosen) { switchPage(chosen.getName()); };
}

void GuildMineUI::onShow(const std::string& wanted) {
    commonUI().refreshCoinBarUI(*this, {"gold", "bindGold"});
    // Closed tabs stay in view but are disabled, and show the condition for opening them in place
    // of their label. This is worked out only here, so a function that opens while the window is
    // up changes its tab at the next onShow().
    for (const MinePage& page : minePages) {
        bool isOpen = FuncOpen::checkSysFuncOpen(page.function);
        RadioButton& button = tab(page.name);
        auto& condition = *button.find<Label>("rtTip");
        button.closed = !isOpen;
        button.setState(isOpen ? Button::UI_BUTTON_NORMAL : Button::UI_BUTTON_DISABLE);
        condition.setVisible(!isOpen);
        condition.setString(FuncOpen::getOpenCondition(page.function));
        button.need("label").setVisible(isOpen);
    }
    // These events renew only the dots. showDots() drops the name that updatePageRed() returns, so
    // the player isn't moved to another page while reading.
    listen<Event::MiningInfoUpdate, Event::MyMiningInfoUpdate, Event::GetMiningAward, Event::AssistInfoUpdate,
           Event::AssistTimesUpdate, Event::MiningFreeDigUpdate>(&GuildMineUI::showDots);
    std::string usual = updatePageRed();
    if (!guildMineInfo().hasData()) askForMines();
    // An empty or unknown name falls back to the page that updatePageRed() has chosen.
    bool isKnown = contains(minePages, wanted, &MinePage::name);
    switchPage(isKnown ? wanted : usual);
}

std::string GuildMineUI::updatePageRed() {
    // Both names keep the first match in table order, while the loop still runs to the end so that
    // each tab gets its dot. Without news, and with only GUILD_MINE_ASSIST open, the result is
    // "assistList"; with nothing open it is "dragList", so the result always names a page.
    std::string firstOpen, firstNews;
    for (const MinePage& page : minePages) {
        bool hasNews = (guildMineInfo().*page.hasNews)();
        commonUI().setRedDot(tab(page.name), hasNews);
        if (firstOpen.empty() && FuncOpen::checkSysFuncOpen(page.function)) firstOpen = page.name;
        if (firstNews.empty() && hasNews) firstNews = page.name;
    }
    return !firstNews.empty() ? firstNews : !firstOpen.empty() ? firstOpen : minePages[0].name;
}

// Sets the selection of every tab, so exactly one is selected for a known name. An unknown name
// would deselect them all and leave the current page in place, which is why onShow() checks the
// name first.
void GuildMineUI::switchPage(const std::string& name) {
    for (const MinePage& page : minePages) {
        tab(page.name).setSelected(page.name == name);
        if (page.name == name) pages_.show(name, page.page);
    }
}

// ---- ore that can be dug

static constexpr int textNoneLeft = 100284;

// Counts by server time and stops at zero: with the server at 940, the moment 1000 gives 60, and
// the moment 900 gives 0. Callers can therefore format or compare the result without handling
// negative values.
static std::int64_t secondsUntil(std::int64_t moment) {
    return std::max<std::int64_t>(0, moment - gameClock().getServerTime().seconds);
}

static std::string goldPriceText(std::int64_t amount) {
    return rt::plain(std::to_string(amount)) + rt::picture("money.gold", 0.8);
}

// Shows two icons, because both kinds of gold can pay the price.
static std::string anyGoldPriceText(std::int64_t amount) {
    return goldPriceText(amount) + rt::plain("/") + rt::picture("money.jade", 0.8);
}

namespace {

// A row shows either drag or dragFree. The price lies inside drag, so it disappears together with
// that button.
struct OfferRow : MineRow {
    Child<Label> transportTime{this, "transportTime"};
    Child<Button> drag{this, "drag"}, dragFree{this, "dragFree"};  // dig the ore
    Child<RichText> goldNum{this, "drag/goldNum"};
};

}

void DragListUI::build() {
    using namespace engine;
    btnRefresh->onClick = [this] { refreshFree(); };
    btnGoldRefresh->onClick = [this] { refreshByGold(); };
    // The blinking never stops; showTimes() only switches the visibility of the picture.
    imgCanDrag->runAction(repeatForever(sequence(fadeOut(1), fadeIn(1))));
}

void DragListUI::onShow() {
    // A request left open from an earlier showing must not make an ordinary update slide in.
    awaitsOthers_ = false;
    listen<Event::MiningInfoUpdate>(&DragListUI::refresh);
    every(1, [this] { showTimes(); });
    showHeader();
    showMines(true);
    // Stored offers are drawn at once, and the server is asked only when there are none.
    bool isEmpty = !guildMineInfo().miningInfo || guildMineInfo().miningInfo->mineList.empty();
    if (isEmpty) network().sendMsg(CS_MINING_INFO{});
}

void DragListUI::refresh() {
    showHeader();
    // The exchange clears the flag, so only the first update after a request slides in; later ones
    // replace the rows in place.
    showMines(std::exchange(awaitsOthers_, false));
}

void DragListUI::showHeader() {
    constexpr int textDigs = 100280;
    // Before any data has arrived, an empty packet stands in, so the header can still be drawn.
    const SC_MINING_INFO info = guildMineInfo().miningInfo.value_or(SC_MINING_INFO{});
    int max = GuildMineDefine::MAX_FREE_REFRESH();
    txtCount->setString(lang(textDigs, info.digTimes, GuildMineDefine::MAX_DIG_TIMES()));
    // reqRefreshTimes counts the free refreshes that are left, and at zero the gold button takes
    // over. The label shows the used ones instead: with a maximum of 5 and 2 left it reads 3/5.
    panBtnRefresh->setVisible(info.reqRefreshTimes > 0);
    panBtnGoldRefresh->setVisible(info.reqRefreshTimes <= 0);
    txtFreeTimes->setString(std::to_string(max - info.reqRefreshTimes) + "/" + std::to_string(max));
    txtGold->setString(goldPriceText(GuildMineDefine::REFRESH_COST()));
    showTimes();
}

void DragListUI::showTimes() {
    constexpr int textOthers = 100283;
    // The timer may run before the first packet has arrived, and then there is nothing to count.
    if (!guildMineInfo().miningInfo) return;
    const SC_MINING_INFO& info = *guildMineInfo().miningInfo;
    bool isFree = guildMineInfo().isFreeDigDue();
    std::int64_t wait = secondsUntil(info.digRefreshTime);
    // The countdown to a free dig makes sense only while the player still has digs left.
    bool isAwaited = !isFree && guildMineInfo().hasDigsLeft();
    for (DisplayObject* node : {txtFreeTime.get(), txtFreeTimeTip.get()}) node->setVisible(isAwaited);
    imgCanDrag->setVisible(isFree);
    txtFreeTime->setString(Time::getHMSByTime(double(wait)));
    // The bar fills as the wait shrinks: with totalRefreshTime 600 and 150 seconds to wait it
    // stands at 75. A total of zero or less counts as full, which also avoids dividing by zero.
    bool isFull = isFree || info.totalRefreshTime <= 0;
    freeTimeProgress->setPercent(isFull ? 100 : 100 - 100.0 * double(wait) / info.totalRefreshTime);
    sysFreeTime->setString(lang(textOthers, Time::getHMSByTime(double(secondsUntil(info.refreshTime)))));
    // isFree_ holds what the rows were last drawn with, so this point is passed only when a free
    // dig has become due since then. showMines() sets isFree_, which keeps the rebuild and the
    // event from repeating every second. The event lets GuildMineUI renew its dots.
    if (!isFree || isFree_) return;
    showMines(false);
    eventBus().dispatch(Event::MiningFreeDigUpdate{});
}

void DragListUI::showMines(bool slides) {
    // This has to come before fill(), because the rows choose their button by isFree_.
    isFree_ = guildMineInfo().isFreeDigDue();
    std::vector<MineOffer> offers;
    if (guildMineInfo().miningInfo) offers = guildMineInfo().miningInfo->mineList;
    // Offers of a kind that the configuration lacks are dropped first, since kindOf() below relies
    // on finding an entry.
    std::erase_if(offers, [](const MineOffer& one) { return !conf::mining_config().find(one.mineTId); });
    // The highest color comes first, and offers of the same color keep the order in which the
    // server sent them.
    std::ranges::stable_sort(offers, std::greater(), [](const MineOffer& one) { return kindOf(one).color; });
    // The produceTime values stand for the offers in sameOffers() and for the tap target of the
    // refresh buttons. The target is the largest of them, or 0 for an empty list, as
    // std::ranges::max needs at least one element.
    std::vector<std::int64_t> found;
    for (const MineOffer& one : offers) found.push_back(one.produceTime);
    offered_ = std::move(found);
    // an accidental second tap mustn't replace offers that the player hasn't seen
    for (Button* button : {btnRefresh.get(), btnGoldRefresh.get()})
        setTapTarget(*button, offered_.empty() ? 0 : std::ranges::max(offered_));
    panNoMine->setVisible(offers.empty());
    fill(*mineList, offers, [this](OfferRow& row, const MineOffer& offer, int) {
        constexpr int textCarrying = 100277;
        const MiningRow& kind = kindOf(offer);
        row.showKind(kind, kind.award_list);
        row.transportTime->setString(lang(textCarrying, Time::getHMSByTime(kind.trans_time)));
        row.drag->setVisible(!isFree_);
        row.dragFree->setVisible(isFree_);
        row.goldNum->setString(anyGoldPriceText(kind.dig_gold));
        // The handler keeps copies of the offer and of the price drawn on the button, so it
        // doesn't depend on the local list, which is gone after this call.
        row.drag->onClick = [this, offer, price = kind.dig_gold] { dig(offer, price); };
        // The last field is 0 for a free dig and 1 for a paid one, which dig() sends. A free dig
        // needs no question.
        row.dragFree->onClick = [offer] { network().sendMsg(CS_MINING{offer.produceTime, 0}); };
    }, mineSlide(slides));
}

// A question to pay is only valid while the list has the same offers, and no free dig has become available.
ValidWhileSame DragListUI::sameOffers() {
    // The pair holds copies, so a result taken earlier keeps its values when the list changes. If
    // offers 500 and 510 give way to 520 and 530, the next result differs, and so it does when
    // only isFree_ changes.
    return [this] { return std::pair(isFree_, offered_); };
}

void DragListUI::dig(const MineOffer& offer, std::int64_t price) {
    constexpr int textQuestion = 71552;
    // The checks come before the question, so a player without digs or gold isn't asked to confirm
    // something that can't be done.
    if (!guildMineInfo().hasDigsLeft()) return refuse(textNoneLeft);
    // Bound gold counts first, and only the rest must be covered by gold: a price of 50 with 30
    // bound gold calls checkGold(20). With 50 or more bound gold, checkGold() isn't called at all.
    std::int64_t missing = price - master().attributes().bindGold;
    if (missing > 0 && !master().checkGold(missing)) return;
    TipsUI2::showTopTips(scope(), {.text = lang(textQuestion, anyGoldPriceText(price)),
                                   .validWhileSame = sameOffers(),
                                   .title = lang(texts::notice),
                                   .key = "guildMineDrag",
                                   .price = price,
                                   .confirm = [offer] { network().sendMsg(CS_MINING{offer.produceTime, 1}); }});
}

void DragListUI::requestOffers(int pay) {
    // Tells refresh() that the next update brings the offers the player asked for. The argument
    // pay is 0 for a free refresh and 1 for one paid with gold.
    awaitsOthers_ = true;
    network().sendMsg(CS_REQ_REFRESH{pay});
}

void DragListUI::askBeforeLosingGoldMine(Call<void()> goOn) {
    constexpr int textQuestion = 71554;
    // Without data there is nothing to replace, so goOn isn't called at all.
    if (!guildMineInfo().miningInfo) return;
    const std::vector<MineOffer>& offers = guildMineInfo().miningInfo->mineList;
    bool hasGold = std::ranges::any_of(offers, [](const MineOffer& one) {
        // This reads the stored list, which still holds the kinds that showMines() drops, so a
        // lookup that finds nothing has to be allowed for here.
        const MiningRow* kind = conf::mining_config().find(one.mineTId);
        return kind && kind->color >= GuildMineDefine::GOLD_COLOR;
    });
    // Calls goOn at once if no offer reaches GOLD_COLOR; otherwise it is left to the confirmation.
    if (!hasGold) return goOn();
    showTips(scope(), {.text = lang(textQuestion),
                       .validWhileSame = sameOffers(),
                       .title = lang(texts::notice),
                       .key = "goldMineTip",
                       .confirm = goOn});
}

void DragListUI::refreshFree() {
    askBeforeLosingGoldMine([this] { requestOffers(0); });
}

void DragListUI::refreshByGold() {
    if (!guildMineInfo().hasDigsLeft()) return refuse(textNoneLeft);
    if (!master().checkGold(GuildMineDefine::REFRESH_COST())) return;
    // Up to two questions follow one another: first about losing a gold mine, then about the
    // price. The second is created only when the first has been confirmed or wasn't needed, and
    // requestOffers() runs only after the second.
    askBeforeLosingGoldMine([this] {
        constexpr int textQuestion = 71551;
        TipsUI2::showTopTips(scope(), {.text = lang(textQuestion, goldPriceText(GuildMineDefine::REFRESH_COST())),
                                       .validWhileSame = sameOffers(),
                                       .title = lang(texts::notice),
                                       .key = "guildMineRefresh",
                                       .price = GuildMineDefine::REFRESH_COST(),
                                       .confirm = [this] { requestOffers(1); }});
    });
}

// ---- the player's own ore

static std::string mineStateText(MineState state, std::int64_t fadeTime, std::int64_t conveyTime,
                                 const std::string& arrived) {
    constexpr int textWaiting = 100276, textCarrying = 100277, soon = 60;
    // Waiting ore counts down to fadeTime and carried ore to conveyTime; any other state gets the
    // text that the caller passed in. Waiting ore changes its color code for the last minute: 60
    // seconds left still gives ff9523, 59 gives ff1e1e.
    if (state == MineState::waiting) {
        std::int64_t left = secondsUntil(fadeTime);
        return lang(textWaiting, left < soon ? "ff1e1e" : "ff9523", Time::getHMSByTime(double(left)));
    }
    if (state == MineState::carried) return lang(textCarrying, Time::getHMSByTime(double(secondsUntil(conveyTime))));
    return arrived;
}

namespace {

// Keeps a copy of its ore, because the timer calls showTimes() without the list, and
// onGetMiningAward() finds the row by mine.produceTime.
struct OwnMineRow : MineRow {
    Child<RichText> state{this, "transportTime"};
    Child<Label> txtHelper{this, "txtHelper"};
    Child<Button> reqHelp{this, "reqHelp"}, getAward{this, "getAward"};
    OwnMine mine;

    void show(const OwnMine& shown) {
        mine = shown;
        const MiningRow& kind = kindOf(mine);
        showKind(kind, kind.award_list);
        // Each of the three states shows one of these: the button to ask for help, the name of the
        // helper, or the button to collect.
        reqHelp->setVisible(mine.state == MineState::waiting);
        txtHelper->setVisible(mine.state == MineState::carried);
        getAward->setVisible(mine.state == MineState::arrived);
        reqHelp->onClick = [time = mine.produceTime] { callForHelp(time); };
        getAward->onClick = [time = mine.produceTime] { network().sendMsg(CS_GET_MY_MINING{time}); };
        showTimes();
    }
    void showTimes() {
        constexpr int textArrived = 100287, textCarrier = 100286, textHelp = 100285;
        std::string carrier = GuildUtil::delNameS(mine.conveyPlayerName);
        state->setString(mineStateText(mine.state, mine.fadeTime, mine.conveyTime, richLang(textArrived, carrier)));
        txtHelper->setString(lang(textCarrier, carrier));
        // getReqAssistCd() gives the moment at which help may be asked for again. Until then the
        // button shows the remaining time and is disabled, with callForHelp() as its handler,
        // which refuses with a text. The first tick after that moment enables it again.
        std::int64_t rest = secondsUntil(guildMineInfo().getReqAssistCd(mine.produceTime));
        reqHelp->setString(rest > 0 ? Time::getMSByTime(double(rest)) : lang(textHelp));
        if (rest > 0) disable(*reqHelp, [time = mine.produceTime] { callForHelp(time); });
        else enable(*reqHelp);
    }
};

}

void MyMineListUI::onShow() {
    listen<Event::MyMiningInfoUpdate>([this](auto&) { showMines(false); });
    listen(&MyMineListUI::onGetMiningAward);
    // The tick renews only texts and the help button. A change of state, such as from waiting to
    // carried, appears when an update event makes showMines() fill the rows again.
    every(1, [this] {
        for (const auto& item : mineList->getItems()) rowOf<OwnMineRow>(*item).showTimes();
    });
    showMines(true);
    bool isEmpty = !guildMineInfo().myMiningInfo || guildMineInfo().myMiningInfo->mineList.empty();
    if (isEmpty) network().sendMsg(CS_MY_MINING_INFO{});
}

void MyMineListUI::showMines(bool slides) {
    std::vector<OwnMine> mines;
    // Works on a copy, since sortMines() removes and reorders entries and the stored list should
    // stay as it was received.
    if (guildMineInfo().myMiningInfo) mines = guildMineInfo().myMiningInfo->mineList;
    sortMines(mines);
    panNoMine->setVisible(mines.empty());
    fill(*mineList, mines, [](OwnMineRow& row, const OwnMine& mine, int) { row.show(mine); }, mineSlide(slides));
}

void MyMineListUI::onGetMiningAward(const Event::GetMiningAward& event) {
    for (const auto& item : mineList->getItems()) {
        OwnMineRow& row = rowOf<OwnMineRow>(*item);
        // The awards must fly before showMines() below, which fills the rows anew and may leave
        // this ore without one.
        if (row.mine.produceTime == event.produceTime) row.flyAwards();
    }
    showMines(false);
}

// ---- ore of other members

static void hurryMine(const MateMine& mine) {
    // The price depends on the seconds left at the time of the tap. It is compared with gold
    // alone, so unlike in dig(), bound gold doesn't count. If gold is short, a recharge is offered
    // with a condition that holds only until the ore arrives.
    std::int64_t left = secondsUntil(mine.conveyTime), price = mineFinishPrice(left);
    if (price > master().attributes().gold)
        return offerRecharge(price, [arrival = mine.conveyTime] { return secondsUntil(arrival) > 0; });
    uiManager().openUI(Screen::GuildMineGoldTipsUI, mine.playerId, mine.produceTime, left);
}

namespace {

// Differs from OwnMineRow in showing trans_award, the reward for carrying, and in needing playerId
// as well as produceTime to identify the ore.
struct MateMineRow : Bound, MineAwardCells {
    Child<Control> self{this, "."}, panHead{this, "panHead"};
    Child<Label> txtMineName{this, "mineName/txtMineName"}, txtPlayerName{this, "txtPlayerName"};
    Child<RichText> txtState{this, "txtState"};
    Child<Button> assist{this, "assist"}, finishNow{this, "finishNow"}, getAward{this, "getAward"};
    MateMine mine;

    void show(const MateMine& shown) {
        mine = shown;
        const MiningRow& kind = kindOf(mine);
        showCells(*self, kind.trans_award);
        txtMineName->setString(verticalText(kind.name));
        txtMineName->setFontColor(GuildMineDefine::colorOf(kind));
        showShortened(*txtPlayerName, GuildUtil::delNameS(mine.playerSenderName));
        showHead(*panHead, mine.playerSenderAvatar);
        assist->setVisible(mine.state == MineState::waiting);
        finishNow->setVisible(mine.state == MineState::carried);
        getAward->setVisible(mine.state == MineState::arrived);
        // Each handler holds its own copy of the ore, so it sends the identifiers that belonged to
        // the row when it was drawn.
        assist->onClick = [mine = mine] { network().sendMsg(CS_MINING_TRANS{mine.playerId, mine.produceTime}); };
        finishNow->onClick = [mine = mine] { hurryMine(mine); };
        getAward->onClick = [mine = mine] { network().sendMsg(CS_GET_ASSIST_AWARD{mine.playerId, mine.produceTime}); };
        showTimes();
    }
    void showTimes() {
        constexpr int textArrived = 100278;
        txtState->setString(mineStateText(mine.state, mine.fadeTime, mine.conveyTime, lang(textArrived)));
    }
};

}

void AssistListUI::onShow() {
    listen<Event::AssistInfoUpdate>([this](auto&) {
        showCount();
        showMines(false);
    });
    // This event changes only the number of transports, so the rows are left alone.
    listen<Event::AssistTimesUpdate>(&AssistListUI::showCount);
    listen(&AssistListUI::onGetAssistAwardSuccess);
    every(1, [this] {
        for (const auto& item : assistList->getItems()) rowOf<MateMineRow>(*item).showTimes();
    });
    showCount();
    showMines(true);
    bool isEmpty = !guildMineInfo().transMiningInfo || guildMineInfo().transMiningInfo->transList.empty();
    if (isEmpty) network().sendMsg(CS_TRANS_MINING_INFO{});
}

void AssistListUI::showCount() {
    constexpr int textCarried = 100279;
    // Until data has arrived, the count reads 0 out of the maximum.
    const auto& info = guildMineInfo().transMiningInfo;
    txtCount->setString(lang(textCarried, info ? info->transTimes : 0, GuildMineDefine::MAX_TRANS_TIMES()));
}

void AssistListUI::showMines(bool slides) {
    std::vector<MateMine> mines;
    if (guildMineInfo().transMiningInfo) mines = guildMineInfo().transMiningInfo->transList;
    sortMines(mines);
    panNoMine->setVisible(mines.empty());
    fill(*assistList, mines, [](MateMineRow& row, const MateMine& mine, int) { row.show(mine); }, mineSlide(slides));
}

void AssistListUI::onGetAssistAwardSuccess(const Event::GetAssistAwardSuccess& event) {
    for (const auto& item : assistList->getItems()) {
        MateMineRow& row = rowOf<MateMineRow>(*item);
        // Both values must match, because ore of two members can have the same produceTime.
        if (row.mine.playerId == event.playerId && row.mine.produceTime == event.produceTime) row.flyAwards();
    }
    showCount();
    showMines(false);
}

// ---- paying for immediate arrival

void GuildMineGoldTipsUI::build() {
    yes->onClick = [this] {
        // The price is worked out from the same secondsLeft_ that showPrice() used last, so the
        // player sends the price on display. If sendMsg() reports failure, the window stays open
        // for another try.
        if (network().sendMsg(CS_FINISH_NOW{owner_, produceTime_, mineFinishPrice(secondsLeft_)})) closeUI();
    };
    no->onClick = [this] { closeUI(); };
}

void GuildMineGoldTipsUI::onShow(PlayerId owner, std::int64_t produceTime, std::int64_t secondsLeft) {
    owner_ = owner;
    produceTime_ = produceTime;
    secondsLeft_ = secondsLeft;
    showPrice();
    // The window counts down by itself from the seconds it was given. Opened with 3, it shows the
    // prices for 2, 1 and 0 on the next ticks and closes on the fourth. The decrement comes before
    // showPrice(), which keeps the text and the price to be sent in step.
    every(1, [this] {
        if (secondsLeft_ <= 0) return closeUI();  // the ore has arrived
        --secondsLeft_;
        showPrice();
    });
}

void GuildMineGoldTipsUI::showPrice() {
    constexpr int textQuestion = 71553;
    rttipcontent->setString(lang(textQuestion, goldPriceText(mineFinishPrice(secondsLeft_))));
}
