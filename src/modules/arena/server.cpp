// The arena's ranking, and the duels for its places. Bots are placed by their power, with robots between them. New
// players begin last.

#include "config/ArenaRow.h"
#include "config/FigureRow.h"
#include "config/NameRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/arena/ArenaDefine.h"
#include "modules/chat/ChatServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/master/PlayerChecks.h"
#include "modules/mount/MountServer.h"
#include "protocol/ArenaProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Fight.h"
#include "server/Play.h"

namespace server {

using namespace ArenaDefine;

// The ranking begins with `ladderLength` places but can grow, because placeOf() appends players
// who have none.
constexpr int ladderLength = 150, rivalCount = 3, topListLength = 5, logLength = 20;
constexpr int defaultDresses = 3;  // for each sex; their ids are consecutive
constexpr int honorOfWin = 50, honorOfLoss = 25;
// In seconds. Each duel adds to the cooldown. Once it has reached the maximum, the player must wait.
constexpr int cooldownPerDuel = CLEAN_CD_COST_TIME, maxCooldown = 600;
constexpr int arenaActivity = 313;
constexpr int textHasMoved = 50105001, textNoChallengeLeft = 12471, textPausing = 13059;
constexpr int textNotFromTheField = 86707;
constexpr Attempts challenges{.function = RANK_1V1, .free = DEFAULT_CHALLENGE_TIMES};

// ---- the ranking

struct Robot {
    std::string name;
    int sex, level;
    std::int64_t fight;
};

// A place always has the same robot. Lower places have weaker ones.
static Robot robotAt(int place) {
    // The sex is one bit of a multiplicative hash of the place, so it looks random but needs no
    // storage. The level falls from 80 at place 1 to 50 at place 75 and 20 at place 150.
    int sex = std::uint32_t(place) * 2654435761u >> 20 & 1 ? SEX_MAN : SEX_WOMAN,
        level = 80 - 60 * place / ladderLength;
    const std::vector<std::string>&first = conf::RandomName().at("name1").names,
          &second = conf::RandomName().at(sex == SEX_MAN ? "manName2" : "womanName2").names;
    // The round also shifts the second name, so a first name that returns meets another one. With
    // 40 first names, place 45 would be in round 1 and take first name 5 and second name 226,
    // modulo the number of second names.
    std::size_t number = std::size_t(place), round = number / first.size();  // each round uses all first names once
    return {first[number % first.size()] + second[(number * 5 + round) % second.size()], sex, level,
            expectedFight(level)};
}

// Who stands where. An entry holds only an id, and place 1 is the entry with index 0. A robot is
// not stored: it follows from its place, so when an empty entry is swapped, the robot of the new
// place appears there.
struct Ladder {
    std::vector<PlayerId> places;  // None: a robot
    // 0 until ladder() is first called, which is how it recognizes a new ranking.
    int day = 0;
    std::vector<PlayerId> reckoned;  // the places at the beginning of `day`
    RECORD(places, day, reckoned)

    void begin(Game& game) {
        places.assign(ladderLength, PlayerId::None);
        std::vector<Player*> bots = game.bots();
        // From the strongest bot to the weakest. Equal ones keep their order.
        std::ranges::stable_sort(bots, std::greater(), [](Player* bot) { return bot->data.fight; });
        // `place` only moves down, so each bot stands below all stronger ones. It skips the robots
        // that are stronger than the bot, but stops at the last place, which a bot takes even if
        // the robot there is stronger.
        int place = 1;
        for (Player* bot : bots) {
            while (place < ladderLength && robotAt(place).fight > bot->data.fight) ++place;
            // Once the last place is taken, `place` is 151 and the remaining bots stay out.
            if (place > ladderLength) break;
            places[std::size_t(place++ - 1)] = bot->id;
        }
    }

