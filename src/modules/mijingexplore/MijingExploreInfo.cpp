/*
 * Keeps the client's copy of the realm's state, sends the player's requests and remembers the last
 * gains. Each SC_MIJINGEXPLORE_INFO replaces the state as a whole, and events then tell the window
 * what to redraw. Exploring and refreshing send their request at once if an attempt is left;
 * otherwise they first ask about gold, or offer a recharge. While isPreFinalAward is set, new
 * state is stored but announced just as MijingFinalState, so that the window can finish showing
 * the award first.
 */
#include "modules/mijingexplore/MijingExploreInfo.h"

#include "core/Platform.h"
#include "core/dialogs/TipsUI.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/master/Master.h"
#include "modules/master/RechargeOffer.h"
#include "modules/mijingexplore/ui/MijingExploreUI.h"
#include "platform/base/Change.h"
#include "platform/engine/Store.h"
#include "protocol/PlayerProtocol.h"

#include <charconv>

static constexpr const char* historyKey = "mijinghistroy";

const Award* firstAwardOf(int awardId) {
    const AwardRow* row = conf::award().find(awardId);
    return row && !row->index.empty() ? &row->index.front() : nullptr;
}

void MijingExploreInfo::reqData() { network().sendMsg(CS_MIJINGEXPLORE_INFO{}); }

void MijingExploreInfo::parseMijingExploreData(const MijingState& state) {
    MijingState known = state;
    // The window looks up each city's row by its id and counts on finding it, so ids that aren't
    // in the client's table are dropped before the state is stored.
    auto isUnknown = [](int city) { return !conf::adventure_city_config().find(city); };
    std::erase_if(known.lineIdList, isUnknown);
    std::erase_if(known.treasureList, isUnknown);
    // Must be compared before the move below overwrites the old list. After reset() that list is
    // empty, so the first state after a login counts as new cities.
    bool hasNewCities = known.treasureList != state_.treasureList;
    state_ = std::move(known);
    if (isPreFinalAward) return eventBus().dispatch(Event::MijingFinalState{});
    if (hasNewCities) eventBus().dispatch(Event::MijingCityRefresh{});
    eventBus().dispatch(Event::MijingDataInit{});
}

int MijingExploreInfo::boughtToday() const { return state_.exploreDayBuyMaxCount - state_.exploreDayBuyCurCount; }

const Award* MijingExploreInfo::finalAward() const {
    // Despite its name, itemTid holds the id of an award row here: the server fills it with the
    // line's final_award.
    return state_.lineIdList.empty() ? nullptr : firstAwardOf(state_.itemTid);
}

// ---- exploring

void MijingExploreInfo::reqExplore(int city) {
    constexpr int textNothingLeft = 71356;
    if (isNofreeExploreNum()) return refuse(lang(textNothingLeft), Color::RED);
    preExploreTreasureId = city;
    network().sendMsg(CS_MIJINGEXPLORE_EXPLORE{city});
}

void MijingExploreInfo::onReqAddExploreCount(int city) {
    constexpr int textBuyOne = 71353;
    // Ties the question to the count and price it was asked for. If a new day brings free
    // explorations, the count changes from 0 to 10 and the question closes.
    ValidWhileSame isWanted([this] { return std::pair(state_.exploreCount, state_.exploreBuyCost); });
    if (state_.exploreBuyCost > master().attributes().gold) return offerRecharge(state_.exploreBuyCost, isWanted);
    auto buy = [city] {
        // The city is noted on confirming, not on asking, so a cancelled question leaves no trace.
        // onBought() then explores it.
        mijingInfo().preCostCityId_ = city;
        network().sendMsg(CS_MIJINGEXPLORE_ADD_EXPLORE_COUNT{});
    };
    TipsUI2::showTopTips(windowInFront, {.text = lang(textBuyOne, state_.exploreBuyCost),
                                         .validWhileSame = isWanted,
                                         .title = lang(texts::notice),
                                         .key = "mijingadd",
                                         .price = state_.exploreBuyCost,
                                         .confirm = buy});
}

