// The guild war. Each room has its own battle, begun by the first player. At first the boss belongs to nobody. When it
// dies, it passes to the guild with the most damage, which defends it after its respawn.

#include "config/ActivityRow.h"
#include "config/GuildWarRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/chat/ChatServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/guild/GuildServer.h"
#include "modules/guildWar/GuildWarDefine.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "protocol/GuildWarProtocol.h"
#include "server/Activities.h"
#include "server/Awards.h"
#include "server/Battle.h"
#include "server/Body.h"
#include "server/Deeds.h"
#include "server/Place.h"

namespace server {

using GuildWarDefine::BOSS_ID, GuildWarDefine::CAMP_ATTACK, GuildWarDefine::CAMP_DEFENSE, GuildWarDefine::RES_POINTS;

constexpr int warMap = 905, warSeconds = 300, rooms = 3, fightersPerGuild = 6;
constexpr int resource = 2513001, resourcesPerSide = 4, secondsToNextResource = 12, secondsToNextBoss = 12;
// A guild's bonus grows in whole levels: 12 resources make 12 / 5 = 2 levels, so 2 * 4 = 8
// percent, and the remaining 2 count towards the third level.
constexpr int resourcesPerLevel = 5, percentPerLevel = 4;
constexpr int damageDivisor = 5;  // between players
// Between players, the stronger one's damage is also divided by this power of the ratio of their strengths. With 3, both
// would win equally often. With 1, a diligent player would kill so many weaker ones that his guild would always win.
constexpr double powerOfRatio = 2.5;
constexpr int pointsOfPlayer = 15, pointsOfResource = 6, pointsOfBoss = 60;
// points for each member of the guild that owns the boss, and the seconds between them
constexpr int pointsOfHolding = 2, secondsOfHolding = 5;
constexpr int pointsForDamage = 50;  // for damage to the boss: one for each fiftieth of its hit points
constexpr int awardOfFirst = 2513301, awards = 4;
constexpr int textNotBegun = 50134003, textRoomIsOver = 50134004, textTaken = 50134005;
constexpr int textJoinConditions = 86669;

struct LastWar {  // the last war with a result, in any room
    std::string guildName, roleName;
    std::vector<GuildWarRank> ranks;
    RECORD(guildName, roleName, ranks)
};

struct GuildWarService {  // a player's record in this war
    std::int64_t until = 0;
    std::int64_t score = 0, hurt = 0;  // hurt: damage that hasn't brought a point yet
    int tier = 1;                      // the award that the player is collecting points for
    RECORD(until, score, hurt, tier)
};

// Places from 4 on share the last award: place 7 becomes min(7, 4) = 4, hence id 2513304. The rank
// must be at least 1, which onDecided() checks before the call.
static Awards awardForPlace(Game& game, int rank) { return awardsOf(game, awardOfFirst + std::min(rank, awards) - 1); }

// One room's battle. Damage to the boss adds up per guild in hurts_ until its death, when
// passBossOn() chooses the owner. Points pass through score(), which raises the player's own
// record and his guild's sum together. Gathering fills gathered_, from which bonusOf() derives
// extra damage. The sums are kept under the guild a player has at that moment, so they stay with
// it if he leaves.
struct GuildWarBattle : Battle {
    GuildWarBattle(Game& game, int room) : Battle(game, warSeconds), room(room) {
        activity = ACTIVITY_ID::GUILD_WAR;
        // Both times are set to the activity's end, whatever the moment at which the room was
        // begun.
        closingTime = endTime = activityEnd(game, activity);
    }
    const int room;

    void admit(Player& player) {
        // The first player's level becomes the boss's for the whole battle, respawns included.
        // This comes before enter(), so that the boss stands there when he arrives.
        if (level_ == 0) prepare(int(player.data.level));
        enter(player);
        // The count is taken anew for each bot. Beside one real player, who counts as 4, two bots
        // of his guild get in (4, 5, then 6 is full); a guild without real players gets up to six.
        for (Player* bot : freeBots(player)) {
            if (guildOf(*bot) && countFighters(bot->data.guildId) < fightersPerGuild) enter(*bot);
        }
    }