    static int placeOf(const std::vector<PlayerId>& places, PlayerId id) {  // 0: not in the ranking
        return placeIn(places, id);
    }
    bool has(int place) const { return place >= 1 && place <= int(places.size()); }
    // Check has() first for a place that comes from outside: places.at() throws if there is no
    // such place.
    PlayerId at(int place) const { return places.at(std::size_t(place - 1)); }
};

static void letBotsDuel(Game&, std::vector<PlayerId>& places);

// Gives the ranking, and first does the daily change if it is due. All code should get the ranking
// here, or it may see yesterday's. After several days without a call, the bots still duel only
// once.
static Ladder& ladder(Game& game) {
    Ladder& ladder = game.world<Ladder>();
    if (ladder.day != game.today()) {
        // The day must be set before the bots duel: letBotsDuel() calls fighterAt(), which comes
        // back to ladder() and would start the daily change again without end.
        bool isNew = std::exchange(ladder.day, game.today()) == 0;
        if (!isNew) letBotsDuel(game, ladder.places);
        // Copied after the bots' duels, so the day's honour is for the places that they left
        // behind. Later duels don't change it.
        ladder.reckoned = ladder.places;
    }
    return ladder;
}

// A player who has no place yet gets the last one.
static int placeOf(Player& player) {
    // Asking for a place can lengthen the ranking. `all` refers to the vector's owner and stays
    // valid when the vector grows.
    Ladder& all = ladder(player.game);
    int place = Ladder::placeOf(all.places, player.id);
    if (place > 0) return place;
    all.places.push_back(player.id);
    return int(all.places.size());
}

// What the arena keeps for each player. `hasHonor`, `dueHonor` and `owedHonor` together make sure
// that a day's honour is paid once, either on request or later by mail.
struct ArenaRecord {
    int day = 0;
    bool hasHonor = false;   // has taken today's honour
    int dueHonor = 0;        // today's honour until the player takes it
    int owedHonor = 0;       // honour of earlier days that the player didn't take
    bool hasFought = false;  // ever
    // When the cooldown ends, on the clock of game.now(). A time in the past means that there is
    // none.
    std::int64_t pauseEnd = 0;
    // Set when the cooldown reaches its maximum. It holds until the cooldown is over, not just
    // until it is below the maximum again.
    bool mustWait = false;
    // Empty means that the next panel must choose new ones.
    std::vector<int> rivals;  // the places proposed to the player
    std::vector<ArenaLogRow> log;
    RECORD(day, hasHonor, dueHonor, owedHonor, hasFought, pauseEnd, mustWait, rivals, log)
    void newDay() {
        // Honour that was taken isn't counted again, since tellHonor() sets `dueHonor` to 0 once
        // `hasHonor` is set.
        owedHonor += std::exchange(dueHonor, 0);
        hasHonor = false;
    }
};

// Describes a player or bot as he is now. fighterAt() gives the same for whoever holds a place,
// including robots.
static ArenaFighter fighterOf(Player& player) {
    const PlayerData& data = player.data;
    return {.id = player.id,
            .name = data.playerName,
            .avatar = int(data.avatar),
            .sex = int(data.sex),
            .fight = data.fight,
            .maxHp = data.maxHp,
            .dressId = data.dressId,
            .wingFigure = data.wingFigure,
            .armsFigure = data.armsFigure,
            .rideFigure = data.rideFigure,
            .extkungFigure = data.extkungFigure,
            .petFigure = data.petFigure,
            .petArmsFigure = data.petArmsFigure};
}

static ArenaFighter fighterAt(Game& game, int place) {
    // An entry without a known player, such as None, falls through to the robot of that place.
    if (Player* player = game.find(ladder(game).at(place))) return fighterOf(*player);
    Robot robot = robotAt(place);
    // some of the robot's mounts, wings ... are better than its level suggests, others worse
    auto figureOf = [&](MountType line) {
        const MountKind& kind = MountDefine::kindOf(line);
        // Shifts the level by -15 to 15, fixed for each place and line. At place 10 the robot has
        // level 76; a line with the value 2 gives (70 + 22) % 31 - 15 = 15, so it gets the step
        // for level 91.
        int step = stepAtLevel(kind, robot.level + (place * 7 + int(line) * 11) % 31 - 15);
        // Without a step there is no figure, which is 0.
        return step > 0 ? conf::steps(kind.stepTable).at(step).figureFor(robot.sex == SEX_MAN) : 0;
    };
    // The id isn't set, as there is no player behind a robot. The dress varies with the place
    // among the default ones, and the weapon's figure is at least 1, so that a robot is never
    // unarmed.
    return {.name = robot.name,
            .avatar = PlayerChecks::getDefaultAvatrId(robot.sex),
            .sex = robot.sex,
            .fight = robot.fight,
            .maxHp = balancedAttributes(expectedAttack(robot.level))[UPDATE_MAX_HP],
            .dressId = PlayerChecks::getDefaultDressId(robot.sex) + place % defaultDresses,
            .wingFigure = figureOf(TYPE_XY),
            .armsFigure = std::max(1, figureOf(TYPE_SB)),
            .extkungFigure = figureOf(TYPE_FQ),
            .petFigure = figureOf(TYPE_LC),
            .petArmsFigure = figureOf(TYPE_LW)};
}

static ArenaRival rivalAt(Game& game, int place) {
    ArenaFighter fighter = fighterAt(game, place);
    // The values are given by position, so they must follow the order of the fields in ArenaRival.
    return {fighter.id, fighter.name, fighter.sex, fighter.dressId, fighter.armsFigure, place, fighter.fight};
}

// Three places above the player's own, in a range that is wider the lower he stands. At the top, lower places are
// offered, too.
static std::vector<int> findRivals(Player& player) {
    // At place 100 the reach is 25, so the rivals come from places 75 to 99.
    int own = placeOf(player), reach = std::max(rivalCount, own / 4);
    int first = std::max(1, own - reach), count = own - first;
    std::vector<int> rivals;
    // Each rival comes from his own third of the range, so no two are the same. For place 100 the
    // thirds are 75 to 82, 83 to 90 and 91 to 99. With fewer than three places above, the loop
    // adds none.
    for (int i = 0; i < rivalCount && count >= rivalCount; ++i) {
        rivals.push_back(first + player.game.dice.between(count * i / rivalCount, count * (i + 1) / rivalCount - 1));
    }
    // Runs only if the loop above added nothing, so it can't repeat a rival. Place 1 gets 2, 3 and
    // 4; place 3 gets 1, 2 and 4.
    for (int place = 1; int(rivals.size()) < rivalCount; ++place)
        if (place != own) rivals.push_back(place);
    return rivals;
}

// The opponent of a player's first duel: the best of the 20 above him whom he surely beats, or else the weakest.
static int firstTargetOf(Player& player) {
    // At place 1 there is nobody above, and the result is 0, which the panel takes as no first
    // target.
    int own = placeOf(player), weakest = own - 1;
    for (int place = std::max(1, own - 20); place < own; ++place) {
        std::int64_t fight = fighterAt(player.game, place).fight;
        // True below 80% of the player's power: with 1000 he gets the first rival who has at most
        // 799. By the formula in beats() he couldn't lose to that one. The search starts at the
        // best place, so the first match is the answer.
        if (fight * 5 < player.data.fight * 4) return place;
        if (fight < fighterAt(player.game, weakest).fight) weakest = place;
    }
    return weakest;
}

// ---- what clients are told

static int honorOfDay(Player& player) {
    // A player who joined the ranking after the day's reckoning isn't in it. His place is then 0,
    // and he gets the award for that.
    return getAwardConfig(Ladder::placeOf(ladder(player.game).reckoned, player.id)).ranking_award;
}

// The opponent of the player's first duel is listed separately. A neighbour replaces him among the rivals.
static void replaceRival(int target, Player& player) {
    std::vector<int>& rivals = player.get<ArenaRecord>().rivals;
    auto isFree = [&](int place) {
        return ladder(player.game).has(place) && place != placeOf(player) && place != target &&
               !contains(rivals, place);
    };
    auto rival = std::ranges::find(rivals, target);
    // Also the way out if there is no first target, since 0 is never among the rivals.
    if (rival == rivals.end()) return;
    // Looks outwards from the target, above before below: for 50 it tries 49, 51, 48, 52. It ends
    // because the ranking has far more places than the few that are excluded.
    for (int away = 1; *rival == target; ++away) {
        if (isFree(target - away)) *rival = target - away;
        else if (isFree(target + away)) *rival = target + away;
    }
}

static void onCSArenaPanel(Player& player, const CS_ARENA_PANEL&) {
    Game& game = player.game;
    ArenaRecord& record = player.get<ArenaRecord>();
    // Once the player has fought, the target is 0 and the panel offers no first duel.
    int own = placeOf(player), target = record.hasFought ? 0 : firstTargetOf(player);
    // The rivals stay the same from panel to panel, because onCSArenaChallenge() accepts only
    // these from most players. They are chosen again if the list was cleared or the player has
    // come to stand on one of their places.
    if (record.rivals.empty() || contains(record.rivals, own)) record.rivals = findRivals(player);
    // Changes the stored list, not only the one that is sent, so that the neighbour can really be
    // challenged.
    replaceRival(target, player);
    if (record.pauseEnd <= game.now()) record.mustWait = false;

    // Before the honour is taken, the panel shows today's; afterwards it shows what the present
    // place would bring. `isCd` is the reverse of what one might expect: 0 while the player must
    // wait, 1 if he may fight.
    ArenaPanel panel{.ranking = own,
                     .honorAward = record.hasHonor ? getAwardConfig(own).ranking_award : honorOfDay(player),
                     .leftTimes = challenges.left(player),
                     .boughtTimes = challenges.bought(player),
                     .cd = record.pauseEnd,
                     .isCd = record.mustWait ? 0 : 1};
    for (int place : record.rivals) panel.rivalList.push_back(rivalAt(game, place));
    for (int place = 1; place <= topListLength; ++place) {
        ArenaRival rival = rivalAt(game, place);
        panel.topList.push_back({rival.id, rival.name, rival.fight, place});
    }
    if (target > 0) panel.firstTarget = {rivalAt(game, target)};
    player.send(SC_ARENA_PANEL{panel});
}

static void tellHonor(Player& player) {
    ArenaRecord& record = player.get<ArenaRecord>();
    // Notes the amount while the day lasts, since newDay() can only carry over what stands here.
    // If the arena isn't open to the player, nothing is due.
    record.dueHonor = !record.hasHonor && isOpen(player, RANK_1V1) ? honorOfDay(player) : 0;
    player.send(SC_ARENA_OLD_RANK_PANEL{record.hasHonor});
}
static void onCSArenaOldRankPanel(Player& player, const CS_ARENA_OLD_RANK_PANEL&) { tellHonor(player); }

static void sendStanding(Player& player) {
    onCSArenaPanel(player, {});
    tellHonor(player);
}

static void onCSArenaRankData(Player& player, const CS_ARENA_RANK_DATA& request) {
    Game& game = player.game;
    SC_ARENA_RANK_DATA answer;
    // The request's range is cut to places that exist and to the length of the list that clients
    // may see. A range outside gets an empty answer.
    int last = std::min({request.to, RANKING_MAX_NUM, int(ladder(game).places.size())});
    for (int place = std::max(1, request.from); place <= last; ++place) {
        ArenaFighter fighter = fighterAt(game, place);
        // Tells players and bots from robots, which have no guild and take their level from
        // robotAt().
        Player* known = game.find(fighter.id);
        answer.list.push_back({.ranking = place,
                               .id = fighter.id,
                               .name = fighter.name,
                               .guild = known ? known->data.guildName : "",
                               .level = known ? int(known->data.level) : robotAt(place).level,
                               .fight = fighter.fight});
    }
    player.send(answer);
}

static void onCSChallengeLog(Player& player, const CS_CHALLENGE_LOG&) {
    player.send(SC_CHALLENGE_LOG{player.get<ArenaRecord>().log});
}

// ---- duels

// The duel is decided already. The player stands on the terrace while his client shows it.
struct ArenaDuel : Play {
    ArenaDuel(Game& game, Player& hero, ArenaChallenge duel) : Play(game), hero(hero), duel(std::move(duel)) {}
    Player& hero;
    const ArenaChallenge duel;

