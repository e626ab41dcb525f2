/*
 * Lists missed plays and lets the player take back their awards, line by line or all at once. A
 * button leads to ask(), which gathers the awards with findable() and opens the award dialog; on
 * confirmation the awards and the gold are checked again before ::take() sends the request.
 * findable() is the common source: its result fills the dialog, is compared on confirmation and is
 * watched in order to close the dialog. Nothing is marked as taken here; the page redraws on
 * ResFindBackRefresh.
 */
#include "modules/welfareHall/ui/ResFindBackUI.h"

#include "config/WelfareRow.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Flights.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/item/AwardPopups.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

// Used in place of a resId, both in the filter of findable() and in the message to the server, so
// no single play may have this id.
static constexpr int allPlays = 0;
static constexpr int textNothing = 13133;

static const ResFindBackInfo& missedPlays() { return welfareInfo().resFindBackInfo; }

// ---- the awards of one dungeon or event, or of all

namespace {
// The comparison covers the awards with their order and the price, so a change in either makes an
// open dialog outdated.
struct Found {
    Awards awards;
    std::int64_t price = 0;  // in gold, also if the awards are taken for free
    bool operator==(const Found&) const = default;
};
}

// Adds what one row yields. For free, items outside RetrieveRow::isFree are left out and the rest
// is scaled: 10 pieces at a freeRatio of 50 and a wholeRatio of 100 give 5. Without a freeRatio
// the full count stays. An award whose count comes to 0 is dropped.
static void add(Found& found, const ResFindBackRow& row, FindType type) {
    if (!missedPlays().canRetrieve(row)) return;
    bool isFree = type == FindType::free;
    for (Award reward : row.resRewardInfo) {
        if (isFree && !RetrieveRow::isFree(reward.itemTId)) continue;
        if (isFree) reward.cnt = reward.cnt * row.freeRatio.value_or(row.wholeRatio) / row.wholeRatio;
        if (reward.cnt > 0) found.awards.push_back(reward);
    }
    found.price += row.nNextGold;
}

// Awards of several rows are appended one after another, so the same item can occur more than
// once.
static Found findable(int resId, FindType type) {
    Found found;
    for (const ResFindBackRow& row : missedPlays().rows()) {
        if (resId == allPlays || row.resId == resId) add(found, row, type);
    }
    return found;
}

// The experience effect starts right away, without waiting for the server's answer.
static void take(int resId, FindType type) {
    if (const auto exp = getExpItemFlyParams()) playExpEffectOnUI(exp->from, exp->count);
    network().sendMsg(CS_WELFARE_RES{resId, type});
}

static std::string captionForOne(FindType type) {
    constexpr int textOneForFree = 13105, textOneForGold = 13106;
    return lang(type == FindType::free ? textOneForFree : textOneForGold);
}

static std::string captionForAll(FindType type) {
    constexpr int textAllForFree = 13129, textAllForGold = 13128;
    return lang(type == FindType::free ? textAllForFree : textAllForGold);
}

// Opens no dialog if there is nothing to take. Too little gold doesn't keep the dialog from
// opening: the shortage is dealt with when the player confirms.
static void ask(int resId, FindType type) {
    constexpr int textAskRecharge = 39001, textToRecharge = 39002, textFoundForFree = 13132;
    constexpr int textFoundForGold = 13131;
    const Found found = findable(resId, type);
    if (found.awards.empty()) return;
    bool isFree = type == FindType::free;
    bool canPay = isFree || master().attributes().gold >= found.price;
    // Runs after ask() has returned, so it holds copies. It hides the function of the same name,
    // which is why that one is called as ::take.
    auto take = [resId, type, found] {
        if (findable(resId, type) != found) return ask(resId, type);  // a new day has begun meanwhile
        if (type == FindType::free || master().attributes().gold >= found.price) return ::take(resId, type);
        // At this point the condition is false, as the gold has just been found too low; it turns
        // true once the gold covers the price.
        showTips(windowInFront, {.text = lang(textAskRecharge), .validWhileSame = [price = found.price] {
            return master().attributes().gold >= price;
        }, .confirm = [] { master().openRechargeUI(); }, .yes = lang(textToRecharge), .no = lang(texts::cancel)});
    };
    Panel* question = uiManager().openUI(Screen::ItemAwardUI,
                                         {.units = found.awards,
                                          .title = resId == allPlays ? captionForAll(type) : captionForOne(type),
                                          .tip = isFree ? lang(textFoundForFree) : lang(textFoundForGold, found.price),
                                          .flyToBag = canPay,
                                          .okBtn = AwardButton{.callback = take},
                                          .cancelBtn = AwardButton{}});
    // openUI() may yield no panel, and then there is nothing to watch.
    if (question) closeOnceChanged(*question, [resId, type] { return findable(resId, type); });
}

