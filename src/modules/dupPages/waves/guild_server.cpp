// The guild's dungeon. Each member fights its waves alone, and starts again each day. Cheers for the guild's best
// player raise the damage of all members. Every five waves bring gifts. Some open only when several members
// have passed those waves.

#include "config/DupPageRow.h"
#include "modules/chat/ChatServer.h"
#include "modules/dup/DupDefine.h"
#include "modules/dupPages/waves/WaveRun.h"
#include "server/Deeds.h"

namespace server {

using DupDefine::Guild_DupID;

// One cheer is worth 2 percent and the sum stops at 20 percent, which ten cheers reach.
constexpr int buffPerCheer = 200, maxBuff = 2000, wholeDamage = 10000;  // hundredths of a percent

// What is stored per player. The guild's buff and its best player aren't stored anywhere: they are
// worked out from the records of the members when needed.
struct GuildWaves {
    int day = 0;
    WaveProgress waves;
    bool hasCheered = false;
    int cheers = 0;     // received from other members
    WaveProgress owed;  // progress of an earlier day, whose unclaimed gifts must still be mailed
    // Clears the day's waves, claimed gifts and cheers, and keeps best. After a day with today at
    // 7 and one claimed gift, owed holds both, so that gift isn't paid again. After a day without
    // a passed wave the older owed stays, or it would be lost before it was mailed.
    void newDay() { *this = {.day = day, .waves = {.best = waves.best}, .owed = waves.today > 0 ? waves : owed}; }
    RECORD(day, waves, hasCheered, cheers, owed)
};

static WaveProgress& guildWaves(Player& player) { return player.get<GuildWaves>().waves; }
static bool isInGuild(Player& player) { return player.data.guildId != GuildId::None; }

static std::vector<Player*> membersWith(Player& player) {
    // Without this check players who have no guild would share the id None and count as one guild.
    // The player himself is part of the result.
    if (!isInGuild(player)) return {};
    std::vector<Player*> members = player.game.everybody();
    std::erase_if(members, [&](Player* one) { return one->data.guildId != player.data.guildId; });
    return members;
}

static Player* topPlayerOf(Player& player) {
    std::vector<Player*> members = membersWith(player);
    // Ranks by the highest wave ever, not by today's. Among equals max_element takes the first in
    // the list. A guild in which nobody has passed a wave has no best player.
    auto top = std::ranges::max_element(members, {}, [](Player* one) { return guildWaves(*one).best; });
    return top == members.end() || guildWaves(**top).best == 0 ? nullptr : *top;
}

// Adds up the cheers received by all members, not just by the best player, as that place can
// change hands during the day. Three cheers give 600, twelve give 2400 and are cut to 2000.
// Without a guild the sum is 0.
static int buffOf(Player& player) {
    int cheers = 0;
    for (Player* member : membersWith(player)) cheers += member->get<GuildWaves>().cheers;
    return std::min(cheers * buffPerCheer, maxBuff);
}

// The best player himself gets disenableCheer, just like a member of a guild without a best
// player.
static CheerType cheerStateOf(Player& player) {
    if (player.get<GuildWaves>().hasCheered) return CheerType::alreadyCheer;
    Player* top = topPlayerOf(player);
    return top && top != &player ? CheerType::enableCheer : CheerType::disenableCheer;
}

// Waves passed on some earlier day but not yet today: best 12 and today 4 leave 8. WaveRun raises
// best along with today, which keeps the difference from going below 0.
static int wavesToSweep(Player& player) {
    return isInGuild(player) ? guildWaves(player).best - guildWaves(player).today : 0;
}

static void sendGuildInfo(Player& player) {
    const WaveProgress& waves = guildWaves(player);
    player.send(SC_GUILD_EXP_INFO{{waves.next(conf::duplicate().at(Guild_DupID)), wavesToSweep(player), waves.today,
                                   buffOf(player), cheerStateOf(player)}});
}

static void onCSGuildExpInfo(Player& player, const CS_GUILD_EXP_INFO&) { sendGuildInfo(player); }

// ---- the best player

static void onCSGuildTopPlayerInfo(Player& player, const CS_GUILD_TOP_PLAYER_INFO&) {
    Player* top = topPlayerOf(player);
    if (!top) return player.send(SC_GUILD_TOP_PLAYER_INFO{});
    player.send(SC_GUILD_TOP_PLAYER_INFO{{top->id, top->data.playerName, int(top->data.avatar), guildWaves(*top).best,
                                          top->get<GuildWaves>().cheers, buffOf(player)}});
}

static void onCSDupGuildExpAddSupport(Player& player, const CS_DUP_GUILD_EXP_ADD_SUPPORT&) {
    // The state must be read before hasCheered is set, since it depends on it. enableCheer also
    // guarantees that topPlayerOf isn't null below.
    bool may = cheerStateOf(player) == CheerType::enableCheer;
    if (may) {
        player.get<GuildWaves>().hasCheered = true;
        ++topPlayerOf(player)->get<GuildWaves>().cheers;
    }
    player.send(SC_DUP_GUILD_EXP_ADD_SUPPORT{Granted(may)});
    // Sent after the cheer was counted, so the player sees the raised buff.
    sendGuildInfo(player);
}

// ---- gifts

static GuildWaveAward tierOf(Player& player, const GuildDupAwardRow& row, const WaveProgress& day) {
    // Two different measures meet here: members count by their best wave ever, while the player
    // himself must have passed the wave on the given day. For a row with type 10 and num 3, he
    // needs today at 10 or more and three members with a best of at least 10, himself included.
    auto hasPassedIt = [&](Player* one) { return guildWaves(*one).best >= row.type; };
    GuildWaveAward tier{row.type, GuildDupAwardState::disenableGet,
                        int(std::ranges::count_if(membersWith(player), hasPassedIt)), row.num};
    bool isEarned = day.today >= row.type && tier.wavePassNum >= row.num;
    // Claims are kept by row id, so the tiers of one wave are claimed separately, as members catch
    // up.
    if (contains(day.gifts, row.id)) tier.awardState = GuildDupAwardState::alreadyGet;
    else if (isEarned) tier.awardState = GuildDupAwardState::enableGet;
    return tier;
}

static void sendGuildGifts(Player& player) {
    SC_GUILD_EXP_AWARD_INFO packet;
    for (const GuildDupAwardRow& row : conf::dup_guild_award().rows())
        packet.list.push_back(tierOf(player, row, guildWaves(player)));
    player.send(packet);
}

// Marks the gifts that can be claimed as claimed, and returns their awards.
static Awards collectGifts(Player& player, WaveProgress& day, std::optional<int> wave = {}) {
    // The day is passed in so that the same rule serves today's progress and the one still owed.
    // The marks go into that record, and a second call on it finds nothing.
    Awards taken;
    for (const GuildDupAwardRow& row : conf::dup_guild_award().rows()) {
        // Without a wave, row.type is compared with itself, so gifts of all waves are taken.
        if (row.type != wave.value_or(row.type) || tierOf(player, row, day).awardState != GuildDupAwardState::enableGet)
            continue;
        day.gifts.push_back(row.id);
        std::ranges::copy(row.award, std::back_inserter(taken));
    }
    return taken;
}

static Awards takeGifts(Player& player, std::optional<int> wave = {}) {
    Awards taken = collectGifts(player, guildWaves(player), wave);
    if (!taken.empty()) grant(player, mergeSame(taken), BagSource::PASS_DUP);
    // Sent even if nothing was taken, so that the client's list matches the server again.
    sendGuildGifts(player);
    return taken;
}

// Gifts that weren't claimed on the day when they were earned come by mail. A player without a guild loses them.
static void mailOwedGifts(Player& player) {
    constexpr int textMail = 50121004, textMailBody = 50121005;
    // The exchange empties owed before the mail is made, so the same day can't be mailed twice.
    // Members are counted now, not as they stood on that day, so a tier that was short of members
    // may have opened since.
    WaveProgress last = std::exchange(player.get<GuildWaves>().owed, {});
    if (last.today > 0) mailWhatIsLeft(player, textMail, textMailBody, collectGifts(player, last));
}

static void onCSGuildExpAwardInfo(Player& player, const CS_GUILD_EXP_AWARD_INFO&) { sendGuildGifts(player); }

static void onCSGuildExpGetAward(Player& player, const CS_GUILD_EXP_GET_AWARD& request) {
    // A wave that has no tier ready gives an empty result, and the answer is then just the list of
    // gifts.
    Awards taken = takeGifts(player, request.wave);
    if (!taken.empty()) player.send(SC_GUILD_EXP_GET_AWARD{.awards = taken});
}

static void onCSGuildDupGetAll(Player& player, const CS_GUILD_DUP_GET_ALL&) {
    Awards taken = takeGifts(player);
    if (!taken.empty()) player.send(SC_GUILD_DUP_ONEKEY_REWARD{{GuildDupReward{taken}}});
}

// ---- the waves

static void onCSGuildExpSweep(Player& player, const CS_GUILD_EXP_SWEEP&) {
    constexpr int textNothingToSweep = 10348;
    if (!maySweepOrSay(player)) return;
    // Also stops a player without a guild, for whom wavesToSweep gives 0.
    if (wavesToSweep(player) == 0) return player.sayError(textNothingToSweep);
    WaveProgress& waves = guildWaves(player);
    const DupRow& row = conf::duplicate().at(Guild_DupID);
    Awards earned;
    while (waves.today < waves.best) {
        // The increment comes first, so the wave paid is the one just reached: from today 4 to
        // best 7 this pays waves 5, 6 and 7.
        for (const Award& award : awardsOfWave(player.game, row, conf::guild_duplicate(), ++waves.today))
            earned.push_back(award);
    }
    settleSweep(player, DupType::GuildDup, {{.awardItem = mergeSame(earned), .dupId = Guild_DupID}}, waves.best);
    sendGuildInfo(player);
    // Raising today can make gifts claimable, so their states are sent too.
    sendGuildGifts(player);
}

// Expects a real wave with a row in the limit table. Callers rule out 0 and waves beyond the last
// before they ask.
static bool hasLevelForWave(Player& player, int wave) {
    return player.data.level >= conf::guild_exp_monster_limit().at(wave).min_lv;
}

struct GuildRun : WaveRun {
    GuildRun(Game& game, Player& hero, const DupRow& row) : WaveRun(game, hero, row, conf::guild_duplicate()) {}
    // Fixed when the run is created, so cheers that arrive during the fight don't change its
    // damage.
    const int buff = buffOf(hero);

