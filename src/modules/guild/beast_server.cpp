// The guilds' beasts, and the home where members fight them.

#include "config/GuildRow.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/boss/world/BossServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/guild/GuildDefine.h"
#include "modules/guild/GuildRecords.h"
#include "modules/item/NeededServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "platform/base/Change.h"
#include "server/Activities.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Play.h"

namespace server {

constexpr int textIsCalled = 15808, textHours = 100625, textIsAtHome = 50132029, textCalled = 50132030,
              textPleaseCall = 50132031, textHasGrown = 50132032, textMailTitle = 50132033, textMailBody = 50132034,
              textHasFallen = 50132035, textHasLeft = 50132045, textGuildTooLow = 50132036, textCannotGo = 50132037;
// Rows of guild_boss_config. Growth only adds to the row, so a beast that starts at 352 never
// turns into the super beast at 351.
constexpr int firstBeast = 352, superBeast = 351;
constexpr int guildHomeMap = 900, fightersAtHome = 5;

// ---- a guild's beast

struct GuildBeast {
    GuildId guild{};
    int day = 0;
    int kind = firstBeast, exp = 0;
    bool normalCalled = false, superCalled = false;  // called today
    int atHome = 0;                                  // the row of the beast that is there now; 0: none
    std::int64_t leavesAt = 0;                       // when the beast leaves, even if nobody has beaten it
    std::string lastCaller = {};                     // the player who called the latest super beast
    int level = 0;                                   // of the beast that is there now; 0 until a player enters
    RECORD(guild, day, kind, exp, normalCalled, superCalled, atHome, leavesAt, lastCaller, level)

