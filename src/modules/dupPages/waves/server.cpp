// The experience dungeon, and what the guild's dungeon shares with it. The experience dungeon begins at the first wave
// each day, but pays its gift for each block of five waves only once.

#include "config/ItemDefine.h"
#include "config/SystemParamRow.h"
#include "config/VipRow.h"
#include "core/game/BattleCodes.h"
#include "modules/dup/DupDefine.h"
#include "modules/dupPages/waves/WaveRun.h"
#include "server/Deeds.h"

namespace server {

using DupDefine::EXP_DUP_ID, DupDefine::wavesPerBlock;

// The row is found by the last wave of the block, and the position within the block is added to
// its exp_award. Wave 7 uses the row of wave 10 and adds 6 % 5 = 1.
Awards awardsOfWave(Game& game, const DupRow& row, const Table<DupBlockRow>& blocks, int wave) {
    return awardsWithBonus(game, row,
                           blocks.at(DupDefine::lastWaveOfBlock(wave)).exp_award + (wave - 1) % wavesPerBlock);
}

WaveRun::WaveRun(Game& game, Player& hero, const DupRow& row, const Table<DupBlockRow>& blocks)
    : DupRun(game, hero, row), blocks_(blocks) {}

// progress() is pure virtual here, so the first wave can't be worked out in the constructor. It
// must not be 0 at this point; refuseExp and refuseGuild turn such players away.
void WaveRun::onStart() {
    firstWave = progress().next(row);
    startWave(firstWave);
}

void WaveRun::startWave(int wave) {
    startMission(wave);
    // Needs the mission that startMission has just begun. The limit counts from now, so time left
    // over from the wave before isn't carried along.
    endTime = game.now() + mission().total_time;
}

// Experience isn't granted through the bag: the client would open a window in the middle of the fight.
static void payAtOnce(Player& player, const Awards& awards) {
    for (const Award& award : awards) {
        if (award.itemTId == EXP_ITEM_TID) player.gainExp(award.cnt, BattleDefine::ExpSourceType::DupComplete);
        else grant(player, {award}, BagSource::PASS_DUP);
    }
}

// Pays and records a wave, then begins the next one or ends the run. As payment is made here, a
// later defeat doesn't cost the player what he has earned; earned_ just feeds the report.
void WaveRun::onMissionCleared() {
    // lastPassed_ is still 0 at the first cleared wave, so a run counts as one pass however many
    // waves follow.
    if (lastPassed_ == 0) countPass(hero, row);
    int wave = lastPassed_ = missionNumber();
    Awards awards = awardsOfWave(game, row, blocks_, wave);
    payAtOnce(hero, awards);
    earned_.insert(earned_.end(), awards.begin(), awards.end());
    // A run that isn't of today leaves today's progress alone, but can still raise best.
    if (isOfToday()) progress().today = wave;
    progress().best = std::max(progress().best, wave);
    did(hero, {Did::wave, row.id, wave});

    // The size check keeps mayFight from being asked about a wave beyond the list. If the hero may
    // not fight the next wave, the run ends as a win.
    bool goesOn = wave < std::ssize(row.mission_list) && mayFight(wave + 1);
    if (goesOn) startWave(wave + 1);
    // Follows startWave, because onWavePassed may look at the new wave's number and monsters. The
    // wave that was passed is kept in a local variable for the same reason: missionNumber() has
    // moved on.
    onWavePassed();
    if (goesOn) tellTraces();
    else win();
}

void WaveRun::quit() {
    // Must be set before lose(), as onLose reads it.
    hasQuit_ = true;
    lose();
}

void WaveRun::onWin(Player& one) {
    one.send(SC_DUP_COMPLETE{});
    report(lastPassed_, mergeSame(earned_));
}

void WaveRun::onLose(Player& one) {
    // A defeat before the first passed wave is shown as an ordinary one. A player who quits gets
    // the report even then, with wave 0 and no awards.
    if (lastPassed_ == 0 && !hasQuit_) DupRun::onLose(one);
    else report(lastPassed_, mergeSame(earned_));
}

// ---- the experience dungeon

struct ExpWaves {
    int day = 0;
    WaveProgress waves;
    // best and gifts outlast the day, which is why a gift of this dungeon is paid once and not
    // daily.
    void newDay() { waves.today = 0; }
    RECORD(day, waves)
};

// With no free attempts, a reset has to be bought.
constexpr Attempts expResets{.function = EXP_DUP_ID, .free = 0};

static WaveProgress& expWaves(Player& player) { return player.get<ExpWaves>().waves; }

// Goes by the best wave ever, so neither a new day nor a reset locks a gift again.
static GuildDupAwardState stateOfGift(Player& player, int wave) {
    if (contains(expWaves(player).gifts, wave)) return GuildDupAwardState::alreadyGet;
    return wave <= expWaves(player).best ? GuildDupAwardState::enableGet : GuildDupAwardState::disenableGet;
}

static void sendExpInfo(Player& player) {
    const WaveProgress& waves = expWaves(player);
    player.send(SC_DUP_EXP_INFO{.wave = waves.next(conf::duplicate().at(EXP_DUP_ID)),
                                .historyMaxDupNo = waves.best,
                                .buyResetNum = expResets.bought(player),
                                .isNeedReset = waves.today > 0});
}

static void sendExpGifts(Player& player) {
    SC_DUP_EXP_AWARD_INFO packet{.rewardDupID = EXP_DUP_ID, .rewardCurDupID = expWaves(player).best};
    for (const DupBlockRow& block : conf::dup_exp().rows())
        packet.list.push_back({block.no, stateOfGift(player, block.no)});
    player.send(packet);
}

static void onCSDupExpInfo(Player& player, const CS_DUP_EXP_INFO&) { sendExpInfo(player); }
static void onCSDupExpAwardInfo(Player& player, const CS_DUP_EXP_AWARD_INFO&) { sendExpGifts(player); }

static void onCSDupExpGetAward(Player& player, const CS_DUP_EXP_GET_AWARD& request) {
    const DupBlockRow* block = conf::dup_exp().find(request.wave);
    // A gift is known by the last wave of its block, so wave 7 finds no row and is refused. The
    // null check must come before the state is asked for.
    bool isDue = block && stateOfGift(player, request.wave) == GuildDupAwardState::enableGet;
    if (isDue) {
        expWaves(player).gifts.push_back(request.wave);
        grant(player, awardsWithBonus(player.game, conf::duplicate().at(EXP_DUP_ID), block->dup_award),
              BagSource::PASS_DUP);
    }
    player.send(SC_DUP_EXP_GET_AWARD{.result = Refused(!isDue), .wave = request.wave});
}

static void onCSDupExpReset(Player& player, const CS_DUP_EXP_RESET&) {
    if (!maySweepOrSay(player)) return;
    const VipRow* vip = conf::vip_data().find(player.data.vip);
    int price = conf::systemParam(DupDefine::paramExpResetPrice);
    bool isOfUse = expWaves(player).today > 0;
    // Buying comes second, so a player with nothing to reset doesn't use up an attempt. Without a
    // VIP row the limit is 0. After the reset the next run begins at wave 1, while best and the
    // claimed gifts stay.
    if (isOfUse && expResets.buy(player, vip ? vip->exp_dup : 0, price)) expWaves(player).today = 0;
    sendExpInfo(player);
}

struct ExpRun : WaveRun {
    ExpRun(Game& game, Player& hero, const DupRow& row) : WaveRun(game, hero, row, conf::dup_exp()) {}

