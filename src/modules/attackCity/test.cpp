/*
 * Plays the siege activity from end to end: a simulated client taps buttons and opens screens
 * while a server in the same process runs the fight, and the tests compare what the client shows
 * with what the server holds. A siege has to be begun as an activity before it can be entered, and
 * the game has to run for a while after a request so that answers, map changes and windows can
 * follow. Console commands such as "slay", "die", "skip" and "siege hold" shorten what would take
 * a player minutes or days. Tests of a restart build a second game on the same database file,
 * after the first one has gone out of scope. The client's state is reached through global
 * accessors, so the same check works for whichever game is running.
 */
#include "core/ui/Badges.h"
#include "core/utils/Lang.h"
#include "modules/attackCity/AttackCity.h"
#include "modules/attackCity/AttackCityInfo.h"
#include "modules/attackCity/ExitCountdown.h"
#include "modules/attackCity/SiegeScreens.h"
#include "modules/attackCity/SiegeServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/guild/Guild.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/playHall/ui/ActivityOpenUI.h"
#include "modules/title/TitleServer.h"
#include "qkgame/model/SceneModel.h"
#include "server/Activities.h"
#include "server/Play.h"
#include "server/World.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

using namespace AttackCityDefine;
using testing::Contains, testing::HasSubstr, testing::Not;

// Both prefixes end with a slash, so a test only appends the path of the widget inside the window
// or panel.
static const std::string window = "AttackCityUI/", panel = "AttackCityBattleUI/activeCom/";

// Sends the request and polls until the battle screen opens. The result is false if it doesn't
// open in time, so callers assert it before they touch anything in the siege. The activity must
// have begun already.
static bool enterSiege(TestHud& game) {
    AttackCity::reqAttackCityEnter();
    return game.until([] { return uiManager().isUIOpened(Screen::AttackCityBattleUI); });
}

// The three seconds between the start and the request let the client hear of the activity first.
// The player of a fresh game belongs to the attacking guild, so he enters as an attacker unless a
// test changes his side beforehand.
static bool startAndEnterSiege(TestHud& game) {
    game.begin(ACTIVITY_ID::ATTACK_CITY);
    game.run(3);
    return enterSiege(game);
}

// Stops as soon as the countdown screen shows that the siege is decided, or after 40 steps of half
// a second, which is 20 seconds. It reports nothing, so a caller has to check the outcome itself.
// A dead player is revived before the next kill.
static void breakTowers(TestHud& game, int killsPerStep) {
    for (int i = 0; i < 40 && !uiManager().isUIOpened(Screen::AttackCityCDUI); ++i) {
        if (game.player.isDead()) game.server.command("relive");
        game.server.command("slay " + std::to_string(killsPerStep));
        game.run(0.5);
    }
}

// The player has to leave his present guild before he can found one, and the bound gold pays for
// it. The guild window is closed again so that later taps meet the siege's own windows. The result
// is the server's object, and the new guild has neither a side nor reputation.
static server::Guild* createOwnGuild(TestHud& game) {
    server::leaveGuild(game.player);
    game.player.set(UPDATE_BIND_GOLD, 500);
    game.player.ask(CS_CREATE_GUILD{"问剑山庄", CS_CREATE_GUILD::BIND_YB});
    game.run(1);
    GuildInterface::closeGuildUI();
    game.run(0.5);
    return server::guildOf(game.player);
}

TEST(Siege, AttackersTakeTheCityWithAChariot) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::ATTACK_CITY);
    game.run(3);
    EXPECT_EQ(attackCityInfo().getMyCamp(), ATTACK);
    AttackCity::openAttackCityUI();
    game.run(1);
    game.hand.tap(window + "attackCity");
    game.run(3);
    // Entering moves the player to another map, so nothing on the battle screen is checked before
    // that change is over.
    ASSERT_TRUE(game.until([] { return !sceneProxy().playerIsChangeMapIng(); }));
    ASSERT_TRUE(uiManager().isUIOpened(Screen::AttackCityBattleUI));
    game.run(1.5);
    EXPECT_FALSE(uiManager().isInAWindow());
    // A siege lasts 300 seconds at most, counted on the server's clock and not on the client's
    // own.
    EXPECT_LE(attackCityInfo().getEndTime() - gameClock().getServerTime(), 300);
    EXPECT_TRUE(attackCityInfo().traceMonsterInfoCache);

    // With 500 at hand, the price of 50 must leave exactly 450. A second purchase caused by the
    // double tap would show up as 400.
    game.player.set(UPDATE_BIND_GOLD, 500);
    std::int64_t attack = game.player.data.attack;
    for (int i = 0; i < 2; ++i) game.hand.tap(panel + "btnExchange");  // an impatient player taps twice
    game.run(4);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::AttackCityExhangeUI));
    game.hand.tap("AttackCityExhangeUI/units/exchangeByGold");
    game.run(0.5);
    EXPECT_EQ(game.player.data.bindGold, 450);
    EXPECT_TRUE(attackCityInfo().boShiftShape);
    EXPECT_TRUE(onHook().getIsAutoBattle());
    // Kept for two comparisons: the chariot must raise the attack above the player's own, and the
    // end of the siege must take that gain away again.
    std::int64_t inChariot = game.player.data.attack;
    EXPECT_GT(inChariot, attack);
    EXPECT_TRUE(game.shows("bottomright/skill/skillchariot"));

    breakTowers(game, 1);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::AttackCityCDUI));
    EXPECT_GT(attackCityInfo().traceMyInfoCache->getScoreGrade, 0);
    EXPECT_EQ(game.text(panel + "panTrace/txtProgressNum"), "0%");
    game.run(5);
    EXPECT_FALSE(onHook().getIsAutoBattle()) << "nobody is left to fight";
    // The countdown comes first and the result screen after it, hence the longer limit. By then
    // the battle screen must have closed and the chariot must be gone.
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::AttackCityAccountUI); }, 30));
    EXPECT_FALSE(uiManager().isUIOpened(Screen::AttackCityBattleUI));
    EXPECT_FALSE(attackCityInfo().boShiftShape);
    EXPECT_LT(game.player.data.attack, inChariot);
    game.hand.tap("AttackCityAccountUI/qurey");
    game.run(0.5);
    EXPECT_EQ(AttackCity::getHoldGuildName(), master().attributes().guildName);
}

