#pragma once
// The player's illusions: kept<IllusionInfo>()

#include "config/FigureRow.h"
#include "config/IllusionRow.h"
#include "modules/illusion/Illusion.h"
#include "modules/master/KeptOnReconnect.h"
#include "protocol/IllusionProtocol.h"

#include <map>

using IllusionDetail = SC_ILLUSION_DETAIL;

class IllusionInfo : public KeptOnReconnect<IllusionInfo> {
public:
    // ---- packets
    void updateIllusionInfo(const SC_ILLUSION_INFO& info);
    void updateIllusionActive(int type, int id);
    void updateIllsionUpStar(int type, int id);
    void updateCurrentDetailInfo(const IllusionDetail& detail);

    // ---- tables
    static std::vector<const IllusionRow*> illusionsOf(MountType type);
    static const IllusionStarRow* getStarConfigByIdAndStar(int id, int star);  // nullptr: there is no such star
    static const FigureRow* getModelData(const IllusionRow& row);

    // ---- the player's illusions
    const IllusionEntry* getInfoByTypeAndId(int type, int id) const;  // nullptr: it isn't active
    const IllusionDetail* getDetailInfo(int id, int star) const;      // nullptr: not received yet
    const IllusionDetail* latestDetail(int id) const;
    bool canBeActivated(const IllusionRow& row) const;
    bool canBeUpStar(const IllusionRow& row) const;
    // An illusion that can be activated or get a star, or else the line's first. Only for lines that have illusions.
    const IllusionRow& getDefault(MountType type) const;

    void requestIllusionUpStar(const IllusionRow& row);

private:
    IllusionEntry* find(int type, int id);

    std::map<int, std::vector<IllusionEntry>> infoList_;           // by growth line
    std::map<int, std::map<int, IllusionDetail>> detailInfoList_;  // by illusion and star
    std::map<int, int> latestStar_;  // the star in the detail that arrived last, by illusion
    std::map<int, int> askedStar_;   // the star last requested, by illusion
};