void MijingExploreInfo::onBought(const SC_MIJINGEXPLORE_ADD_EXPLORE_COUNT& answer) {
    if (answer.result != Refused::no) return refuse(texts::tooLittleGold);
    bool hasChanged = changeTo(state_.exploreCount, answer.exploreCount);
    // The answer carries the explorations left but not the purchases left, so these are counted
    // down here. From 5 of 5, one purchase leaves 4, and boughtToday() gives 1.
    state_.exploreDayBuyCurCount = std::max(0, state_.exploreDayBuyCurCount - 1);
    if (hasChanged) eventBus().dispatch(Event::MijingExploreCount{});
    // If the window was closed in the meantime, the bought exploration just stays in the count.
    if (auto* screen = uiManager().opened<MijingExploreUI>()) screen->doExplore(preCostCityId_);
}

void MijingExploreInfo::onReqrefresh() {
    constexpr int textOtherCities = 50124;
    auto refresh = [] { network().sendMsg(CS_MIJINGEXPLORE_REFRESH{}); };
    if (state_.refreshCount != 0) return refresh();
    ValidWhileSame isWanted([this] { return std::pair(state_.refreshCount, state_.refreshCost); });
    if (state_.refreshCost > master().attributes().gold) return offerRecharge(state_.refreshCost, isWanted);
    TipsUI2::showTopTips(windowInFront, {.text = lang(textOtherCities, state_.refreshCost),
                                         .validWhileSame = isWanted,
                                         .title = lang(texts::notice),
                                         .key = "mijingrefresh",
                                         .price = state_.refreshCost,
                                         .confirm = refresh});
}

void MijingExploreInfo::reqGetFinalAward() {
    preExploreTreasureId = -1;
    isPreFinalAward = true;
    network().sendMsg(CS_MIJINGEXPLORE_GETFINAL{});
}

// ---- the last gains

void MijingExploreInfo::onBagAddUnit(const Event::BagAddUnit& gain) {
    if (gain.source != MIJING_SOURCE || gain.unitList.empty()) return;
    // The server sends 2 as the first parameter for a doubled gain and 1 otherwise. Set before the
    // events go out, because the window reads it while handling them.
    isDouble = !gain.paramList.empty() && gain.paramList.front() > 1;
    for (const BagUnit& unit : gain.unitList) {
        histroyItemList_.push_back({unit.itemTId, unit.cnt});
        if (histroyItemList_.size() > HISTROY_NUM) histroyItemList_.pop_front();
        eventBus().dispatch(Event::MijingHistoryAdd{{unit.itemTId, unit.cnt}});
    }
}

std::string MijingExploreInfo::getHistroyStr() const {
    // Writes a flat list in which item and number alternate: 3 of item 8300002 and then 1 of item
    // 8300001 become "8300002,3,8300001,1".
    std::string text;
    for (auto [itemTid, num] : histroyItemList_) {
        if (!text.empty()) text += ",";
        text += std::to_string(itemTid) + "," + std::to_string(num);
    }
    return text;
}

void MijingExploreInfo::saveLocalHistroy() const {
    store().setString(historyKey, getHistroyStr());
    store().flush();
}

// Reads values that aren't numbers as 0, and ignores an incomplete pair at the end.
void MijingExploreInfo::getLocalHistroy() {
    std::string text = store().getString(historyKey);
    std::vector<std::int64_t> values;
    // from_chars stops at the first character that isn't part of a number, and the inner loop then
    // skips to just after the next comma. So "5,x,7" gives 5, 0 and 7, of which 5 and 0 form a
    // gain and 7 is left over.
    for (const char* at = text.data(); at < text.data() + text.size();) {
        std::int64_t value = 0;
        at = std::from_chars(at, text.data() + text.size(), value).ptr;
        values.push_back(value);
        while (at < text.data() + text.size() && *at++ != ',') {}
    }
    for (std::size_t i = 0; i + 1 < values.size(); i += 2) histroyItemList_.push_back({int(values[i]), values[i + 1]});
}
