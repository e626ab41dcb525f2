#pragma once
// The secret realm's state from the server, and the player's last gains: kept<MijingExploreInfo>()

#include "config/AdventureCityRow.h"
#include "config/AwardRow.h"
#include "core/Kept.h"
#include "modules/master/Bag.h"
#include "modules/mijingexplore/MijingExplore.h"
#include "protocol/MijingExploreProtocol.h"

#include <deque>

struct MijingGain {
    int itemTid = 0;
    std::int64_t num = 0;
    RECORD(itemTid, num)
};

namespace Event {
struct MijingDataInit {};      // the counts and the route may have changed
struct MijingCityRefresh {};   // other cities can be explored now
struct MijingFinalState {};    // the state after a route's award was claimed
struct MijingExploreCount {};  // an exploration was bought
struct MijingExploreResult {
    Refused result;
    int id;
};
struct MijingHistoryAdd {
    MijingGain gain;
};
}

class MijingExploreInfo : public NewAtLogin {
public:
    static constexpr std::size_t HISTROY_NUM = 20;

    MijingExploreInfo() { getLocalHistroy(); }
    // At each login. After a reconnect an open window shows all cities again, also one that was flying to the route.
    void reset() {
        isPreFinalAward = false;
        state_.treasureList.clear();
    }

    void reqData();
    void parseMijingExploreData(const MijingState& state);
    const MijingState& state() const { return state_; }
    int boughtToday() const;
    bool isRouteComplete() const {
        return state_.curLineIndex != 0 && state_.curLineIndex == int(state_.lineIdList.size());
    }
    const Award* finalAward() const;  // nullptr: the player has no route

    // ---- exploring
    bool isNofreeExploreNum() const {  // no exploration is left or can be bought today
        return state_.exploreCount == 0 && state_.exploreDayBuyCurCount == 0;
    }
    void reqExplore(int city);            // says so if none is left or can be bought
    void onReqAddExploreCount(int city);  // asks whether to buy an exploration, and uses it for that city
    void onBought(const SC_MIJINGEXPLORE_ADD_EXPLORE_COUNT& answer);
    void onReqrefresh();  // shows other cities; asks first if that costs gold

    // ---- the end of a route
    void reqGetFinalAward();
    bool isPreFinalAward = false;  // the award was claimed, but not shown yet: the window isn't updated
    int preExploreTreasureId = 0;  // the city that was explored last; -1: a route's award was claimed

    // ---- the last gains, shared by all players on this device
    void onBagAddUnit(const Event::BagAddUnit& gain);
    const std::deque<MijingGain>& history() const { return histroyItemList_; }
    std::string getHistroyStr() const;
    void saveLocalHistroy() const;
    bool isDouble = false;  // the latest gain was doubled

private:
    void getLocalHistroy();

    MijingState state_{.curLineIndex = -1};
    int preCostCityId_ = 0;  // the city for which an exploration is being bought
    std::deque<MijingGain> histroyItemList_;
};

inline MijingExploreInfo& mijingInfo() { return kept<MijingExploreInfo>(); }

const Award* firstAwardOf(int awardId);  // nullptr: the table has no such row
