// Teams and their runs. Bots lead some teams, answer invitations and recruiting calls, get ready and fight.

#include "config/ItemDefine.h"
#include "modules/chat/ChatServer.h"
#include "modules/dup/DupServer.h"
#include "modules/dup/team/TeamServer.h"
#include "modules/friend/FriendServer.h"
#include "modules/guild/GuildServer.h"
#include "modules/settings/SettingsServer.h"
#include "protocol/BossProtocol.h"
#include "server/Deeds.h"
#include "server/Returning.h"

namespace server {

// The texts are looked up by number; textLeftBehind and textTakesNone appear under the same
// numbers in the tests, so change both together.
constexpr int textWhoComesAlong = 50120010, textLeftBehind = 50120014, textNoTeam = 70347, textTakesNone = 50120015;
constexpr int textLackOfStamina = 70397;
constexpr int secondsOfCountdown = 3, secondsToRevive = 5;
constexpr int secondsLeaderWaits = 12;  // until a leading bot starts the run; players' lobby windows do so earlier
// Both are the time between two bots, not the time until the team is full. With three places, bots
// answer a call after 1.5 and 3 seconds, and turn up uncalled after 8 and 16.
constexpr double secondsToAnswerCall = 1.5, secondsToBeFound = 8;
constexpr int secondsPlaceIsKept = 60;
constexpr int famePercentPerMate = 20;

// A team outlives its runs: after a run the same members can get ready again. It refers to its
// players without owning them, and the order of `members` decides who leads next.
struct Team {
    struct Member {
        Player* player;
        bool isReady;
        std::int64_t cutOffTime = 0;  // when the connection was lost: the place is kept for a while; 0: connected
    };
    int id = 0;
    // Teams are matched with dungeons by comparing this address, so it has to point into the
    // loaded table and not at a copy.
    const DupRow* row = nullptr;
    std::vector<Member> members;  // the leader first, who always counts as ready
    std::int64_t createTime = 0;
    std::int64_t changeTime = 0;  // when a member last joined, left or got ready
    // Set as soon as the countdown begins, before anyone has entered, and cleared by
    // TeamRun::onEnd.
    bool isRunning = false;
    std::vector<PlayerId> sentAway;  // by the leader; other bots are preferred
    bool callsGuild = false;         // the latest call for members was in the guild's channel

