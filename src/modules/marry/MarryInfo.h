#pragma once

#include "config/SocialRows.h"
#include "core/Kept.h"
#include "protocol/MarryProtocol.h"

using MarryTargetInfo = SC_MARRY_ENGAGE;

// The client's data of players whom the player might propose to.
struct MarryInfo : NewAtLogin {
    std::map<PlayerId, MarryTargetInfo> marryTargetListInfo;
    std::optional<ServerTime> proposalEnds;  // until when the player can answer the last proposal

    static MarryInfo& getInfo() { return kept<MarryInfo>(); }

    void updateTargetListInfo(const MarryTargetInfo& target) { marryTargetListInfo[target.roleId] = target; }
    const MarryTargetInfo* getTargetInfoById(PlayerId id) const { return findIn(marryTargetListInfo, id); }
    static const WeddingRow* getWeddingTypeConfig(int type) { return conf::marry_config().find(type); }
};
