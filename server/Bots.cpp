#include "server/Bots.h"

#include "modules/guild/GuildServer.h"
#include "server/Body.h"
#include "server/Fight.h"
#include "server/Play.h"

namespace server {

// Most bots go to bed between 23:00 and 01:00. Every third one sleeps from 08:00, so that players meet somebody at night.
static std::int64_t secondsSinceBedtime(const Player& bot) {
    constexpr std::int64_t morning = 8 * 3600, night = 23 * 3600, secondsApart = 2400;
    std::int64_t number = std::int64_t(bot.id) - std::int64_t(FIRST_BOT);
    std::int64_t bedtime = number % 3 == 0 ? morning : night + number % 4 * secondsApart;
    return (bot.game.secondOfDay() - bedtime + 2 * secondsOfDay) % secondsOfDay;
}

std::int64_t lastBedtime(const Player& bot) { return bot.game.now() - secondsSinceBedtime(bot); }

bool isAsleep(const Player& player) {
    constexpr std::int64_t secondsOfSleep = 7 * 3600;
    if (!player.game.lively || !player.isBot() || secondsSinceBedtime(player) >= secondsOfSleep) return false;
    bool isBusy = player.currentPlay() || player.body->isSent || player.data.convoyLevel > 0;
    return !isBusy;
}

struct GiftsForLevels {
    std::vector<void (*)(Player&, int)> all;
};

void onBotLevel(Game& game, void (*give)(Player&, int)) { game.unsaved<GiftsForLevels>().all.push_back(give); }

static void raise(Player& bot, int level) {
    refreshAfter(bot, [&] {
        bot.setLevel(level);
        for (auto* give : bot.game.unsaved<GiftsForLevels>().all) guarded("a bot's growth", [&] { give(bot, level); });
    });
}

struct BotGrowth {
    int day = 0;  // the last day on which the bots have grown; 0: none yet
    RECORD(day)
};

// Each day a bot rises by a level on average, like a diligent player.
static void growBots(Game& game) {
    constexpr int maxLevelsPerDay = 2, maxDays = 14;  // maxDays: at once, after the server was off
    int& last = game.world<BotGrowth>().day;
    if (!game.lively || last == game.today()) return;
    int days = last == 0 ? 0 : std::min(game.today() - last, maxDays);
    last = game.today();
    for (Player* bot : game.bots()) {
        if (game.now() - lastOnline(*bot) > secondsOfDay) continue;
        int level = std::min(topLevel, int(bot->data.level) + game.dice.between(0, maxLevelsPerDay * days));
        if (level > bot->data.level) raise(*bot, level);
    }
}

static const Feature bots("bots", [](Game& game) { game.onClock(60, growBots); });

}
