// If a dungeon or battle is interrupted, the player afterwards has the same as before; and if he returns into it, he
// continues where he was.

#include "config/BossRow.h"
#include "config/DupRow.h"
#include "core/ui/Button.h"
#include "core/ui/PopUps.h"
#include "modules/CrossServerArena/CrossServerArenaInfo.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/chat/mail/MailInfo.h"
#include "modules/dup/Dup.h"
#include "modules/dup/DupServer.h"
#include "modules/master/EscortState.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/Battlefields.h"
#include "modules/playHall/PlayHallDefine.h"
#include "protocol/ArenaProtocol.h"
#include "protocol/AttackCityProtocol.h"
#include "protocol/BossProtocol.h"
#include "protocol/CampProtocol.h"
#include "protocol/ConvoyProtocol.h"
#include "protocol/DupTeamProtocol.h"
#include "protocol/GuildProtocol.h"
#include "protocol/GuildWarProtocol.h"
#include "protocol/MapProtocol.h"
#include "protocol/MazeProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "protocol/SwordCompareProtocol.h"
#include "protocol/UnionProtocol.h"
#include "server/Exits.h"
#include "server/World.h"
#include "tests/TempFolder.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

using namespace BattleDefine;

namespace {

// Sends a packet with fixed fields. As each combination is a plain function, it fits the pointer
// in Way: ask<CS_GUILD_WAR_JOIN, 1> sends CS_GUILD_WAR_JOIN{1}.
template <class Packet, auto... fields> void ask() { network().sendMsg(Packet{fields...}); }

void lookForOpponent() {
    duelInfo().isMatching = true;  // normally set by the screen for duels
    ask<CS_CROSS_1V1_MATCH>();
}

// A way into each type of map that players can't simply walk into.
struct Way {
    // Also the name of the tests, so it holds only letters and digits. One that ends with Boss is
    // treated as a boss fight by Interrupted.
    const char* name;
    // Read only by the test that each type of map has a way in.
    std::vector<MapType> maps;
    // Empty if nothing is needed. Tests recognize an activity with opening hours by the word at
    // the beginning, and read its number from behind it.
    const char* preparation;  // a command to the server
    // Only asks to be let in. The answer and the change of map come later, so callers wait.
    void (*enter)();
    bool endsInPeace = false;  // true: the map has its own PK mode, and a player who leaves it gets the peaceful mode

