// The common part of all kinds of dungeons.

#include "modules/dup/DupDefine.h"
#include "modules/dup/DupServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/item/Award.h"
#include "modules/mount/MountServer.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "server/Deeds.h"

namespace server {

// ---- passed dungeons, and awards still to be paid

struct PassedDups {
    // Holds no duplicates, because markPassed() looks before it adds.
    std::vector<int> ids;
    RECORD(ids)
};

bool hasPassed(Player& player, int dupId) { return contains(player.get<PassedDups>().ids, dupId); }

void markPassed(Player& player, int dupId) {
    if (!hasPassed(player, dupId)) player.get<PassedDups>().ids.push_back(dupId);
}

// Reports two deeds, one with the id of the dungeon and one with its kind, so that either can be
// counted. Marking the dungeon here means that passAwards() must have been asked before, or the
// first pass would look like a repeated one.
void countPass(Player& player, const DupRow& row) {
    markPassed(player, row.id);
    did(player, {Did::passDup, row.id});
    did(player, {Did::passDupKind, int(row.type)});
}

struct DupAwardsOwed {
    Awards list;
    // In the tower, the client claims the awards twice: at the victory, and when the result closes. The first request
    // only clears this flag, the second one pays.
    bool isUnseen = false;
    RECORD(list, isUnseen)
};

// Empties the list before it grants anything, so a second call finds nothing and pays nothing.
// This lets the request of the client, a change of map and a return all try to pay the same debt.
static void pay(Player& player, std::vector<std::int64_t> params) {
    Awards owed = std::exchange(player.get<DupAwardsOwed>().list, {});
    if (!owed.empty()) grant(player, mergeSame(owed), BagSource::PASS_DUP, std::move(params));
}

void payOwedAwards(Player& player) { pay(player, {}); }

// If a player loses the connection at the victory, he is paid when he returns. With the mark `paidOnReturn`, his client
// shows the awards if he hasn't seen the result yet.
static void payOnReturn(Player& player) { pay(player, {DupDefine::paidOnReturn}); }

// If the player changes map while a sweep's result is open, the result closes before it has claimed the awards.
static void payOnArrival(Player& player, const Deed& deed) {
    if (deed.what == Did::enterMap) payOwedAwards(player);
}

// Pays an older debt first, so the list holds only the awards of the newest result. The groups
// matter only to the display and are flattened here.
void owe(Player& player, const DupAwardGroups& awards) {
    payOwedAwards(player);
    Awards& owed = player.get<DupAwardsOwed>().list;
    for (const DupAwardGroup& group : awards) owed.insert(owed.end(), group.awardItem.begin(), group.awardItem.end());
}

bool maySweepOrSay(Player& player) {
    constexpr int textLeaveFirst = 10598;
    if (player.currentPlay()) player.sayError(textLeaveFirst);
    return !player.currentPlay();
}

// The awards are owed before the result is sent, so the client's claim finds them. One deed
// carries the number of dungeons swept: three results count as three passes of the kind.
void settleSweep(Player& player, DupType kind, const DupAwardGroups& results, int number) {
    owe(player, results);
    player.send(SC_DUP_SWEEP_RESULT{results, kind, number});
    did(player, {Did::passDupKind, int(kind), std::ssize(results)});
}

static void onCSDupGetResultAward(Player& player, const CS_DUP_GET_RESULT_AWARD&) {
    // exchange() returns the old flag and clears it. If it was set, this request pays nothing and
    // the next one pays; if not, the first request pays at once.
    if (!std::exchange(player.get<DupAwardsOwed>().isUnseen, false)) payOwedAwards(player);
}
static void onCSDupSweepAwardGet(Player& player, const CS_DUP_SWEEP_AWARD_GET&) { payOwedAwards(player); }

// ---- a run

static bool isDoubled(Game& game, const DupRow& row) {
    AreaDefine area = DupDefine::doubleAreaOf(row.type);
    return area != AreaDefine::NONE && isDoubled(game, area);
}

// Remembers whether the bonus was on at the start, so a run that outlasts the bonus time still
// gets doubled prizes.
DupRun::DupRun(Game& game, Player& hero, const DupRow& row)
    : Play(game), hero(hero), row(row), wasDoubledAtStart_(isDoubled(game, row)) {}

void DupRun::onBegin() {
    travel(hero, at("entry"));
    onStart();
}

// The mission must start first, because mission() depends on its number. The time limit comes from
// the first mission, and startMission() doesn't extend it for later ones.
void DupRun::onStart() {
    startMission(1);
    endTime = game.now() + mission().total_time;
}

// Missions are numbered from 1, and 0 means that none has started. A single monster appears at
// "boss", several at "wave".
void DupRun::startMission(int number) {
    mission_ = number;
    killed_ = 0;
    spawn(mission().monster, at(mission().count > 1 ? "wave" : "boss"), mission().count);
}

// Missions before the current one count as complete, later ones as untouched. With counts of 5, 3
// and 1, and two kills in the second mission, the goals read 5/5, 2/3 and 0/1.
DupGoal DupRun::goalOf(int number) const {
    const DupMission& one = row.mission_list.at(std::size_t(number - 1));
    return {one.monster, number < mission_ ? one.count : number == mission_ ? killed_ : 0, one.count};
}

std::vector<DupGoal> DupRun::goals() const {
    std::vector<DupGoal> all;
    for (int number = 1; number <= std::ssize(row.mission_list); ++number) all.push_back(goalOf(number));
    return all;
}

void DupRun::tellTraces() {
    for (Player* one : players()) tellTrace(*one);
}

void DupRun::onEnter(Player& one) { tellTrace(one); }

// Kills after the end are ignored, and so are monsters which the current mission doesn't ask for.
// The traces go out before onMissionCleared(), which may reset the count, so the players see the
// full number.
void DupRun::onKill(Actor& dead, Actor&) {
    if (isOver()) return;
    if (dead.player()) return onFall(*dead.player());
    if (mission_ == 0 || dead.monster()->tid != mission().monster) return;
    ++killed_;
    tellTraces();
    if (killed_ == mission().count) onMissionCleared();
}

// Only the death of the hero ends the run; other players may fall.
void DupRun::onFall(Player& one) {
    if (&one == &hero) lose();
}

void DupRun::onMissionCleared() {
    if (mission_ == std::ssize(row.mission_list)) win();
    else startMission(mission_ + 1);
}

void DupRun::win() {
    // A run that is already over can't be turned into a win. The flag is set before end(), because
    // onDecided() chooses between onWin() and onLose() by it.
    isWon_ |= !isOver();
    end();
}

void DupRun::lose() { end(); }

void DupRun::onDecided() {
    for (Player* one : players()) {
        if (isWon_) onWin(*one);
        else onLose(*one);
    }
}

Awards awardsWithBonus(Game& game, const DupRow& row, int awardId) {
    return doubled(awardsOf(game, awardId), isDoubled(game, row));
}

// Doubles once, whether the bonus was on at the start, is on now, or both. A sweep has no start,
// so awardsWithBonus() looks only at the present.
Awards DupRun::prizes(int awardId) {
    return doubled(awardsOf(game, awardId), wasDoubledAtStart_ || isDoubled(game, row));
}

// Must run before countPass(), which marks the dungeon as passed. A `first_award` of 0 means that
// the first pass pays the usual award. The drop is a group of its own and is never doubled.
DupAwardGroups DupRun::passAwards(Player& one) {
    bool isFirst = row.first_award != 0 && !hasPassed(one, row.id);
    DupAwardGroup pass{prizes(isFirst ? row.first_award : row.pass_award)};
    if (isFirst) pass.awardType = DupAwardType::firstPass;
    return {pass, {awardsOf(game, row.drop_award)}};
}

void DupRun::use(const Attempts& attempts, Player& one) {
    // A run for which isOfToday() is false costs no attempt.
    if (isOfToday()) attempts.use(one);
}

void DupRun::settle(Player& one, const DupAwardGroups& awards) {
    owe(one, awards);
    // Set for each result, so a flag left over from an earlier run can't swallow the request for
    // this one.
    one.get<DupAwardsOwed>().isUnseen = row.type == DupType::STRESS;
    one.send(SC_DUP_COMPLETE{});
    one.send(SC_DUP_RESULT_AWARD{.dupId = row.id, .awards = awards});
    countPass(one, row);
}

void DupRun::onWin(Player& one) { settle(one, passAwards(one)); }

// Suggests up to four ways to grow stronger that are open to the player and not at their maximum: first the growth lines
// for which he has material.
void DupRun::onLose(Player& one) {
    constexpr std::pair<int, int> functionsOfAdvice[] = {{0, 2}, {6, 3}, {1, 4}, {5, 7},
                                                         {3, 5}, {2, 1}, {4, 6}, {15, 67}};
    constexpr std::size_t maxPrompts = 4;
    SC_DUP_EXIT_PROMPT defeat;
    int ready = 0;
    for (auto [advice, function] : functionsOfAdvice) {
        const MountKind* line = findIn(MountDefine::TAB_LIST, function, &MountKind::function);
        bool isAtTop = line && lineOf(one, line->sType).step >= line->lastStep();
        if (isAtTop || !isOpen(one, SYSFUNCDEFINE(function))) continue;
        bool isReady = line && hasMaterial(one, *line);
        // `ready` is the number of entries at the front for which he has material, so both groups
        // keep the order of the table. If advice 6 and 1 are ready but 0 isn't, the list grows
        // from 0 to 6, 0 and then to 6, 1, 0.
        defeat.prompts.insert(isReady ? defeat.prompts.begin() + ready++ : defeat.prompts.end(), {advice});
    }
    // Without min(), resize() would fill a shorter list with empty prompts.
    defeat.prompts.resize(std::min(defeat.prompts.size(), maxPrompts));
    one.deliver(defeat);
}

void DupRun::onLeave(Player& one) {
    // Without a session the awards stay owed, so that payOnReturn() can pay them with its mark.
    if (one.session) payOwedAwards(one);
}

// ---- in and out

struct DupKinds {
    std::map<DupType, DupKind> byType;
};

// A type can have one kind of run only; a second registration fails the check.
void addDupKind(Game& game, const std::vector<DupType>& types, DupKind kind) {
    for (DupType type : types) {
        require(game.unsaved<DupKinds>().byType.emplace(type, kind).second, "two runs for one kind of dungeon");
    }
}

// When a run is over, the player may enter the next one directly, even if he is dead.
bool isFreeForDup(Player& player) {
    if (!player.currentPlay()) return !player.isDead();
    return player.in<DupRun>() && player.currentPlay()->isOver();
}

// The first check that fails decides the answer. The kind's own check comes last, and a kind
// without one accepts everybody who meets the common conditions.
static DupApplyResult refusal(Player& player, const DupRow& row, const DupKind& kind) {
    if (!isFreeForDup(player)) return DupApplyResult::alreadyInside;
    if (player.data.level < row.enter_lev) return DupApplyResult::levelTooLow;
    if (player.data.vip < row.vip_lv) return DupApplyResult::vipTooLow;
    return kind.refusal ? kind.refusal(player, row) : DupApplyResult::ok;
}

void enterDup(Player& player, int dupId) {
    const DupRow* row = conf::duplicate().find(dupId);
    auto& kinds = player.game.unsaved<DupKinds>().byType;
    // A dungeon whose type has no registered run is answered like one that doesn't exist; this
    // also keeps at() below from throwing.
    if (!row || !kinds.contains(row->type)) return player.send(SC_DUP_APPLY{DupApplyResult::noSuchDup, dupId});
    const DupKind& kind = kinds.at(row->type);
    DupApplyResult result = refusal(player, *row, kind);
    // The client gets the answer, also a positive one, before the run begins.
    player.send(SC_DUP_APPLY{result, dupId});
    if (result != DupApplyResult::ok) return;
    heal(player, player.data.maxHp);
    kind.begin(player, *row);
}

static void onCSDupApply(Player& player, const CS_DUP_APPLY& request) { enterDup(player, request.dupId); }

static void onCSDupExit(Player& player, const CS_DUP_EXIT&) {
    if (player.in<DupRun>()) goHome(player);
}

static const Feature dungeons("dup", [](Game& game) {
    game.on(onCSDupApply);
    game.on(onCSDupExit);
    game.on(onCSDupGetResultAward);
    game.on(onCSDupSweepAwardGet);
    for (const char* unused : {"CS_DUP_CHANGEMAP_END", "CS_DUP_EXIT_COMPLETE", "CS_DUP_EXP_SWEEP"}) game.ignore(unused);
    game.onEnter(payOnReturn);
    game.onDeed(payOnArrival);
    // The command goes through enterDup(), so the same conditions apply as for a request of the
    // client.
    game.addCommand("dup", [](Player& player, const CommandArgs& words) { enterDup(player, words.whole()); });
});

}
