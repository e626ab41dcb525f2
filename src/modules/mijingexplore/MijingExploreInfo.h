#pragma once
// The secret realm as the server has told it, and the last gains from it: moduleInfo<MijingExploreInfo>()

#include "config/AdventureCityRow.h"
#include "config/AwardRow.h"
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
struct MijingDataInit {};      // counts and the line may have changed
struct MijingCityRefresh {};   // there are other cities to choose from
struct MijingFinalState {};    // how all stands after a line's end was claimed
struct MijingExploreCount {};  // one was bought
struct MijingExploreResult {   // 0: that city was explored
    int result, id;
};
struct MijingHistoryAdd {
    MijingGain gain;
};
}

class MijingExploreInfo {
public:
    static constexpr std::size_t HISTROY_NUM = 20;

    MijingExploreInfo() { getLocalHistroy(); }
    // What an open window shows stays true. The cities are laid out anew, as he may have been on his way to one.
    void reset() {
        isPreFinalAward = false;
        state_.treasureList.clear();
    }

    void reqData();
    void parseMijingExploreData(const MijingState& state);
    const MijingState& state() const { return state_; }
    int boughtToday() const;
    bool isLineComplete() const {
        return state_.curLineIndex != 0 && state_.curLineIndex == int(state_.lineIdList.size());
    }
    const Award* finalAward() const;  // nullptr: he has no line

    // ---- exploring
    bool isNofreeExploreNum() const { return state_.exploreCount == 0 && state_.exploreDayBuyCurCount == 0; }
    void reqExplore(int city);            // or he is told that there is nothing left
    void onReqAddExploreCount(int city);  // buys one for that city, if he agrees
    void onBought(const SC_MIJINGEXPLORE_ADD_EXPLORE_COUNT& answer);
    void onReqrefresh();  // other cities: asks first, if they cost something

    // ---- the end of a line. Until its award was shown, nothing of what the server tells is
    void reqGetFinalAward();
    bool isPreFinalAward = false;
    int preExploreTreasureId = 0;  // the city explored last; -1: a line's end was claimed

    // ---- the last gains, which all players of this device share
    void onBagAddUnit(const Event::BagAddUnit& gain);
    const std::deque<MijingGain>& history() const { return histroyItemList_; }
    std::string getHistroyStr() const;
    void saveLocalHistroy() const;
    bool isDouble = false;  // the last one came multiplied

private:
    void getLocalHistroy();

    MijingState state_{.curLineIndex = -1};
    int preCostCityId_ = 0;  // for which an exploration is being bought
    std::deque<MijingGain> histroyItemList_;
};

inline MijingExploreInfo& mijingInfo() { return moduleInfo<MijingExploreInfo>(); }

const Award* firstAwardOf(int awardId);  // nullptr: the table has no such row
