#pragma once

#include "config/TitleRow.h"
#include "core/Kept.h"
#include "protocol/TitleProtocol.h"

#include <map>
#include <optional>

// All titles, and those that the player owns: titleInfo(). Groups are numbered from 1.
class TitleInfo {
public:
    TitleInfo();

    using Group = std::vector<const TitleEntry*>;
    std::map<int, Group> titleInfo;  // by group: its visible titles in their order

    std::vector<int> groupSizes() const;

    struct Place {
        int group, position;
    };
    std::optional<Place> placeOf(int titleId) const;  // in the first group that has it
    int titleAt(Place place) const;                   // 0: none
    float getIconScale(int titleId) const;

    static int getId();  // the worn title; 0: none

    void setHaveInfo(const std::vector<OwnedTitle>& owned);
    std::optional<std::int64_t> getHaveInfo(int titleId) const;  // when it expires, 0 for never; nothing: not owned
    // True if the title isn't owned yet: call it before setHaveInfo(). False until the titles have arrived.
    bool isNew(int titleId) const;
    int getNum(int group) const;                      // how many of its titles the player owns
    bool isTitleGroupHaveTimeLimit(int group) const;  // does the group's first owned title expire?

    void setPowerInfo(const std::vector<TitlePower>& powers);
    std::int64_t getPowerInfo(int titleId) const;  // 0: unknown

private:
    std::map<int, std::int64_t> haveInfo_, powerInfo_;
    bool hasArrived_ = false;  // the server has sent the owned titles
};
inline TitleInfo& titleInfo() { return kept<TitleInfo>(); }
