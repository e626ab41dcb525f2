/*
 * Keeps the state of the experience, guild and tower dungeons and answers questions about it. The
 * tower is the involved part: the constructor lays out its floors by chapter from the config, and
 * updateData then writes the server's progress over them. A packet describes only the current
 * chapter floor by floor, so the state of the others is derived from chapter numbers and the
 * highest floor passed. Lookups by dungeon id go through the config to the chapter, and from there
 * to the floor.
 */
#include "modules/dup/DupKindInfo.h"

#include "modules/dup/DupDefine.h"

// A wave that isn't in rewardList is ignored; no gift is added for it.
void ExpDupInfo::updateAwardInfoByWave(int giftWave, GuildDupAwardState state) {
    if (auto* gift = findIn(rewardList, giftWave, &ExpWaveAward::wave)) gift->state = state;
}

bool ExpDupInfo::getHasAward() const {
    return contains(rewardList, GuildDupAwardState::enableGet, &ExpWaveAward::state);
}

bool GuildDupInfo::hasAward() const {
    return contains(awardList, GuildDupAwardState::enableGet, &GuildWaveAward::awardState);
}

Awards GuildDupInfo::getAwardByWave(int wave) {
    Awards awards;
    for (const GuildDupAwardRow& row : conf::dup_guild_award().rows()) {
        // The rows are keyed by the last wave of a block, so waves 6 to 10 all find the rows of
        // type 10. The awards of several matching rows are joined without merging equal items.
        if (row.type != DupDefine::lastWaveOfBlock(wave)) continue;
        std::ranges::copy(row.award, std::back_inserter(awards));
    }
    return awards;
}

StressDupInfo::StressDupInfo() {
    // The map puts the chapters in ascending order. Later code finds chapter n at index n - 1, so
    // the config must number them from 1 without gaps.
    std::map<int, std::vector<TowerFloor>> byChapter;
    for (const DupPressureRow& row : conf::dup_pressure().rows()) byChapter[row.chapter].push_back({{row.id}, &row});
    for (auto& [number, floors] : byChapter) {
        std::ranges::sort(floors, {}, &TowerFloor::dupId);
        dup_data_.push_back(std::move(floors));
    }
}

void StressDupInfo::updateData(const SC_DUP_STRESS_CHAPTER& packet) {
    curChapterId = packet.curChapterId;
    newChapterId = packet.newChapterId;
    chapter = packet.chapter;
    sweepDupId = packet.sweepDupId;
    curBuffid = packet.curBuffid;
    maxPassNum = packet.maxPassNum;

    for (int number = 1; number <= getChapterCount(); ++number) {
        std::vector<TowerFloor>& floors = dup_data_[std::size_t(number - 1)];
        for (std::size_t i = 0; i < floors.size(); ++i) {
            TowerFloor& floor = floors[i];
            // With a maxPassNum of 12, floors up to id 12 count as received and higher ones don't.
            // With 0, all floors get the same value, which depends on the current chapter alone.
            floor.firstPassGet = maxPassNum != 0 ? floor.dupId <= maxPassNum : curChapterId > 1;
            if (number != curChapterId) {
                floor.state = number < curChapterId ? FloorState::passed : FloorState::locked;
            } else if (i < chapter.size()) {
                // Packet entries are matched by position, not by id, so they must come in
                // ascending id order like the sorted floors. Their own firstPassGet replaces the
                // derived one.
                floor.state = chapter[i].state;
                floor.firstPassGet = chapter[i].firstPassGet;
            }
        }
    }
}

const std::vector<TowerFloor>& StressDupInfo::getChapter(int number) const {
    // Static, because the method returns a reference that must outlive the call.
    static const std::vector<TowerFloor> none;
    return number >= 1 && number <= getChapterCount() ? dup_data_[std::size_t(number - 1)] : none;
}

int StressDupInfo::getChpterIDByDupId(int dupId) {
    const DupPressureRow* row = conf::dup_pressure().find(dupId);
    return row ? row->chapter : 0;
}

const TowerFloor* StressDupInfo::getFloor(int dupId) const {
    // An id that isn't a floor gives chapter 0, then the empty list, and so null.
    return findIn(getChapter(getChpterIDByDupId(dupId)), dupId, &TowerFloor::dupId);
}

int StressDupInfo::getFightDupId() const {
    auto* found = findIn(chapter, FloorState::current, &StressFloor::state);
    return found ? found->dupId : DupDefine::StressDupBeginDupId;
}