TEST(Siege, AutoFightHitsBackAndThePanelShowsItsTower) {
    TestHud game(60);
    ASSERT_TRUE(startAndEnterSiege(game));
    server::Play& siege = *game.player.currentPlay();
    constexpr Vec2 besideTheSecondTower{940, 600};
    server::travel(game.player, siege.spot(SIEGE_MAP, besideTheSecondTower));
    auto target = [] { return sceneProxy().getPlayerTarget(); };
    // Used as a polled condition, it also heals the player each time, so that he can't die while
    // the test waits. Without a target the cast yields null and the condition is simply false.
    auto attacksATower = [&] {
        server::heal(game.player, game.player.data.maxHp);
        return dynamic_cast<MonsterVo*>(target()) && sceneProxy().getPlayerState() == StateConsts::States::Attack;
    };
    // The attack has to be seen twice, 1.5 seconds apart, so that the panel has had time to follow
    // the target before the two positions are compared.
    ASSERT_TRUE(game.until(attacksATower));
    game.run(1.5);
    ASSERT_TRUE(attacksATower());
    const SC_ATTACK_CITY_TRACE_MONSTER_INFO& shown = *attackCityInfo().traceMonsterInfoCache;
    EXPECT_EQ(target()->getPosition(), (Vec2{float(shown.posX), float(shown.posY)}));

    auto isEnemy = [&](server::Player* one) { return one->data.camp != game.player.data.camp; };
    // Any player of the other camp will do. He is moved to the player's own position and given him
    // as his enemy, so that there is an attack to answer.
    server::Player& enemy = *findIf(siege.players(), isEnemy);
    server::travel(enemy, game.player.where());
    enemy.setEnemy(game.player);
    // Becomes true once auto-fight has turned from the tower to a player. It heals as well,
    // because the enemy keeps hitting during the wait.
    auto hitsBack = [&] {
        server::heal(game.player, game.player.data.maxHp);
        return dynamic_cast<PlayerVo*>(target());
    };
    EXPECT_TRUE(game.until(hitsBack, 6));

    // Choosing a target by hand takes precedence over hitting back: for six seconds the same enemy
    // must not draw the fight away from this tower.
    ActorId tower = siege.livingMonsters().at(1)->actorId();
    sceneProxy().setPlayerTargetId(tower);
    EXPECT_FALSE(game.until(hitsBack, 6)) << "the player has chosen the tower himself";
    EXPECT_EQ(sceneProxy().getPlayerTargetId(), tower);
}

TEST(Siege, AutoFightInAChariotTakesTheCity) {
    TestHud game(60);
    ASSERT_TRUE(startAndEnterSiege(game));
    game.player.set(UPDATE_BIND_GOLD, 500);
    // The purchase is sent straight to the server, without the merchant's window, because only the
    // fight that follows matters here.
    game.player.ask(CS_ATTACK_CITY_EXCHANGE{PAY_GOLD});
    auto isTaken = [&] {
        server::heal(game.player, game.player.data.maxHp);  // so that the chariot lasts
        return uiManager().isUIOpened(Screen::AttackCityCDUI);
    };
    EXPECT_TRUE(game.until(isTaken, 120)) << "he leaves the towers for the defenders";
}

TEST(Siege, RevivedComradesGoOnToTheNextTower) {
    TestHud game(60);
    ASSERT_TRUE(startAndEnterSiege(game));
    server::Play& siege = *game.player.currentPlay();
    std::vector<server::Player*> comrades = siege.players();
    // What remains are the bots of the player's own camp. The player himself is left out because
    // he isn't a bot.
    std::erase_if(comrades,
                  [&](server::Player* one) { return !one->isBot() || one->data.camp != game.player.data.camp; });
    // Damage equal to the remaining life kills each comrade at once, so that all of them have to
    // revive and set out again.
    for (server::Player* one : comrades) server::hurt(*one, game.player, one->data.hp);
    // The list is fetched anew on each pass, because a fallen tower leaves it. The loop ends with
    // one tower standing, which keeps the siege undecided and gives the comrades a single goal.
    while (siege.livingMonsters().size() > 1) {
        server::Monster& tower = *siege.livingMonsters().front();
        server::hurt(tower, game.player, tower.data.hp);
    }
    // The way to the last tower leads towards greater x. With a tower at x 3000, for example, a
    // comrade counts as arrived beyond 2500, and one of them is enough.
    std::int64_t nearTower = siege.livingMonsters().front()->data.x - 500;
    auto isThere = [&](server::Player* one) { return one->data.x > nearTower; };
    EXPECT_TRUE(game.until([&] { return std::ranges::any_of(comrades, isThere); }, 60));
}

TEST(Siege, AChariotsSecondSkillIsTheOneForTowers) {
    TestHud game(60);
    ASSERT_TRUE(startAndEnterSiege(game));
    game.player.set(UPDATE_BIND_GOLD, 500);
    game.player.ask(CS_ATTACK_CITY_EXCHANGE{PAY_GOLD});
    std::vector<server::Actor*> actors = game.player.where().place->actors();
    server::Actor* tower = *std::ranges::find_if(actors, [](server::Actor* one) { return one->monster(); });
    // Returns the life that one use of the skill takes from the tower. It is read right after the
    // request, with no time passing in between, so that nobody else's hits are counted.
    auto takenBy = [&](int skillId) {
        std::int64_t before = tower->data.hp;
        game.player.ask(CS_BATTLE_USESKILL{.skillId = skillId, .targets = {tower->actorId()}});
        return before - tower->data.hp;
    };
    std::int64_t byStones = takenBy(2511101);
    // The first skill has to do some damage, or else the comparison below would pass for any
    // positive number. If it takes 100, the second must take more than 200.
    ASSERT_GT(byStones, 0);
    EXPECT_GT(takenBy(2511102), 2 * byStones);
}

