#include "config/SystemParamRow.h"
#include "modules/dupPages/PageParts.h"
#include "modules/dupPages/push/PushRules.h"
#include "modules/equip/Equip.h"

namespace DupPush {

using namespace Dup;

static constexpr int levelForTeamNews = 60, paramStaminaToRecommend = 214;

static int floorOfDup(int dupId) { return std::max(dupId, 0) - DupDefine::StressDupBeginDupId + 1; }
static bool opensAtHisLevel(const DupRow& row) { return row.enter_lev == master().attributes().level; }
static bool isBelowHisPower(const DupMission& mission) {
    return mission.fight > 0 && mission.fight < master().attributes().fight;
}

DupPushEntries getMeltingState() {
    if (!EquipInterface::isPageRed(EquipPage::melting)) return {};
    return {{DupType::MELTING}};
}

static void addAdvanceDupsToTry(DupPushEntries& entries) {
    for (const AdvanceDup& dup : dupInfo().advanceDupInfo) {
        const DupRow* row = conf::duplicate().find(dup.dupId);
        if (!row) continue;
        if (opensAtHisLevel(*row)) entries.push_back({DupType::ADVANCE, dup.name});
        bool hasAttempt = dup.starLevel == 0 || dupInfo().advanceTimes > 0;  // the first victory needs none
        if (hasLevelFor(*row) && dup.sweep == 0 && hasAttempt && hasPower(row->recommend_fighting)) {
            return entries.push_back({DupType::ADVANCE, dup.name});
        }
    }
}

DupPushEntries getNewDupByLvlUp() {
    DupPushEntries entries;
    auto addThoseThatOpen = [&](DupType kind) {
        for (const DupRow* row : getDupByType(kind)) {
            if (opensAtHisLevel(*row)) entries.push_back({kind, row->name});
        }
    };
    if (isLobbyOpen(DupType::ADVANCE)) addAdvanceDupsToTry(entries);
    if (isLobbyOpen(DupType::STORY)) addThoseThatOpen(DupType::STORY);
    if (isLobbyOpen(DupType::MATCH) && master().attributes().level >= levelForTeamNews)
        addThoseThatOpen(DupType::MATCH);
    return entries;
}

DupPushEntries checkDupSweepState() {
    const DupInfo& info = dupInfo();
    DupPushEntries entries;
    if (int last = floorOfDup(info.stressDupIfo.sweepDupId); last > 0) {
        int first = std::clamp(floorOfDup(info.stressDupIfo.getFightDupId()), 1, last);
        entries.push_back(
            {.dupType = DupType::STRESS, .sweepTimes = last - first + 1, .beginWipe = first, .endWipe = last});
    }
    if (int last = info.expDupInfo.sweepDupNo; last > 0) {
        int first = std::max(info.expDupInfo.wave, 0);  // sweepTimes leaves this wave out; nothing shows it
        entries.push_back({.dupType = DupType::EXP, .sweepTimes = last - first, .beginWipe = first, .endWipe = last});
    }
    if (info.storyDupInfo && info.storyDupInfo->wipe > 0) {
        auto canBeSwept = [](const StoryDup& dup) { return dup.state == DupState::open && dup.firstPass != 0; };
        int count = int(std::ranges::count_if(info.storyDupInfo->dupList, canBeSwept));
        entries.push_back({.dupType = DupType::STORY, .sweepTimes = count});
    }
    return entries;
}

// ---- the floor, wave or team dungeon to try next; 0: none

static int floorToTry() {
    const StressDupInfo& tower = dupInfo().stressDupIfo;
    if (!isLobbyOpen(DupType::STRESS) || tower.sweepDupId != 0) return 0;
    for (const DupRow* row : getDupByType(DupType::STRESS)) {
        bool isNew = row->id > tower.maxPassNum && !row->mission_list.empty();
        if (isNew && isBelowHisPower(row->mission_list.front())) return floorOfDup(row->id);
    }
    return 0;
}

static int waveToTry() {
    if (!isLobbyOpen(DupType::EXP)) return 0;
    for (const DupMission& wave : conf::duplicate().at(DupDefine::EXP_DUP_ID).mission_list) {
        if (wave.index > dupInfo().expDupInfo.rewardCurDupID && isBelowHisPower(wave)) return wave.index;
    }
    return 0;
}

static int teamDupToTry() {
    const std::optional<DupStamina>& stamina = getMultiDupStaminaInfo();
    if (!stamina || stamina->currStamina < conf::systemParam(paramStaminaToRecommend)) return 0;
    std::vector<const DupRow*> rows = getDupByType(DupType::MATCH);
    auto first = std::ranges::find_if(rows, [](const DupRow* row) { return hasLevelFor(*row); });
    return first == rows.end() ? 0 : int(first - rows.begin()) + 1;
}

DupPushEntries getDupRecommend() {
    DupPushEntries entries{{.dupType = DupType::STRESS, .dupIndex = floorToTry()},
                           {.dupType = DupType::EXP, .dupIndex = waveToTry()},
                           {.dupType = DupType::MATCH, .dupIndex = teamDupToTry()}};
    std::erase_if(entries, [](const DupPushEntry& entry) { return entry.dupIndex == 0; });
    return entries;
}

DupPushEntries getPushEntries(DupDefine::UI_PUSH_TYPE type) {
    using enum DupDefine::UI_PUSH_TYPE;
    switch (type) {
    case SWEEP: return checkDupSweepState();
    case NEW_DUP: return getNewDupByLvlUp();
    case CHALLENGE: return getDupRecommend();
    case MELTING: return getMeltingState();
    }
    return {};
}

}
