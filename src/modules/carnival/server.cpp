/*
 * Runs the carnival on the server. Progress isn't stored here: progressOf() derives it from the
 * player's data and recorded deeds, and only the taken awards are saved in CarnivalClaims. On
 * entry and on a new day the client gets the full list, and after a deed only the tasks that
 * changed. A claim is checked against the same taskOf() that the client's list comes from. When
 * the carnival has ended, awards that were earned but not taken go out by mail.
 */
#include "config/BossRow.h"
#include "config/CarnivalRow.h"
#include "modules/chat/ChatServer.h"
#include "modules/dup/DupDefine.h"
#include "modules/mount/MountServer.h"
#include "platform/base/Change.h"
#include "protocol/CarnivalProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

struct CarnivalClaims {
    // Ids of tasks whose award was claimed or mailed; an id in here keeps the award from being
    // given again.
    std::vector<int> taken;
    bool isOn = false;  // the carnival ran when the player was last online
    RECORD(taken, isOn)
};

// Elite monsters outside the boss hall don't count, as the task leads to the hall.
static std::int64_t eliteBossesBeaten(Player& player) {
    std::int64_t beaten = 0;
    for (const BossRow& boss : conf::worldboss().rows()) {
        if (boss.type == BossType::ELITE) beaten += times(player, Did::fightBoss, boss.id).ever;
    }
    return beaten;
}

static std::int64_t progressOf(Player& player, const CarnivalRow& task) {
    auto step = [&](MountType line) { return reachedStep(player, line); };
    // The result is compared with task_value in taskOf(), so each kind must return its progress in
    // the unit that the table uses.
    switch (task.task_type) {
    case OPEN_SEVEN_DAY_LEVEL: return player.data.level;
    case OPEN_SEVEN_DAY_EQUIP: return times(player, Did::wear).ever;
    case OPEN_SEVEN_DAY_1V1_FIGHT: return times(player, Did::arena).ever;
    case OPEN_SEVEN_DAY_RUNE: return times(player, Did::rune).ever;
    case OPEN_SEVEN_DAY_FIGHT: return player.data.fight;
    case OPEN_SEVEN_DAY_STONE: return times(player, Did::inlay).ever;
    case OPEN_SEVEN_DAY_STRONG: return tally(player, Did::strengthen).best;
    case OPEN_SEVEN_DAY_1V1_RANK: return 0;  // no task needs this rank
    case OPEN_SEVEN_DAY_KILL: return times(player, Did::kill).ever;
    case OPEN_SEVEN_DAY_CONVOY: return times(player, Did::escort).ever;
    case OPEN_SEVEN_DAY_CONVOY_ROB: return times(player, Did::rob).ever;
    case OPEN_SEVEN_DAY_TEAM_DUP: return times(player, Did::passDupKind, int(DupType::MATCH)).ever;
    case OPEN_SEVEN_DAY_PASS_DUP:
        // Here task_value is the id of a dungeon, not an amount. Returning the id itself once it
        // was passed makes the comparison succeed: for 301 the value is 301 or 0.
        return times(player, Did::passDup, int(task.task_value)).ever > 0 ? task.task_value : 0;
    case OPEN_SEVEN_DAY_RIDE: return step(TYPE_ZQ);
    case OPEN_SEVEN_DAY_WING: return step(TYPE_XY);
    case OPEN_SEVEN_DAY_ARMS: return step(TYPE_SB);
    case OPEN_SEVEN_DAY_EXTKUNG: return step(TYPE_FQ);
    case OPEN_SEVEN_DAY_PET_ARMOUR: return step(TYPE_LC);
    case OPEN_SEVEN_DAY_PET_ARMS: return step(TYPE_LW);
    case OPEN_SEVEN_DAY_PET_RIDE: return step(TYPE_LQ);
    case OPEN_SEVEN_DAY_TREAS: return times(player, Did::dig).ever;
    case OPEN_SEVEN_DAY_PAY: return tally(player, Did::recharge).ever;
    case OPEN_SEVEN_DAY_ELITE_BOSS: return eliteBossesBeaten(player);
    case OPEN_SEVEN_DAY_EXP_DUP: return tally(player, Did::wave, DupDefine::EXP_DUP_ID).best;
    }
    return 0;
}

static CarnivalTask taskOf(Player& player, const CarnivalRow& row) {
    std::int64_t value = progressOf(player, row);
    bool isTaken = contains(player.get<CarnivalClaims>().taken, row.id);
    // Taken comes first, as the progress still meets the goal after a claim. For a goal of 10,
    // progress of 9 gives TaskDoing and 10 gives TaskGet.
    return {row.id, isTaken ? TaskGot : value >= row.task_value ? TaskGet : TaskDoing, value};
}