    const GuildBossRow& row() const { return conf::guild_boss_config().at(kind); }
    // One meal can pass several rows, and the surplus carries over. If a row asks for 100 and exp
    // is 90, feeding 30 leads to the next row with 20 left. A row that asks for 0 ends the growth,
    // and the rest is dropped.
    void feed(int more) {  // it grows once it has enough experience
        exp += more;
        for (; row().exp > 0 && exp >= row().exp; ++kind) exp -= row().exp;
        if (row().exp == 0) exp = 0;
    }
};

// World data, apart from GuildHome, so that beasts and wounds outlive a home that closes.
// beastOf() may append to `list`, so a reference to a beast holds only until another guild gets
// its first record.
struct GuildBeasts {
    std::vector<GuildBeast> list;
    std::map<GuildId, BossFight> wounds;  // damage to the beasts that are there now
    RECORD(list, wounds)
};

static BossFight& fightOf(Game& game, GuildId guild) { return game.world<GuildBeasts>().wounds[guild]; }

static void payFighter(Player&, const GuildBossRow&, Awards more = {});

// Players who have fought the beast are paid even if it has survived.
static void endUnbeaten(Game& game, GuildBeast& beast) {
    // Needs a beast at home. `atHome` is cleared before anybody is paid, so later checks find no
    // beast and can't pay again.
    const GuildBossRow& row = conf::guild_boss_config().at(std::exchange(beast.atHome, 0));
    for (const BossFighter& one : std::exchange(fightOf(game, beast.guild), {}).by) {
        if (Player* fighter = game.find(one.id)) payFighter(*fighter, row);
    }
}

// Hooked to the game's passes, so fighters are paid even if no member opens the page and the home
// is closed.
static void endOverdueFights(Game& game, double) {
    for (GuildBeast& beast : game.world<GuildBeasts>().list) {
        if (beast.atHome && game.now() >= beast.leavesAt) endUnbeaten(game, beast);
    }
}

// Brings the guild's record up to date before returning it: creates a missing one, begins a new
// day and ends an overdue fight. So even a mere query may change data and pay fighters. The guild
// must have a member, because the first one is read on a new day.
static GuildBeast& beastOf(Game& game, const Guild& guild) {
    constexpr int expFromBots = 30;  // per day
    std::vector<GuildBeast>& all = game.world<GuildBeasts>().list;
    auto* found = findIn(all, guild.id, &GuildBeast::guild);
    GuildBeast& beast = found ? *found : all.emplace_back(GuildBeast{guild.id});
    if (changeTo(beast.day, game.today())) {
        beast.normalCalled = beast.superCalled = false;
        // Fed once when the day has changed, however many days have passed: after three days
        // without a look-up, the beast gets 30, not 90.
        if (game.find(guild.members.front().id)->isBot()) beast.feed(expFromBots);
    }
    if (beast.atHome && game.now() >= beast.leavesAt) endUnbeaten(game, beast);
    return beast;
}

// ---- what members are told

static void onCSGuildBosspanel(Player& player, const CS_GUILD_BOSSPANEL&) {
    const Guild* guild = guildOf(player);
    if (!guild) return;
    const GuildBeast& beast = beastOf(player.game, *guild);
    player.send(SC_GUILD_BOSSPANEL{{.bossNotEmpty = beast.atHome != 0,
                                    .curExp = beast.exp,
                                    .maxExp = beast.row().exp,
                                    .itemTid = GuildDefine::GUILD_FEED_ID,
                                    .itemNum = countItem(player, GuildDefine::GUILD_FEED_ID),
                                    .curBossTid = beast.kind,
                                    .curBossState = beast.normalCalled,
                                    .nextBossTid = superBeast,
                                    .nextBossState = beast.superCalled,
                                    .preCallName = beast.lastCaller}});
}

// The text that says why no beast of that kind can be called now; 0: it can.
static int whyNotNow(Game& game, const Guild& guild, GuildBossKind kind) {
    // The first reason that applies is the answer. In the beast's hours, while today's normal
    // beast is still there, asking for the normal one gives textIsCalled, and asking for an
    // uncalled super one gives textIsAtHome.
    const GuildBeast& beast = beastOf(game, guild);
    if (guild.level < GuildDefine::LEVEL_OF_BEASTS) return textGuildTooLow;
    if (kind == GuildBossKind::super ? beast.superCalled : beast.normalCalled) return textIsCalled;
    if (!isActivityTime(game, ACTIVITY_ID::GUILD_BOSS)) return textHours;
    return beast.atHome ? textIsAtHome : 0;
}

static void onCSGuildBossCallInfo(Player& player, const CS_GUILD_BOSS_CALL_INFO& request) {
    const Guild* guild = guildOf(player);
    if (guild) player.send(SC_GUILD_BOSS_CALL_INFO{whyNotNow(player.game, *guild, request.kind), request.kind});
}

// Sends both kinds after a change, because a beast at home also blocks the call of the other kind.
static void tellBeastState(Game& game, const Guild& guild) {
    tellGuild(game, guild, SC_GUILD_BOSS_STATE{});
    for (GuildBossKind kind : {GuildBossKind::normal, GuildBossKind::super}) {
        tellGuild(game, guild, SC_GUILD_BOSS_CALL_INFO{whyNotNow(game, guild, kind), kind});
    }
}

// ---- the guild home

// Members fight their beast here. The home closes when nobody is in it, and GuildBeasts keeps the damage.
struct GuildHome : Play {
    GuildHome(Game& game, GuildId guild) : Play(game), guildId(guild) {}
    // An id instead of a pointer, since founding or dissolving a guild ends the validity of
    // pointers. The methods look the guild up again and expect that it may be gone.
    const GuildId guildId;

    // Each second the home stores the damage, adjusts the beast and sends away players who no
    // longer belong to the guild. For the others, onEnter() serves to refresh the ranking and the
    // shield.
    void onBegin() override {
        every(1, [this] {
            saveFight();
            updateBeast();
            for (Player* player : players()) {
                if (player->data.guildId != guildId) goHome(*player);
                else onEnter(*player);
            }
        });
    }