TEST(Siege, OneHitDoesntTakeTheLastFifthOfALife) {
    TestHud game(60);
    ASSERT_TRUE(startAndEnterSiege(game));
    std::vector<server::Actor*> actors = game.player.where().place->actors();
    server::Actor* bot =
        *std::ranges::find_if(actors, [&](server::Actor* one) { return one->player() && one != &game.player; });
    game.player.set(UPDATE_HP, game.player.data.maxHp / 5);
    // The hit is one point more than the life that is left. With a maximum of 1000 the player has
    // 200 and is hit for 201, yet he must survive.
    server::hurt(game.player, *bot, game.player.data.hp + 1);
    EXPECT_FALSE(game.player.isDead());
}

TEST(Siege, OthersAreShownAtTheirPositions) {
    TestHud game(60);
    ASSERT_TRUE(startAndEnterSiege(game));
    game.run(2);
    for (server::Actor* other : game.player.where().place->actors()) {
        const ActorVo* seen = sceneModel().getActor(other->actorId());
        // Each actor that the server has in this place must also exist on the client, and the name
        // in the message tells which one doesn't.
        ASSERT_TRUE(seen) << other->data.playerName;
        // The positions needn't be equal, as actors may be walking while the client follows them.
        // A distance below 300 counts as the same place.
        EXPECT_LT((seen->getPosition() - other->where().at).length(), 300) << other->data.playerName;
    }
}

TEST(Siege, ADecidedSiegeIsntAnnouncedAgain) {
    TempFolder folder;
    auto isAnnounced = [] { return playHallInfo().checkActicityOpen(ACTIVITY_ID::ATTACK_CITY); };
    {
        TestHud game(60, folder / "players.db");
        game.begin(ACTIVITY_ID::ATTACK_CITY);
        game.run(1);
        EXPECT_TRUE(isAnnounced());
        // Decides the siege in favour of the player's guild while the activity's hours are still
        // running, which is the state the restart has to preserve.
        game.server.command("siege hold");
        game.run(1.5);
        EXPECT_FALSE(isAnnounced());
    }
    TestHud game(60, folder / "players.db");
    game.begin(ACTIVITY_ID::ATTACK_CITY);  // the activity's hours aren't over yet
    game.run(1.5);
    // Shows that the result was read back from the database. Otherwise the missing announcement
    // below would prove little.
    ASSERT_EQ(attackCityInfo().getMyCamp(), HOLD);
    EXPECT_FALSE(isAnnounced());
    game.server.command("activity end");
    // Once the old activity has ended, a new one must be announced again, so the silence applies
    // only to the siege that was decided.
    game.begin(ACTIVITY_ID::ATTACK_CITY);
    game.run(1);
    EXPECT_TRUE(isAnnounced());
}

TEST(Siege, ACardInvitesAfterEachLogin) {
    TestHud game(60);
    auto isInvited = [] { return uiManager().isUIOpened(Screen::ActivityOpenUI); };
    game.begin(ACTIVITY_ID::ATTACK_CITY);
    EXPECT_TRUE(game.until(isInvited));
    game.returnToTitle();
    game.run(3);
    // The activity isn't begun a second time, so the card can only come from the login itself.
    game.logIn();
    EXPECT_TRUE(game.until(isInvited));
}

TEST(Siege, TheResultIsShownAtHomeAfterADisconnect) {
    TestHud game(60);
    ASSERT_TRUE(startAndEnterSiege(game));
    game.returnToTitle();
    // The siege lasts 300 seconds, so after 310 it has been decided without the player. He then
    // gets the result screen at login, but not the countdown, which belongs to the battlefield.
    game.run(310);
    game.logIn();
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::AttackCityAccountUI); }));
    EXPECT_FALSE(uiManager().isUIOpened(Screen::AttackCityCDUI));
}

TEST(Siege, TheResultIsShownAfterAnInterruptedConnection) {
    TestHud game(60);
    game.logIn();
    ASSERT_TRUE(startAndEnterSiege(game));
    // The commands act on the server directly, so the towers fall while the client hears nothing
    // of it. The countdown may therefore stay unseen, and breakTowers may go through all its
    // steps.
    game.server.switches.blackout = 20;
    breakTowers(game, 3);
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::AttackCityAccountUI); }));
}

TEST(Siege, OwnSkillsReturnIfTheChariotIsLostDuringAnInterruption) {
    TestHud game(60);
    game.logIn();
    ASSERT_TRUE(startAndEnterSiege(game));
    game.player.set(UPDATE_BIND_GOLD, 500);
    game.player.ask(CS_ATTACK_CITY_EXCHANGE{PAY_GOLD});
    game.run(0.5);
    ASSERT_TRUE(game.shows("bottomright/skill/skillchariot"));
    game.server.switches.blackout = 20;
    game.server.command("die");
    // Waits longer than the interruption of 20, so that the client can learn of the lost chariot
    // only after the connection is back.
    game.run(22);
    EXPECT_TRUE(game.until([&] { return !game.shows("bottomright/skill/skillchariot"); }));
    EXPECT_FALSE(attackCityInfo().boShiftShape);
}

