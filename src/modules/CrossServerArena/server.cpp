// Duels against players of other servers, who are bots in fact. A bot's stage follows from its level.

#include "config/DuelRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/friend/FriendServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "protocol/CrossServerArenaProtocol.h"
#include "server/Activities.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Play.h"

namespace server {

constexpr int duelMap = 803, levelOfDuels = 30;  // players below this level can't be attacked
constexpr int secondsToGetReady = 15, damageDivisor = 7;
constexpr double divisorOfBots = 2.5;  // for the damage of their hits
constexpr int scoreOfWin = 10, scoreOfLoss = -4, featsOfWin = 50, featsOfLoss = 20;
constexpr int rowsOfPage = 20;

// ---- standings

struct DuelRecord {
    int day = 0;
    // score counts only within the stage: addScore takes off the points of a stage that is full.
    int stage = 1, score = 0;
    int fights = 0, streak = 0, bestStreak = 0;  // today: duels, wins in a row so far, and the longest row of wins
    std::vector<int> takenChests;                // today's, by number of wins
    std::vector<int> owedChests;                 // earned on an earlier day and not taken
    int yesterday = 0;       // yesterday's stage, which decides today's reward; 0: no duel before today
    bool hasReward = false;  // today's reward was taken
    int owedStage = 0;       // stage of an earlier reward that the player didn't take; 0: none
    bool hasFought = false;  // ever
    PlayerId rival{};        // the opponent in a duel that isn't decided yet
    RECORD(day, stage, score, fights, streak, bestStreak, takenChests, owedChests, yesterday, hasReward, owedStage,
           hasFought, rival)