    // Needs at least one member. leaveTeam keeps this true by dissolving a team that has become
    // empty.
    Player& leader() const { return *members.front().player; }
    bool isFull() const { return members.size() >= dupTeamSize; }
    bool isAllReady() const { return std::ranges::all_of(members, &Member::isReady); }
    // An empty team counts as well, because all_of is true for an empty range. leaveTeam relies on
    // that when the last member goes.
    bool hasOnlyBots() const { return std::ranges::all_of(members, &Player::isBot, &Member::player); }
};

// Ids only count up, so a timer that still holds the id of a dissolved team can't hit a newer one.
// The map keeps references to a team valid while other teams come and go.
struct Teams {
    std::map<int, Team> byId;
    int lastId = 0;
    Scope timers;
};

static std::map<int, Team>& teamsOf(Game& game) { return game.unsaved<Teams>().byId; }

static Team* findTeam(Game& game, int teamId) { return findIn(teamsOf(game), teamId); }

// Searches all teams. The first match is enough, because joining and creating are refused to
// anyone who already has a team. The pointer is valid only until that team is dissolved.
static Team* teamOf(Player& player) {
    for (auto& [id, team] : teamsOf(player.game)) {
        if (contains(team.members, &player, &Team::Member::player)) return &team;
    }
    return nullptr;
}

// Calls `run` after that time if the team still exists.
static void later(Game& game, const Team& team, double seconds, void (*run)(Team&)) {
    // The timer keeps the id and not the reference, since the team may be dissolved before it
    // fires. `run` is a plain function without captures, so it must check the team's state anew.
    game.timers.after(game.unsaved<Teams>().timers, seconds, [&game, id = team.id, run] {
        if (Team* still = findTeam(game, id)) run(*still);
    });
}

// Gives null for an unknown id as well as for a dungeon of another type, so that callers need only
// one check.
static const DupRow* teamDungeon(int dupId) {
    const DupRow* row = conf::duplicate().find(dupId);
    return row && row->type == DupType::MATCH ? row : nullptr;
}

// ---- coming and going

static SC_MUTIL_DUP_MY_TEAM describe(const Team& team) {
    SC_MUTIL_DUP_MY_TEAM packet;
    for (auto [player, isReady, cutOffTime] : team.members) {
        const PlayerData& data = player->data;
        packet.members.push_back({player->id, data.playerName, int(data.level), data.fight, data.dressId,
                                  data.armsFigure, isReady, player == &team.leader(), data.guildId});
    }
    return packet;
}

// If a bot leads: starts the full team's run, or calls the members who aren't ready.
static void startIfDue(Team& team) {
    Player& leader = team.leader();
    // Every change sets off another timer, and only the one after the latest change may act. With
    // changes at 100 and 105, the timer at 112 finds 105 + 11 = 116 still ahead and does nothing;
    // the one at 117 starts. The second taken off allows for a clock that reads one second short.
    bool isDue = leader.game.now() >= team.changeTime + secondsLeaderWaits - 1;
    // The bot sends the same request as a player would, so refuseTeam checks the team and calls
    // those who aren't ready.
    if (isDue && leader.isBot() && team.isFull()) leader.ask(CS_DUP_APPLY{team.row->id});
}

// To be called after each change of members or readiness. Bots answer the packet through getReady,
// which leads back here only if a flag really changes. Each call also restarts the wait of a
// leading bot.
static void tellMembers(Team& team) {
    Game& game = team.leader().game;
    for (const Team::Member& member : team.members) member.player->send(describe(team));
    team.changeTime = game.now();
    later(game, team, secondsLeaderWaits, startIfDue);
}

// The leader must not be in a team yet; callers check that. Nobody is told here, so a caller who
// wants the members informed and the start timer set has to call tellMembers.
static Team& createTeam(Player& leader, const DupRow& row) {
    int id = ++leader.game.unsaved<Teams>().lastId;
    return teamsOf(leader.game)[id] = {id, &row, {{&leader, true}}, leader.game.now()};
}

// If the leader leaves, the next member leads. A team of bots alone is dissolved.
static void leaveTeam(Player& player, bool isRemoved = false) {
    Team* team = teamOf(player);
    if (!team) return;
    std::erase_if(team->members, [&](const Team::Member& member) { return member.player == &player; });
    // The packet has no members, which tells the client that he is in no team. `removed`
    // distinguishes being sent away from leaving.
    player.send(SC_MUTIL_DUP_MY_TEAM{.removed = isRemoved});
    // The id is copied because the original lies inside the entry being erased. `team` dangles
    // afterwards, hence the return.
    if (team->hasOnlyBots()) return void(teamsOf(player.game).erase(int(team->id)));
    // The next member may not have been ready, but a leader has no way to get ready himself and
    // must always count as such.
    team->members.front().isReady = true;
    tellMembers(*team);
}

// Bots of sufficient level who are in no team and whom `like` hasn't put on the black list. The
// order of freeBots is kept, so the first one is the preferred one.
static std::vector<Player*> idleBots(Player& like, const DupRow& row) {
    std::vector<Player*> idle = freeBots(like, row.enter_lev);
    std::erase_if(idle, [&](Player* one) { return teamOf(*one) || hasBlackListed(like, *one); });
    return idle;
}

// The bots aren't told, and pointers to these teams dangle afterwards. A team with a single player
// in it is never dissolved here.
static void dissolveBotTeams(Game& game, const Call<bool(const Team&)>& which) {
    std::erase_if(teamsOf(game), [&](auto& entry) { return entry.second.hasOnlyBots() && which(entry.second); });
}

static void bringBot(Team& team) {
    // This runs from a timer, so the team may have filled up or begun its countdown since the
    // call.
    if (team.isFull() || team.isRunning) return;
    // Frees the bots of other teams for this one.
    dissolveBotTeams(team.leader().game, [&](const Team& other) { return &other != &team; });
    std::vector<Player*> idle = idleBots(team.leader(), *team.row);
    // The smaller pair comes first: having been sent away weighs more than not belonging to the
    // called guild. A stranger never sent away has (0, true) and goes before a guild mate sent
    // away once, who has (1, false). Among equals the sort keeps the order of idleBots.
    std::ranges::stable_sort(idle, {}, [&](Player* one) {
        bool isCalled = !team.callsGuild || one->data.guildId == team.leader().data.guildId;
        return std::pair(std::ranges::count(team.sentAway, one->id), !isCalled);
    });
    // Joining by request lets joinRefusal decide and onCSMutilDupJoinTeam tell the others. Without
    // an idle bot the place stays empty until another call.
    if (!idle.empty()) idle.front()->ask(CS_MUTIL_DUP_JOIN_TEAM{team.row->id, team.id});
}

// One attempt for each place besides the leader's. Attempts may overlap with those of an earlier
// call; bringBot ignores the surplus ones once the team is full.
static void bringBots(Game& game, const Team& team, double secondsApart) {
    for (int i = 1; i < dupTeamSize; ++i) later(game, team, secondsApart * i, bringBot);
}

static MutilDupJoinResult joinRefusal(Player& player, const Team* team, int dupId) {
    using enum MutilDupJoinResult;
    if (!teamDungeon(dupId)) return dupNotFound;
    // The dungeon is compared too, because a request may come from an outdated list or invitation.
    // This check must stay ahead of the later ones, which dereference `team`.
    if (!team || team->row->id != dupId) return teamNotFound;
    // Applies to the same team as well, so nobody can be in a team twice.
    if (teamOf(player)) return alreadyJoinOtherTeam;
    if (player.data.level < team->row->enter_lev) return powerIsLow;
    if (team->isRunning) return teamIsFighting;
    return team->isFull() ? teamIsFull : success;
}

static void onCSMutilDupJoinTeam(Player& player, const CS_MUTIL_DUP_JOIN_TEAM& request) {
    Team* team = findTeam(player.game, request.teamId);
    MutilDupJoinResult result = joinRefusal(player, team, request.dupId);
    player.send(SC_MUTIL_DUP_JOIN_TEAM{result});
    if (result != MutilDupJoinResult::success) return;
    // Whoever joins isn't ready at first: a player's client has to ask for it, and a bot does so
    // on the packet that tellMembers sends. Adding a member can move the others in memory, so
    // pointers to them must not be kept.
    team->members.push_back({&player, false});
    tellMembers(*team);
    // A team led by a bot fills up by itself once somebody has joined, without a call for members.
    if (team->leader().isBot()) bringBots(player.game, *team, secondsToAnswerCall);
}

static void onCSMutilDupCreateTeam(Player& player, const CS_MUTIL_DUP_CREATE_TEAM& request) {
    const DupRow* row = teamDungeon(request.dupId);
    if (!row) return player.send(SC_MUTIL_DUP_JOIN_TEAM{MutilDupJoinResult::dupNotFound});
    if (teamOf(player)) return player.send(SC_MUTIL_DUP_JOIN_TEAM{MutilDupJoinResult::alreadyJoinOtherTeam});
    // Too low a level is answered as a refused entry, unlike the two refusals above, which use the
    // answer to joining.
    if (player.data.level < row->enter_lev) return player.send(SC_DUP_APPLY{DupApplyResult::levelTooLow, row->id});
    Team& team = createTeam(player, *row);
    player.send(SC_MUTIL_DUP_CREATE_TEAM{});
    tellMembers(team);
    // In a lively game bots find a player's new team even if he calls nobody.
    if (player.game.lively) bringBots(player.game, team, secondsToBeFound);
}

static void onCSMutilDupExitTeam(Player& player, const CS_MUTIL_DUP_EXIT_TEAM&) {
    Team* team = teamOf(player);
    // Leaving is refused from the countdown on. Who wants out of a run goes through
    // onCSMulitdupOut or TeamRun::onLeave instead.
    bool mayLeave = team && !team->isRunning;
    player.send(SC_MUTIL_DUP_EXIT_TEAM{Granted(mayLeave)});
    if (mayLeave) leaveTeam(player);
}

static void onCSMutilDupKick(Player& player, const CS_MUTIL_DUP_KICK& request) {
    Team* team = teamOf(player);
    // Only the leader may send members away, not himself, and not while a countdown or run is on.
    if (!team || team->isRunning || &team->leader() != &player || request.playerId == player.id) return;
    auto* member = findIn(team->members, request.playerId, [](auto& one) { return one.player->id; });
    if (!member) return;
    // Noted before leaveTeam, which may dissolve the team and leave `team` dangling.
    team->sentAway.push_back(request.playerId);
    constexpr bool isRemoved = true;
    leaveTeam(*member->player, isRemoved);
}

static void onCSMutilDupReadyTeam(Player& player, const CS_MUTIL_DUP_READY_TEAM& request) {
    Team* team = teamOf(player);
    if (!team || team->isRunning || &team->leader() == &player) return;
    // Stamina matters only for getting ready; a player without any can still withdraw.
    if (request.ready == 1 && !hasStaminaForRun(player)) return player.sayError(textLackOfStamina);
    bool& isReady = std::ranges::find(team->members, &player, &Team::Member::player)->isReady;
    // Telling only real changes is essential: bots ask to be ready after every team packet, and
    // answering each request with another packet would never end.
    if (isReady != (request.ready == 1)) {
        isReady = request.ready == 1;
        tellMembers(*team);
    }
}

// ---- the lobby's requests

static void onCSMutilDupInfo(Player& player, const CS_MUTIL_DUP_INFO&) {
    const Team* team = teamOf(player);
    SC_MUTIL_DUP_INFO info;
    for (const DupRow& row : conf::duplicate().rows()) {
        if (row.type != DupType::MATCH) continue;
        // The last value marks the dungeon for which the player is in a team.
        info.list.push_back({row.id, hasPassed(player, row.id), team && team->row == &row});
    }
    player.send(info);
    player.send(SC_MULTIDUP_TODAY_PASS{int(tally(player, Did::passDupKind, int(DupType::MATCH)).today)});
}

// Creates teams of two, one and three bots, unless a team of bots has room. Two bots stay free, so that the player can
// invite them.
static void gatherBots(Player& looker, const DupRow& row) {
    Game& game = looker.game;
    auto isBusy = [](const Team::Member& member) { return member.player->currentPlay() != nullptr; };
    // Bots waiting for another dungeon are freed for this one. A team with a bot who is in a play
    // goes too, as it couldn't start.
    dissolveBotTeams(game,
                     [&](const Team& team) { return team.row != &row || std::ranges::any_of(team.members, isBusy); });
    auto waits = [](auto& entry) { return entry.second.hasOnlyBots() && !entry.second.isFull(); };
    // With a team that still has room the list stays as it is, so refreshing it doesn't shuffle
    // the teams.
    if (std::ranges::any_of(teamsOf(game), waits)) return;
    for (std::size_t size : {2u, 1u, 3u}) {
        std::vector<Player*> idle = idleBots(looker, row);
        // Counted anew each round, as the team before has used some up. With three places the
        // rounds need 4, 3 and 5 idle bots: eight are enough for all teams and leave two, while
        // six make only the first two teams.
        if (idle.size() < size + dupTeamSize - 1) return;
        Team& team = createTeam(*idle[0], row);
        // These members are ready at once and nobody is told. As only tellMembers sets the start
        // timer, such a team waits for a player instead of starting alone.
        for (std::size_t i = 1; i < size; ++i) team.members.push_back({idle[i], true});
    }
}

static void onCSMutilDupAllTeam(Player& player, const CS_MUTIL_DUP_ALL_TEAM& request) {
    const DupRow* row = teamDungeon(request.dupId);
    // No teams are gathered for somebody who is in a play; he just gets the list as it is.
    if (row && !player.currentPlay()) gatherBots(player, *row);
    SC_MUTIL_DUP_TEAM list{request.dupId};
    for (const auto& [id, team] : teamsOf(player.game)) {
        // For an unknown dungeon `row` is null and matches no team, so the answer is an empty
        // list.
        if (team.row != row) continue;
        const PlayerData& leader = team.leader().data;
        list.teams.push_back({id,
                              leader.playerName,
                              int(leader.level),
                              leader.fight,
                              avatarOf(team.leader()),
                              int(team.members.size()),
                              dupTeamSize,
                              team.isRunning,
                              {team.createTime}});
    }
    player.send(list);
}

static void onCSMutilDupMyTeam(Player& player, const CS_MUTIL_DUP_MY_TEAM&) {
    const Team* team = teamOf(player);
    player.send(team ? describe(*team) : SC_MUTIL_DUP_MY_TEAM{});
}

static void onCSMutildupRefreshData(Player& player, const CS_MUTILDUP_REFRESH_DATA&) {
    const Team* team = teamOf(player);
    if (!team) return;
    for (const Team::Member& member : team->members) {
        // The one who asks gets nothing back; the request refreshes what his teammates see.
        if (member.player != &player) member.player->send(describe(*team));
    }
}

// ---- looking for members

static void onCSMutilDupInvite(Player& player, const CS_MUTIL_DUP_INVITE& request) {
    const Team* team = teamOf(player);
    Player* invited = player.game.find(request.playerId);
    if (!invited || invited == &player) return;
    if (!team) return player.sayError(textNoTeam);
    if (hasBlackListed(*invited, player)) return player.sayError(textTakesNone, {invited->data.playerName});
    // No place is reserved. Whether the team still exists and has room is decided by joinRefusal
    // when the invited player accepts.
    invited->send(SC_MUTIL_DUP_INVITED{.plyaerid = player.id,
                                       .dupID = team->row->id,
                                       .playerName = player.data.playerName,
                                       .playerPower = player.data.fight,
                                       .teamId = team->id});
}

static void onCSMultidupRecruit(Player& player, const CS_MULTIDUP_RECRUIT& request) {
    Team* team = teamOf(player);
    if (!team || team->isFull()) return;
    ChatParam link = param::of(ChatParamType::joinMutilDup, team->row->id, team->id);
    Announcement call{textWhoComesAlong, {param::player(player), param::text(team->row->name), link}, SHOW_IN_WORLD};
    // Any channel but the world's counts as the guild's. A player without a guild then reaches the
    // last branch, and neither a message nor a bot results.
    bool callsGuild = request.channel != RecruitChannel::RecruitInWorld;
    if (!callsGuild) announce(player.game, call);
    else if (player.data.guildId != GuildId::None) announceToGuild(player.game, player.data.guildId, call);
    else return;
    // Must be remembered because the bots come later by timer, and bringBot then prefers guild
    // mates.
    team->callsGuild = callsGuild;
    bringBots(player.game, *team, secondsToAnswerCall);
}

static void acceptInvitation(Player& bot, const SC_MUTIL_DUP_INVITED& invitation) {
    if (bot.currentPlay()) return;
    const Team* own = teamOf(bot);
    // Gives up the bot's own team if it has only bots, since joinRefusal takes nobody who is in a
    // team. If a player is in that team it remains, and the request below is refused.
    dissolveBotTeams(bot.game, [own](const Team& team) { return &team == own; });
    bot.ask(CS_MUTIL_DUP_JOIN_TEAM{invitation.dupID, invitation.teamId});
}

// Also heard when the bot has just left a team; the request then finds no team and has no effect.
static void getReady(Player& bot, const SC_MUTIL_DUP_MY_TEAM&) { bot.ask(CS_MUTIL_DUP_READY_TEAM{1}); }

// "teaminvite 6001": a bot creates a team for that dungeon and invites the player.
static void inviteByBot(Player& player, const CommandArgs& words) {
    const DupRow& row = conf::duplicate().at(words.whole());
    std::vector<Player*> idle = idleBots(player, row);
    if (idle.empty()) return;
    // The team must exist before the bot invites, because the invitation takes its dungeon and id
    // from the bot's team.
    createTeam(*idle.front(), row);
    idle.front()->ask(CS_MUTIL_DUP_INVITE{player.id});
}

// ---- the run

// Dead players revive at the entry: a team can only lose by running out of time.
struct TeamRun : DupRun {
    // The leader at the start is the run's hero. Only the team's id is kept, since the team may be
    // dissolved while the run goes on.
    TeamRun(Game& game, const Team& team) : DupRun(game, team.leader(), *team.row), teamId(team.id) {}
    const int teamId;
    Scores damage;