TEST(Siege, AMasterAppliesGetsHelpAndAppointsOfficers) {
    TestHud game(60);
    server::Guild* guild = createOwnGuild(game);
    AttackCity::openAttackCityUI();
    game.run(0.5);
    game.hand.tap(window + "panApplyAtt/applyAtt");
    game.run(0.3);
    game.hand.tap("AttackCityApplyUI/btnApply");
    EXPECT_EQ(game.said().back(), lang(6155));  // a new guild has no reputation
    server::addReputation(game.server, *guild, 150);
    // The same button is tapped again after the reputation has been granted. The application costs
    // 100, which leaves 50 of the 150.
    game.run(0.2);
    game.hand.tap("AttackCityApplyUI/btnApply");
    game.run(0.5);
    EXPECT_EQ(attackCityInfo().getMyCamp(), ATTACK);
    EXPECT_EQ(guild->reputation, 50);
    // A "<" in the shown text would be markup that was displayed instead of being interpreted.
    EXPECT_THAT(game.text(window + "attackerInfo/nextAttTime"), Not(HasSubstr("<")));

    game.hand.tap(window + "attackerInfo/league");
    game.run(1);
    game.hand.tap("AttackCityLeagueUI/lvLeague/inner/item3/state/sendInvite");  // the first guild without a side
    // The invited guild takes a few seconds to answer, and only then does it appear in the list of
    // helpers.
    game.run(5);
    ASSERT_EQ(attackCityInfo().guildList[ASSIST_ATTACK].size(), 1u);
    game.hand.tap("AttackCityLeagueUI/close");

    game.begin(ACTIVITY_ID::ATTACK_CITY);
    game.run(1);
    AttackCity::reqAttackCityEnter();
    game.run(3);
    breakTowers(game, 5);
    // Leaves enough time after the last tower for the countdown to run out and the result to
    // arrive.
    game.run(16);
    EXPECT_EQ(AttackCity::getHoldGuildName(), "问剑山庄");
    uiManager().closeUI(Screen::AttackCityAccountUI);

    // The new guild has no other members, so a bot is moved into it as a candidate for the post.
    // He must leave his old guild first.
    server::Player& mate = *server::freeBots(game.player).back();
    server::leaveGuild(mate);
    server::enterGuild(mate, *server::guildOf(game.player));
    game.run(0.5);
    AttackCity::openAttackCityUI();
    game.run(0.5);
    // The award is taken here so that the check further down can expect none to be left.
    game.hand.tap(window + "panDailyAward/getDailyAward");
    game.hand.tap(window + "panDefend/inner/panGeneral/appoint");
    game.run(0.5);
    game.hand.tap("AttackCityAppointUI/appoint");
    game.run(0.3);
    game.hand.tap("TipsUI/ui/yes");
    game.run(0.5);
    EXPECT_EQ(attackCityInfo().getDefender(GENERAL)->id, mate.id);
    EXPECT_FALSE(attackCityInfo().checkCanAppoint(GENERAL));
    EXPECT_FALSE(attackCityInfo().checkHaveDailyAward());

    // In the next siege the player is a defender, and heals a tower.
    game.server.command("activity end");
    game.begin(ACTIVITY_ID::ATTACK_CITY);
    game.run(1);
    AttackCity::reqAttackCityEnter();
    game.run(4);  // until the character has landed
    EXPECT_EQ(attackCityInfo().getMyCamp(), HOLD);
    // A tower can be healed only after it has lost life, so the test waits until the panel shows
    // less than 100.
    ASSERT_TRUE(game.until([] { return attackCityInfo().traceMonsterInfoCache->targetHp < 100; }, 60));
    AttackCity::openExchangeUI();
    game.run(0.5);
    game.hand.tap("AttackCityArrowTowerUI/units/exchangeByGold");
    game.run(0.5);
    // Other messages may have followed this one, so it is searched for anywhere in the list. The
    // second purchase has to be answered with a different text, and that one must be the latest.
    EXPECT_THAT(game.said(), Contains(lang(6179)));
    AttackCity::openExchangeUI();
    game.run(0.5);
    game.hand.tap("AttackCityArrowTowerUI/units/exchangeByGold");
    EXPECT_EQ(game.said().back(), lang(6177));
}

TEST(Siege, TheCastellansTitlePassesToANewGuildMaster) {
    constexpr int cityLord = 2510101, general = 2510102;
    TestGame game(60);
    game.server.command("siege hold");
    // At first the player is only an ordinary officer of the guild that holds the city; the title
    // belongs to its master, who is looked up on the server by his id.
    server::Player& former = *game.server.find(server::guildOf(game.player)->master().id);
    game.server.lively = true;
    game.run(1);
    EXPECT_TRUE(server::ownsTitle(former, cityLord) && server::ownsTitle(game.player, general));
    // The former master steps down before the player is promoted, so the guild never has two
    // masters.
    server::setGuildPosition(former, GUILD_POSITION_NORMAL);
    server::setGuildPosition(game.player, GUILD_POSITION_MAST);
    // The titles needn't change at once: a little over a minute is allowed for them to follow the
    // new positions.
    game.run(61);
    EXPECT_FALSE(server::ownsTitle(former, cityLord));
    EXPECT_TRUE(server::ownsTitle(game.player, cityLord));
    EXPECT_FALSE(server::ownsTitle(game.player, general)) << "his former post is free";
}

TEST(Siege, GuildsAnswerInvitationsAfterARestart) {
    TempFolder folder;
    {
        TestHud game(60, folder / "players.db");
        server::Guild* guild = createOwnGuild(game);
        server::addReputation(game.server, *guild, 150);
        game.player.ask(CS_ATTACK_CITY_APPLY{});
        server::City& city = server::cityOf(game.server);
        // Goes through the guilds by rank, passes over those that already have a side, and invites
        // just the first that has none.
        for (server::Guild* other : server::guildsByRank(game.server)) {
            if (city.sideOf(other->id) != NO_SIDE) continue;
            game.player.ask(CS_ATTACK_CITY_ASSIST{other->id, INVITE_ATTACK});
            break;
        }
        // The game closes right after this, with the invitation still open. If it had been
        // answered already, the second game would test nothing.
        ASSERT_EQ(city.calls.size(), 1u);
    }
    TestHud game(60, folder / "players.db");
    game.run(4);
    // The answer comes after the restart, so both the open call and the guild's ability to accept
    // it must have been restored.
    EXPECT_EQ(server::cityOf(game.server).allies.size(), 1u);
}

