// The couples' dungeon: each of the two kills the monsters that only his or her sex can hit, then both fight the boss.

#include "config/SystemParamRow.h"
#include "modules/dup/DupDefine.h"
#include "modules/dup/DupServer.h"
#include "server/Deeds.h"

namespace server {

constexpr int foxForWomen = 1410341, wolfForMen = 1410342;
constexpr int secondsUntilBoss = 5;
constexpr Attempts marryAttempts{.function = DupDefine::MARRY_DUP_ID, .free = 1};

static Player* mateOf(Player& player) {
    return player.data.mateRoleId == PlayerId::None ? nullptr : player.game.find(player.data.mateRoleId);
}

static void sendMarryInfo(Player& player) {
    player.send(SC_DUP_MARRY_INFO{marryAttempts.left(player), marryAttempts.bought(player)});
}

struct MarryRun : DupRun {
    using DupRun::DupRun;
    std::map<int, int> kills;  // by the monster's row

    void onStart() override {
        // Not checked for null, because refuseMarry has turned away a player without a mate before
        // the run starts.
        Player& mate = *mateOf(hero);
        Spot entry = at("entry");
        mate.send(SC_DUP_APPLY{DupApplyResult::ok, row.id});
        heal(mate, mate.data.maxHp);
        travel(mate, {entry.place, entry.at + Vec2{90, 0}});
        for (Player* one : {&hero, &mate}) {
            bool isWoman = one->data.sex == SEX_WOMAN;
            int target = isWoman ? foxForWomen : wolfForMen;
            // The zero enters the monster in the map. Without it onKill would not count this
            // monster, and the trace would not list it before the first kill.
            kills[target] = 0;
            // Each of the two gets half of the total, rounded down: 20 gives 10 each, and so does
            // 21.
            spawn(target, at(isWoman ? "west" : "east"), conf::systemParam(DupDefine::paramMarryKills) / 2);
        }
        endTime = game.now() + row.mission_list.at(0).total_time;
    }

    void tellTrace(Player& one) override {
        SC_DUP_MARRY_TRACE trace{{endTime}, goals(), hasPassed(one, row.id)};
        for (auto [monster, count] : kills) trace.monsterList.push_back({monster, count});
        one.send(trace);
    }

    void onKill(Actor& dead, Actor& by) override {
        if (!dead.monster() || !kills.contains(dead.monster()->tid)) return DupRun::onKill(dead, by);
        ++kills[dead.monster()->tid];
        tellTraces();
        // The boss waits until both groups are dead, so one player may have to wait for the other.
        if (!livingMonsters().empty()) return;
        tellAll(SC_DUP_MARRY_RED_MON{RedMonsterState::coming, {game.now() + secondsUntilBoss}});
        after(secondsUntilBoss, [this] {
            tellAll(SC_DUP_MARRY_RED_MON{RedMonsterState::here});
            startMission(1);
        });
    }

    void onWin(Player& one) override {
        // An attempt is charged for the win and not for the entry, to each winner separately. The
        // info goes out last so that it contains the new count.
        use(marryAttempts, one);
        DupRun::onWin(one);
        sendMarryInfo(one);
    }
};

static DupApplyResult refuseMarry(Player& player, const DupRow&) {
    Player* mate = mateOf(player);
    // The first reason that applies is the one told: a mate who is offline and has no attempt left
    // counts as away. A bot needs neither a session nor an attempt.
    if (!mate) return DupApplyResult::notMarried;
    if (marryAttempts.left(player) == 0) return DupApplyResult::noAttemptLeft;
    if (!mate->session && !mate->isBot()) return DupApplyResult::mateAway;
    bool escorts = mate->data.convoyLevel != 0;  // the mate would lose the escorted lady
    if (!isFreeForDup(*mate) || escorts) return DupApplyResult::mateBusy;
    return mate->isBot() || marryAttempts.left(*mate) > 0 ? DupApplyResult::ok : DupApplyResult::mateHasNoAttempt;
}

static const Feature marryDungeon("dupMarry", [](Game& game) {
    addDupKind<MarryRun>(game, {DupType::MARRY}, refuseMarry);
    game.onEnter(sendMarryInfo);
    // The free attempt returns with the new day, so a player who is online then needs the new
    // count.
    game.onNewDay(sendMarryInfo);
});

}
