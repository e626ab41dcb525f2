/*
 * Stores the day's escort figures from two server packets and answers questions about awards,
 * colours and the time left. Both packets set leftTimes, so the later one counts.
 */
#include "modules/convoy/ConvoyInfo.h"

#include "core/utils/Time.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

ConvoyInfo& convoyInfo() { return kept<ConvoyInfo>(); }

void ConvoyInfo::initData(const SC_CONVOY_PANEL& packet) {
    leftTimes = packet.leftTimes;
    curConvoyLevel = packet.curConvoyLevel;
    convoyBestTimes = packet.convoyBestTimes;
}

void ConvoyInfo::setPreData(const SC_CONVOY_STATE& packet) {
    preConvoyTimes = packet.preConvoyTimes;
    preRobTimes = packet.preRobTimes;
    preProtectTimes = packet.preProtectTimes;
    // This packet counts the escorts made, not those left: 1 made gives 3 - 1 = 2.
    leftTimes = ConvoyDefine::MaxConvoyTimes - preConvoyTimes;
}

int ConvoyInfo::guardAwardsLeft() const { return std::max(0, ConvoyDefine::MaxProtectTimes - preProtectTimes); }

// Stays at 0 once the end has passed, also before a first escort has set an end time.
std::int64_t ConvoyInfo::secondsLeft() const {
    return std::max<std::int64_t>(0, curConvoyEndTime - gameClock().getServerTime().seconds);
}

const ConvoyAwardRow* ConvoyInfo::getRewardConfig() {
    return conf::convoy_award().find(int(master().attributes().level));
}

const BeautyRow* ConvoyInfo::getRandConfig(int colour) {
    return colour >= 1 && colour <= CONVOY_BEST_COLOUR ? conf::convoy_rand_award().find(colour) : nullptr;
}

// Colour 1 gives text 44047, colour 2 gives 44048.
std::string ConvoyInfo::getLevelColorStr(int colour) {
    constexpr int textGreen = 44047;
    return colour >= 1 && colour <= CONVOY_BEST_COLOUR ? lang(textGreen + colour - 1) : "";
}