TEST(Siege, AGuildIsNoLongerAskedWhenAnotherHasTakenThePlace) {
    TestHud game(60);
    createOwnGuild(game);
    game.server.command("siege hold");
    uiManager().openUI(Screen::AttackCityLeagueUI, INVITE_DEFEND);
    game.run(1);
    const std::string list = "AttackCityLeagueUI/lvLeague/inner/";
    server::City& city = server::cityOf(game.server);
    int asked = 0;
    // Without an attacker yet, ranks A, B, C, D and E with A as holder give this: A is skipped, B
    // becomes the attacker, C and D are invited, and E is left alone because the count has passed
    // two.
    for (server::Guild* guild : server::guildsByRank(game.server)) {
        if (guild->id == city.holder) continue;
        if (city.attacker == GuildId::None) city.attacker = guild->id;
        else if (++asked <= 2) network().sendMsg(CS_ATTACK_CITY_ASSIST{guild->id, INVITE_DEFEND});
    }
    // A row with a visible cancel button stands for a guild that hasn't answered yet. Only the
    // first four rows are counted.
    auto waiting = [&] {
        int count = 0;
        for (int row = 1; row <= 4; ++row)
            count += game.hand.find(list + "item" + std::to_string(row) + "/state/cancelInvite").isVisible();
        return count;
    };
    game.run(1);
    EXPECT_EQ(waiting(), 2);
    game.run(4);
    // Nobody may be left waiting: one guild has taken the place, and the invitation to the other
    // must have been withdrawn with it.
    EXPECT_EQ(waiting(), 0);
}

TEST(Siege, ScoreAndGradeSurviveARestart) {
    TempFolder folder;
    // Starts out empty, so the first visit also checks that a new participant has no score.
    SiegeTrace before;
    for (int visit : {1, 2, 3}) {
        SCOPED_TRACE(visit);
        TestHud game(60, folder / "players.db");
        ASSERT_TRUE(startAndEnterSiege(game));
        game.run(0.5);
        EXPECT_EQ(attackCityInfo().traceMyInfoCache->score, before.score);
        EXPECT_EQ(attackCityInfo().traceMyInfoCache->getScoreGrade, before.getScoreGrade);
        game.server.command("slay 1");
        game.run(1);
        // A copy is taken, as the cache belongs to the running client and the next visit compares
        // against these values in a new game.
        before = *attackCityInfo().traceMyInfoCache;
        // Without a score above zero, the comparison after the restart couldn't tell a restored
        // value from a fresh one.
        EXPECT_GT(before.getScoreGrade, 0);
        // after the first visit the server is killed, not closed
        if (visit == 2) server::world(game.server).close(game.server);
    }
}

TEST(Siege, AfterARestartOnlyASiegeWithoutFightsIsPostponed) {
    for (bool hasFought : {false, true}) {
        SCOPED_TRACE(hasFought);
        TempFolder folder;
        GuildId attacker{};
        std::int64_t time = 0;
        {
            TestHud game(60, folder / "players.db");
            game.begin(ACTIVITY_ID::ATTACK_CITY);
            game.run(3);
            attacker = server::cityOf(game.server).attacker;
            ASSERT_NE(attacker, GuildId::None);
            // The inner condition is never true, so this until merely lets two seconds of the
            // siege pass and returns false, which the negation turns into success.
            if (hasFought) ASSERT_TRUE(enterSiege(game) && !game.until([] { return false; }, 2));
            time = gameClock().time();
        }
        TestClient client;
        // A server without a player's screens is enough here. Its clock stands still exactly one
        // day after the first game stopped, at the same hour, so that the next siege is due.
        server::Game later(folder / "players.db", [time] { return time + secondsOfDay; });
        later.lively = true;
        later.pass(0.1);
        ASSERT_TRUE(server::isActivityTime(later, ACTIVITY_ID::ATTACK_CITY));
        EXPECT_FALSE(server::hasEndedEarly(later, ACTIVITY_ID::ATTACK_CITY)) << "the next one takes place";
        // A siege that was fought is over and its attacker has lost his claim. One that nobody
        // entered is postponed, so the same guild attacks again.
        EXPECT_EQ(server::cityOf(later).attacker, hasFought ? GuildId::None : attacker);
    }
}

TEST(Siege, AChariotSurvivesARestart) {
    TempFolder folder;
    // The first visit buys a chariot, the second must find the player still in it and destroys it,
    // and the third must find him in his own body again.
    for (int visit : {1, 2, 3}) {
        SCOPED_TRACE(visit);
        TestHud game(60, folder / "players.db");
        ASSERT_TRUE(startAndEnterSiege(game));
        game.run(0.5);
        std::int64_t life = game.player.data.maxHp;
        EXPECT_EQ(attackCityInfo().boShiftShape, visit == 2);
        if (visit == 1) {
            game.player.set(UPDATE_BIND_GOLD, 500);
            game.player.ask(CS_ATTACK_CITY_EXCHANGE{PAY_GOLD});
            EXPECT_GT(game.player.data.maxHp, life);
        } else if (visit == 2) {
            // More than nine tenths of the life must have been kept: with a maximum of 1000, over
            // 900. A player restored with only his own smaller life would fail here.
            EXPECT_GT(game.player.data.hp * 10, life * 9);
            game.server.command("die");
            game.run(0.5);
            // On this visit the earlier maximum was measured inside the chariot, so losing the
            // chariot has to lower it.
            EXPECT_LT(game.player.data.maxHp, life);
        }
    }
}