// ---- the page

struct ResFindBackUI::Line : Bound {
    Child<Control> line{this, "."};
    Child<Label> name{this, "name"}, tip{this, "tip"};
    Child<Button> findGold{this, "findGold"}, findFree{this, "findFree"};
    Child<DisplayObject> imgFound{this, "imgFound"};
};

// A disabled button still answers a click, with the refusal. The click handler is set in both
// cases, so a later enable() finds it in place.
static void setFindButton(Button& button, int resId, FindType type, bool on) {
    button.onClick = [resId, type] { ask(resId, type); };
    if (on) enable(button);
    else disable(button, [] { refuse(textNothing); });
}

void ResFindBackUI::build() {
    constexpr int textFreeIsHalf = 13130;
    txtTip->setString(lang(textFreeIsHalf));
    findAllGold->setString(captionForAll(FindType::gold));
    findAllFree->setString(captionForAll(FindType::free));
}

// Only the opening fades in and jumps to the top; a refresh by event leaves the player's place in
// the list.
void ResFindBackUI::onShow() {
    listen<Event::ResFindBackRefresh>([this](const auto&) { refresh(false); });
    refresh(true);
}

// The page's dialog mustn't stay open when the player is taken elsewhere.
void ResFindBackUI::onHide() { uiManager().closeUI(Screen::ItemAwardUI); }

void ResFindBackUI::refresh(bool fadesIn) {
    fill(*content, missedPlays().rows(), [this](Line& line, const ResFindBackRow& row, int) { showLine(line, row); },
         {.atOnce = 6, .jumpToTop = fadesIn, .fade = fadesIn ? 0.2f : 0, .step = 0.05f});
    setFindButton(*findAllGold, allPlays, FindType::gold, missedPlays().hasResFindBackNotic());
    setFindButton(*findAllFree, allPlays, FindType::free, missedPlays().hasResFindBackNotic());
}

// The text depends on shownAs(), not on the row's raw showType. A play that was not joined shows
// its title from the config, one that is not open shows the condition for opening it.
static std::string tipOf(const ResFindBackRow& row) {
    constexpr int textTookPart = 13134;
    const RetrieveRow& play = conf::retrieve_cost_config().at(row.resId);
    switch (missedPlays().shownAs(row)) {
    case ResFindBack_Not_Show: return lang(textTookPart);
    case ResFindBack_Not_Joined: return lang(play.title);
    case ResFindBack_Not_Open: return FuncOpen::getOpenCondition(SYSFUNCDEFINE(play.module_id));
    default: return "";
    }
}

void ResFindBackUI::showLine(Line& line, const ResFindBackRow& row) {
    line.name->setString(conf::retrieve_cost_config().at(row.resId).name);
    showIn(cellsOf(*line.line, "grid"), row.resRewardInfo);
    // The stamp needs both: a row of another showType doesn't count as retrieved, so it keeps its
    // two buttons, which are disabled if canRetrieve() denies it.
    bool isRetrieved = row.showType == ResFindBack_Show && missedPlays().isRetrieved(row);
    line.tip->setString(tipOf(row));
    line.imgFound->setVisible(isRetrieved);
    for (auto [button, type] :
         {std::pair{line.findGold.get(), FindType::gold}, {line.findFree.get(), FindType::free}}) {
        button->setVisible(!isRetrieved);
        setFindButton(*button, row.resId, type, missedPlays().canRetrieve(row));
    }
    line.findGold->setString(captionForOne(FindType::gold));
    line.findFree->setString(captionForOne(FindType::free));
}