    void newDay() {
        // Must run before the counts below are cleared. With a best row of 5, a chest for 3 that
        // was taken is skipped, and one for 5 that wasn't is owed.
        for (const DuelWinsRow& row : conf::cross_1v1_win_ctn().rows()) {
            if (bestStreak >= row.id && !contains(takenChests, row.id)) owedChests.push_back(row.id);
        }
        fights = streak = bestStreak = 0;
        takenChests.clear();
        // yesterday and hasReward still describe the day that ends here; the two lines below
        // overwrite them, so this comes first.
        owedStage = hasReward ? 0 : yesterday;
        // hasFought isn't reset here, so a player who has ever fought gets a reward each day for
        // the stage that he holds, with or without a duel.
        yesterday = hasFought ? stage : 0;
        hasReward = false;
    }
};

static int pointsOfStage(int stage) {
    const DuelStageRow* row = conf::cross_1v1_stage().find(stage);
    return row ? row->maxscore : 0;
}

// Nobody drops to a lower stage.
static void addScore(DuelRecord& record, int score) {
    record.score = std::max(0, record.score + score);
    // One addition may fill several stages. If stage 2 takes 30 points, 25 + 10 leaves 5 points at
    // stage 3. The first test ends the loop at the last stage, which has no maximum; without it
    // the loop would never end.
    while (pointsOfStage(record.stage) > 0 && record.score >= pointsOfStage(record.stage))
        record.score -= pointsOfStage(record.stage++);
}

static void prepareDuels(Player& player, int level) {
    if (!player.isBot()) return;
    DuelRecord& record = player.get<DuelRecord>();
    record.hasFought = level >= levelOfDuels;
    // Nine levels make a stage: level 45 gives stage 5, and levels below 18 give stage 1.
    record.stage = std::clamp(level / 9, 1, int(conf::cross_1v1_stage().rows().size()));
    // The score depends on the id alone, so it is the same whenever this runs: id 5 gives 35 % 28
    // = 7. The wide type keeps the product from overflowing.
    record.score = int(std::int64_t(player.id) * 7 % 28);
}

static std::vector<Player*> rankedPlayers(Game& game) {
    std::vector<Player*> ranked = game.everybody();
    std::erase_if(ranked, [](Player* player) { return !player->get<DuelRecord>().hasFought; });
    // Highest stage first, then highest score; the stable sort leaves equal players in the order
    // of everybody().
    std::ranges::stable_sort(ranked, std::greater(), [](Player* player) {
        const DuelRecord& record = player->get<DuelRecord>();
        return std::pair(record.stage, record.score);
    });
    return ranked;
}

// ---- what clients are told

static DuelRewardState chestState(const DuelRecord& record, int wins) {
    // Asked first, because bestStreak still reaches the number of wins after the chest was taken.
    if (contains(record.takenChests, wins)) return DuelRewardState::alreadyGet;
    // bestStreak and not streak: a loss doesn't take back a chest earned earlier today.
    return record.bestStreak >= wins ? DuelRewardState::get : DuelRewardState::unabelGet;
}

static void onCSCross1v1Panel(Player& player, const CS_CROSS_1V1_PANEL&) {
    const DuelRecord& record = player.get<DuelRecord>();
    SC_CROSS_1V1_PANEL panel{.rankIndex = record.stage,
                             .score = record.score,
                             .fightTimes = record.fights,
                             .feat = int(player.data.feats),
                             .streakWin = record.streak};
    for (const DuelWinsRow& row : conf::cross_1v1_win_ctn().rows())
        panel.awardStateList.push_back({row.id, chestState(record, row.id)});
    player.send(panel);
}

static int rewardOf(int stage) {
    const DuelStageRow* row = conf::cross_1v1_stage().find(stage);
    return row ? row->award : 0;
}

static void onCSCross1v1ChartPanel(Player& player, const CS_CROSS_1V1_CHART_PANEL&) {
    const DuelRecord& record = player.get<DuelRecord>();
    // hasReward is asked first: yesterday keeps its stage after the reward was taken.
    DuelRewardState state = record.hasReward       ? DuelRewardState::alreadyGet
                            : record.yesterday > 0 ? DuelRewardState::get
                                                   : DuelRewardState::unabelGet;
    player.send(SC_CROSS_1V1_CHART_PANEL{.yesterdayRank = record.yesterday,
                                         .reward = rewardOf(record.yesterday),
                                         .rewardState = state,
                                         .selfRank = placeIn(rankedPlayers(player.game), &player),
                                         .currScore = record.score});
}

static void onCSCross1v1Chart(Player& player, const CS_CROSS_1V1_CHART& request) {
    std::vector<Player*> ranked = rankedPlayers(player.game);
    // Rounds up: 41 players need (41 + 19) / 20 = 3 pages, and page 3 begins at place 40, counted
    // from 0. Without players there is one empty page.
    int pages = std::max(1, (int(ranked.size()) + rowsOfPage - 1) / rowsOfPage);
    if (request.page < 1 || request.page > pages) return;
    SC_CROSS_1V1_CHART answer{.page = request.page, .pages = pages};
    std::size_t first = std::size_t(request.page - 1) * rowsOfPage;
    for (std::size_t i = first; i < std::min(first + rowsOfPage, ranked.size()); ++i) {
        const DuelRecord& record = ranked[i]->get<DuelRecord>();
        answer.list.push_back({ranked[i]->data.playerName, record.stage, record.score});
    }
    player.send(answer);
}

static void tellNewDay(Player& player) {
    // The handlers don't read their requests, so they serve to send unasked news as well.
    onCSCross1v1ChartPanel(player, {});
    onCSCross1v1Panel(player, {});
}

// ---- rewards

static void onCSCross1v1GetAward(Player& player, const CS_CROSS_1V1_GET_AWARD&) {
    constexpr int textTakenToday = 50103004;
    DuelRecord& record = player.get<DuelRecord>();
    if (record.hasReward) return player.send(SC_CROSS_1V1_GET_AWARD{textTakenToday});
    if (record.yesterday == 0) return player.send(SC_CROSS_1V1_GET_AWARD{texts::cannotClaimYet});
    record.hasReward = true;
    player.add(UPDATE_FEATS, rewardOf(record.yesterday));
    player.send(SC_CROSS_1V1_GET_AWARD{0, rewardOf(record.yesterday)});
}

static void onCSCross1v1GetWinCtnAward(Player& player, const CS_CROSS_1V1_GET_WIN_CTN_AWARD& request) {
    DuelRecord& record = player.get<DuelRecord>();
    const DuelWinsRow* row = conf::cross_1v1_win_ctn().find(request.WinTimes);
    // The number comes from the client. One that isn't in the table gets no answer; a chest that
    // isn't earned or was taken is not granted, but its true state is sent back.
    if (row && chestState(record, row->id) == DuelRewardState::get) {
        record.takenChests.push_back(row->id);
        grant(player, awardsOf(player.game, row->award_id), BagSource::OTHER);
    }
    if (row) player.send(SC_CROSS_1V1_GET_WIN_CTN_AWARD{{row->id, chestState(record, row->id)}});
}

// Rewards that the player forgot to take come by mail.
static void payOwed(Player& player) {
    constexpr int textMail = 50103002, textMailBody = 50103003;
    Awards owed;
    // exchange clears the debt as it is read. This runs both when the player enters and on a new
    // day, and pays each debt once.
    if (int feats = rewardOf(std::exchange(player.get<DuelRecord>().owedStage, 0)); feats > 0)
        owed.push_back(currencyAward(UPDATE_FEATS, feats));
    for (int wins : std::exchange(player.get<DuelRecord>().owedChests, {})) {
        const DuelWinsRow* chest = conf::cross_1v1_win_ctn().find(wins);  // nullptr: an update has removed it
        if (chest) std::ranges::copy(awardsOf(player.game, chest->award_id), std::back_inserter(owed));
    }
    mailWhatIsLeft(player, textMail, textMailBody, owed);
}

// ---- duels

struct DuelNotes {
    Scope search;              // holds its timer
    PlayerId found{}, last{};  // found: the next duel's opponent. last: isn't found twice in a row
};

// Counts the duel, and tells the player its result, even if he has left it or is offline.
static void settle(Player& hero, ResultType outcome) {
    bool isWon = outcome == ResultType::Win, isLost = outcome == ResultType::Lost;
    DuelRecord& record = hero.get<DuelRecord>();
    // Clearing rival marks the duel as decided; loseUnfinished would otherwise count it again as a
    // loss. The rival may no longer exist, and then the name is empty.
    const Player* rival = hero.game.find(std::exchange(record.rival, PlayerId::None));
    // A loss takes 4 points or what is left: with a score of 3, max(-4, -3) is -3, so the client
    // hears the real change. A draw moves no points but gives the feats of a loss.
    DuelResult result{.resultType = outcome,
                      .EnemyName = rival ? rival->data.playerName : "",
                      .scoreAdd = isWon    ? scoreOfWin
                                  : isLost ? std::max(scoreOfLoss, -record.score)
                                           : 0,
                      .feats = isWon ? featsOfWin : featsOfLoss};
    record.hasFought = true;
    ++record.fights;
    record.streak = isWon ? record.streak + 1 : 0;
    record.bestStreak = std::max(record.bestStreak, record.streak);
    addScore(record, result.scoreAdd);
    result.currRank = record.stage;
    hero.add(UPDATE_FEATS, result.feats);
    did(hero, {Did::duel});
    did(hero, {Did::join, ACTIVITY_ID::CrossServerArena});
    if (isWon) did(hero, {Did::win, ACTIVITY_ID::CrossServerArena});
    hero.deliver(SC_CROSS_1V1_RESULT{result});
}

// A duel between a player, the hero, and a bot, the rival. onBegin brings both to the map, start
// opens the fight once, by the client's report or by the timer, and end keeps the first outcome,
// which onDecided hands to settle.
struct CrossDuel : Play {
    CrossDuel(Game& game, Player& hero, Player& rival) : Play(game), hero(hero), rival(rival) {}
    Player &hero, &rival;
    ResultType outcome = ResultType::Draw;