    void onStart() override {
        for (const Team::Member& member : findTeam(game, teamId)->members) {
            Player& one = *member.player;
            payStaminaForRun(one);
            heal(one, one.data.maxHp);
            // Adding nothing puts everyone into the ranking before the first hit.
            damage.add(one, 0);
            Spot entry = at("entry");
            // The last member stands on one side of the leader, any other on the opposite side: of
            // three, the second is at -90 and the third at +90. The hero himself isn't moved here.
            float aside = &member == &findTeam(game, teamId)->members.back() ? 90 : -90;
            if (&one != &hero) travel(one, {entry.place, entry.at + Vec2{aside, 0}});
        }
        DupRun::onStart();
        // Everybody has entered, but fighting begins only when the dungeon's own countdown is
        // over.
        fighting = false;
        after(row.countdown_seconds, [this] { fighting = true; });
        every(1, [this] { tellRanking(); });
    }

    void tellTrace(Player& one) override { one.send(SC_DUP_MUTIL_CROSS_TRACE{{endTime}, goals()}); }

    void tellRanking() {
        // Starting at 1 avoids dividing by zero before the first hit. Shares are in
        // ten-thousandths: damage of 300 and 100 gives 300 * 10000 / 401 = 7481 and 2493, so the
        // sum stays slightly below 10000.
        std::int64_t all = 1;
        for (Player* one : damage.ranked()) all += damage.of(*one);
        SC_DUP_MUTIL_CROSS_RANK ranking;
        for (Player* one : damage.ranked()) {
            std::int64_t his = damage.of(*one);
            ranking.rankList.push_back(
                {one->id, one->data.playerName, int(one->data.level), his, int(his * 10000 / all)});
        }
        tellAll(ranking);
    }

