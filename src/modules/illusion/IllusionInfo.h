#pragma once
// The player's illusions, as the server has told them: moduleInfo<IllusionInfo>()

#include "config/FigureRow.h"
#include "config/IllusionRow.h"
#include "modules/illusion/Illusion.h"
#include "modules/master/OutlastsLoss.h"
#include "protocol/IllusionProtocol.h"

#include <map>

using IllusionDetail = SC_ILLUSION_DETAIL;

class IllusionInfo : public OutlastsLoss<IllusionInfo> {
public:
    // ---- what the server tells; an illusion that there isn't is passed over
    void updateIllusionInfo(const SC_ILLUSION_INFO& info);
    void updateIllusionActive(int type, int id);
    void updateIllsionUpStar(int type, int id);
    void updateCurrentDetailInfo(const IllusionDetail& detail);

    // ---- the tables alone
    static std::vector<const IllusionRow*> getActiveListByTypeSort(MountType type);
    static const IllusionStarRow* getStarConfigByIdAndStar(int id, int star);  // nullptr: there is no such star
    static const FigureRow* getModelData(const IllusionRow& row);

    // ---- the player's own
    const IllusionEntry* getInfoByTypeAndId(int type, int id) const;  // nullptr: it isn't active
    const IllusionDetail* getDetailInfo(int id, int star) const;      // nullptr: it was never told
    const IllusionDetail* latestDetail(int id) const;
    bool canBeActivated(const IllusionRow& row) const;
    bool canBeUpStar(const IllusionRow& row) const;
    const IllusionRow* getDefault(MountType type) const;  // where there is something to do, or else the first

    void requestIllusionUpStar(const IllusionRow& row);

private:
    IllusionEntry* find(int type, int id);

    std::map<int, std::vector<IllusionEntry>> infoList_;           // by type
    std::map<int, std::map<int, IllusionDetail>> detailInfoList_;  // by illusion and star
    std::map<int, int> latestStar_;                                // of those details
    std::map<int, int> askedStar_;                                 // to which the player has last raised each
};