    void onBegin() override {
        // Only an upper limit, for a client that never sends CS_ARENA_LEAVE.
        endTime = game.now() + 2 * CHALLENGE_MAX_TIME;  // the client leaves earlier
        fighting = false;
        // The duel is also left with tellAtHome(), so that a player who quits now still learns the
        // result. onCSArenaLeave() replaces it with an empty packet.
        tellAtHome(hero, packetBytes(SC_ARENA_CHALLENGE{duel}));
        travel(hero, spot(ARENA_MAP_ID, "entry"));
    }
    void onEnter(Player& one) override { one.send(SC_ARENA_CHALLENGE{duel}); }
};

// An attacker with 20% more power always wins.
static bool beats(Game& game, std::int64_t own, std::int64_t other) {
    // In percent: equal power gives 50, 10% less gives 25, and 20% less gives 0. The maximum
    // avoids a division by zero.
    return game.dice.chance(50 + 250 * (double(own) / double(std::max<std::int64_t>(1, other)) - 1));
}

// Once a day, half of the bots and robots challenge the next one above them. Real players keep their places.
static void letBotsDuel(Game& game, std::vector<PlayerId>& places) {
    std::vector<int> simulated;  // from the last place to the first, so that a strong bot can win several duels
    for (int place = int(places.size()); place > 0; --place) {
        const Player* one = game.find(places[std::size_t(place - 1)]);
        // An entry for which no player is found is a robot.
        if (!one || one->isBot()) simulated.push_back(place);
    }
    // The two are neighbours in this list, though players may stand between them: if a player has
    // place 51, the bot at 52 challenges the one at 50. A winner stands at `above`, which is `own`
    // in the next round, so he goes on from there.
    for (std::size_t i = 1; i < simulated.size(); ++i) {
        int own = simulated[i - 1], above = simulated[i];
        if (game.dice.chance(50) && beats(game, fighterAt(game, own).fight, fighterAt(game, above).fight))
            std::swap(places[std::size_t(own - 1)], places[std::size_t(above - 1)]);
    }
}

enum class ArenaRole { defender, attacker };

static void logDuel(Player& player, ArenaRole role, const ArenaFighter& other, bool isWin, int change) {
    std::vector<ArenaLogRow>& log = player.get<ArenaRecord>().log;
    // The newest duel comes first.
    log.insert(log.begin(), {role == ArenaRole::attacker, isWin, change, player.game.now(), other.avatar, other.name});
    // One is enough, because each call adds a single row.
    if (int(log.size()) > logLength) log.pop_back();
}

// If the attacker beats a fighter who stands higher, the two swap places. Returns how far the attacker has risen.
static int settleDuel(Game& game, Player& attacker, int place, bool isWon) {
    Ladder& all = ladder(game);
    int own = placeOf(attacker);
    // Must be read before the swap, after which the attacker stands at this place.
    ArenaFighter defender = fighterAt(game, place);
    Player* defending = game.find(defender.id);
    // 0 if the attacker lost or already stood higher. Otherwise, rising from 40 to 33 gives 7.
    int change = isWon && place < own ? own - place : 0;
    if (change > 0) std::swap(all.places[std::size_t(own - 1)], all.places[std::size_t(place - 1)]);
    logDuel(attacker, ArenaRole::attacker, defender, isWon, change);
    // A robot has no record, so only the attacker's log gets the duel.
    if (!defending) return change;
    // The same duel from the other side, with the result reversed but the same number of places.
    logDuel(*defending, ArenaRole::defender, fighterOf(attacker), !isWon, change);
    if (change > 0) {
        defending->get<ArenaRecord>().rivals.clear();  // rivals must suit the defender's new place
        defending->send(SC_ARENA_CHANGED{});
    }
    return change;
}

// A bot that was beaten challenges the player to win its place back.
static void takeRevenge(Player& bot, Player& player) {
    // The places are read when the revenge happens, not when it was planned, as both may have
    // moved since.
    int own = placeOf(bot), place = placeOf(player);
    // The player has dropped below the bot by now, so there is nothing to win back.
    if (place > own) return;
    settleDuel(bot.game, bot, place, beats(bot.game, bot.data.fight, player.data.fight));
}

static void refuse(Player& player, int text) {
    player.send(SC_BF_RESPONSE{text});
    // The client may be showing an old state, so each refusal comes with the present one.
    onCSArenaPanel(player, {});
}

// Returns the text that says why the player can't fight now, or 0 if he can. Both kinds of
// challenge ask this first, before anything is used up.
static int whyNot(Player& player) {
    ArenaRecord& record = player.get<ArenaRecord>();
    if (!isOpen(player, RANK_1V1)) return texts::functionNotOpenYet;
    if (player.data.mapId == ZHONGNANSHAN_MAP_ID) return textNotFromTheField;
    if (player.currentPlay() || player.isDead()) return texts::cannotGoFromHere;
    // `mustWait` may still be set after the cooldown, since only the panel and the next duel renew
    // it. So the time is checked, too.
    if (record.mustWait && record.pauseEnd > player.game.now()) return textPausing;
    return challenges.left(player) > 0 ? 0 : textNoChallengeLeft;
}

// A player's first duel is always won.
enum class Duel { first, later };

// Carries out a challenge that has been checked. The result, the ranking and the reward are
// settled here, before the client shows any of the duel.
static void fight(Player& player, int place, Duel duel) {
    Game& game = player.game;
    ArenaRecord& record = player.get<ArenaRecord>();
    challenges.use(player);
    record.hasFought = true;
    // A running cooldown is extended, while one that is over counts from now. With 200 seconds
    // left, the new one lasts 200 plus `cooldownPerDuel`.
    record.pauseEnd = std::max(record.pauseEnd, game.now()) + cooldownPerDuel;
    record.mustWait = record.pauseEnd - game.now() >= maxCooldown;

    // Read before settleDuel(), because a victory puts the player himself at this place.
    ArenaFighter rival = fighterAt(game, place);
    bool isWon = duel == Duel::first || beats(game, player.data.fight, rival.fight);
    int change = settleDuel(game, player, place, isWon);
    // They were chosen for the old place. The next panel chooses others.
    record.rivals.clear();
    int honor = isWon ? honorOfWin : honorOfLoss;
    player.add(UPDATE_HONOR, honor);
    did(player, {Did::arena});
    did(player, {Did::join, arenaActivity});
    if (isWon) did(player, {Did::win, arenaActivity});
    // `ranking` is the place after the swap, while `rival` still describes the opponent from
    // before it.
    game.begin<ArenaDuel>(player, ArenaChallenge{.ret = isWon ? ChallengeResult::won : ChallengeResult::lost,
                                                 .ranking = placeOf(player),
                                                 .honor = honor,
                                                 .attackInfo = fighterOf(player),
                                                 .defenseInfo = rival});

    Player* beaten = game.find(rival.id);
    // Only a bot that lost its place takes revenge. Robots have no player, and real players decide
    // for themselves.
    if (change == 0 || !game.lively || !beaten || !beaten->isBot()) return;
    // The timer keeps the addresses of both, so they must exist until it runs.
    game.timers.addTimer([&player, beaten] { takeRevenge(*beaten, player); }, game.dice.between(120, 400), 1);
}

static void onCSArenaChallenge(Player& player, const CS_ARENA_CHALLENGE& request) {
    if (int text = whyNot(player)) return refuse(player, text);
    Ladder& all = ladder(player.game);
    int own = placeOf(player);
    bool isProposed = contains(player.get<ArenaRecord>().rivals, request.ranking);
    // Players near the top may also challenge the first places directly, without being offered
    // them.
    bool mayChallenge = isProposed || (own <= TOP_CHALLENGE_RANKING && request.ranking <= SPECIAL_FIGHT_NUM);
    // has() must come before at(). The id shows whom the client saw at this place; if somebody
    // else stands there by now, the duel isn't fought.
    if (!all.has(request.ranking) || request.ranking == own || all.at(request.ranking) != request.id || !mayChallenge) {
        return refuse(player, textHasMoved);
    }
    fight(player, request.ranking, Duel::later);
}

static void onCSFirstChallenge(Player& player, const CS_FIRST_CHALLENGE& request) {
    if (int text = whyNot(player)) return refuse(player, text);
    // The target is worked out again, so the request fails if the ranking has changed enough since
    // the panel was sent.
    if (player.get<ArenaRecord>().hasFought || request.ranking != firstTargetOf(player))
        return refuse(player, textHasMoved);
    fight(player, request.ranking, Duel::first);
}

static void onCSArenaLeave(Player& player, const CS_ARENA_LEAVE&) {
    // The player has seen the result, so it needn't be told again.
    tellAtHome(player, {});
    // The request can also come when the duel is over already, and then the player stays where he
    // is.
    if (player.in<ArenaDuel>()) goHome(player);
}

// ---- purchases, and the day's honour

static void onCSArenaRefresh(Player& player, const CS_ARENA_REFRESH&) {
    player.get<ArenaRecord>().rivals = findRivals(player);
    onCSArenaPanel(player, {});
}

static void onCSArenaBuyTimes(Player& player, const CS_ARENA_BUY_TIMES&) {
    const std::vector<ArenaNumberRow>& prices = conf::award_1v1_number().rows();
    std::size_t bought = std::size_t(challenges.bought(player));
    // Must come before the price is read: each purchase has its own row, and there is none after
    // the last.
    if (bought >= prices.size()) return refuse(player, textNoneToBuy);
    if (!challenges.buy(player, int(prices.size()), prices[bought].need)) return refuse(player, texts::noGold);
    onCSArenaPanel(player, {});
}

static void onCSArenaClearCd(Player& player, const CS_ARENA_CLEAR_CD&) {
    ArenaRecord& record = player.get<ArenaRecord>();
    // A cooldown that is over counts as 0, not as a negative time.
    std::int64_t left = std::max<std::int64_t>(0, record.pauseEnd - player.game.now());
    if (!player.pay(UPDATE_GOLD, getCleanCdCost(left))) return refuse(player, texts::noGold);
    // `mustWait` needs no change here, since the panel clears it when it sees that the time is
    // over.
    record.pauseEnd = 0;
    onCSArenaPanel(player, {});
}

static void onCSArenaGetAward(Player& player, const CS_ARENA_GET_AWARD&) {
    ArenaRecord& record = player.get<ArenaRecord>();
    if (!record.hasHonor && isOpen(player, RANK_1V1)) {
        record.hasHonor = true;
        player.add(UPDATE_HONOR, honorOfDay(player));
    }
    // Needed even after a payment: it sets `dueHonor` to 0, without which the same honour would
    // also come by mail.
    sendStanding(player);
}

// Honour that the player forgot to take comes by mail.
static void payOwedHonor(Player& player) {
    constexpr int textMail = 50105002, textMailBody = 50105003;
    // Emptied as it is read, so that the two occasions for this call can't send the same honour
    // twice.
    int owed = std::exchange(player.get<ArenaRecord>().owedHonor, 0);
    if (owed > 0) mailWhatIsLeft(player, textMail, textMailBody, {currencyAward(UPDATE_HONOR, owed)});
}

// Command "rival": the next bot below the player challenges him and wins.
static void beChallenged(Player& player, const CommandArgs&) {
    Ladder& all = ladder(player.game);
    int own = placeOf(player);
    for (int place = own + 1; all.has(place); ++place) {
        Player* bot = player.game.find(all.at(place));
        // Skips robots and real players. If no bot stands below, the command does nothing.
        if (!bot || !bot->isBot()) continue;
        constexpr bool isWon = true;
        settleDuel(player.game, *bot, own, isWon);
        return;
    }
}

// Command "ladder 30": swaps the player with whoever has that place.
static void standAt(Player& player, const CommandArgs& place) {
    Ladder& all = ladder(player.game);
    // placeOf() gives a new player his entry, which the swap needs. A place that doesn't exist
    // changes nothing, but the rivals are still chosen anew.
    int own = placeOf(player), wanted = place.whole();
    if (all.has(wanted)) std::swap(all.places[std::size_t(own - 1)], all.places[std::size_t(wanted - 1)]);
    player.get<ArenaRecord>().rivals.clear();
    onCSArenaPanel(player, {});
}

// Connects the handlers above with their requests, the change of day and the commands. Nothing
// else calls most of them.
static const Feature arena("arena", [](Game& game) {
    game.on(onCSArenaPanel);
    game.on(onCSArenaOldRankPanel);
    game.on(onCSArenaRankData);
    game.on(onCSChallengeLog);
    game.on(onCSArenaChallenge);
    game.on(onCSFirstChallenge);
    game.on(onCSArenaLeave);
    game.on(onCSArenaRefresh);
    game.on(onCSArenaBuyTimes);
    game.on(onCSArenaClearCd);
    game.on(onCSArenaGetAward);
    game.onNewDay(sendStanding);
    game.onEnter(payOwedHonor);
    game.onNewDay(payOwedHonor);
    game.addCommand("rival", beChallenged);
    game.addCommand("ladder", standAt);
});

}
