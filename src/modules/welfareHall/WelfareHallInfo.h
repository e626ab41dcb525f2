#pragma once
// The data of the hall of rewards. After a reconnect the old data stays until the new arrives.

#include "config/SystemParamRow.h"
#include "config/WelfareRow.h"
#include "core/Kept.h"
#include "modules/item/ui/ClaimRow.h"
#include "modules/welfareHall/WelfareHall.h"
#include "protocol/WelfareHallProtocol.h"

namespace Event {
struct MonthAwardRefresh {};
struct MonthAwardGeted {
    int day;  // the cell's number
};
struct OnlineWelfareRefresh {};
struct ResFindBackRefresh {};
struct OrangeEquipExchangeRefresh {};
}

struct MonthAwardInfo : SC_MONTH_AWARD_INFO {
    // the number of today's cell on the sign-in page
    int getTotalDay() const { return std::min(totalDay, 31) + (dailyBonusState == 1 ? 0 : 1); }
    int getGetedDay() const { return totalDay; }  // days signed in
    bool checkDayNormalSigned(int day) const;
    bool checkDayTwiceSigned() const { return rechargeBonusState == 1 && dailyBonusState == 1; }
    bool checkAddUpAwardGeted(int day) const;
    bool checkRecharged() const { return rechargeState == 1; }
    bool checkSignNewAwardExist() const;
};

struct OnlineWelfareInfo : SC_WELFARE_ONLINE {
    std::int64_t getOnlineTime() const;  // seconds today, until now
    bool checkAwardGetted(int id) const { return contains(arrAwardId, id); }
    void getWelfareOnlineRet(int id);  // marks the award as taken
    Claim claimOf(const OnlineAwardRow& row) const;
    bool checkOnlineAwardCanGet() const;
};

class PowerGiveOut {  // stamina, handed out at certain hours
public:
    void updatePowerGiveOutData(std::vector<PowerSlotState> states);
    void setPowerState(int id, int state);
    bool isHavePowerGiveOutStateData() const { return !states_.empty(); }
    const PowerGiveOutSlot& calCurShowData();  // also notifies when a hand-out has begun or ended
    const PowerGiveOutSlot& getCurShowData() const { return current_; }

private:
    PowerGiveOutSlot slotNow() const;
    std::vector<PowerSlotState> states_;
    PowerGiveOutSlot current_;
};

// The state of a dungeon or event on the page of missed ones.
enum ResFindBackShow : int {
    ResFindBack_Not_Show = 1,  // there is nothing to retrieve
    ResFindBack_Show,
    ResFindBack_Not_Open,
    ResFindBack_Not_Joined,
};
struct ResFindBackRow : ResFindBackEntry {
    ResFindBackShow showType = ResFindBack_Not_Show;
};
class ResFindBackInfo {
public:
    void updateFindBackResInfo(std::vector<ResFindBackEntry> list);
    void updateFindBackResIds(int resIds, int joinedIds);  // bit masks
    // dungeons and events with something to retrieve come first
    const std::vector<ResFindBackRow>& rows() const { return rows_; }
    bool isRetrieved(const ResFindBackRow& row) const { return isSet(retrieved_, row.resId); }
    bool canRetrieve(const ResFindBackRow& row) const { return row.showType == ResFindBack_Show && !isRetrieved(row); }
    ResFindBackShow shownAs(const ResFindBackRow& row) const;
    bool hasResFindBackNotic() const;

private:
    static bool isSet(int mask, int resId);
    void sort();
    std::vector<ResFindBackRow> rows_;
    int retrieved_ = 0, joined_ = 0;
    bool knowsMasks_ = false;
};

struct WelfareHallInfo {
    bool hasShowNotice = false;  // true: no notice opens automatically any more
    SC_GAME_NOTICE_INFO notice;
    MonthAwardInfo monthAwardInfo;
    OnlineWelfareInfo onlineWelfareInfo;
    bool hadOnlineAward = false;  // whether an online award was ready a second ago
    PowerGiveOut powerGiveOutData;
    ResFindBackInfo resFindBackInfo;
    int orangeEquipExchangeTimes = 0;
};

inline WelfareHallInfo& welfareInfo() { return kept<WelfareHallInfo>(); }

// ---- the exchange of fragments

constexpr int ORANGE_EQUIP_EXCHANGE_START_DAY_CONFIG_ID = 186;

bool hasPieceOf(const ItemExchangeRow& row);  // the player has the offered piece, or wears one as good
bool hasSourcesOf(const ItemExchangeRow& row);
bool hasOrangeEquipExchange();  // the fragments for a missing piece are complete; also if it can't be exchanged yet