    friend void PrintTo(const Way& way, std::ostream* out) { *out << way.name; }
};

const Way ways[] = {
    {"Camps", {MAP_TYPE_CROSS_MUL_PVP}, "activity 300", ask<CS_TRI_JOIN>},
    {"TowerBattle", {MAP_TYPE_BUEL_HUASHAN}, "activity 322", ask<CS_PVPPT_ENTER>},
    {"GuildWar", {MAP_TYPE_GUILD_WAR}, "activity 342", ask<CS_GUILD_WAR_JOIN, 1>},
    {"Siege", {MAP_TYPE_CITY_BATTLE}, "activity 334", ask<CS_ATTACK_CITY_ENTER>},
    {"Maze", {MAP_TYPE_MAZE}, "activity 335", ask<CS_MAZE_ENTER, ACTIVITY_ID::MAZE1>},
    {"FactionsWar",
     {MAP_UNION_BATTLE_JUSTICE, MAP_UNION_BATTLE_EVIL, MAP_UNION_BATTLE},
     "activity 470",
     ask<CS_GVG_APPLY_ENTER, GvgEntry::war>,
     true},
    {"Duel", {MAP_TYPE_SYN_1V1}, "activity 312", lookForOpponent},
    {"GuildHome", {MAP_TYPE_GUILD_HOME}, "", ask<CS_GUILD_ENTERMAP>},
    {"WorldBoss", {MAP_TYPE_BOSS}, "activity 305", ask<CS_WORLD_BOSS_ENTER, 1620701>},
    {"EliteBoss", {MAP_TYPE_BOSS}, "boss 1620711", ask<CS_WORLD_BOSS_ENTER, 1620711>, true},
    {"CrossServerBoss", {MAP_TYPE_CROSS_BOSS}, "", ask<CS_MAP_FLYMAP, FLY_MAP_TYPE_SHOSE, 7101>, true},
    {"StoryDungeon", {MAP_TYPE_DUPLICATE}, "", [] { Dup::RequsetJoinDup(3001); }},
    {"TowerFloor", {MAP_TYPE_DUPLICATE}, "", [] { Dup::RequsetJoinDup(dupInfo().stressDupIfo.getFightDupId()); }},
    {"Waves", {MAP_TYPE_DUPLICATE}, "", [] { Dup::RequsetJoinDup(DupDefine::EXP_DUP_ID); }},
    {"GuildDungeon", {MAP_TYPE_GUILD_DUPLICATE}, "", [] { Dup::RequsetJoinDup(DupDefine::Guild_DupID); }},
    {"TeamDungeon",
     {MAP_TYPE_CROSS_MUL_DUPLICATE},
     "stamina 1000",
     [] {
    // The team has to exist before he asks for the dungeon.
    network().sendMsg(CS_MUTIL_DUP_CREATE_TEAM{6001});
    Dup::RequsetJoinDup(6001);
}},
    {"CouplesDungeon", {MAP_TYPE_MARRY}, "marry", [] { Dup::RequsetJoinDup(DupDefine::MARRY_DUP_ID); }},
};

bool isOpenWorld(int mapType) { return mapType == MAP_TYPE_SAFE || mapType == MAP_TYPE_NORMAL; }

std::vector<std::string> shownPanels() {
    // These windows open and close by themselves.
    const std::set<std::string> cards{"DupPushUI", "ActivityOpenUI", "ActivityBossOpenUI", "DressGetUI",
                                      "ItemFastUseUI"};
    std::vector<std::string> open = uiManager().names();
    std::erase_if(open, [&](const std::string& name) { return cards.contains(name) || !uiManager().isUIOpened(name); });
    return open;
}

// A logged-in player with the helpers to enter, leave and compare. The tests note describeState()
// in `before`, interrupt something, and expect the same text afterwards.
struct Visitor {
    explicit Visitor(const std::string& file = ":memory:") : game(60, file) {
        game.logIn();
        game.run(1);
    }
    static void clearWindows() {
        // closing a result may open another window
        for (const std::string& result : popUps().screensShownOneAtATime()) uiManager().closeUI(result);
        uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
        uiManager().closeWindows();
    }
    // Goes by the map that the client shows, which may lag behind the server during a change of
    // map.
    static bool isInside() { return !isOpenWorld(sceneProxy().getCurMapType()); }
    // Waits until client and server agree: the client shows the map, the server has him in a play,
    // and the change of map is over. False after 30 seconds.
    bool untilInside() {
        return game.until(
            [&] { return isInside() && game.player.currentPlay() && !sceneProxy().playerIsChangeMapIng(); }, 30);
    }
    // Some callers only end the play and leave it to the server to bring him out, hence the long
    // limit.
    bool untilOutside(double seconds = 100) {
        return game.until([] { return !isInside() && !sceneProxy().playerIsChangeMapIng(); }, seconds);
    }
    void loseConnection() {
        game.reconnect();
        game.run(3);
    }
    // Waits, because the player may be on his way to the next floor, or dead.
    void settle() {
        if (game.player.isDead()) game.server.command("relive");
        // The result is ignored on purpose of the callers' flow: where auto-fight doesn't start,
        // this just takes 3 seconds.
        game.until([] { return !sceneProxy().playerIsChangeMapIng() && onHook().getIsAutoBattle(); }, 3);
    }