TEST(Siege, MerchantsCloseAfterAPurchaseWhoseAnswerWasLost) {
    TestHud game(60);
    game.logIn();
    ASSERT_TRUE(startAndEnterSiege(game));
    game.player.set(UPDATE_BIND_GOLD, 500);
    game.run(1);
    uiManager().openUI(Screen::AttackCityExhangeUI);
    game.run(0.5);
    game.server.switches.slow = 1;
    game.hand.tap("AttackCityExhangeUI/units/exchangeByGold");
    // Shorter than the delay of 1, so the server has already taken the payment when the connection
    // is renewed, but its answer hasn't reached the client.
    game.run(0.3);
    game.server.switches.slow = 0;
    game.reconnect();
    EXPECT_EQ(game.player.data.bindGold, 450);
    EXPECT_TRUE(game.until([] { return !uiManager().isUIOpened(Screen::AttackCityExhangeUI); }, 20));

    uiManager().openUI(Screen::AttackCityArrowTowerUI);
    for (int paid : {0, 1}) {
        EXPECT_TRUE(uiManager().isUIOpened(Screen::AttackCityArrowTowerUI));
        // The answers are handed to the client directly. With nothing paid the window stays open,
        // which the next pass checks, and with one payment it has to close.
        game.receive(SC_ATTACK_CITY_ARROW_INFO{.worldLevel = 50, .level = 1, .goldTimes = paid});
        game.run(0.5);
    }
    EXPECT_FALSE(uiManager().isUIOpened(Screen::AttackCityArrowTowerUI));
}

TEST(Siege, TheDailyAwardReturnsAfterMidnight) {
    TestHud game(60);
    game.server.command("siege hold");
    game.run(0.5);
    // Reads the button itself, so the city's window must stay open for the whole test, also while
    // the day changes.
    auto canTake = [&] { return game.hand.find(window + "panDailyAward/getDailyAward").isShown(); };
    AttackCity::openAttackCityUI();
    game.run(0.5);
    game.hand.tap(window + "panDailyAward/getDailyAward");
    game.run(0.5);
    EXPECT_FALSE(canTake());
    game.server.command("skip 86400");
    game.run(0.5);
    EXPECT_TRUE(canTake());
}

TEST(Siege, AnUnclaimedDailyAwardIsMailedOnce) {
    constexpr int textMail = 50106012;
    TestHud game(60);
    game.server.command("siege hold");
    game.run(0.5);
    // Today's award is claimed, so the change of day that follows must send no mail.
    game.player.ask(CS_ATTACK_CITY_GET_DAILY_AWARD{});
    game.server.command("skip 86400");
    game.run(0.5);
    EXPECT_EQ(game.mailed(textMail).size(), 0u);
    game.returnToTitle();
    // Three days go by while the player is away, yet only one mail may wait for him. After one
    // more day online the total is two.
    game.server.command("skip 259200");
    game.logIn();
    game.run(0.5);
    EXPECT_EQ(game.mailed(textMail).size(), 1u);
    game.server.command("skip 86400");
    game.run(0.5);
    EXPECT_EQ(game.mailed(textMail).size(), 2u);
}

TEST(Siege, AnUnclaimedAwardIsMailedEvenIfTheCityIsLostThatDay) {
    constexpr int textMail = 50106012;
    TestHud game(60);
    game.server.command("siege hold");
    game.run(0.5);
    server::City& city = server::cityOf(game.server);
    // The loop doesn't stop at the first match, so the last guild by rank that isn't the holder
    // ends up as the attacker.
    for (server::Guild* other : server::guildsByRank(game.server)) {
        if (other->id != city.holder) city.attacker = other->id;
    }
    server::decideSiege(game.server, true);
    // The city has really changed hands: the player's guild has no side any more, although it held
    // the city earlier that day.
    ASSERT_EQ(server::sideOf(game.player), NO_SIDE);
    // The first change of day brings the mail for the unclaimed award. The second must add none,
    // as the city was lost by then.
    for (int day : {1, 2}) {
        SCOPED_TRACE(day);
        game.server.command("skip 86400");
        game.run(0.5);
        EXPECT_EQ(game.mailed(textMail).size(), 1u);
    }
}

TEST(Siege, NoRedDotBelowTheSiegesLevel) {
    for (int level : {40, 60}) {
        TestGame game(level);
        game.server.command("siege hold");
        game.run(0.5);
        ASSERT_EQ(attackCityInfo().getMyCamp(), HOLD);
        AttackCity::openAttackCityUI();
        game.run(0.5);
        EXPECT_EQ(uiManager().isUIOpened(Screen::AttackCityUI), level == 60);
        // The player's guild holds the city at both levels, so the level alone decides whether the
        // window opens and the award is marked.
        EXPECT_EQ(badges().isOn({"siegeAward"}), level == 60);
    }
}

TEST(Siege, PlayersBelowItsLevelAreNeitherInvitedNorAwaited) {
    for (int level : {40, 60}) {
        SCOPED_TRACE(level);
        TestHud game(level);  // a member of the attacking guild
        game.begin(ACTIVITY_ID::ATTACK_CITY);
        game.run(1);
        ASSERT_EQ(attackCityInfo().getMyCamp(), ATTACK);
        game.server.command("skip 1800");
        game.run(2);
        // After half an hour the siege still waits for a player who could take part. At level 40
        // nobody has to wait for him, and so it has been decided already.
        EXPECT_EQ(AttackCity::checkHaveAttacker(), level == 60);
        EXPECT_GT(attackCityInfo().attTime, gameClock().getServerTime().seconds) << "the next one's time";

        game.server.command("activity end");
        game.server.command("siege hold");
        // The old guild keeps the city, while the player becomes master of a guild without a side,
        // which can be invited to help. At level 40 the list has to stay empty all the same.
        createOwnGuild(game);
        game.begin(ACTIVITY_ID::ATTACK_CITY);
        game.run(1);
        EXPECT_TRUE(AttackCity::checkHaveAttacker());
        EXPECT_EQ(attackCityInfo().inviteList.empty(), level == 40);
    }
}