    void onHurt(Actor& victim, Actor& by, std::int64_t& hit) override {
        // Only what players do to monsters counts, and no more than the health left: a hit of 500
        // on a monster with 120 adds 120.
        if (victim.monster() && by.player()) damage.add(*by.player(), std::min(hit, victim.data.hp));
    }

    // True if exactly one of the two is a monster, so teammates can't hurt each other.
    bool areEnemies(Actor& one, Actor& other) override { return bool(one.monster()) != bool(other.monster()); }

    double reliveWait(BattleDefine::ReliveType) const override { return secondsToRevive; }

    void onFall(Player& one) override {
        one.send(SC_PLAYER_DEAD_TIME{secondsToRevive});
        after(secondsToRevive, [this, &one] {
            // Checked again after the wait, as he may have been revived or have left the run by
            // then.
            if (one.isDead() && one.currentPlay() == this) relive(one, at("entry"));
        });
    }

    // The first win has an extra award. Each teammate adds fame.
    void onWin(Player& one) override {
        DupAwardGroups awards{{prizes(row.pass_award)}, {prizes(row.drop_award)}};
        // The bonus applies to the win's regular awards only; the first win's award is added after
        // this loop. 150 fame with two teammates becomes 150 + 150 * 2 * 20 / 100 = 210. The
        // division drops fractions.
        for (Award& award : awards.front().awardItem) {
            if (award.itemTId == FAME_ITEM_TID)
                award.cnt += award.cnt * (std::ssize(players()) - 1) * famePercentPerMate / 100;
        }
        if (!hasPassed(one, row.id)) awards.push_back({prizes(row.first_award), DupAwardType::firstPass});
        endStaminaOfRun(one);
        settle(one, awards);
    }