    // Describes everything that a dungeon or battle may change or leave behind.
    std::string describeState(bool withPanels = true) {
        using enum BattleUIInterface::Area;
        // A text rather than a flag, so that a failed comparison shows what differs. The mode and
        // camp come from the server's data, the rest mostly from the client, so a disagreement
        // between them shows as well.
        std::string list = "mode " + std::to_string(game.player.data.pkMode) + ", camp " +
                           std::to_string(game.player.data.camp) + ", dungeon " + std::to_string(Dup::getDupId());
        for (auto [area, name] : {std::pair(task, "quests"),
                                  {layMid, "left panels"},
                                  {activity, "icons"},
                                  {timetable, "timetable"},
                                  {playerHead, "head"},
                                  {right, "right"},
                                  {enemyHp, "target"},
                                  {pkMode, "mode button"}}) {
            // Only what is hidden is named. A part that a battle hides and doesn't bring back
            // therefore adds words that `before` lacks.
            if (BattleUIInterface::isHidden(area)) list += std::string(", hides ") + name;
        }
        // Folded icons are recognized by their place: this one then lies outside the window.
        if (!isInWindow(game.node("topright/activity/play"))) list += ", folds the icons";
        if (onHook().getIsAutoBattle()) list += ", fights by himself";
        if (game.player.isDead()) list += ", is dead";
        // Left out for comparisons during a play, where windows may come and go by themselves.
        if (withPanels) {
            for (const std::string& name : shownPanels()) list += ", " + name;
        }
        return list;
    }

    TestHud game;
    std::string before;
};

// Switches to the world that the parameter names and puts the former choice back at the end. As
// the first base of Plays it is set up before Visitor creates the game, and undone only after the
// game is gone.
struct ChosenWorld : testing::TestWithParam<std::tuple<bool, Way>> {
    ~ChosenWorld() override { useEarlierWorld() = wasEarlier; }
    const bool wasEarlier = std::exchange(useEarlierWorld(), std::get<bool>(GetParam()));
};

// Brings the player to the wild with the way prepared and notes his state. Every interruption of
// the test is measured against this one note.
struct Plays : ChosenWorld, Visitor {
    Plays() {
        // He starts in the mode that he should have afterwards: peace where the map leaves him in
        // it, otherwise the evil mode, which a battle must give back to him.
        game.player.set(UPDATE_PK_MODE, way.endsInPeace ? PK_MODE_PEACE : PK_MODE_EVIL);
        game.goToTheWild();
        if (*way.preparation) game.server.command(way.preparation);
        game.run(3);
        clearWindows();
        before = describeState();
    }
    void enter() {
        way.enter();
        // On the second try the activity is ended and begun anew, which opens a battle that was
        // already fought in these hours.
        if (!untilInside()) {  // some battles take place only once in their opening hours
            game.server.command("activity end");
            game.server.command(way.preparation);
            game.run(3);
            way.enter();
        }
        require(untilInside(), std::string(way.name) + " doesn't let him in");
        game.run(5);
    }
    // Waits until he is out, clears the windows and compares his state with the first note.
    // `interruption` tells in a failure which step went wrong. Because the state must be the same
    // each time, the next step starts from the same place.
    void expectAllIsAsBefore(const char* interruption) {
        ASSERT_TRUE(untilOutside()) << interruption;
        game.run(4);
        clearWindows();
        game.run(1);
        // Once more after a second, for windows that opened only when the first ones had closed.
        clearWindows();
        EXPECT_EQ(describeState(), before) << interruption;
    }

    const Way way = std::get<Way>(GetParam());
};

// Gives Siege for the newer world and SiegeInTheEarlierWorld for the other.
std::string nameOf(const testing::TestParamInfo<std::tuple<bool, Way>>& test) {
    return std::string(std::get<Way>(test.param).name) + (std::get<bool>(test.param) ? "InTheEarlierWorld" : "");
}
INSTANTIATE_TEST_SUITE_P(All, Plays, testing::Combine(testing::Bool(), testing::ValuesIn(ways)), nameOf);

}