static Awards awardsOf(Game& game, const CarnivalRow& row) {
    Awards awards = row.awards;
    // The table holds a duration and the granted item needs a date: 3600 becomes now plus 3600,
    // while 0 stays 0.
    for (Award& award : awards) award.validTime += award.validTime > 0 ? game.now() : 0;
    return awards;
}

// ---- notifying the client

struct CarnivalAsTold {
    // State and progress last sent to this client, by task id. It isn't saved, as it describes
    // only what the client knows.
    std::map<int, std::pair<CarnivalState, std::int64_t>> tasks;
};

// Also records the tasks it returns as sent, so the caller must send them; a second call right
// after returns nothing.
static std::vector<CarnivalTask> changedTasks(Player& player) {
    std::vector<CarnivalTask> changed;
    auto& sent = player.unsaved<CarnivalAsTold>().tasks;
    for (const CarnivalRow& row : conf::open_seven_day().rows()) {
        CarnivalTask task = taskOf(player, row);
        std::pair now(task.state, task.value);
        auto* known = findIn(sent, row.id);
        if (known && *known == now) continue;
        sent[row.id] = now;
        changed.push_back(task);
    }
    return changed;
}

static void tellChanges(Player& player) {
    if (player.game.openDay() > carnivalDays) return;
    std::vector<CarnivalTask> changed = changedTasks(player);
    if (!changed.empty()) player.send(SC_OPEN_SEVEN_DAY_UPDATE{changed});
}

static void tellCarnival(Player& player) {
    // Forgetting what was sent makes changedTasks() return every task, which the panel message
    // needs because the client replaces its list with it.
    player.unsaved<CarnivalAsTold>().tasks.clear();
    player.send(SC_OPEN_SEVEN_DAY_PANEL{changedTasks(player)});
}

static void onDeed(Player& player, const Deed& deed) {
    // progressOf() reads neither spending nor gaining, so these deeds aren't worth a pass over all
    // tasks.
    if (deed.what != Did::spend && deed.what != Did::gain && !player.isBot()) tellChanges(player);
}

static void onCSOpenSevenDayAwards(Player& player, const CS_OPEN_SEVEN_DAY_AWARDS& claim) {
    const CarnivalRow* row = conf::open_seven_day().find(claim.taskId);
    int today = player.game.openDay();
    if (!row || today > carnivalDays) return;
    // Tasks of later days can be finished early but not claimed early. A refused claim, including
    // a repeated one, is answered with the task's real state, which corrects the client.
    if (row->type > today || taskOf(player, *row).state != TaskGet) {
        player.send(SC_OPEN_SEVEN_DAY_UPDATE{{taskOf(player, *row)}});
        return;
    }
    // Noted before the grant, so that an update sent because of the new items already shows the
    // task as taken.
    player.get<CarnivalClaims>().taken.push_back(row->id);
    grant(player, awardsOf(player.game, *row), BagSource::OTHER);
    tellChanges(player);
}

// Awards that were earned and not claimed are mailed when the carnival is over.
static void mailUnclaimedAwards(Player& player) {
    constexpr int textMail = 50111025, textMailBody = 50111026;
    CarnivalClaims& claims = player.get<CarnivalClaims>();
    const bool isOn = player.game.openDay() <= carnivalDays;
    // Goes on only when the saved flag turns from on to off, which happens once, at the first
    // entry or new day after the end. A player who wasn't online during the carnival has no flag
    // to turn and gets no mail.
    if (!changeTo(claims.isOn, isOn) || isOn) return;
    Awards left;
    for (const CarnivalRow& row : conf::open_seven_day().rows()) {
        if (taskOf(player, row).state != TaskGet) continue;
        // Marks the task as taken, so the list sent to the client later doesn't offer a mailed
        // award.
        claims.taken.push_back(row.id);
        std::ranges::copy(row.awards, std::back_inserter(left));
    }
    for (Award& award : left) award.validTime = 0;  // it would expire in the mailbox
    mailWhatIsLeft(player, textMail, textMailBody, left);
}

static const Feature carnival("carnival", [](Game& game) {
    // Registered ahead of tellCarnival, so that handlers run in this order send a list that
    // already includes the mailed awards as taken.
    game.onEnter(mailUnclaimedAwards);
    game.onNewDay(mailUnclaimedAwards);
    game.on(onCSOpenSevenDayAwards);
    game.onEnter(tellCarnival);
    game.onNewDay(tellCarnival);
    game.onDeed(onDeed);
});

}
