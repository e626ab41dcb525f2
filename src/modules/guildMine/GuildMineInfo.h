#pragma once

#include "config/FuncOpenDefine.h"
#include "config/MiningRow.h"
#include "core/base/Timers.h"
#include "core/utils/Clock.h"
#include "modules/master/KeptOnReconnect.h"
#include "platform/base/Geometry.h"
#include "protocol/GuildMineProtocol.h"

#include <map>
#include <optional>

namespace GuildMineDefine {

int MAX_DIG_TIMES();    // per day
int MAX_TRANS_TIMES();  // per day
int MAX_FREE_REFRESH();
int REFRESH_COST();                                      // in gold
int REQ_ASSIST_CD();                                     // seconds between two calls for help with the same ore
constexpr std::int64_t LIMIT_ENTER_TIME = secondsOfDay;  // seconds of membership before a player may enter
constexpr int GOLD_COLOR = 4;                            // the player is asked before he replaces ore of this colour

Color colorOf(const MiningRow&);

}

class GuildMineInfo : public KeptOnReconnect<GuildMineInfo> {
public:
    // ---- empty until the server has sent the data
    std::optional<SC_MINING_INFO> miningInfo;
    std::optional<SC_MY_MINING_INFO> myMiningInfo;
    std::optional<SC_TRANS_MINING_INFO> transMiningInfo;  // ore of other members
    bool hasData() const { return miningInfo || myMiningInfo || transMiningInfo; }

    void synMiningInfo(SC_MINING_INFO packet);
    void synTransMiningInfo(SC_TRANS_MINING_INFO packet);
    void delTransMining(PlayerId owner, std::int64_t produceTime);
    void addTransMining(std::vector<MateMine> rows);     // rows that exist already move to the end
    void updateTransMining(std::vector<MateMine> rows);  // ignores unknown rows

    // ---- calls for help since the login
    void setReqAssistCd(std::int64_t produceTime);
    void clearReqAssistCd(std::int64_t produceTime) { assistCds_.erase(produceTime); }
    std::int64_t getReqAssistCd(std::int64_t produceTime) const;  // when the cooldown ends; 0: there is none

    // ---- what the player can do
    bool hasDigsLeft() const;
    bool isFreeDigDue() const;
    bool checkCanFreeDig() const;
    bool checkHasMineAward() const;
    bool checkHasAssistAward() const;   // also true if the player can carry ore
    static bool checkEnterGuildTime();  // the player has been a member for long enough
    bool checkRedPointInGuildSys() const;

private:
    std::map<std::int64_t, std::int64_t> assistCds_;
    Ref<TimerRecord> freeDigTimer_;
};

GuildMineInfo& guildMineInfo();
void askForMines();
