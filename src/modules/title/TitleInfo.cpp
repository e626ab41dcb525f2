/*
 * Holds the visible titles by group, built from the configuration, beside the owned titles and
 * powers that the server sends. Positions in a group count from 1, so 1 is subtracted for access
 * by index. Each new set of owned titles or powers replaces the one before.
 */
#include "modules/title/TitleInfo.h"

#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"

TitleInfo::TitleInfo() {
    for (const TitleTypeRow& type : conf::title_type().rows()) {
        // Creates the group even if it has no visible title, so getNum() can look up each
        // configured type with at().
        Group& group = titleInfo[type.id];
        for (const TitleEntry& entry : type.sublist) {
            if (entry.show == 1 && contains(entry.plat, "all")) group.push_back(&entry);
        }
        // Entries with equal sort keep the order of the configuration.
        std::ranges::stable_sort(group, {}, &TitleEntry::sort);
    }
}

std::vector<int> TitleInfo::groupSizes() const {
    std::vector<int> sizes;
    for (const auto& [number, group] : titleInfo) sizes.push_back(int(group.size()));
    return sizes;
}

std::optional<TitleInfo::Place> TitleInfo::placeOf(int titleId) const {
    for (const auto& [number, group] : titleInfo) {
        if (int place = placeIn(group, titleId, &TitleEntry::id)) return Place{number, place};
    }
    return {};
}

int TitleInfo::titleAt(Place place) const {
    auto* group = findIn(titleInfo, place.group);
    // In a group of 4, position 4 is the last and 5 gives 0.
    if (!group || place.position > std::ssize(*group)) return 0;
    return group->at(std::size_t(place.position - 1))->id;
}

float TitleInfo::getIconScale(int titleId) const {
    constexpr int groupsWithScales = 3;
    std::optional<Place> place = placeOf(titleId);
    // A title in group 4 gets 1, whatever scale its entry has.
    if (!place || place->group > groupsWithScales) return 1;
    return titleInfo.at(place->group)[std::size_t(place->position - 1)]->scale;
}

int TitleInfo::getId() {
    const std::vector<int>& worn = master().state().titleList;
    return worn.empty() ? 0 : worn.back();
}

void TitleInfo::setHaveInfo(const std::vector<OwnedTitle>& owned) {
    // An empty list counts as arrived too, so the next title is news.
    hasArrived_ = true;
    haveInfo_.clear();
    for (auto [titleId, endTime] : owned) haveInfo_[titleId] = endTime;
}

std::optional<std::int64_t> TitleInfo::getHaveInfo(int titleId) const {
    if (!haveInfo_.contains(titleId)) return {};
    return haveInfo_.at(titleId);
}

bool TitleInfo::isNew(int titleId) const { return hasArrived_ && !haveInfo_.contains(titleId); }

int TitleInfo::getNum(int group) const {
    auto isOwned = [this](const TitleEntry* entry) { return haveInfo_.contains(entry->id); };
    return int(std::ranges::count_if(titleInfo.at(group), isOwned));
}

bool TitleInfo::isTitleGroupHaveTimeLimit(int group) const {
    for (const TitleEntry* entry : titleInfo.at(group)) {
        // The first owned title in sort order decides, and later ones aren't looked at.
        if (haveInfo_.contains(entry->id)) return conf::title().at(entry->id).activate_time > 0;
    }
    return false;
}

void TitleInfo::setPowerInfo(const std::vector<TitlePower>& powers) {
    powerInfo_.clear();
    for (auto [titleId, power] : powers) powerInfo_[titleId] = power;
}

std::int64_t TitleInfo::getPowerInfo(int titleId) const { return valueIn(powerInfo_, titleId); }
