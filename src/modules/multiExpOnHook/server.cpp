/*
 * Runs the hours of multiple experience on the server. Players of sufficient level get a buff at
 * the start, on entering or on reaching the level, and each hunt adds to a total sent to the
 * client. The total is kept per player together with the end time of the activity it belongs to.
 */
#include "config/ActivityRow.h"
#include "modules/playHall/PlayHallDefine.h"
#include "protocol/MultiExpProtocol.h"
#include "server/Deeds.h"
#include "server/Play.h"

namespace server {

constexpr int expBuff = 3310501;

struct ExpOfTheHours {
    std::int64_t until = 0, gained = 0;  // the activity's end, and the experience gained during it
    RECORD(until, gained)
};

struct MultiExp : Play {
    using Play::Play;

    void onBegin() override {
        for (Player* player : game.online()) welcome(*player);
    }
    void onEnd() override {
        for (Player* player : game.online()) player->removeBuff(expBuff);
    }
    static bool mayJoin(Player& player) {
        return player.data.level >= conf::activity_all().at(ACTIVITY_ID::MULTIPLE_EXP_ONHOOK).join_level;
    }
    void welcome(Player& player) {
        if (mayJoin(player) && !player.hasBuff(expBuff)) player.addBuff(expBuff);
        // Adding 0 reads the total, and also resets one left from an earlier activity.
        player.send(SC_EXP_INFO{addGain(player, 0)});
    }
    std::int64_t addGain(Player& player, std::int64_t gain) {
        ExpOfTheHours& record = player.get<ExpOfTheHours>();
        // A different end time means another activity, so counting restarts; entering again during
        // the same one keeps the total.
        if (record.until != endTime) {
            record.until = endTime;
            record.gained = 0;
        }
        return record.gained += gain;
    }
};

static void greet(Player& player) {
    if (auto* hours = player.game.running<MultiExp>()) hours->welcome(player);
    else player.removeBuff(expBuff);  // the activity ended while the player was offline
}

static void countHunting(Player& player, const Deed& deed) {
    if (deed.what != Did::hunt && deed.what != Did::level) return;
    auto* hours = player.isBot() ? nullptr : player.game.running<MultiExp>();
    if (!hours || !MultiExp::mayJoin(player)) return;
    if (deed.what == Did::level) return hours->welcome(player);
    player.send(SC_EXP_INFO{hours->addGain(player, deed.amount)});
    // Equal only if the total was 0 before: a first gain of 300 gives 300, a second gives 600.
    // Joining is thus reported at the first gain.
    if (hours->addGain(player, 0) == deed.amount) did(player, {Did::join, hours->activity});
}

static const Feature multiExpOnHook("multiExpOnHook", [](Game& game) {
    game.onEnter(greet);
    game.onDeed(countHunting);
    game.schedule<MultiExp>({ACTIVITY_ID::MULTIPLE_EXP_ONHOOK});
});

}
