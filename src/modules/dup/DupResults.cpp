/*
 * Brings a won dungeon's awards to the player: the result window, the claim, the way to the next
 * run, and the previews. A fight's result passes through dupReport and, after a delay,
 * showDupSuccessUI; the window then calls awaitClaim and claimResult. The flag hasUnclaimedResult
 * links that path to onBagAddUnit, which uses it to avoid showing the same awards twice. Previews
 * are worked out on demand from the DupInfo getters and the present double times.
 */
#include "config/AwardRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/utils/Lang.h"
#include "modules/dress/Dress.h"
#include "modules/dup/DupDefine.h"
#include "modules/dup/DupLogic.h"
#include "modules/item/AwardPopups.h"
#include "modules/master/Bag.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/model/util/MapTypeUtil.h"

namespace Dup {

static constexpr int textCollected = 70375;
static constexpr double secondsToResult = 2, secondsToBossResult = 3.5;  // leaves time for the last monster's death

void dupReport(int dupId, const DupAwardGroups& awards) {
    DupType kind = getDupType(dupId);
    if (isAdvanceKind(kind)) {  // the player draws cards before he sees the result
        record().advanceResultInfo = {kind, dupId, awards};
        return;
    }
    double delay = kind == DupType::STRESS || kind == DupType::VIP ? secondsToBossResult : secondsToResult;
    // The lambda holds its own copy of the awards, since the caller's list may be gone when the
    // delay is over.
    laterOnThisMap(delay, [=] { showDupSuccessUI({DupResult::Mode::fight, kind, dupId, awards}); });
}

// Handles only items gained from a finished dungeon. For the tower they drop on the map, for the
// experience dungeon they get a window; other kinds show nothing here, as the result window has
// done so.
static void onBagAddUnit(const Event::BagAddUnit& gain) {
    Awards awards = Dress::awardsBesideOffers(gain.unitList);
    if (gain.source != BagSource::PASS_DUP || awards.empty()) return;
    if (contains(gain.paramList, DupDefine::paidOnReturn)) {
        // A set flag means that the player has already seen these awards in a result he didn't
        // claim, so the popup is left out once. The exchange clears the flag in the same step, and
        // the next payment is shown again.
        if (!std::exchange(record().hasUnclaimedResult, false)) showAwards({.awards = std::move(awards)});
        return;
    }
    // Outside a dungeon the id falls back to 0.
    DupType kind = getDupType(getDupIdByMapId(master().getCurMapId()).value_or(0));
    // The tower's awards drop where its boss died.
    if (kind == DupType::STRESS) dropOnMap(gain.unitList, sceneProxy().getDupBossPt());
    if (kind == DupType::EXP) showAwards({.awards = std::move(awards)});
}

static const Feature awardsInBag("dupAwards", [](Client& client) { client.hear(onBagAddUnit); });

// If the player loses the connection before a fight's result is shown, he sees the awards after the next login, when
// the server pays them.
void showDupSuccessUI(DupResult result) {
    bool isInside = CheckInDupScene() || MapTypeUtil::isInMapType(BattleDefine::MAP_TYPE_MARRY);
    // A sweep's result may appear anywhere. A fight's result needs the player still on a dungeon
    // or couples' map, with the connection up.
    bool mayShow = result.mode == DupResult::Mode::wipe || (isInside && !master().login().isReconnecting());
    if (mayShow) uiManager().openUI(Screen::DupSuccessUI, std::move(result));
}

// The awards of the experience dungeon get a window of their own.
void awaitClaim(const DupResult& result) { record().hasUnclaimedResult = result.kind != DupType::EXP; }

void claimResult(const DupResult& result) {
    // Cleared when the claim is made; otherwise a later payment on return would be taken for one
    // already seen, and stay hidden.
    record().hasUnclaimedResult = false;
    // A fight is claimed by its dungeon id, a sweep by the kind of dungeon.
    if (result.mode == DupResult::Mode::fight) network().sendMsg(CS_DUP_GET_RESULT_AWARD{result.dupId, 1});
    else network().sendMsg(CS_DUP_SWEEP_AWARD_GET{getDupType(result.dupId), 1});
}

void goToNextTeamRun() {
    record().MultiContinue = true;
    network().sendMsg(CS_MULITDUP_OUT{.goOn = 1});
}

void goToNextFloor(int dupId) {
    network().sendMsg(CS_DUP_STRESS_CHAPTER{});
    record().dupDoNext = true;
    // On a dungeon map the server is asked to move the run on; elsewhere the next floor is joined
    // like a new dungeon, by the id from the tower's config.
    if (MapTypeUtil::isInMapType(BattleDefine::MAP_TYPE_DUPLICATE)) network().sendMsg(CS_DUP_NEXT{});
    else RequsetJoinDup(conf::dup_pressure().at(dupId).next_id);
}

void goToNextFloorAfterReconnect(int dupId) { record().floorAfterReconnect = conf::dup_pressure().at(dupId).next_id; }

static DupAwards previewOfRun(const DupRow& row) {
    const DupInfo& info = dupInfo();
    if (isAdvanceKind(row.type)) return info.getAdvanceAwardList(row.id);
    switch (row.type) {
    case DupType::STORY:
    // The couples' dungeon shares the story rules. If the story list doesn't have it, it shows the
    // ordinary pass award.
    case DupType::MARRY: return info.getStoryAwardList(row.id);
    case DupType::STRESS: return info.getStressAwardInfo(row.id);
    case DupType::MATCH: return info.getMulitAwardList(row.id);
    case DupType::VIP: return info.getVipAwardList(row.id);
    default: return {};
    }
}

// Lists the awards for the dungeon that the player is in. `wave` matters only for the guild
// dungeon; the others go by their id.
Awards ShowAward(int wave) {
    const DupRow* row = conf::duplicate().find(getDupId());
    if (!row) return {};
    if (row->type == DupType::GuildDup) return GuildDupInfo::getAwardByWave(wave);
    Awards shown;
    for (const DupAward& award : previewOfRun(*row)) {
        // Drops keep their count in double time: an award of 50 is shown as 100, but a drop of 3
        // stays 3.
        shown.push_back(doubled({award}, !award.isDrop && DupDefine::isDoubleNow(row->type)).front());
    }
    return shown;
}

std::int64_t getAwardExpByWave(int wave) {
    // The wave is -1 before any data have come, so it is raised to 1 to keep the block and the
    // offset below valid.
    wave = std::max(wave, 1);
    const DupBlockRow* block = conf::dup_exp().find(DupDefine::lastWaveOfBlock(wave));
    // A block's row has the award id of its first wave, and the following waves use the ids after
    // it. Wave 7 is the second in the block ending at 10, so it takes exp_award + 1.
    Awards awards = block ? conf::awardsOf(block->exp_award + (wave - 1) % DupDefine::wavesPerBlock) : Awards();
    if (awards.empty()) return 0;
    return awards.front().cnt * (DupDefine::isDoubleNow(DupType::EXP) ? 2 : 1);
}

void ShowGetAllAward(const Awards& units) {
    Awards merged;
    // Equal items are put together, so the window shows one entry with the total. Only id and
    // count are taken over from each unit.
    for (const Award& unit : units) addByItem(merged, {unit.itemTId, unit.cnt});
    uiManager().openUI(Screen::ItemAwardUI, {.units = merged, .title = lang(textCollected), .flyToBag = true});
}

DisplayObject* getDuptraceGoldNode() {
    Panel* trace = uiManager().getOpenedUI(Screen::DupTraceUI);
    return trace ? trace->find("tracePanel/expadd/gold") : nullptr;
}

const PressureShowRow* getPreShowAwardInfo(const TowerFloor& floor) {
    const DupRow* row = conf::duplicate().find(floor.dupId);
    if (!row) return nullptr;
    const PressureShowRow* best = nullptr;
    // Before the first win's award has been received, the search covers that award; afterwards it
    // covers the drops.
    for (const Award& award : conf::awardsOf(floor.firstPassGet == 1 ? row->drop_award : row->first_award)) {
        const PressureShowRow* show = conf::pressure_show().find(award.itemTId);
        // The lowest `first` wins, and on a tie the earlier award stays. Items without a
        // pressure_show row are passed over, so the result is null if none has one.
        if (show && (!best || show->first < best->first)) best = show;
    }
    return best;
}

}
