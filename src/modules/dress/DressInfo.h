#pragma once

#include "config/DressRow.h"
#include "core/Kept.h"
#include "protocol/DressProtocol.h"

#include <map>
#include <optional>

class DressInfo {
public:
    static int getId();                                      // the worn costume
    static std::vector<const DressSuitRow*> getDressList();  // sets of costumes for the player's sex
    static int getMaxCount();                                // the permanent costumes in these sets

    // ---- putting on a new costume, even if the connection is lost just then
    void putOn(int dressId);
    void putOnAgain() const;  // repeats the request, which may have been lost
    void noteWorn() { requested_ = 0; }

    // ---- owned costumes
    void setHaveInfo(std::vector<OwnedDress> list) { haveInfo_ = std::move(list); }
    const std::vector<OwnedDress>& getHaveList() const { return haveInfo_; }
    const OwnedDress* getHaveInfo(int dressId) const;  // nullptr: not owned
    int getHaveCount() const;                          // without those that expire
    int countOwned(const DressSuitRow& suit) const;    // also temporary ones

    // ---- stars
    void setPowerInfo(const SC_DRESS_DETAIL& detail);
    const SC_DRESS_DETAIL* getPowerInfo(int dressId) const;  // nullptr: not known yet; requests it from the server
    bool canRaiseStar(int dressId) const;                    // does the bag have the copies for its next star?
    bool checkDressRedDot() const;                           // canRaiseStar() for any costume

    // ---- the collection
    bool setLeve(int level);  // true: another level, whose attributes aren't known yet
    std::optional<int> getLevel() const { return level_; }
    void setOverviewInfo(const SC_DRESS_OVERVIEW_INFO& overview) { overviewInfo_ = overview; }
    const std::optional<SC_DRESS_OVERVIEW_INFO>& getOverviewInfo() const { return overviewInfo_; }

private:
    int requested_ = 0;
    std::vector<OwnedDress> haveInfo_;
    std::map<int, SC_DRESS_DETAIL> powerInfo_;
    std::optional<SC_DRESS_OVERVIEW_INFO> overviewInfo_;
    std::optional<int> level_;
};
inline DressInfo& dressInfo() { return kept<DressInfo>(); }