    void onEnter(Player& one) override {
        // The timers wait for the first real player and start once. A second set would double the
        // points for holding the boss.
        bool isFirst = !hasTimers_ && !one.isBot();
        Battle::onEnter(one);
        if (isFirst) {
            hasTimers_ = true;
            every(1, [this] { tellHurt(); });
            every(secondsOfHolding, [this] { scoreHolders(); });
        }
        // A newcomer needs the whole state now: tellHurt() sends nothing until the boss's health
        // changes, and bonuses are otherwise sent when somebody gathers or asks.
        one.send(SC_GUILD_WAR_INFO{holder()});
        tellScore(one);
        one.send(SC_GUILD_WAR_BOSS_HURT{hurtFor(one)});
        tellRanking(one);
        for (int kind = 0; kind < GUILD_WAR_BUFFS; ++kind) tellBuff(one, kind);
    }

    Spot reliveAt(Player& one) override { return homeOf(one); }

    // ---- fighting

    void onHurt(Actor& victim, Actor& by, std::int64_t& damage) override {
        Player* player = by.player();
        // At equal strength the ratio is 1 and damage is divided by 5. At a ratio of 2 the power
        // is about 5.7, so the divisor is about 28.
        if (player && victim.player())
            weaken(victim, damage, damageDivisor * std::pow(strengthRatio(by, victim), powerOfRatio));
        // The bonus is taken from the damage already weakened, and it works on monsters too. With
        // 8 percent, 1000 becomes 1080, while 12 gains nothing because 96 / 100 is 0.
        if (player) damage += damage * bonusOf(player->data.guildId) / 100;
        if (!player || !victim.monster() || victim.monster()->tid != BOSS_ID) return;
        // Damage beyond the boss's remaining health doesn't count. With 1000000 hit points a part
        // is 20000; the minimum of 1 prevents a division by zero when there are fewer than 50.
        std::int64_t done = std::min(damage, victim.data.hp),
                     part = std::max<std::int64_t>(1, victim.data.maxHp / pointsForDamage);
        // the player may have left his guild
        if (player->data.guildId != GuildId::None) hurts_[player->data.guildId] += done;
        // This refers to the saved record, so small hits add up. With a part of 100 and a rest of
        // 30, a hit of 250 makes 280: 2 points, and 80 stay for later.
        std::int64_t& rest = scoreRecordOf(*player).hurt;
        rest += done;
        if (rest >= part) score(*player, int(rest / part));
        rest %= part;
    }

    void onKill(Actor& dead, Actor& by) override {
        Monster* fallen = dead.monster();
        Player* player = by.player();
        if (!fallen && player) return score(*player, pointsOfPlayer);
        if (!fallen) return;
        if (fallen->tid == resource) return onGathered(*player, fallen->where());
        // The last blow brings its player points but doesn't decide the owner, which depends on
        // the damage in hurts_. The boss passes on even if no player struck that blow.
        if (player) score(*player, pointsOfBoss);
        passBossOn();
    }

    void onDecided() override {
        if (level_ == 0) return;
        // One ranking, taken before the loop, serves all results, so everybody is judged by the
        // same places.
        Ranked ranked = rankedGuilds();
        if (!ranked.empty()) {
            Guild& winner = *findGuild(game, ranked[0].first);
            // The rooms share this one record, so the room decided last stays in it. A battle
            // without a ranked guild leaves the previous result.
            game.world<LastWar>() = {winner.name, game.find(winner.master().id)->data.playerName, named(ranked)};
            announce(game, {textTaken, {param::guild(winner.name)}});
        }
        for (Player* one : players()) {
            GuildWarResult result = resultFor(*one, ranked);
            // The order matters: a player without a place must not use up his claim, which he may
            // still need in another battle of this opening.
            if (result.rank > 0 && claimRankAward(*one)) {
                Awards earned = awardForPlace(game, result.rank);
                for (const Award& award : earned) result.goods.push_back({award.itemTId, award.cnt});
                grant(*one, earned, BagSource::OTHER);
            }
            if (result.rank == 1) did(*one, {Did::win, ACTIVITY_ID::GUILD_WAR});
            sendHome(*one, SC_GUILD_WAR_RESULT{result});
        }
    }

    // kind 0: the bonus of the player's guild; 1: that of the strongest other guild
    void tellBuff(Player& one, int kind) {
        // With 12 gathered the packet holds level 2, 4 percent per level, 12 in all and 2 towards
        // the next. Any kind but 0 is treated as 1, so callers check the range.
        GuildId guild = kind == 0 ? one.data.guildId : strongestExcept(one.data.guildId);
        int gathered = valueIn(gathered_, guild);
        one.send(SC_GUILD_WAR_BUFF{
            kind, {gathered / resourcesPerLevel, percentPerLevel, gathered, gathered % resourcesPerLevel}});
    }

private:
    using Ranked = std::vector<std::pair<GuildId, std::int64_t>>;

