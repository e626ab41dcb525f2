#pragma once

#include "config/DressRow.h"
#include "core/Kept.h"
#include "protocol/DressProtocol.h"

#include <map>
#include <optional>

// The player's wardrobe as the server has told it: kept<DressInfo>()
class DressInfo {
public:
    static int getId();                                      // the worn costume
    static std::vector<const DressSuitRow*> getDressList();  // the suits of his sex, in their order
    static int getMaxCount();                                // of the costumes in them that never run out

    int wanted = 0;  // the page begins with it once, instead of the worn one

    // ---- the new one that he puts on, though the connection is lost just then
    void putOn(int dressId);
    void putOnAgain() const;  // the server may not have heard of it
    void noteWorn() { chosen_ = 0; }

    // ---- what he owns
    void setHaveInfo(std::vector<OwnedDress> list) { haveInfo_ = std::move(list); }
    const std::vector<OwnedDress>& getHaveList() const { return haveInfo_; }
    const OwnedDress* getHaveInfo(int dressId) const;  // nullptr: he doesn't own it
    int getHaveCount() const;                          // of those that he owns for good
    int countOwned(const DressSuitRow& suit) const;    // for good or not

    // ---- stars
    void setPowerInfo(const SC_DRESS_DETAIL& detail);
    const SC_DRESS_DETAIL* getPowerInfo(int dressId) const;  // nullptr: it isn't known yet, and the server is asked
    bool canRaiseStar(int dressId) const;                    // the bag holds the copies for its next one
    bool checkDressRedDot() const;                           // for any of them

    // ---- the collection
    void setLeve(int level, bool noRequest = false);  // a new level asks what it gives
    std::optional<int> getLevel() const { return level_; }
    void setExp(std::int64_t exp) { exp_ = exp; }
    void setOverviewInfo(const SC_DRESS_OVERVIEW_INFO& overview) { overviewInfo_ = overview; }
    const std::optional<SC_DRESS_OVERVIEW_INFO>& getOverviewInfo() const { return overviewInfo_; }

private:
    int chosen_ = 0;
    std::vector<OwnedDress> haveInfo_;
    std::map<int, SC_DRESS_DETAIL> powerInfo_;
    std::optional<SC_DRESS_OVERVIEW_INFO> overviewInfo_;
    std::optional<int> level_;
    std::int64_t exp_ = 0;
};