// Goes through the interruptions one after another in the same game. Each block enters anew,
// disturbs the play in its own way, and ends with the same check.
TEST_P(Plays, LeaveNothingBehind) {
    enter();
    server::goHome(game.player);
    expectAllIsAsBefore("he leaves");

    enter();
    clearWindows();
    // Both descriptions are taken after settle(), so that a death or a change of floor at that
    // moment doesn't count as a difference.
    settle();
    std::string inside = describeState(false);
    std::vector<std::string> panels = shownPanels();
    loseConnection();
    settle();
    // The play may have ended during the break. Then there is nothing left to continue, and only
    // the check after leaving applies.
    if (isInside() && !game.player.currentPlay()->isOver()) {
        EXPECT_EQ(describeState(false), inside) << "after a lost connection";
        // New windows may have come, but none that was open may be missing.
        EXPECT_THAT(shownPanels(), testing::IsSupersetOf(panels)) << "after a lost connection";
    }
    server::goHome(game.player);
    expectAllIsAsBefore("the connection is lost inside");

    way.enter();
    // Doesn't wait to be let in, so the connection breaks while the request or the change of map
    // is under way.
    loseConnection();
    // He may have got in or not, depending on how far the request came.
    if (game.player.currentPlay()) server::goHome(game.player);
    expectAllIsAsBefore("the connection is lost on the way in");

    enter();
    game.player.currentPlay()->end();
    // The play is already over on the server while the client still shows it, and the client
    // learns of it only on its return.
    game.reconnect(45);  // not idle time, which would start auto-fight after 30 s
    if (game.player.currentPlay()) server::goHome(game.player);
    expectAllIsAsBefore("it ends while the connection is lost");

    enter();
    game.server.command("die");
    game.run(0.5);
    // His death may already have brought him out, and then there is no play to end.
    if (game.player.currentPlay()) game.player.currentPlay()->end();
    expectAllIsAsBefore("it ends while he lies dead");

    enter();
    game.returnToTitle();
    // The server keeps him in the play while he is at the title, so it can end without him. After
    // the login he must find himself outside.
    game.player.currentPlay()->end();
    game.logIn();
    expectAllIsAsBefore("it ends while he is at the title");

    game.server.command("die");
    game.run(1);
    way.enter();
    game.run(3);
    EXPECT_FALSE(isInside()) << "he lies dead";
    // Comes before the check, since his state would otherwise say that he is dead, unlike the
    // first note.
    game.server.command("relive");
    expectAllIsAsBefore("it refuses who lies dead");

    // The rest is about closed doors, and only activities have hours to close.
    if (!std::string_view(way.preparation).starts_with("activity")) return;
    game.server.command("activity end");
    game.run(2);
    way.enter();
    game.run(5);
    EXPECT_FALSE(isInside());
    expectAllIsAsBefore("it refuses him");
}

namespace {

// All awards that the dungeon or battle may pay, also by mail.
std::string purseOf(TestGame& game) {
    const PlayerData& own = game.player.data;
    std::string list = fmt::format(
        "level {} and {}, gold {} and {}, fame {}, honor {}, feats {}, lilian {}, merits {}, prestige {}", own.level,
        own.exp, own.gold, own.bindGold, own.fame, own.honor, own.feats, own.lilian, own.jungong, own.prestige);
    // Adds up things by kind, from the bag and from the mails together. An award of 3 gives the
    // same line whether it came by hand, by mail or in parts. The map is ordered, so equal
    // belongings give equal texts.
    std::map<int, std::int64_t> things;
    for (const BagUnit& unit : server::unitsOf(game.player, BagType::BAG)) things[unit.itemTId] += unit.cnt;
    // The mails are read from the client's list, which must be asked for first; hence the short
    // wait.
    network().sendMsg(CS_MAIL_LIST{});
    game.run(0.3);
    for (const MailVo& mail : kept<MailInfo>().getMailList()) {
        for (const Award& award : mail.awardList) things[award.itemTId] += award.cnt;
    }
    for (auto [item, count] : things) list += fmt::format(", {} of {}", count, item);
    return list;
}

// How the play is broken off: he leaves, his connection drops, the program is closed in an orderly
// way, or the day changes.
enum class Interruption { exit, connection, programEnds, midnight };

// Plays one way in to a given point, breaks it off, and describes the player's belongings on the
// next day. The runs differ in the interruption and in whether the result was decided, so their
// texts can be compared.
struct Interrupted : testing::TestWithParam<Way> {
    static bool isBoss() { return std::string_view(GetParam().name).ends_with("Boss"); }

