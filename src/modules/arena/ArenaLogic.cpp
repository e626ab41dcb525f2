/*
 * Decides whether the player may challenge a rival, and works out what extra challenges cost and
 * which clothes a fighter wears. challenge() first goes through the reasons to refuse, then either
 * sends the packet or asks for confirmation and sends it from the dialog's callback. Both ways end
 * in send(), which also forgets the last duel seen.
 */
#include "config/ArenaRow.h"
#include "core/dialogs/TipsUI.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "modules/arena/Arena.h"
#include "modules/arena/ArenaDefine.h"
#include "modules/arena/ArenaInfo.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "protocol/MapProtocol.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textThatIsYou = 12439, textNotFromTheField = 86707, textNoChallengeLeft = 12471;
static constexpr int textPausing = 13059, textHeIsStronger = 70218;

int ArenaLogic::getMaxBuyTimes() { return int(conf::award_1v1_number().rows().size()); }

int ArenaLogic::getBuyTimesCost(int number) {
    // Purchases count from 1, so number 1 reads row 0. With 10 rows, 0 and 11 both cost 0.
    return number >= 1 && number <= getMaxBuyTimes() ? conf::award_1v1_number().rows()[std::size_t(number - 1)].need
                                                     : 0;
}

int ArenaLogic::dressOf(const ArenaFighter& fighter) {
    return fighter.id == PlayerId::None ? PlayerChecks::getDefaultDressId(fighter.sex) : int(fighter.dressId);
}

static void send(const ArenaLogic::Rival& rival) {
    // Must come before the packet: a new duel equal to the remembered one would otherwise count as
    // already seen when the answer arrives.
    kept<SeenDuel>() = {};
    if (rival.isFirst) network().sendMsg(CS_FIRST_CHALLENGE{rival.ranking});
    else network().sendMsg(CS_ARENA_CHALLENGE{rival.ranking, rival.id});
}

void ArenaLogic::challenge(const Rival& rival) {
    const PlayerData& own = master().attributes();
    const ArenaMainInfo& info = arenaInfo().getMainInfo();
    if (master().getCurMapId() == ArenaDefine::ARENA_MAP_ID) return;  // the duel is about to begin
    if (rival.id == own.playerId) return refuse(textThatIsYou);
    if (own.mapId == ArenaDefine::ZHONGNANSHAN_MAP_ID) return refuse(textNotFromTheField);
    if (info.leftTimes <= 0) return refuse(textNoChallengeLeft);
    if (info.mustWait()) return refuse(textPausing);
    if (rival.fight <= own.fight) return send(rival);
    // Reads the list again at each call and holds a copy of the rival, since the dialog outlives
    // this call.
    auto isRankUnchanged = [rival] {
        return std::ranges::any_of(arenaInfo().getMainInfo().rivalList, [&](const ArenaRival& one) {
            return one.id == rival.id && one.ranking == rival.ranking;
        });
    };
    showTips(windowInFront,
             {.text = lang(textHeIsStronger), .validWhileSame = isRankUnchanged, .key = "arena", .confirm = [rival] {
        send(rival);
    }});
}
