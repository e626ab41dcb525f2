#include "server/Bots.h"

#include "modules/guild/GuildServer.h"
#include "server/Body.h"
#include "server/Fight.h"
#include "server/Newcomers.h"
#include "server/Play.h"

namespace server {

static int numberOf(const Player& bot) { return int(std::int64_t(bot.id) - std::int64_t(FIRST_BOT)); }

// Most bots go to bed between 23:00 and 01:00. A third of them sleep from 08:00, so that players meet somebody at night.
// Among these are the guilds' elders: each guild has an officer awake at any hour, who accepts newcomers.
static std::int64_t secondsSinceBedtime(const Player& bot) {
    constexpr std::int64_t morning = 8 * 3600, night = 23 * 3600, secondsApart = 2400;
    std::int64_t bedtime = numberOf(bot) / 3 % 3 == 0 ? morning : night + numberOf(bot) % 4 * secondsApart;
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

// A bot at the highest level still becomes stronger: each of these steps is worth about a level.
struct Training {
    int steps = 0;
    RECORD(steps)
};

static void addTraining(Player& player, Attributes& sum) {
    constexpr std::int64_t attackPerStep = 100;
    if (player.isBot()) addTo(sum, balancedAttributes(attackPerStep * player.get<Training>().steps));
}

// Every fourth bot plays little: so a beginner meets players of his strength in later months, too.
static int maxProgressOf(const Player& bot) {
    constexpr int levelsOfCasualBot = 10, maxSteps = 30;
    int number = numberOf(bot);
    return number % 4 == 2 ? startLevelOf(bot) + levelsOfCasualBot : topLevel + number * 7 % maxSteps;
}

static void grow(Player& bot, int levels) {
    int& steps = bot.get<Training>().steps;
    int before = int(bot.data.level) + steps, progress = std::min(before + levels, maxProgressOf(bot));
    if (progress <= before) return;
    int level = std::min(progress, topLevel);
    steps = progress - level;
    refreshAfter(bot, [&] {
        bot.setLevel(level);
        for (auto* give : bot.game.unsaved<GiftsForLevels>().all) guarded("a bot's growth", [&] { give(bot, level); });
    });
}

struct BotGrowth {
    int day = 0;  // the last day on which the bots have grown; 0: none yet
    RECORD(day)
};

// Each day, bots rise by a level on average, like a diligent player.
static void growBots(Game& game) {
    constexpr int maxLevelsPerDay = 2, maxDays = 14;  // maxDays: at once, after the server was off
    int& last = game.world<BotGrowth>().day;
    if (!game.lively || last == game.today()) return;
    int days = last == 0 ? 0 : std::min(game.today() - last, maxDays);
    last = game.today();
    for (Player* bot : game.bots()) {
        bool isAwayForDays = game.now() - lastOnline(*bot) > secondsOfDay;
        if (!isAwayForDays) grow(*bot, game.dice.between(0, maxLevelsPerDay * days));
    }
}

static const Feature bots("bots", [](Game& game) {
    game.onAttributes(addTraining);
    game.onClock(60, growBots);
});

}