    // Wounds a boss: unless it is elite, all players throw dice, the tested one last. Without a boss, kills a monster.
    static void fight(TestWorld& game) {
        server::Play& play = *game.player.currentPlay();
        if (isBoss()) {
            // Some boss maps have no living boss without the activity.
            if (play.livingMonsters().empty()) game.begin(ACTIVITY_ID::CROSS_SERVER_BOSS_1);
            game.run(2);
            // More than half of its life but not all: of 1000 points it loses 550 and lives on, so
            // the result stays open.
            server::hurt(*play.livingMonsters().at(0), game.player, play.livingMonsters()[0]->data.maxHp * 55 / 100);
        } else {
            game.server.command("slay 1");
        }
        play.fighting = false;  // so that no other fight happens there
        game.run(3);
        // in the tower, the player has climbed to the next floor
        game.until([] { return !sceneProxy().playerIsChangeMapIng(); });
        // Sent as the player himself, after the wait, when the others have had time to throw.
        game.player.ask(CS_SHAKE_DICE{});
    }
    // Ends the run: the boss is killed, the dungeon is won, or the time is over.
    static void decide(server::Player& hero) {
        server::Play& play = *hero.currentPlay();
        if (isBoss()) server::hurt(*play.livingMonsters().at(0), hero, 2 * play.livingMonsters()[0]->data.maxHp);
        else if (auto* dungeon = dynamic_cast<server::DupRun*>(&play)) dungeon->win();
        else play.end();
    }
    // The player's belongings on the next day. `killed`: if the program was killed while he was still inside.
    struct Purses {
        std::string now, killed;
    };
    // Sets up a game with its own database, lets him in and fight, and saves. Then it copies the
    // database, carries out the interruption and reads the purse at noon of the next day. The copy
    // shows what a program would find that was killed right after saving.
    static Purses pursesAfter(Interruption by, bool isDecided) {
        TempFolder folder, killed;
        // Set inside the first game and used by later ones too, so that all purses are taken at
        // the same moment.
        std::int64_t tomorrow = 0;
        auto purseNextDay = [&](TestWorld& game) {
            constexpr int noon = 12 * 3600;
            // By noon the change of day is long past, so what midnight pays or resets is in every
            // purse alike.
            game.server.skip(tomorrow + noon - game.server.now());
            game.run(1);
            return purseOf(game);
        };
        auto purseAfterRestart = [&](const TempFolder& from) {
            TestWorld game(60, from / "players.db");
            return purseNextDay(game);
        };
        std::string now;
        {
            // This game lives only in this block. It has to be gone before purseAfterRestart()
            // opens the same database.
            TestWorld game(60, folder / "players.db");
            game.goTo(TestWorld::village, {400, 810});
            if (*GetParam().preparation) game.server.command(GetParam().preparation);
            game.run(3);
            GetParam().enter();
            require(game.until([&] { return game.player.currentPlay() && !sceneProxy().playerIsChangeMapIng(); }, 30),
                    "he isn't let in");
            game.run(2);
            fight(game);
            // Noted before anything skips time, or it would mean a day later.
            tomorrow = game.server.dayStart() + secondsOfDay;
            // Dropped before the result is decided, so the decision falls while he is away.
            if (by == Interruption::connection) game.server.dropAll();
            // Lets the server notice the lost connection without any time passing.
            game.server.pass(0);
            game.server.commit([&] {
                // The point is given in every run, so it doesn't disturb the comparisons.
                game.player.add(UPDATE_FAME, 1);  // without a change, commit() wouldn't save the fight's gains
                if (isDecided) decide(game.player);
            });
            // Has to stand between saving and the interruption. Later, the files would already
            // hold what leaving or closing had paid.
            std::filesystem::copy(folder.path, killed.path, std::filesystem::copy_options::recursive);
            // Only this case closes the world properly. His purse is then read after a restart
            // from the original folder, not from the copy.
            if (by == Interruption::programEnds) server::world(game.server).close(game.server);
            if (by == Interruption::connection) game.logIn();
            // Goes exactly to midnight while he is still inside, then gives the server a second to
            // act on it.
            if (by == Interruption::midnight) game.server.skip(tomorrow - game.server.now());
            if (by == Interruption::midnight) game.run(1);
            if (by != Interruption::programEnds) {
                server::goHome(game.player);
                game.run(2);
                now = purseNextDay(game);
            }
        }
        if (by == Interruption::programEnds) now = purseAfterRestart(folder);
        // Only the runs with an exit need the second restart; the others are asked for `now`
        // alone.
        return {now, by == Interruption::exit ? purseAfterRestart(killed) : ""};
    }
};
INSTANTIATE_TEST_SUITE_P(All, Interrupted, testing::ValuesIn(ways), [](auto& test) { return test.param.name; });

}

