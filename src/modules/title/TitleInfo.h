#pragma once

#include "config/TitleRow.h"
#include "core/Kept.h"
#include "protocol/TitleProtocol.h"

#include <map>
#include <optional>

// The titles that there are, and those that the player has: kept<TitleInfo>(). Groups count from 1.
class TitleInfo {
public:
    TitleInfo();

    using Group = std::vector<const TitleEntry*>;
    std::map<int, Group> titleInfo;  // the titles that are shown, in their order

    std::vector<int> groupSizes() const;

    struct Place {
        int group, position;
    };
    std::optional<Place> placeOf(int titleId) const;  // in the first group that shows it
    int titleAt(Place place) const;                   // 0: there is none
    float getIconScale(int titleId) const;

    static int getId();  // the worn one; 0: none

    void setHaveInfo(const std::vector<OwnedTitle>& owned);
    std::optional<std::int64_t>
    getHaveInfo(int titleId) const;                   // when it ends, 0 for never; nothing: he doesn't own it
    bool isNew(int titleId) const;                    // he was told what he owns, and that wasn't among it
    int getNum(int group) const;                      // how many of them he owns
    bool isTitleGroupHaveTimeLimit(int group) const;  // the first that he owns is of those that run out

    void setPowerInfo(const std::vector<TitlePower>& powers);
    std::int64_t getPowerInfo(int titleId) const;  // 0: it wasn't told

private:
    std::map<int, std::int64_t> haveInfo_, powerInfo_;
    bool isTold_ = false;  // what he owns
};
