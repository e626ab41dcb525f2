/*
 * Works out what could be suggested in the dungeons, from the player's attributes and the dungeon
 * data at the moment of the call. getPushEntries leads each type of suggestion to its own check,
 * and nothing is stored between calls. An empty list means there is nothing to suggest. The card
 * shows the front entry, so the order in which entries are added is their priority.
 */
#include "config/SystemParamRow.h"
#include "modules/dupPages/PageParts.h"
#include "modules/dupPages/push/PushRules.h"
#include "modules/equip/Equip.h"

namespace DupPush {

using namespace Dup;

static constexpr int levelForTeamNews = 60, paramStaminaToRecommend = 214;

// Equality on purpose of "new": a dungeon for level 70 counts at 70 and no longer at 71.
static bool opensAtHisLevel(const DupRow& row) { return row.enter_lev == master().attributes().level; }
// A mission with fight 0 never counts, and equal power is not enough: 5000 against 5000 gives
// false.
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
        // The first dungeon that can be won now ends the search; those before it are added only if
        // they open at this very level. One that meets both tests is added twice, which does no
        // harm, as callers use the front entry or look at the names one by one.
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
    // Team dungeons are announced from level 60 on, even if some open earlier.
    if (isLobbyOpen(DupType::MATCH) && master().attributes().level >= levelForTeamNews)
        addThoseThatOpen(DupType::MATCH);
    return entries;
}

DupPushEntries checkDupSweepState() {
    const DupInfo& info = dupInfo();
    DupPushEntries entries;
    if (info.stressDupIfo.sweepDupId > 0) entries.push_back({DupType::STRESS});
    if (info.expDupInfo.sweepDupNo > 0) entries.push_back({DupType::EXP});
    // The story data are optional and must be tested before wipe is read.
    if (info.storyDupInfo && info.storyDupInfo->wipe > 0) entries.push_back({DupType::STORY});
    return entries;
}

// ---- is there a new floor, wave or team dungeon that the player is strong enough for?

static bool hasFloorToTry() {
    const StressDupInfo& tower = dupInfo().stressDupIfo;
    // While floors wait to be swept, no new floor is suggested.
    if (!isLobbyOpen(DupType::STRESS) || tower.sweepDupId != 0) return false;
    return std::ranges::any_of(getDupByType(DupType::STRESS), [&tower](const DupRow* row) {
        // The power of the floor's first mission stands for the whole floor. With maxPassNum 12,
        // only ids from 13 on are looked at.
        return row->id > tower.maxPassNum && !row->mission_list.empty() && isBelowHisPower(row->mission_list.front());
    });
}

static bool hasWaveToTry() {
    if (!isLobbyOpen(DupType::EXP)) return false;
    return std::ranges::any_of(conf::duplicate().at(DupDefine::EXP_DUP_ID).mission_list, [](const DupMission& wave) {
        return wave.index > dupInfo().expDupInfo.rewardCurDupID && isBelowHisPower(wave);
    });
}

static bool hasTeamDupToTry() {
    const std::optional<DupStamina>& stamina = getMultiDupStaminaInfo();
    // Without stamina data there is no suggestion. Otherwise the stamina must reach the configured
    // amount, and one team dungeon within the player's level is enough.
    return stamina && stamina->currStamina >= conf::systemParam(paramStaminaToRecommend) &&
           std::ranges::any_of(getDupByType(DupType::MATCH), [](const DupRow* row) { return hasLevelFor(*row); });
}

DupPushEntries getDupRecommend() {
    DupPushEntries entries;
    // If several hold, the tower comes first on the card, then the waves, then the team dungeons.
    if (hasFloorToTry()) entries.push_back({DupType::STRESS});
    if (hasWaveToTry()) entries.push_back({DupType::EXP});
    if (hasTeamDupToTry()) entries.push_back({DupType::MATCH});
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
    // Reached only by a value that is none of the four cases, which then counts as nothing to
    // suggest.
    return {};
}

}