// Two runs set the measure: one with a decided result, one without. Every other interruption must
// give one of these two purses, so an award that is lost, paid twice or paid too early shows up as
// a different text.
TEST_P(Interrupted, PaysOnceForADecidedResultOnly) {
    auto [decided, decidedAndKilled] = pursesAfter(Interruption::exit, true);
    auto [left, undecided] = pursesAfter(Interruption::exit, false);
    auto purseAfter = [](Interruption by, bool isDecided) { return pursesAfter(by, isDecided).now; };
    EXPECT_EQ(decidedAndKilled, decided) << "the program is killed once it is decided";
    EXPECT_EQ(purseAfter(Interruption::connection, true), decided) << "the connection was lost before it was decided";
    EXPECT_EQ(purseAfter(Interruption::programEnds, false), undecided) << "the program ends";
    EXPECT_EQ(left, undecided) << "he leaves";
    EXPECT_EQ(purseAfter(Interruption::connection, false), undecided)
        << "he comes back after a lost connection, and leaves";
    // Midnight ends an activity with hours, and its end decides it: Siege must pay like a decided
    // one. StoryDungeon has no hours and WorldBoss is a boss that still lives, so both count as
    // undecided.
    bool hasHours = std::string_view(GetParam().preparation).starts_with("activity") && !isBoss();
    EXPECT_EQ(purseAfter(Interruption::midnight, false), hasHours ? decided : undecided) << "midnight";
}

TEST(Battles, AutoFightAndMountAreRestoredAfterwards) {
    Visitor one;
    one.game.goToTheWild();
    one.game.begin(ACTIVITY_ID::CAMP);
    // The first round enters while fighting by himself, the second on his mount. Both must find
    // him afterwards as he came.
    for (bool hunts : {true, false}) {
        if (hunts) onHook().startOnHook();
        else sceneProxy().playerUpRide();
        one.game.run(2);
        ask<CS_TRI_JOIN>();
        ASSERT_TRUE(one.untilInside());
        // waits until the player has read the instructions
        ASSERT_TRUE(one.game.until([] { return onHook().getIsAutoBattle(); }, 20));
        one.game.run(2);
        server::goHome(one.game.player);
        ASSERT_TRUE(one.untilOutside());
        one.game.run(3);
        // Inside he fights by himself in both rounds. Outside, that may go on only if he did so
        // before.
        EXPECT_EQ(onHook().getIsAutoBattle(), hunts);
        if (!hunts) EXPECT_NE(sceneProxy().getPlayerRideState(), ROLE_RIDE_STATE_DOWN);
        // The second round must begin without auto-fight.
        onHook().stopOnHook();
        Visitor::clearWindows();
    }
}