    WaveProgress& progress() override { return guildWaves(hero); }
    bool mayFight(int wave) override { return hasLevelForWave(hero, wave); }
    void onHurt(Actor& victim, Actor&, std::int64_t& damage) override {
        // Only monsters take more damage; the hero doesn't. A hit of 1000 with a buff of 600
        // becomes 1060. The division drops fractions, so a hit of 10 with a buff of 200 stays 10.
        if (victim.monster()) damage += damage * buff / wholeDamage;
    }
    void tellTrace(Player& one) override {
        one.send(SC_GUILDEXP_TRACE{.ts = {endTime},
                                   .wave = missionNumber(),
                                   .trace = {goalOf(missionNumber())},
                                   .buff = buff,
                                   .passedNum = progress().today});
    }
    void report(int lastWave, const Awards& earned) override {
        // Progress and gifts go out ahead of the report.
        sendGuildInfo(hero);
        sendGuildGifts(hero);
        hero.deliver(SC_GUILD_EXP_REPORT{.wave = lastWave, .awards = earned});
    }
};

static DupApplyResult refuseGuild(Player& player, const DupRow& row) {
    int wave = guildWaves(player).next(row);
    if (!isInGuild(player)) return DupApplyResult::noGuild;
    // Must come before the level check, which would otherwise look up wave 0.
    if (wave == 0) return DupApplyResult::alreadyPassed;
    return hasLevelForWave(player, wave) ? DupApplyResult::ok : DupApplyResult::levelTooLow;
}

static void onCSGuildExpReport(Player& player, const CS_GUILD_EXP_REPORT&) {
    if (auto* run = player.in<GuildRun>()) run->quit();
}

static void prepareGuildWaves(Player& player, int level) {
    const DupRow& row = conf::duplicate().at(Guild_DupID);
    // One wave for three levels above the entry level: 20 levels above give 6. Lower levels are
    // clamped to 0. As today isn't raised, the player can sweep these waves, and they count for
    // the gifts of his guild.
    guildWaves(player).best = std::clamp((level - row.enter_lev) / 3, 0, int(row.mission_list.size()));
}

static const Feature guildDungeon("dupGuild", [](Game& game) {
    addDupKind<GuildRun>(game, {DupType::GuildDup}, refuseGuild);
    game.on(onCSGuildExpInfo);
    game.on(onCSGuildTopPlayerInfo);
    game.on(onCSDupGuildExpAddSupport);
    game.on(onCSGuildExpAwardInfo);
    game.on(onCSGuildExpGetAward);
    game.on(onCSGuildDupGetAll);
    game.on(onCSGuildExpSweep);
    game.on(onCSGuildExpReport);
    // Owed gifts are mailed both when a player enters and when a new day begins, so a player who
    // stays online doesn't have to come back for them.
    game.onEnter(mailOwedGifts);
    game.onNewDay(mailOwedGifts);
    game.onStartAtLevel(prepareGuildWaves);
});

}