    void onEnd() override { saveFight(); }

    void onEnter(Player& player) override {
        if (!beast()) return;
        const BossFight& fight = fightOf(game, guildId);
        player.send(rankingFor(*beast()));
        player.send(SC_GUILD_SHIELDHP{beast()->tid, fight.shieldMax, fight.shield});
    }

    // `damage` is a reference, so it can be changed here before it counts. Hits on players pass
    // unchanged. A beast whose hours are over takes none, so it can't die and pay its fighters a
    // second time.
    void onHurt(Actor& victim, Actor&, std::int64_t& damage) override {
        if (!victim.monster()) return;
        if (isAtHome(*victim.monster())) fightOf(game, guildId).absorbOrRaiseShield(victim, damage);
        else damage = 0;
    }

    void onKill(Actor& dead, Actor&) override {
        Guild* guild = findGuild(game, guildId);
        if (!dead.monster() || !guild) return;
        const GuildBossRow& row = conf::guild_boss_config().at(dead.monster()->tid);
        // Otherwise updateBeast() would find a beast wanted but none alive, and spawn it again.
        beastOf(game, *guild).atHome = 0;
        fightOf(game, guildId) = {};
        tellAll(rankingFor(*dead.monster()));
        const Awards forAll = awardsOf(game, row.scene_show);
        // Starts with everybody here and loses each ranked fighter. If A, B and C are here and A
        // and D are ranked, A gets join_award and forAll in one grant, D gets join_award by mail,
        // and B and C get forAll.
        std::vector<Player*> others = players();
        for (Player* victor : dead.monster()->hurtBy.ranked()) {
            bool isHere = std::erase(others, victor) > 0;
            payFighter(*victor, row, isHere ? forAll : Awards());
        }
        for (Player* player : others) grant(*player, forAll, BagSource::WORLD_BOSS);
        constexpr std::int64_t fame = 50;
        addReputation(game, *guild, fame);
        announceToGuild(game, guildId, {textHasFallen, {param::monster(row.name)}});
        tellBeastState(game, *guild);
    }

    // Brings the monster in line with the record. If 352 is wanted and nothing is alive, it
    // spawns; if 0 is wanted and 352 is alive, it is removed. A beast that differs is only removed
    // here; its successor comes with the next call.
    void updateBeast() {
        const Guild* guild = findGuild(game, guildId);
        int wanted = guild ? beastOf(game, *guild).atHome : 0;
        if (wanted == (beast() ? beast()->tid : 0)) return;
        if (beast()) {  // the beast's hours are over
            for (Player* player : players()) player->tell(textHasLeft, {beast()->row.name});
            beast()->remove();
            if (guild) tellBeastState(game, *guild);
            return;
        }
        Monster& arrived = spawn(wanted, spot(guildHomeMap, "boss"));
        int& level = beastOf(game, *guild).level;
        Player* host = firstRealPlayer();
        // The first real player settles the level, and the record keeps it when the home closes.
        // So a host of level 60 decides it even for a player of level 90 who comes later. With
        // bots alone it stays 0.
        if (level == 0 && host) level = std::max(arrived.row.lv, int(host->data.level));
        if (level > 0) arrived.setLevel(level);
        fightOf(game, guildId).applyTo(arrived);
        callMates();
    }

    // Needs a beast and a real player. With two players here, up to three bots come; bots of other
    // guilds are passed over without using up a place.
    void callMates() {
        Player* host = firstRealPlayer();
        if (!beast() || !host) return;
        int missing = fightersAtHome - int(players().size());
        for (Player* mate : freeBots(*host)) {
            if (missing <= 0) return;
            if (mate->data.guildId != guildId) continue;
            travel(*mate, spot(guildHomeMap, "entry"));
            mate->sendTo(spot(guildHomeMap, "boss"));
            --missing;
        }
    }

private:
    Player* firstRealPlayer() {
        return findIf(players(), [](Player* one) { return !one->isBot(); });
    }
    Monster* beast() { return livingMonsters().empty() ? nullptr : livingMonsters().front(); }