    // Without Battle:: the name would find this member itself, which is no template.
    GuildWarService& scoreRecordOf(Player& one) const { return Battle::scoreRecordOf<GuildWarService>(one); }

    void prepare(int level) {
        level_ = level;
        spawn(BOSS_ID, spot(warMap, "boss")).setLevel(level);
        for (Vec2 point : RES_POINTS) {
            for (int i = 0; i < resourcesPerSide; ++i) putResource(point);
        }
    }

    void putResource(Vec2 around) {
        Spot at = spot(warMap, around);
        // Several resources share a point, so each is moved to a free place around it.
        at.at = at.place->freePointNear(around, 150);
        spawn(resource, at);
    }

    // A real player counts for four, because he earns as many points as several bots.
    int countFighters(GuildId guild) {
        int count = 0;
        for (Player* one : players()) {
            if (one->data.guildId == guild) count += one->isBot() ? 1 : 4;
        }
        return count;
    }

    int campOf(const Player& one) const {
        // Without the first test, players without a guild would become defenders of a boss that
        // nobody owns.
        return holder_ != GuildId::None && one.data.guildId == holder_ ? CAMP_DEFENSE : CAMP_ATTACK;
    }
    // Odd and even guild ids start on different sides. Members of a guild thus enter and relive
    // together, but several guilds may share a side.
    Spot homeOf(Player& one) { return spot(warMap, int(std::int64_t(one.data.guildId) % 2) == 0 ? "west" : "east"); }

    void enter(Player& player) {
        // The camp is set before the journey, so that he doesn't arrive with one from elsewhere.
        player.set(UPDATE_ATTRIB_CAMP, campOf(player));
        travel(player, homeOf(player));
        did(player, {Did::join, ACTIVITY_ID::GUILD_WAR});
        player.sendTo(spot(warMap, "boss"));
    }

    // ---- the boss

    GuildWarHolder holder() {
        // This is the boss's post, not where it stands at the moment. It is filled in even without
        // an owner, because gotoBoss() on the client needs it. The names then stay empty, which
        // the client reads as a free boss.
        Vec2 at = spot(warMap, "boss").at;
        GuildWarHolder result{.masterX = int(at.x), .masterY = int(at.y)};
        if (Guild* guild = findGuild(game, holder_)) {
            Player& leader = *game.find(guild->master().id);
            result.guildID = guild->id;
            result.guildName = guild->name;
            result.roleName = leader.data.playerName;
            result.masterID = leader.id;
        }
        return result;
    }

    void passBossOn() {
        // On equal damage the guild that comes first in the map, the one with the lower id, wins.
        // If hurts_ is empty, the old owner stays. The new owner must be set before the camps and
        // the packet below, which are derived from it.
        auto max = std::ranges::max_element(hurts_, {}, [](const auto& one) { return one.second; });
        if (max != hurts_.end()) holder_ = max->first;
        hurts_.clear();
        for (Player* one : players()) one->set(UPDATE_ATTRIB_CAMP, campOf(*one));
        tellAll(SC_GUILD_WAR_INFO{holder()});
        after(secondsToNextBoss, [this] {
            // The owner can still be None, if nobody with a guild has hurt the boss. The respawned
            // boss is a new monster and needs its level again.
            Monster& boss = spawn(BOSS_ID, spot(warMap, "boss"), 1, holder_ == GuildId::None ? 0 : CAMP_DEFENSE);
            boss.setLevel(level_);
        });
    }

    void scoreHolders() {
        for (Player* one : players()) {
            // Two points every five seconds make 24 a minute for each living member, bots
            // included. This goes on while the boss awaits its respawn.
            if (campOf(*one) == CAMP_DEFENSE && !one->isDead()) score(*one, pointsOfHolding);
        }
    }