    WaveProgress& progress() override { return expWaves(hero); }
    void tellTrace(Player& one) override {
        one.send(SC_DUP_EXP_TRACE{
            .ts = {endTime}, .enterWave = firstWave, .wave = missionNumber(), .trace = {goalOf(missionNumber())}});
    }
    void onWavePassed() override {
        // The passed wave may have raised best and so opened a gift.
        sendExpGifts(hero);
        // The next wave has already begun by now, so its monsters are alive and missionNumber() is
        // its number. After the final wave there is nothing to announce. The flag marks the last
        // wave of a block, such as 10.
        if (!livingMonsters().empty())
            hero.send(SC_DUP_EXP_NEXTWAVE{missionNumber() % wavesPerBlock == 0, missionNumber()});
    }
    void report(int lastWave, const Awards& earned) override {
        hero.deliver(SC_DUP_EXP_REPORT{.wave = lastWave, .awards = earned});
    }
};

static DupApplyResult refuseExp(Player& player, const DupRow& row) {
    return expWaves(player).next(row) == 0 ? DupApplyResult::alreadyPassed : DupApplyResult::ok;
}

static void onCSDupExpReport(Player& player, const CS_DUP_EXP_REPORT&) {
    // A request from a player who isn't in such a run is ignored.
    if (auto* run = player.in<ExpRun>()) run->quit();
}

// A character that starts at a higher level has passed the waves that are easy for him. The last gift is still
// unclaimed.
static void prepareExp(Player& player, int level) {
    const DupRow& row = conf::duplicate().at(EXP_DUP_ID);
    WaveProgress& waves = expWaves(player);
    // One wave for three levels, counted from one level above the entry level: 37 levels above
    // give 36 / 3 = 12.
    waves.best = std::clamp((level - row.enter_lev - 1) / 3, 0, int(row.mission_list.size()));
    // Marks a gift as claimed if a whole further block is passed as well. With best 12, gift 5 is
    // marked since 10 <= 12, but gift 10 isn't since 15 > 12, so the player can claim it.
    for (int wave = wavesPerBlock; wave + wavesPerBlock <= waves.best; wave += wavesPerBlock)
        waves.gifts.push_back(wave);
}

static const Feature expDungeon("dupExp", [](Game& game) {
    addDupKind<ExpRun>(game, {DupType::EXP}, refuseExp);
    game.on(onCSDupExpInfo);
    game.on(onCSDupExpAwardInfo);
    game.on(onCSDupExpGetAward);
    game.on(onCSDupExpReset);
    game.on(onCSDupExpReport);
    game.onStartAtLevel(prepareExp);
});

}