TEST(Siege, TheCityIsLostIfItsDefenderDoesNothing) {
    TestHud game(60);
    game.server.command("siege hold");
    game.begin(ACTIVITY_ID::ATTACK_CITY);
    game.run(1);
    AttackCity::reqAttackCityEnter();
    // The condition acts as well as asks: each time it stops auto-fight and kills the player
    // again, so he never defends anything. The limit of 320 outlasts the siege's 300 seconds.
    ASSERT_TRUE(game.until([&] {
        onHook().stopOnHook();
        server::Play* siege = game.player.currentPlay();
        // There is no siege until he has arrived, and once it is over he must not be killed again,
        // or the check below would find him dead.
        if (siege && !siege->isOver()) game.server.command("die");
        return uiManager().isUIOpened(Screen::AttackCityCDUI);
    }, 320));
    EXPECT_FALSE(game.player.isDead() || uiManager().isUIOpened("BattleDeadUI"));
    EXPECT_EQ(attackCityInfo().result->result, SiegeResult::lost);
    EXPECT_NE(AttackCity::getHoldGuildName(), master().attributes().guildName);
}

TEST(Siege, LeavingKeepsTheTowersDamageAndLosesTheCityOnlyAtTheEnd) {
    TestHud game(60);
    game.server.command("siege hold");
    game.begin(ACTIVITY_ID::ATTACK_CITY);
    game.run(1);
    ASSERT_TRUE(enterSiege(game));
    game.run(1);
    std::vector<server::Monster*> towers = game.player.currentPlay()->livingMonsters();
    for (std::size_t i = 0; i < 5; ++i) {
        // With one point of life left, a hit of 1 from a bot brings the tower down through the
        // ordinary damage path.
        towers[i]->data.hp = 1;
        server::hurt(*towers[i], *server::freeBots(game.player).front(), 1);
    }
    game.run(60);
    AttackCity::exitAttackCity();
    game.run(5);
    EXPECT_EQ(AttackCity::getHoldGuildName(), master().attributes().guildName);

    ASSERT_TRUE(enterSiege(game));
    game.run(1);
    // The five fallen towers must not stand again. The time has run on too: of 300 seconds, the 60
    // spent inside leave 240 at most.
    EXPECT_LE(game.player.currentPlay()->livingMonsters().size(), 2u);
    EXPECT_LE(attackCityInfo().getEndTime() - gameClock().getServerTime(), 240);

    AttackCity::exitAttackCity();
    game.run(5);
    game.server.command("activity end");
    game.run(2);
    // Leaving alone didn't cost him the city. It is lost when the activity ends while he is still
    // away.
    EXPECT_NE(AttackCity::getHoldGuildName(), master().attributes().guildName) << "he hasn't come back";
}

TEST(Siege, StrengthenedTowersKeepTheirDamageWhileNobodyIsThere) {
    TestHud game(60);
    game.server.command("siege hold");
    game.begin(ACTIVITY_ID::ATTACK_CITY);
    game.run(1);
    // The level is set before anybody enters, so the towers of this siege are created with their
    // greater life.
    server::cityOf(game.server).towerLevel = 3;
    ASSERT_TRUE(enterSiege(game));
    for (server::Monster* tower : game.player.currentPlay()->livingMonsters()) tower->data.hp = tower->data.maxHp / 10;
    game.run(1.5);
    AttackCity::exitAttackCity();
    game.run(5);

    ASSERT_TRUE(enterSiege(game));
    std::vector<server::Monster*> towers = game.player.currentPlay()->livingMonsters();
    ASSERT_FALSE(towers.empty());
    // A tower of 1000 was left with 100 and must now have less than 200. That allows for a little
    // healing, but not for a tower that starts afresh.
    for (server::Monster* tower : towers) EXPECT_LT(tower->data.hp, tower->data.maxHp / 5);
}

TEST(Siege, AnAttackerMayLeaveAndReturn) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::ATTACK_CITY);
    game.run(1);
    for (int visit : {1, 2}) {
        SCOPED_TRACE(visit);
        AttackCity::openAttackCityUI();
        game.run(1);
        game.hand.tap(window + "attackCity");
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::AttackCityBattleUI); }));
        game.run(1);
        // On the second visit the player stays inside, because the towers are broken after the
        // loop.
        if (visit == 2) break;
        AttackCity::exitAttackCity();
        game.run(5);
    }
    breakTowers(game, 5);
    game.run(16);
    EXPECT_EQ(AttackCity::getHoldGuildName(), master().attributes().guildName);
}

TEST(Siege, NothingIsDecidedBeforeThePlayerHasArrived) {
    TestHud game(60);
    game.server.command("activity 334");
    game.run(1);
    GuildId attacker = server::cityOf(game.server).attacker;
    AttackCity::reqAttackCityEnter();
    ASSERT_TRUE(game.until([&] { return game.player.currentPlay() != nullptr; }));
    game.returnToTitle();  // on his way
    // Longer than a whole siege of 300 seconds. The attacker must still be the same afterwards, as
    // the fight hasn't started without the player.
    game.run(330);
    EXPECT_EQ(server::cityOf(game.server).attacker, attacker);
    game.logIn();
    // The login may lead straight back into the siege. If it doesn't, the player enters once more
    // by request.
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::AttackCityBattleUI); }) || enterSiege(game));
    game.run(0.5);
    // The time counts from his arrival, so nearly all of the 300 seconds must be left in spite of
    // the long absence.
    EXPECT_NEAR(double(attackCityInfo().getEndTime() - gameClock().getServerTime()), 300, 5);
}