    void onBegin() override {
        fighting = false;
        // Noted in the record, so that loseUnfinished finds the duel if the program ends before
        // settle.
        hero.get<DuelRecord>().rival = rival.id;
        travel(rival, spot(duelMap, "east"));
        travel(hero, spot(duelMap, "west"));
        for (Player* one : {&hero, &rival}) heal(*one, one->data.maxHp);
        // the duel starts even if a client never reports that it is ready
        after(secondsToGetReady, [this] { start(); });
    }
    void start() {
        // The report and the timer both come here; the later one does nothing, nor does either
        // after the end.
        if (fighting || isOver()) return;
        fighting = true;
        tellAll(SC_CROSS_1V1_ALL_COUNTDOWN_END{});
        rival.sendTo({hero.where().place, hero.where().at});
        // The time counts from the start of the fight. If it runs out, a hero without a connection
        // loses; otherwise it is a draw.
        after(CrossServerArenaDefine::FightTime, [this] { end(hero.session ? ResultType::Draw : ResultType::Lost); });
    }
    void onEnter(Player& one) override {  // called again after a lost connection
        if (fighting) one.send(SC_CROSS_1V1_ALL_COUNTDOWN_END{});
    }
    // Guild mates and friends fight each other here too, since findOpponent may choose them.
    bool areEnemies(Actor& one, Actor& other) override { return &one != &other; }
    // A bot attacks less often than a player. Its hits count for more, so that either may win.
    void onHurt(Actor& victim, Actor&, std::int64_t& damage) override {
        // A hit of 700 does 100 to the rival (700 / 7) and 280 to the hero (700 / 2.5).
        weaken(victim, damage, &victim == &hero ? divisorOfBots : damageDivisor);
    }
    void onKill(Actor& dead, Actor&) override {
        if (dead.player()) end(dead.player() == &hero ? ResultType::Lost : ResultType::Win);
    }
    void onLeave(Player& one) override {  // leaving early is a loss
        if (&one == &hero) end(ResultType::Lost);
    }
    using Play::end;
    void end(ResultType type) {
        // The first outcome stays: a winner who then leaves the map also comes through onLeave,
        // and must not turn into a loser.
        if (!isOver()) outcome = type;
        end();
    }
    void onDecided() override { settle(hero, outcome); }
};

// If the program ended during a duel, the duel is lost.
static void loseUnfinished(Player& player) {
    if (player.get<DuelRecord>().rival != PlayerId::None && !player.in<CrossDuel>()) settle(player, ResultType::Lost);
}

// Gives 0 if the player may duel now, or else the number of the text that tells him why not. Asked
// when a search starts, at each try and again before the duel.
static int whyNot(Player& player) {
    if (!isOpen(player, CROSSSERVERARENA) || !isActivityTime(player.game, ACTIVITY_ID::CrossServerArena))
        return texts::activityNotOpen;
    // a player who dies loses the lady whom he escorts
    if (player.data.convoyLevel != 0) return texts::notWhileEscorting;
    return player.currentPlay() || player.isDead() ? texts::cannotGoFromHere : 0;
}

static void lookForOpponent(Player& player);

// Opponents should look like players of another server, so friends and guild mates are chosen last.
static bool isFriendOrGuildMate(Player& player, Player& other) {
    // Without the first test, any two players without a guild would count as mates.
    bool isMate = player.data.guildId != GuildId::None && player.data.guildId == other.data.guildId;
    return isMate || areFriends(player, other);
}

static void findOpponent(Player& player) {
    std::vector<Player*> free = freeBots(player, levelOfDuels);
    // tries again later; the client shows the search until then
    if (free.empty() || whyNot(player)) return lookForOpponent(player);
    DuelNotes& notes = player.unsaved<DuelNotes>();
    auto prefer = [&free](auto isWanted) {  // keeps all bots if none is wanted
        // Testing first keeps free from becoming empty, which pick below relies on.
        if (std::ranges::any_of(free, isWanted)) std::erase_if(free, std::not_fn(isWanted));
    };
    prefer([&player](Player* one) { return !isFriendOrGuildMate(player, *one); });
    // Works on what the line above has left: if the only stranger is also the last opponent, he is
    // chosen again rather than a friend.
    prefer([&notes](Player* one) { return one->id != notes.last; });
    free.resize(std::min<std::size_t>(free.size(), 3));
    Player& rival = *player.game.dice.pick(free);
    notes.found = notes.last = rival.id;
    player.send(SC_CROSS_1V1_ENTER_MAP{rival.data.playerName, rival.data.fight, int(rival.data.avatar)});
}

static void lookForOpponent(Player& player) {
    // The timer belongs to search, so ending that stops the whole chain of tries. Each try comes 3
    // to 6 seconds after the one before.
    player.game.timers.after(player.unsaved<DuelNotes>().search, player.game.dice.between(3, 6),
                             [&player] { findOpponent(player); });
}

static void onCSCross1v1Match(Player& player, const CS_CROSS_1V1_MATCH&) {
    int refusal = whyNot(player);
    player.send(SC_CROSS_1V1_MATCH{refusal});
    if (refusal) return;
    player.unsaved<DuelNotes>().search.end();
    lookForOpponent(player);
}

static void onCSCross1v1Cancel(Player& player, const CS_CROSS_1V1_CANCEL&) { player.unsaved<DuelNotes>().search.end(); }

static void onCSCross1v1EnterMap(Player& player, const CS_CROSS_1V1_ENTER_MAP&) {
    // The opponent is taken out as he is read, so one offer begins one duel at most.
    Player* rival = player.game.find(std::exchange(player.unsaved<DuelNotes>().found, PlayerId::None));
    // Time has passed since the offer, so both are tested again: the rival may be in another play,
    // and the player may have gone elsewhere.
    if (rival && !rival->currentPlay() && !whyNot(player)) player.game.begin<CrossDuel>(player, *rival);
}

static void onCSCross1v1CountdownEnd(Player& player, const CS_CROSS_1V1_COUNTDOWN_END&) {
    if (auto* duel = player.in<CrossDuel>()) duel->start();
}

static void onCSCross1v1Leave(Player& player, const CS_CROSS_1V1_LEAVE&) {
    if (player.in<CrossDuel>()) goHome(player);
}

static const Feature crossServerArena("CrossServerArena", [](Game& game) {
    game.on(onCSCross1v1Panel);
    game.on(onCSCross1v1ChartPanel);
    game.on(onCSCross1v1Chart);
    game.on(onCSCross1v1GetAward);
    game.on(onCSCross1v1GetWinCtnAward);
    game.on(onCSCross1v1Match);
    game.on(onCSCross1v1Cancel);
    game.on(onCSCross1v1EnterMap);
    game.on(onCSCross1v1CountdownEnd);
    game.on(onCSCross1v1Leave);
    game.onStartAtLevel(prepareDuels);
    game.onNewDay(tellNewDay);
    game.onEnter(payOwed);
    game.onEnter(loseUnfinished);
    game.onNewDay(payOwed);
    // Stops the tries for a player who is gone; after a new login the client asks again by itself
    // if its window still waits.
    game.onLeave([](Player& player) { player.unsaved<DuelNotes>().search.end(); });
});

}