TEST(Battles, AHuntForAQuestBecomesAFightWithEverybody) {
    constexpr int hare = 1001;
    Visitor one;
    one.game.goToTheWild();
    one.game.begin(ACTIVITY_ID::UNION_BATTLE);
    // Restricts auto-fight to hares. In the battle this target must give way, or he would look for
    // hares among his enemies.
    onHook().startOnHook(0, {{ObjectType::Monster, hare}});
    one.game.run(1);
    ask<CS_GVG_APPLY_ENTER, GvgEntry::war>();
    ASSERT_TRUE(one.untilInside());
    one.game.run(2);
    EXPECT_TRUE(onHook().getIsAutoBattle());
    // The target is 0 now instead of 1001.
    EXPECT_EQ(onHook().getTargetMonTid(), 0);
}

// Goes through the maps and battlefields of the tables. A new type of map fails here until it gets
// an entry in `ways`.
TEST(AllPlays, HaveATestedWayIn) {
    TestClient client;
    std::set<int> tested{MAP_TYPE_ASYN_1V1};  // the arena's duel, which takes place only in the client
    for (const Way& way : ways) tested.insert(way.maps.begin(), way.maps.end());
    for (const SceneRow& map : conf::scene().rows()) {
        EXPECT_TRUE(isOpenWorld(map.maptype) || tested.contains(map.maptype)) << map.id;
    }
    for (const Battlefield& battlefield : battlefields().all()) EXPECT_TRUE(tested.contains(battlefield.map));
}

// A tap on the entry button of an activity's window is refused with a reason exactly if the button is grey.
struct EntryButton {
    const char *screen, *button;
    int activity;
};
static const EntryButton entryButtons[] = {
    {"CampWindowUI", "page:page/bottom/btnEnter", ACTIVITY_ID::CAMP},
    {"SwordCompareWindowUI", "page:page/bottom/btnEnter", ACTIVITY_ID::SWORD_COMPARE},
    {"GuildWarMainWindowUI", "page:page/bottom/btnEnter", ACTIVITY_ID::GUILD_WAR},
    {"UnionUI", "page:battle/bottom/btnGo", ACTIVITY_ID::UNION_BATTLE},
    {"CrossServerArenaWindowUI", "page:page/match", ACTIVITY_ID::CrossServerArena},
    {"MazeUI", "enter", ACTIVITY_ID::MAZE1},
    {"ExamUI", "begin", ACTIVITY_ID::EXAM}};

TEST(Doors, RefuseWithAReasonExactlyIfTheyAreGrey) {
    for (int level : {35, 45, 53, 60}) {
        TestHud game{level};
        for (const EntryButton& door : entryButtons) {
            for (bool isOn : {true, false}) {
                SCOPED_TRACE(fmt::format("{} at level {}, {}", door.screen, level, isOn ? "on" : "over"));
                game.server.command("activity " + std::to_string(door.activity));
                // Begun first and then ended, so that the activity is over and not merely not yet
                // announced.
                if (!isOn) game.server.command("activity end");
                game.run(2);
                Visitor::clearWindows();
                uiManager().openUI(door.screen, std::vector<std::string>());
                game.run(1);
                std::string path = std::string(door.screen) + "/" + door.button;
                // Read before the tap, which may close the window or change the button.
                bool isLit = static_cast<Button&>(game.hand.find(path)).getState() == Button::UI_BUTTON_NORMAL;
                // Older messages must have vanished, or they would pass for the reason given to
                // this tap.
                ASSERT_TRUE(game.until([&] { return game.said().empty(); }, 10));
                game.hand.tap(path);
                game.run(1);
                // A lit button lets him in or at least raises no objection; a grey one must say
                // why. A grey button that stays silent gives false against true and fails, and so
                // does a lit one that refuses with a message.
                EXPECT_EQ(isLit, game.player.currentPlay() || game.said().empty());
                if (!isOn) EXPECT_FALSE(isLit);
                // A tap on the duel's button may have started a search, which would otherwise run
                // on into the next case.
                network().sendMsg(CS_CROSS_1V1_CANCEL{});
                if (game.player.currentPlay()) server::goHome(game.player);
                game.run(5);
            }
        }
    }
}