    GuildWarBossHurt hurtFor(Player& one) {
        std::vector<Monster*> boss = livingMonsters(BOSS_ID);
        // These values stand for a dead boss: all of its health is gone.
        GuildWarBossHurt result{.totalHp = 100, .totalHurt = 100};
        if (!boss.empty()) {
            result.totalHp = boss[0]->data.maxHp;
            result.totalHurt = result.totalHp - boss[0]->data.hp;
        }
        for (auto [guild, hurt] : hurts_) {
            if (const Guild* known = findGuild(game, guild)) result.hurts.push_back({known->name, hurt});
        }
        std::ranges::sort(result.hurts, std::greater(), &GuildWarHurt::hurt);
        // The place comes from the points, although the list above is sorted by damage.
        result.guildRank = rankOf(one.data.guildId, rankedGuilds());
        return result;
    }
    void tellHurt() {
        std::vector<Monster*> boss = livingMonsters(BOSS_ID);
        std::int64_t hp = boss.empty() ? 0 : boss[0]->data.hp;
        // However many hits fall within a second, they cause one packet, and an unchanged boss
        // causes none. A dead boss counts as 0.
        if (toldHp_ == hp) return;
        toldHp_ = hp;
        for (Player* one : players()) {
            if (!one->isBot()) one->send(SC_GUILD_WAR_BOSS_HURT{hurtFor(*one)});
        }
    }

    // ---- resources

    void onGathered(Player& by, Spot where) {
        // Without a guild he earns the points but adds to no bonus.
        if (by.data.guildId != GuildId::None) ++gathered_[by.data.guildId];
        score(by, pointsOfResource);
        // Everybody is told, because this guild may be the strongest rival of any other.
        for (Player* one : players()) {
            for (int kind = 0; kind < GUILD_WAR_BUFFS && !one->isBot(); ++kind) tellBuff(*one, kind);
        }
        auto [first, second] = RES_POINTS;
        bool isFirst = (where.at - first).length() < (where.at - second).length();
        // The new resource belongs to the point nearer to the one gathered, so each side keeps its
        // number. The point is copied, since the local names are gone when the timer fires.
        after(secondsToNextResource, [this, point = isFirst ? first : second] { putResource(point); });
    }

    std::int64_t bonusOf(GuildId guild) const {
        auto* found = findIn(gathered_, guild);
        // The division comes first, so that only full levels count: 14 / 5 * 4 is 8, whereas 14 *
        // 4 / 5 would be 11.
        return found ? *found / resourcesPerLevel * percentPerLevel : 0;
    }
    GuildId strongestExcept(GuildId own) const {
        GuildId best{};
        int max = 0;
        for (auto [guild, count] : gathered_) {
            // A tie keeps the guild with the lower id. If no other guild has gathered anything,
            // the result is the empty id.
            if (guild != own && count > max) {
                best = guild;
                max = count;
            }
        }
        return best;
    }

    // ---- scores

    void score(Player& one, int points) {
        GuildWarService& own = scoreRecordOf(one);
        own.score += points;
        scores_[one.data.guildId] += points;
        const HegemonyAwardRow* row = conf::gang_hegemony_award().find(own.tier);
        // One gain can pass several thresholds. If they were 10 and 20, going from 8 to 23 would
        // pay both and leave tier at 3. After the last row find() yields nothing and the loop
        // ends. As tier is in the saved record, coming back doesn't pay again.
        while (row && own.score >= row->score) {
            grant(one, doubled(row->award_items, isDoubled(game, AreaDefine::GUILD_WAR)), BagSource::OTHER);
            row = conf::gang_hegemony_award().find(++own.tier);
        }
        tellScore(one);
        for (Player* other : players()) {
            if (!other->isBot()) tellRanking(*other);
        }
    }
    void tellScore(Player& one) { one.send(SC_GUILD_WAR_MY_INFO{scoreRecordOf(one).score, scoreRecordOf(one).tier}); }

    Ranked rankedGuilds() const {  // without guilds that have been dissolved
        Ranked ranked(scores_.begin(), scores_.end());
        // named() and onDecided() use the guilds found by these ids without a test, so they depend
        // on this filter. It also drops the points of players without a guild.
        std::erase_if(ranked, [this](const auto& one) { return !findGuild(game, one.first); });
        // Guilds with equal points stay in the order of their ids.
        std::ranges::stable_sort(ranked, std::greater(), [](const auto& one) { return one.second; });
        return ranked;
    }
    static int rankOf(GuildId guild, const Ranked& ranked) {
        return placeIn(ranked, guild, [](const auto& one) { return one.first; });
    }
    std::vector<GuildWarRank> named(const Ranked& ranked) {
        std::vector<GuildWarRank> all;
        for (auto [id, score] : ranked) all.push_back({findGuild(game, id)->name, score});
        return all;
    }
    void tellRanking(Player& one) {
        Ranked ranked = rankedGuilds();
        auto* own = findIn(scores_, one.data.guildId);
        one.send(SC_GUILD_WAR_BOSSRANK{{rankOf(one.data.guildId, ranked), own ? *own : 0, named(ranked)}});
    }