    void onLose(Player& one) override {
        // Who has lost the connection when the run is lost gets the stamina back; who is still
        // connected has spent it.
        one.session ? endStaminaOfRun(one) : refundStaminaOfRun(one);
        DupRun::onLose(one);
    }

    void onDecided() override {
        // The ranking sent each second may be out of date by now, so the final one follows before
        // the result.
        tellRanking();
        DupRun::onDecided();
    }
    void onEnd() override {
        Team* team = findTeam(game, teamId);
        // The team may have been dissolved during the run, when its last player left.
        if (!team) return;
        team->isRunning = false;
        // Everyone but the leader must get ready anew, so the next run can't begin while somebody
        // is still at the result.
        for (Team::Member& member : team->members) member.isReady = member.player == &team->leader();
    }

    // A player who leaves before the end of the run also leaves the team.
    void onLeave(Player& one) override {
        DupRun::onLeave(one);
        // Leaving early costs the stamina. The team has to go on without him, although
        // onCSMutilDupExitTeam would refuse him now.
        if (!isOver()) {
            endStaminaOfRun(one);
            leaveTeam(one);
        } else if (Team* team = teamOf(one); team && one.isBot()) {
            // onEnd tells nobody about the cleared flags. When a bot comes home, this packet makes
            // the bots get ready and starts a leading bot's wait for the next run.
            tellMembers(*team);
        }
    }
};

static void onCSMulitdupOut(Player& player, const CS_MULITDUP_OUT& request) {
    if (!player.in<TeamRun>()) return;
    // Without enough stamina for another run he can't stay, even if he wants to go on. If goHome
    // leads to TeamRun::onLeave, leaveTeam finds no team any more and does nothing.
    if (request.goOn != 1 || !hasStaminaForRun(player)) leaveTeam(player);
    goHome(player);
}

// The leader's request starts the run, or calls the members who aren't ready. Any member can start a full, ready team.
static DupApplyResult refuseTeam(Player& player, const DupRow& row) {
    const Team* team = teamOf(player);
    if (!team || team->row != &row) return DupApplyResult::noTeam;
    if (team->isRunning) return DupApplyResult::alreadyInside;
    bool leads = &team->leader() == &player;
    // Despite the function's name this has an effect: a leader's request calls everyone who isn't
    // ready, even though it is then refused.
    for (auto [member, isReady, cutOffTime] : team->members) {
        const PlayerData& data = player.data;
        if (leads && !isReady)
            member->send(SC_MUTILDUP_CALL_READY{.dupID = row.id,
                                                .leaderName = data.playerName,
                                                .leaderLv = int(data.level),
                                                .leaderPower = data.fight});
    }
    // A leader may start with empty places, even alone, if all present are ready. With two ready
    // members out of three places, the leader gets through and his mate is refused.
    if (!team->isAllReady() || !(leads || team->isFull())) return DupApplyResult::teamNotReady;
    // One member without enough stamina holds up the whole team. Bots always have enough.
    bool canAllPay = std::ranges::all_of(team->members, [](auto& member) { return hasStaminaForRun(*member.player); });
    return canAllPay ? DupApplyResult::ok : DupApplyResult::noStamina;
}

// Members who are dead, in another dungeon or battle, or have lost the connection are left behind.
static void startRun(Team& team) {
    Game& game = team.leader().game;
    // Copied because leaveTeam below may dissolve the team, after which `team` must not be
    // touched.
    int id = team.id;
    // Goes through a copy, since leaveTeam removes members from the original list.
    for (Team::Member member : std::vector(team.members)) {
        if (member.cutOffTime == 0 && isFreeForDup(*member.player)) continue;
        leaveTeam(*member.player);
        member.player->tell(textLeftBehind);
    }
    // Looked up again: if only bots were left after somebody was dropped, the team is gone and no
    // run begins.
    if (const Team* rest = findTeam(game, id)) game.begin<TeamRun>(*rest);
}

static void startCountdown(Player& player, const DupRow& row) {
    Team& team = *teamOf(player);
    // From here on joining, leaving, sending away and changes of readiness are refused, so the
    // team that was checked is the one that enters.
    team.isRunning = true;
    for (const Team::Member& member : team.members)
        member.player->send(SC_DUP_ENTER_COUNTDOWN{row.id, secondsOfCountdown});
    later(player.game, team, secondsOfCountdown, startRun);
}

// Every disconnect has its own timer, so the time is compared again. Cut off at 0, back at 40 and
// cut off again at 41, a player survives the timer at 60, as 41 is later than 60 - 60 = 0.
static void removeCutOff(Team& team) {
    std::int64_t latest = team.leader().game.now() - secondsPlaceIsKept;
    // A copy again, as leaveTeam changes the list. Once the team is dissolved, further calls find
    // no team and do nothing.
    for (Team::Member member : std::vector(team.members)) {
        if (member.cutOffTime != 0 && member.cutOffTime <= latest) leaveTeam(*member.player);
    }
}

// Null for a player without a team and for one in an unfinished run, where TeamRun deals with his
// leaving. After the run's end he counts as in the lobby. The pointer holds only until the list of
// members changes.
static Team::Member* placeInLobby(Player& player) {
    Team* team = teamOf(player);
    if (!team || (player.in<TeamRun>() && !player.currentPlay()->isOver())) return nullptr;
    return &*std::ranges::find(team->members, &player, &Team::Member::player);
}

static void keepPlace(Player& player) {
    Team::Member* place = placeInLobby(player);
    if (!place) return;
    // The mark also keeps him out of a run that begins meanwhile: startRun leaves behind whoever
    // has it.
    place->cutOffTime = player.game.now();
    later(player.game, *teamOf(player), secondsPlaceIsKept, removeCutOff);
}

// A player who reconnects keeps his place, unless the run has ended meanwhile. After a new login he leaves the team,
// because the client then shows no team.
static void returnToTeam(Player& player) {
    Team::Member* place = placeInLobby(player);
    if (!place) return;
    // If no time is set, the connection was lost within an unfinished run, where keepPlace marks
    // nothing. As that run is over now, he leaves the team.
    if (place->cutOffTime != 0 && isReconnecting(player)) place->cutOffTime = 0;
    else leaveTeam(player);
}

static const Feature dupTeams("dupTeams", [](Game& game) {
    // The countdown relies on the check before it: startCountdown uses the player's team without
    // testing whether there is one.
    addDupKind(game, {DupType::MATCH}, {refuseTeam, startCountdown});
    game.on(onCSMutilDupInfo);
    game.on(onCSMutilDupAllTeam);
    game.on(onCSMutilDupMyTeam);
    game.on(onCSMutildupRefreshData);
    game.on(onCSMutilDupCreateTeam);
    game.on(onCSMutilDupJoinTeam);
    game.on(onCSMutilDupExitTeam);
    game.on(onCSMutilDupKick);
    game.on(onCSMutilDupReadyTeam);
    game.on(onCSMutilDupInvite);
    game.on(onCSMultidupRecruit);
    game.on(onCSMulitdupOut);
    // Bots react to the same packets that a player's client gets, and answer with ordinary
    // requests.
    game.botsHear(acceptInvitation);
    game.botsHear(getReady);
    game.onLeave(keepPlace);
    game.onEnter(returnToTeam);
    game.addCommand("teaminvite", inviteByBot);
});

}