    // After the beast's hours this is false, though the monster stays for up to a second. Its fighters are paid by then.
    bool isAtHome(const Monster& beast) {
        const Guild* guild = findGuild(game, guildId);
        return guild && beastOf(game, *guild).atHome == beast.tid;
    }

    void saveFight() {
        // A monster that has outlived its hours must not write its damage back: that fight is
        // already paid and emptied, and the next beast would inherit it.
        if (beast() && isAtHome(*beast())) fightOf(game, guildId).saveFrom(*beast());
    }

    static SC_GUILD_BOSSRANK rankingFor(const Monster& beast) {
        SC_GUILD_BOSSRANK packet{beast.tid, {}};
        for (const BossHurt& one : rankingOf(beast).list) {
            packet.list.push_back({one.rank, one.playerId, one.playerName, one.hurt, one.hurt});
        }
        return packet;
    }
};

// `more` is granted together with the award, because the client shows only the latest grant.
static void payFighter(Player& fighter, const GuildBossRow& row, Awards more) {
    did(fighter, {Did::fightBoss, row.id});
    more.insert(more.begin(), row.join_award.begin(), row.join_award.end());
    // The mail holds only join_award. Nothing is lost by that, because onKill() passes `more` only
    // for fighters who are here.
    if (fighter.in<GuildHome>()) return grant(fighter, more, BagSource::WORLD_BOSS);
    sendMail(fighter, lang(textMailTitle), lang(textMailBody, row.name), row.join_award);
}

static GuildHome* homeOf(Game& game, GuildId guild) {
    return game.running<GuildHome>([guild](GuildHome& one) { return one.guildId == guild; });
}

static void onCSGuildEntermap(Player& player, const CS_GUILD_ENTERMAP&) {
    const Guild* guild = guildOf(player);
    std::int64_t leftAt = player.get<GuildLife>().leftAt;
    // 0 means that the player has never left a guild. With a leftAt of 1000 and a wait of 600,
    // entry would be refused at 1599 and allowed at 1600.
    bool mustWait = leftAt > 0 && player.game.now() < leftAt + GuildDefine::REENTRY_WAIT;
    if (!guild || mustWait || player.currentPlay() || player.isDead()) return player.sayError(textCannotGo);
    GuildHome* home = homeOf(player.game, guild->id);
    if (!home) home = &player.game.begin<GuildHome>(guild->id);
    travel(player, home->spot(guildHomeMap, "entry"));
    if (isActivityTime(player.game, ACTIVITY_ID::GUILD_BOSS)) did(player, {Did::join, ACTIVITY_ID::GUILD_BOSS});
    home->updateBeast();
    // updateBeast() calls mates only when it spawns a beast. This call fills the places if the
    // beast was there already.
    home->callMates();
}

static void onCSGuildLeavemap(Player& player, const CS_GUILD_LEAVEMAP&) {
    if (player.in<GuildHome>()) goHome(player);
}

// ---- feeding and calling

static void onCSGuildBossfeed(Player& player, const CS_GUILD_BOSSFEED&) {
    constexpr int contribution = 5;
    Guild* guild = guildOf(player);
    if (!guild) return;
    GuildBeast& beast = beastOf(player.game, *guild);
    // Refused before a pill is taken, so none is wasted on a beast that was called today or is
    // fully grown.
    if (beast.normalCalled || beast.row().exp == 0) return;
    if (!takeItem(player, GuildDefine::GUILD_FEED_ID, 1)) return;
    int before = beast.kind;
    beast.feed(GuildUtil::EXP_OF_A_PILL);
    ++guild->pot.feedings;
    contribute(player, contribution);
    if (beast.kind != before)
        announceToGuild(player.game, guild->id, {textHasGrown, {param::monster(beast.row().name)}});
    tellGuild(player.game, *guild, SC_GUILD_BOSS_STATE{});
}

static Item::NeededCount neededPills(Player& player, int itemTId) {
    const Guild* guild = itemTId == GuildDefine::GUILD_FEED_ID ? guildOf(player) : nullptr;
    if (!guild) return {};
    const GuildBeast& beast = beastOf(player.game, *guild);
    return GuildUtil::pillsUntilGrown(beast.kind, beast.exp);
}

static void onCSGuildBosssummon(Player& player, const CS_GUILD_BOSSSUMMON& request) {
    constexpr int textMayNot = 50132020;
    Game& game = player.game;
    Guild* guild = guildOf(player);
    bool isSuper = request.kind == GuildBossKind::super;
    if (!guild || (!isSuper && request.kind != GuildBossKind::normal)) return;
    if (int reason = whyNotNow(game, *guild, request.kind)) return player.sayError(reason);
    // A greater number is a lower position. The normal beast needs the master or a deputy, while a
    // plain member may call the super one by paying.
    if (!isSuper && player.data.guildPosition > GUILD_POSITION_DEPUTYMAST) return player.sayError(textMayNot);
    GuildBeast& beast = beastOf(game, *guild);
    const GuildBossRow& row = conf::guild_boss_config().at(isSuper ? superBeast : beast.kind);
    if (isSuper) {
        // The last step that can refuse. superCalled is set right after it, so a repeated request
        // ends at whyNotNow() and costs nothing.
        if (!player.pay(UPDATE_GOLD, row.gold)) return;
    }
    (isSuper ? beast.superCalled : beast.normalCalled) = true;
    // The wounds need no reset here, because both a victory and endUnbeaten() have emptied them.
    beast.atHome = row.id;
    beast.level = 0;
    // The end of the activity, not a fixed span, so a late call leaves only a short fight.
    beast.leavesAt = activityEnd(game, ACTIVITY_ID::GUILD_BOSS);
    if (isSuper) {
        beast.lastCaller = player.data.playerName;
        grant(player, row.summon_award, BagSource::OTHER);
    }
    announceToGuild(
        game, guild->id,
        {textCalled, {param::player(player), param::monster(row.name), param::link(FunWayfindingType::GuildBoss)}});
    // Members who are at home meet the beast at once. Without an open home it waits in the record
    // until somebody enters.
    if (GuildHome* home = homeOf(game, guild->id)) home->updateBeast();
    tellBeastState(game, *guild);
}

// A player asks the leaders to call the beast. A leading bot calls it a moment later.
static void onCSGuildCallBoss(Player& player, const CS_GUILD_CALL_BOSS&) {
    constexpr double secondsToAnswer = 3;
    Guild* guild = guildOf(player);
    if (!guild) return;
    if (int reason = whyNotNow(player.game, *guild, GuildBossKind::normal)) return player.sayError(reason);
    announceToGuild(player.game, guild->id, {textPleaseCall, {param::player(player)}});
    Player* leader = leadingBot(player.game, *guild);
    if (!leader) return;
    // The bot sends an ordinary request, which is checked anew. If somebody else calls the beast
    // within the three seconds, the bot's call is refused.
    auto call = [leader] { leader->ask(CS_GUILD_BOSSSUMMON{GuildBossKind::normal}); };
    player.game.timers.addTimer(call, secondsToAnswer, 1);
}

static const Feature beast("guildBeast", [](Game& game) {
    onNeed(game, neededPills);
    game.onPass(endOverdueFights);
    game.on(onCSGuildBosspanel);
    game.on(onCSGuildBossCallInfo);
    game.on(onCSGuildEntermap);
    game.on(onCSGuildLeavemap);
    game.on(onCSGuildBossfeed);
    game.on(onCSGuildBosssummon);
    game.on(onCSGuildCallBoss);
});

}