    // ---- the end

    GuildWarResult resultFor(Player& one, const Ranked& ranked) {
        // tier is the award still being worked for, so a tier of 4 means that 3 were earned.
        // Reading scores_ may add an empty entry, which can't alter `ranked`, a copy.
        GuildWarResult result{.roomID = room,
                              .tiers = scoreRecordOf(one).tier - 1,
                              .score = scoreRecordOf(one).score,
                              .guildScore = scores_[one.data.guildId],
                              .rank = rankOf(one.data.guildId, ranked)};
        if (!ranked.empty()) {
            result.winner = ranked[0].first;
            result.first = named(ranked).at(0).guildName;
        }
        return result;
    }

    int level_ = 0;  // level of the boss; 0: nobody has come yet
    bool hasTimers_ = false;
    GuildId holder_{};
    std::int64_t toldHp_ = 0;
    // hurts_ starts afresh after each death of the boss; scores_ and gathered_ last for the whole
    // battle.
    std::map<GuildId, std::int64_t> hurts_, scores_;
    std::map<GuildId, int> gathered_;
};

static GuildWarBattle* roomOf(Game& game, int room) {
    return game.running<GuildWarBattle>([room](GuildWarBattle& battle) { return battle.room == room; });
}

// ---- what clients ask

static void onCSGuildWarPanel(Player& player, const CS_GUILD_WAR_PANEL&) {
    const LastWar& last = player.game.world<LastWar>();
    SC_GUILD_WAR_PANEL panel{last.guildName, last.roleName};
    for (int room = 1; room <= rooms; ++room) panel.rooms.push_back({room});
    player.send(panel);
}

static void onCSGuildWarJoin(Player& player, const CS_GUILD_WAR_JOIN& request) {
    Game& game = player.game;
    if (!isActivityTime(game, ACTIVITY_ID::GUILD_WAR) || !isOpen(player, GUILD_WAR))
        return player.sayError(textNotBegun);
    if (request.roomID < 1 || request.roomID > rooms) return player.sayError(textRoomIsOver);
    if (!guildOf(player)) return player.sayError(textJoinConditions);
    // Someone already in a play must leave it first.
    if (player.currentPlay() || player.isDead()) return player.sayError(texts::cannotGoFromHere);
    GuildWarBattle* battle = roomOf(game, request.roomID);
    // A room has no battle before its first player, nor once its battle has ended; joining then
    // begins a new one.
    if (!battle) battle = &game.begin<GuildWarBattle>(request.roomID);
    battle->admit(player);
}

static void onCSGuildWarLeave(Player& player, const CS_GUILD_WAR_LEAVE&) {
    // A late request must not take him out of some other play.
    if (player.in<GuildWarBattle>()) goHome(player);
}

static void onCSGuildWarBuff(Player& player, const CS_GUILD_WAR_BUFF& request) {
    auto* battle = player.in<GuildWarBattle>();
    if (battle && request.kind >= 0 && request.kind < GUILD_WAR_BUFFS) battle->tellBuff(player, request.kind);
}

static GuildWarRanking lastRankingFor(Player& player) {
    const LastWar& last = player.game.world<LastWar>();
    GuildWarRanking ranking{.allRanks = last.ranks};
    // The last war is kept by guild names, so he sees the place of the guild he is in now. Without
    // a match the rank keeps its default.
    auto own = std::ranges::find(last.ranks, player.data.guildName, &GuildWarRank::guildName);
    if (own != last.ranks.end()) {
        ranking.rank = int(own - last.ranks.begin()) + 1;
        ranking.score = own->score;
    }
    return ranking;
}

static void onCSGuildWarTop10(Player& player, const CS_GUILD_WAR_TOP_10&) {
    player.send(SC_GUILD_WAR_TOP_10{lastRankingFor(player)});
}

// The player's war may have ended while he was offline.
static void tellLastRanking(Player& player) {
    // In a battle onEnter() sends the current ranking in the same kind of packet, and the old one
    // would replace it.
    if (!player.in<GuildWarBattle>()) player.send(SC_GUILD_WAR_BOSSRANK{lastRankingFor(player)});
}

static const Feature guildWar("guildWar", [](Game& game) {
    game.on(onCSGuildWarPanel);
    game.on(onCSGuildWarJoin);
    game.on(onCSGuildWarLeave);
    game.on(onCSGuildWarBuff);
    game.on(onCSGuildWarTop10);
    game.onEnter(tellLastRanking);
});

}