TEST(Siege, LatecomersHaveTheFullTime) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::ATTACK_CITY);
    // Jumps to four seconds before the end of the activity. Three more pass below, so the player
    // asks to enter in the last second.
    game.server.skip(server::activityEnd(game.server, ACTIVITY_ID::ATTACK_CITY) - game.server.now() - 4);
    game.run(3);
    ASSERT_TRUE(enterSiege(game));
    game.run(100);
    // The activity's hours are over by now, but a siege that was entered in time goes on and can
    // still be won.
    EXPECT_FALSE(server::isActivityTime(game.server, ACTIVITY_ID::ATTACK_CITY));
    breakTowers(game, 7);
    game.run(16);
    EXPECT_EQ(AttackCity::getHoldGuildName(), master().attributes().guildName);
}

TEST(Siege, DuringASiegeTheCityIsHeldOnlyUntilItsEnd) {
    constexpr std::int64_t siegeSeconds = AttackCity::BATTLE_CONTINUE_TIME;
    TestHud game(60);
    // The seconds for which the client believes the city to be held. They shrink when the player
    // enters, and grow beyond the length of a siege once it has been decided.
    auto left = [] { return attackCityInfo().holdTime - gameClock().getServerTime().seconds; };
    game.begin(ACTIVITY_ID::ATTACK_CITY);
    game.run(1);
    EXPECT_LE(left(), siegeSeconds);
    ASSERT_TRUE(enterSiege(game));
    game.run(1);
    EXPECT_LE(left(), 300);
    breakTowers(game, 7);
    game.run(1);
    EXPECT_GT(left(), siegeSeconds);
}

TEST(Siege, ASiegeWithoutThePlayersGuildEnds) {
    TestHud game(60);
    server::leaveGuild(game.player);
    game.begin(ACTIVITY_ID::ATTACK_CITY);
    game.run(1);
    // Opens the window for each reading, so that the end time is up to date, and closes it again.
    // This takes half a second, which is one reason for the tolerance of 5 below.
    auto secondsLeft = [&] {
        AttackCity::openAttackCityUI();
        game.run(0.5);
        uiManager().closeUI(Screen::AttackCityUI);
        return attackCityInfo().getEndTime() - gameClock().getServerTime();
    };
    std::int64_t atFirst = secondsLeft();
    game.server.command("skip 600");
    game.run(1);
    EXPECT_NEAR(double(secondsLeft()), double(atFirst - 600), 5);
    EXPECT_TRUE(AttackCity::checkHaveAttacker());
    // Together with the first jump this makes 1800 seconds, after which the siege must have ended
    // without the player ever being in it.
    game.server.command("skip 1200");
    game.run(2);
    EXPECT_FALSE(game.player.currentPlay());
    EXPECT_FALSE(AttackCity::checkHaveAttacker());
}

TEST(Siege, PlayersWithoutASideAreRefused) {
    TestHud game(60);  // a deputy of a guild without a side
    std::int64_t gold = game.player.data.bindGold;
    // None of these six requests may have an effect, although they come without any window that
    // could hold them back. Gold, place and siege are compared afterwards.
    game.player.ask(CS_ATTACK_CITY_APPLY{});
    game.player.ask(CS_ATTACK_CITY_GET_DAILY_AWARD{});
    game.player.ask(CS_ATTACK_CITY_APPOINT{game.player.id, GENERAL});
    game.player.ask(CS_ATTACK_CITY_ENTER{});
    game.player.ask(CS_ATTACK_CITY_EXCHANGE{PAY_GOLD});
    game.player.ask(CS_ATTACK_CITY_ASSIST{game.player.data.guildId, INVITE_ATTACK});
    game.run(0.5);
    EXPECT_EQ(game.player.data.bindGold, gold);
    EXPECT_FALSE(game.player.currentPlay());
    EXPECT_FALSE(AttackCity::checkHaveAttacker());

    // A master can refuse an invitation.
    createOwnGuild(game);
    game.server.command("siege invite");
    game.run(0.5);
    // closing the window doesn't answer the invitation
    for (const char* button : {"TipsUI/ui/close", "TipsUI/ui/no"}) {
        // On the second pass this also proves that closing the window has left the invitation
        // open. Only the "no" button removes it.
        ASSERT_TRUE(attackCityInfo().getApply(INVITE_DEFEND));
        AttackCity::openInvite(*attackCityInfo().getApply(INVITE_DEFEND));
        game.run(0.3);
        EXPECT_THAT(game.text("TipsUI/ui/rttipcontent"), HasSubstr("请本帮一同镇守都城"));
        game.hand.tap(button);
        game.run(0.5);
    }
    EXPECT_TRUE(attackCityInfo().inviteList.empty());
    EXPECT_EQ(attackCityInfo().getMyCamp(), NO_SIDE);

    // An invitation that nobody has answered ends with the siege.
    game.server.command("siege invite");
    game.run(0.5);
    ASSERT_FALSE(attackCityInfo().inviteList.empty());
    game.server.command("siege hold");
    game.run(0.5);
    EXPECT_TRUE(attackCityInfo().inviteList.empty());
}

TEST(Siege, InvitationsEndWhenAMasterLeavesHisGuild) {
    TestHud game(60);
    createOwnGuild(game);
    game.server.command("siege invite");
    game.run(0.5);
    ASSERT_FALSE(attackCityInfo().inviteList.empty());
    // The invitation was meant for the master of a guild, so it has to vanish from the client's
    // list without an answer.
    server::leaveGuild(game.player);
    game.run(0.5);
    EXPECT_TRUE(attackCityInfo().inviteList.empty());
}