// Activities without a map of their own: a duel with an absent opponent takes place only in the client, and an escort
// walks on common maps.
struct Outing {
    const char* name;
    void (*begin)(Visitor&);
    bool (*lasts)();
    void (*end)(Visitor&);
};

static void beginDuel(Visitor& one) {
    uiManager().openUI("ArenaWindowUI", {});
    one.game.run(1);
    one.game.hand.tap("ArenaWindowUI/page:page/rival1/challeng");
}
static bool isInDuel() { return uiManager().isUIOpened("ArenaBattleUI"); }
static void endDuel(Visitor& one) {
    // Returns at once if the interruption has already ended the duel; otherwise it waits until the
    // duel is over.
    one.game.until([] { return !isInDuel(); }, 90);
}

static void beginEscort(Visitor& one) {
    one.game.begin(ACTIVITY_ID::CONVOY2);
    // The escort starts from this place, so he is brought there before he asks for it.
    one.game.goTo(103, {2160, 990});
    one.game.run(1);
    ask<CS_CONVOY_START>();
}
static void endEscort(Visitor& one) {
    one.game.server.skip(20 * 60);  // the lady doesn't wait forever
    one.game.run(15);
}

static const Outing outings[] = {{"ArenaDuel", beginDuel, isInDuel, endDuel},
                                 {"Escort", beginEscort, EscortState::inConvoying, endEscort}};

TEST(Outings, LeaveNothingBehind) {
    for (const Outing& outing : outings) {
        for (bool isAway : {false, true}) {
            SCOPED_TRACE(outing.name + std::string(isAway ? ", back at the title" : ", the connection lost"));
            Visitor one;
            one.game.goToTheWild();
            one.game.run(1);
            Visitor::clearWindows();
            one.before = one.describeState();
            outing.begin(one);
            one.game.run(4);
            // Proves that it has begun. Otherwise nothing would have to be cleaned up, and the
            // test would pass for the wrong reason.
            ASSERT_TRUE(outing.lasts());
            if (isAway) {
                one.game.returnToTitle();
                one.game.logIn();
                one.game.run(2);
            } else {
                one.loseConnection();
            }
            // An interruption needn't end the outing, so it is brought to its end here before the
            // states are compared.
            outing.end(one);
            Visitor::clearWindows();
            one.game.run(1);
            EXPECT_FALSE(outing.lasts());
            EXPECT_EQ(one.describeState(), one.before);
        }
    }
}

// Town plays take place on the common maps, so nobody enters them.
TEST(TownPlays, LeaveNothingBehind) {
    Visitor one;
    std::set<int> activities;
    for (const auto& [activity, make] : one.game.server.hooks.scheduled) activities.insert(activity);
    for (const Way& way : ways) {
        // Drops the activities that have a way in, since Plays covers them. The word and its space
        // take 9 characters, so in "activity 300" the number begins at position 9.
        if (std::string_view(way.preparation).starts_with("activity")) activities.erase(std::atoi(way.preparation + 9));
    }
    // Guards against an empty loop that would check nothing.
    EXPECT_GT(activities.size(), 5u);
    for (int activity : activities) {
        SCOPED_TRACE(activity);
        one.game.goTo(MAP_ID_CAPITAL, {1540, 1300});
        one.game.run(3);
        Visitor::clearWindows();
        // Noted anew for each activity, before it begins.
        one.before = one.describeState();
        one.game.server.command("activity " + std::to_string(activity));
        one.game.run(5);
        std::string during = one.describeState(false);
        one.loseConnection();
        // During the activity a reconnect must bring back the same state, such as hidden parts or
        // a changed mode. Windows are left out here and compared only after the end.
        EXPECT_EQ(one.describeState(false), during);
        one.game.server.command("activity end");
        one.game.run(5);
        Visitor::clearWindows();
        EXPECT_EQ(one.describeState(), one.before);
    }
}
