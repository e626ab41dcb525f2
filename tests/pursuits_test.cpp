// Something interrupts the player's current task. Each line of the table is a test, in which each column's interruption
// happens in turn:
//     on      he continues by himself, though a window may still be open
//     shut    he continues when he has closed the window that the interruption has opened
//     over    the task is over: he does nothing until he is told to, and no quest leads him away
//     -       this can't happen
// "ended" is a duel during which the time for the task runs out.
// "hit": he attacks. "fall", "home": he dies, and revives on the spot or at home.
// "again" is a return to the title and a new login: only tasks that the server saves continue.

#include "modules/arena/Arena.h"
#include "modules/camp/Camp.h"
#include "modules/convoy/ConvoyInfo.h"
#include "modules/dup/Dup.h"
#include "modules/dup/DupServer.h"
#include "modules/guide/GuideInterface.h"
#include "modules/heavenBox/HeavenBox.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/mount/MountLogic.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/task/Task.h"
#include "modules/treasure/Treasure.h"
#include "protocol/ArenaProtocol.h"
#include "protocol/BossProtocol.h"
#include "protocol/ConvoyProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "protocol/SwordCompareProtocol.h"
#include "protocol/TaskProtocol.h"
#include "qkgame/Pursuits.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "server/Deeds.h"
#include "server/Place.h"
#include "server/World.h"
#include "tests/BareWorld.h"
#include "tests/Pursuing.h"

#include <sstream>

// Empty lines are dropped, so the line break right after the opening of a raw string yields no
// entry, and the first element of `table` is its header.
static std::vector<std::string> linesOf(const std::string& text) {
    std::istringstream lines(text);
    std::vector<std::string> all;
    for (std::string line; std::getline(lines, line);) {
        if (!line.empty()) all.push_back(line);
    }
    return all;
}

// Splits at runs of whitespace of any length, so the columns of the table can be aligned with as
// many spaces as they need.
static std::vector<std::string> wordsOf(const std::string& line) {
    std::istringstream words(line);
    return {std::istream_iterator<std::string>(words), {}};
}

// Outcomes belong to columns by their order, not by their position: a row needs one word for each
// word of the header, here 16. Only the column of "hit" counts as a position, because everything
// to the left of it is the row's name. That name must be a key of `playersTasks`, and each header
// word a key of `interruptions`. A new row or column therefore needs an entry there too.
static const std::vector<std::string> table = linesOf(R"(
                       hit  stun jump moved duel ended dungeon lair fall home loss window skill scroll faction again
walking for a quest    over on   on   over  shut -     shut    on   on   on   on   on     on    on     on      over
hunting for a quest    on   on   on   over  on   -     shut    on   on   on   on   on     on    on     on      over
gathering for a quest  over on   on   over  on   -     shut    on   on   on   on   on     on    on     on      over
at the page of a quest -    on   -    over  over -     on      over on   on   on   on     on    on     on      over
at a side quest        on   on   on   over  on   -     shut    on   on   on   on   on     on    on     on      over
at a daily quest       on   on   on   over  on   -     shut    on   on   on   on   on     on    on     on      over
on an errand           over on   on   over  shut -     on      on   on   on   on   on     on    on     on      over
hunting                on   on   on   on    on   -     on      on   on   on   on   on     on    on     on      over
hunting one monster    on   on   on   over  on   -     on      on   on   on   on   on     on    on     on      over
opening boxes          on   on   on   over  on   over  shut    on   on   on   on   on     on    on     on      over
digging for treasure   over on   on   over  shut -     shut    on   on   on   on   on     on    on     on      over
escorting a lady       over on   on   on    shut over  -       -    over over on   on     on    on     on      on
guarding a lady        on   on   on   on    on   -     -       -    on   on   on   on     on    on     on      on
picking a herb         over over over over  over -     over    over over over over -      -     -      -       over
resting                over over over over  over -     over    over over over over over   over  over   over    over
)");

namespace {

constexpr int cave = 105, fieldOfFactions = 111, hallOfBosses = 7105;

bool walks() { return sceneProxy().playerIsAutoFindPath(); }
bool hunts() { return onHook().getIsAutoBattle(); }
bool gathers() { return sceneProxy().getPlayerIsCollecting(); }
// Looks inside the battle screen, so that screen must be open when this is called.
bool digs() { return uiManager().getOpenedUI(Screen::BattleUI)->find("overlay/collect")->isShown(); }
// An excavation has three phases: the way, the digging, and the window with the result. The
// condition accepts each of them, so it holds whichever phase a poll happens to meet.
bool digsOrIsOnHisWay() { return digs() || walks() || uiManager().isUIOpened(Screen::TreasureResultUI); }
// The quest's number alone isn't enough: he must also be seen doing something for it. An open talk
// counts, because a walk for a quest can end in one before the condition is polled. The main quest
// is looked up anew at each call.
template <int taskId> bool isAtQuest() {  // taskId 0: the main quest
    bool isSpokenTo = uiManager().isUIOpened(Screen::TaskSubmitUI);
    return taskInfo().getDoingTaskId() == (taskId ? taskId : mainQuest()) &&
           (walks() || hunts() || gathers() || isSpokenTo);
}
// Broader than any single task's condition, but it knows nothing of windows or of guarding;
// `expectAfter` therefore asks the task's own condition as well.
bool isBusy() { return walks() || hunts() || gathers() || digs() || taskInfo().getDoingTaskId(); }
bool rests() { return !isBusy(); }

// Streamed into assertions, which evaluate it only when they fail, so it shows the state after the
// waiting has ended in vain.
std::string describeMoment() {
    std::string all = "on map " + std::to_string(master().getCurMapId());
    if (walks()) all += ", walks";
    if (hunts()) all += ", hunts";
    if (gathers()) all += ", gathers";
    if (std::optional<int> quest = taskInfo().getDoingTaskId()) all += ", for quest " + std::to_string(*quest);
    for (const std::string& screen : uiManager().names()) {
        if (uiManager().isUIOpened(screen)) all += ", " + screen;
    }
    return all;
}

// ---- the player's tasks

struct PlayersTask {
    // `level` is the level at which the test's game is created, and `quest` goes to
    // `enterWithEndlessQuest`, which has to cope with 0.
    int level, quest;  // `quest`: the main quest at that time; 0: the player has finished all
    // Called repeatedly in the same game, once per column or tap, so it has to work from whatever
    // state the previous interruption has left, including a task that is still going on.
    void (*begin)(TestHud& game);
    // Polled until it holds or the time is up. It is a plain function pointer, so it can't capture
    // anything, but it can be compared, as `expectAfter` does with `rests`.
    bool (*isAtIt)();
};

// Waits for the deed itself, so that the interruption meets him hunting or gathering and not on
// the way. The result of the wait is ignored here, since the test checks `isAtIt` afterwards.
void followMainQuest(TestHud& game) {
    TaskLogic::gotoTask(mainQuest());
    game.until([] { return hunts() || gathers(); }, 90);
}

// Starts from a fixed place and returns at once, so that the interruption meets him while he still
// has a way to go.
void followMainQuestFromAfar(TestHud& game) {
    game.goTo(lake, {1500, 900});
    TaskLogic::gotoTask(mainQuest());
}

// The acceptance is sent at every call, even if the quest has been accepted in an earlier round.
// The pause gives the server time to answer before he is sent off.
template <int taskId> void acceptAndFollow(TestHud& game) {
    network().sendMsg(CS_TASK_ACCEPT{taskId});
    game.run(0.5);
    TaskLogic::gotoTask(taskId);
    game.until(hunts, 90);
}

void followToItsPage(TestHud&) { TaskLogic::gotoTask(mainQuest()); }

// The second walk exists only in the first one's `onArrive`. An interruption during the first 60
// units thus shows whether the callback survives, not only the destination. Both walks forbid
// flying, so that he is really on foot.
void walkToTheMountain(TestHud& game) {  // in two steps: when the first walk ends, the second starts
    auto goOn = [] { sceneProxy().playerMoveTo(mountain, {1500, 1360}, {.fly = false}); };
    sceneProxy().playerMoveTo({}, game.here() + Vec2{-60, 0}, {.fly = false, .onArrive = goOn});
}
// The errand may be finished before the condition is polled, so standing on the mountain counts as
// well; his exact position there isn't checked.
bool walksOrIsThere() { return walks() || (master().getCurMapId() == mountain && sceneProxy().getPlayerIsWait()); }

void hunt(TestHud& game) {
    game.goToTheWild();
    onHook().startHookByCondition();
}

// Resting is tested after a hunt that has been stopped, not in a fresh game: an interruption must
// not revive what the player has ended.
void huntAndStop(TestHud& game) {
    hunt(game);
    game.run(1);
    onHook().stopOnHook();
}

void openBoxes(TestHud& game) {
    game.server.command("activity end");  // during one opening of the activity, a player can open only ten boxes
    // Needed in every round also because the column "ended" closes the activity.
    game.begin(ACTIVITY_ID::HEAVENBOX);
    game.goTo(capital, {1800, 1280});
    HeavenBoxInterface::gotoHeavenBox();
}

void dig(TestHud& game) {
    // so that no treasure map leads there: nobody can enter a duel from that map
    editRow(conf::scene().at(fieldOfFactions)).lowlevel = 100;
    digForTreasure(game);
}

// The escort outlives many interruptions, so a later round may find it still under way. Then he is
// only sent on to the destination. Otherwise the activity is opened, if need be again after
// "ended", and a new escort is requested.
void escort(TestHud& game) {
    if (!EscortState::inConvoying()) game.begin(ACTIVITY_ID::CONVOY2);
    game.goTo(capital, {2160, 990});
    if (EscortState::inConvoying()) return Convoy::goToFinishDistination();
    network().sendMsg(CS_CONVOY_START{});
    game.run(1);
}

// Chosen by `guard` and read by `keepsUpWithHer`. It points to a player of the current game's
// server, so it must not be used after that game has ended.
server::Player* escortingBot = nullptr;

// The bot walks up and down the shore. Otherwise the two would soon reach the ferry.
void guard(TestHud& game) {
    constexpr Vec2 ends[] = {{1100, 900}, {1900, 900}};
    // The bot is chosen only when no guarding is under way; later rounds keep the same one. The
    // command must come first, since it is the bot with a `convoyLevel` above 0 that is looked
    // for.
    if (!EscortState::inGuarding()) {
        game.server.command("escort call");
        for (server::Player* mate : game.server.bots()) {
            if (mate->data.convoyLevel > 0) escortingBot = mate;
        }
        network().sendMsg(CS_CONVOY_ACK{escortingBot->id, 1});
        network().sendMsg(CS_CONVOY_FLY{});
    }
    // Each call sends her to the other end. At x = 1200 she is 100 from the first end, which is
    // less than 400, so the index is 1 and she goes to x = 1900. At x = 1900 the distance is 800,
    // the index is 0, and she walks back.
    bool isAtFirst = (escortingBot->where().at - ends[0]).length() < 400;
    escortingBot->sendTo(server::commonSpot(game.server, lake, ends[isAtFirst]));
    game.run(3);
}

// Being her guard isn't enough: he has to be within 250 of her. If no guarding is under way, or
// his client has no actor for her, the answer is no, so after a change of maps he must really have
// come back to her.
bool keepsUpWithHer() {
    constexpr float near = 250;
    const ActorVo* seen = EscortState::inGuarding() ? sceneProxy().getRoleByRoleId(escortingBot->actorId()) : nullptr;
    return seen && (seen->getPosition() - *sceneProxy().getPlayerPosition()).length() < near;
}

// Each call spawns a herb of its own, 150 beside him, so a round doesn't depend on whether an
// earlier herb is still there.
void pickHerb(TestHud& game) {
    game.goTo(cave, {1500, 900});
    sceneProxy().playerAutoCollect(game.spawn(1104, {150, 0}));
}

// The keys are the names of the table's rows and the parameters of `OtherTaps`; `at` throws for a
// name that is missing here. "on his way to hunt for a quest" has no row in the table and serves
// only `OtherTaps`. It begins like "walking for a quest", but with a quest that ends in a hunt
// instead of a talk.
const std::map<std::string, PlayersTask> playersTasks{
    {"walking for a quest", {53, 20108, followMainQuestFromAfar, isAtQuest<0>}},
    {"on his way to hunt for a quest", {52, 20104, followMainQuestFromAfar, isAtQuest<0>}},
    {"hunting for a quest", {52, 20104, followMainQuest, isAtQuest<0>}},
    {"gathering for a quest", {50, 20103, followMainQuest, isAtQuest<0>}},
    {"at a side quest", {60, 0, acceptAndFollow<nightAtTheWell>, isAtQuest<nightAtTheWell>}},
    {"at the page of a quest", {58, 20110, followToItsPage, [] { return uiManager().isUIOpened(Screen::DupUI); }}},
    {"at a daily quest", {53, 20108, acceptAndFollow<TaskDefine::DAILY_TASK_ID>, isAtQuest<TaskDefine::DAILY_TASK_ID>}},
    {"on an errand", {46, 20035, walkToTheMountain, walksOrIsThere}},
    {"hunting", {46, 20035, hunt, hunts}},
    {"hunting one monster", {46, 20035, huntBandits, [] { return hunts() && onHook().getTargetMonTid() == bandit; }}},
    {"opening boxes", {60, 0, openBoxes, hunts}},
    {"digging for treasure", {60, 0, dig, digsOrIsOnHisWay}},
    {"escorting a lady", {60, 0, escort, [] { return EscortState::inConvoying() && walks(); }}},
    {"guarding a lady", {60, 0, guard, keepsUpWithHer}},
    {"picking a herb", {60, 0, pickHerb, gathers}},
    {"resting", {53, 20108, huntAndStop, rests}},
};

// ---- interruptions

void attack(TestHud& game) {
    sceneProxy().useSkill(1);
    game.run(1);
}

void stun(TestHud& game) {
    game.server.command("buff 1303");
    game.run(1);
}

void jump(TestHud& game) {
    sceneProxy().playerDoJump();
    game.run(1);
}

// The destination must differ from the present map, or he wouldn't leave it: from the lake he goes
// to the village, from anywhere else to the lake.
void moveElsewhere(TestHud& game) {
    game.goTo(master().getCurMapId() == lake ? TestWorld::village : lake, {1500, 900});
}

// Leads him into a place with a map of its own and out again. Both waits also require that the
// change of maps is over, because the map's number alone could already be new while he is still
// loading. The second wait accepts any map of the open world, not just the one he came from.
void visit(TestHud& game, const std::function<void()>& enter, const std::function<void()>& leave) {
    int home = master().getCurMapId();
    enter();
    // A failed ASSERT leaves only this function: `leave` isn't called then, and the caller goes
    // on.
    ASSERT_TRUE(game.until([home] { return master().getCurMapId() != home && !sceneProxy().playerIsChangeMapIng(); }));
    game.run(2);
    leave();
    ASSERT_TRUE(game.until([] { return MapTypeUtil::isInOpenWorld() && !sceneProxy().playerIsChangeMapIng(); }));
}

// `somethingHappens` runs while he is on the arena's map, before the request to leave, so whatever
// it changes is already so when he returns. The pause before `visit` lets the arena's window
// appear, as the challenge is a tap on a button in it.
void fightADuelWhile(TestHud& game, const std::function<void()>& somethingHappens) {
    Arena::openArenaUI();
    game.run(0.6);
    auto challenge = [&game] { game.hand.tap("ArenaWindowUI/page:page/rival1/challeng"); };
    visit(game, challenge, [&] {
        somethingHappens();
        network().sendMsg(CS_ARENA_LEAVE{});
    });
}

void fightADuel(TestHud& game) {
    fightADuelWhile(game, [] {});
}

// Serves the boxes as well as the escort. The first command ends an activity, the second lets the
// escort's time pass, and both are sent whichever task is tested.
void fightADuelUntilTheTaskIsOver(TestHud& game) {
    constexpr const char* skipTheEscort = "skip 1300";
    fightADuelWhile(game, [&game] {
        for (const char* end : {"activity end", skipTheEscort}) game.server.command(end);
        game.run(1);
    });
    // The outcome "over" doesn't close windows itself. If one stayed open here, he might be idle
    // only because of it, and the test would prove nothing.
    closeAll(game);
}

void visitADungeon(TestHud& game) {
    visit(game, [&game] { game.server.command("dup 3001"); }, Dup::dupExit);
}

void visitALair(TestHud& game) {
    constexpr int boss = 1620711;
    // The boss has to be there before the player asks to enter its lair, so this command precedes
    // `visit`.
    game.server.command("boss " + std::to_string(boss));
    visit(game, [] { network().sendMsg(CS_WORLD_BOSS_ENTER{boss}); }, [&game] { server::goHome(game.player); });
}

// The place is a template parameter because the map of interruptions holds plain function
// pointers, which can't carry an argument. The pause after the death lets the client learn of it
// before the player asks to be revived.
template <BattleDefine::ReliveType where> void fallAndRise(TestHud& game) {
    game.server.command("die");
    game.run(2);
    network().sendMsg(CS_PLAYER_RELIVE{where});
    game.run(1);
}

void loseTheConnection(TestHud& game) { game.reconnect(20); }

// The window stays open for a while, so that he has been held up by it, and is closed here. For
// these columns "on" therefore means that he continues after the closing. Only the named screen is
// closed, not others that lie beneath it.
void readAndClose(TestHud& game, std::string_view screen) {
    game.run(1.5);
    uiManager().closeSilently(screen);
}

void readAWindow(TestHud& game) {
    uiManager().openUI(Screen::MountUI, "");
    readAndClose(game, Screen::MountUI.name);
}

void seeANewSkill(TestHud& game) {
    GuideInterface::showSkillGainUI(2);
    readAndClose(game, Screen::GuideSkillUI.name);
}

void readAScroll(TestHud& game) {
    uiManager().openUI(Screen::TaskChapterUI, 1);
    readAndClose(game, Screen::TaskChapterUI.name);
}

void chooseAFaction(TestHud& game) {
    uiManager().openUI(Screen::CampJoinUI);
    readAndClose(game, Screen::CampJoinUI.name);
}

void enterAgain(TestHud& game) {
    game.returnToTitle();
    game.logIn();
}

// The keys are the words of the table's header; some tests further down pick single interruptions
// by the same names.
const std::map<std::string, void (*)(TestHud&)> interruptions{
    {"hit", attack},
    {"stun", stun},
    {"jump", jump},
    {"moved", moveElsewhere},
    {"duel", fightADuel},
    {"ended", fightADuelUntilTheTaskIsOver},
    {"dungeon", visitADungeon},
    {"lair", visitALair},
    {"fall", fallAndRise<BattleDefine::RELIVE_IN_PLACE>},
    {"home", fallAndRise<BattleDefine::RELIVE_AT_HOME>},
    {"loss", loseTheConnection},
    {"window", readAWindow},
    {"skill", seeANewSkill},
    {"scroll", readAScroll},
    {"faction", chooseAFaction},
    {"again", enterAgain},
};

// ---- the table

// Logs the player in. The quests are so long that none is completed.
void enterWithEndlessQuest(TestHud& game, int quest) {
    // `quest` can be 0, for which there may be no row, hence the check for null. Quests whose goal
    // is a talk keep their total, because there is nothing in them to count up to 1000.
    for (int endless : {quest, nightAtTheWell}) {
        const TaskRow* row = conf::task().find(endless);
        if (row && row->goal != EVENT_NPC) editRow(*row).goal_total = 1000;
    }
    // Here the number of cycles is raised instead of the goal. Each kill completes one cycle and
    // the next begins, so the tests also cover the passage from one cycle to another, while the
    // quest as a whole goes on. These edits precede the login in `enterWithQuest`.
    TaskRow& dailyQuest = editRow(conf::task().at(TaskDefine::DAILY_TASK_ID));
    dailyQuest.total = 1000;  // cycles of one kill each
    dailyQuest.goal_total = 1;
    enterWithQuest(game, quest);
}

// Causes the interruption, then checks the outcome. "on" and "shut" share the last check; "shut"
// first demands a window, and that he stays idle behind it.
void expectAfter(TestHud& game, const std::string& interruption, const std::string& outcome, bool (*isAtIt)()) {
    interruptions.at(interruption)(game);
    if (outcome == "over") {
        game.run(1);
        // `until` returns as soon as the condition holds, so EXPECT_FALSE watches him for the
        // whole period instead of looking once at its end. `rests` is left out because for a
        // resting player it holds exactly when all is well. For the others it catches what
        // `isBusy` doesn't see, such as the page of a dungeon opening again.
        EXPECT_FALSE(game.until([=] { return isBusy() || (isAtIt != rests && isAtIt()); }, 5)) << describeMoment();
        return;
    }
    if (outcome == "shut") {
        EXPECT_TRUE(uiManager().isInAWindow());
        // Without this check, a hero who ignores the window would pass, since closing it does him
        // no harm.
        EXPECT_FALSE(game.until(isAtIt, 2)) << "behind the window";
        uiManager().closeWindows();
    }
    EXPECT_TRUE(game.until(isAtIt, 8)) << describeMoment();
}

struct Interruptions : testing::TestWithParam<std::string> {};  // a line of the table

// Must be defined after `table`: within one source file, such variables are initialised in the
// order of their definitions. With the present header it is 23, so no name may be longer than 22
// characters if a space is to follow it.
const std::size_t nameWidth = table.front().find("hit");

// Names of tests may contain no spaces, so "walking for a quest" becomes "WalkingForAQuest". Two
// rows must not yield the same name.
std::string nameOf(const std::string& words) {
    std::string name;
    for (std::string word : wordsOf(words)) {
        word[0] = char(std::toupper(word[0]));
        name += word;
    }
    return name;
}

// The first line is the header and thus no test.
INSTANTIATE_TEST_SUITE_P(Pursuits, Interruptions, testing::ValuesIn(table.begin() + 1, table.end()),
                         [](const auto& test) { return nameOf(test.param.substr(0, nameWidth)); });

}

TEST_P(Interruptions, LeaveOrEndPursuits) {
    std::string name = GetParam().substr(0, nameWidth);
    // Cuts off the padding: in "hunting" followed by spaces, the last other character has index 6,
    // so 7 characters remain as the key.
    const PlayersTask& task = playersTasks.at(name.substr(0, name.find_last_not_of(' ') + 1));
    const std::vector<std::string> columns = wordsOf(table.front()), outcomes = wordsOf(GetParam().substr(nameWidth));
    // Catches a row with a word too few or too many, which would shift its outcomes to the wrong
    // columns.
    ASSERT_EQ(outcomes.size(), columns.size());
    TestHud game(task.level);
    enterWithEndlessQuest(game, task.quest);
    // All columns of a row share one game, so what an interruption leaves behind is still there in
    // the next round. A failed EXPECT lets the row go on, while a task that can't be begun ends
    // it.
    for (std::size_t i = 0; i < columns.size(); ++i) {
        SCOPED_TRACE(name + " x " + columns[i]);
        if (outcomes[i] == "-") continue;
        closeAll(game);
        task.begin(game);
        // Without this, an outcome of "over" would also be met by a task that never began.
        ASSERT_TRUE(game.until(task.isAtIt, 90)) << describeMoment();
        game.run(0.5);
        expectAfter(game, columns[i], outcomes[i], task.isAtIt);
    }
}

// ---- the player taps something else meanwhile

namespace {

constexpr int herb = 1101;

void tapGroundTwice(TestHud& game) { game.hand.rush("760,330", 2); }

// The map covers the battle screen, so it is closed with the back key after the tap.
void tapPlaceOnMap(TestHud& game) {
    game.press("topright/radarmap/mapcontent");
    game.run(1);
    game.hand.tap("MiniMapUI/currMap/mapsize/playerMapsp");
    game.hand.run("key back");
}

void holdStick(TestHud& game) { game.hand.drag("BattleUI/virtualRocker/dot", "260,160", 0.5); }

// The taps are tried in the order of their names, not in the order written here: "a herb" comes
// first and "the mount" last. As all of them share one game, this matters when one tap affects the
// next.
const std::map<std::string, void (*)(TestHud&)> taps{
    {"auto-fight", [](TestHud& game) { game.press("bottomright/skill/hook"); }},
    {"attack", [](TestHud& game) { game.press("bottomright/skill/skill1"); }},
    {"jump", [](TestHud& game) { game.press("bottomright/skill/skilljump"); }},
    {"a monster", [](TestHud& game) { game.tap(game.spawn(bandit, {110, 40})); }},
    {"a herb", [](TestHud& game) { game.tap(game.spawn(herb, {110, 40})); }},
    {"the ground", tapGroundTwice},
    {"a place on the map", tapPlaceOnMap},
    {"the joystick", holdStick},
    {"the mount", [](TestHud& game) { game.hand.drag("640,480", "640,300"); }},
    {"the back key", [](TestHud& game) { game.hand.run("key back"); }},
};

struct OtherTaps : testing::TestWithParam<const char*> {};  // what the hero is doing

INSTANTIATE_TEST_SUITE_P(Pursuits, OtherTaps,
                         testing::Values("walking for a quest", "on his way to hunt for a quest",
                                         "gathering for a quest", "hunting for a quest", "at a side quest",
                                         "at a daily quest", "on an errand", "hunting", "hunting one monster",
                                         "opening boxes", "digging for treasure", "escorting a lady"),
                         [](const auto& test) { return nameOf(test.param); });

// The hero stands still although he is said to do something, or does something that nobody has asked for, or the same
// message comes without a pause.
bool isStuck(TestHud& game, const PlayersTask& task) {
    // One moment without a message suffices. A message that is repeated without a pause allows
    // none before the time is up.
    if (!game.until([&] { return game.said().empty(); }, 10)) return true;
    if (!pursuits().current()) return false;  // the player has stopped him
    // Hunters stand still now and then, so he is stuck only if he waits during the whole period.
    bool acts = game.until([] { return !sceneProxy().getPlayerIsWait(); }, 10);
    // Moving isn't enough. As long as his pursuit keeps quests from leading him away, it must be
    // the task he was given; a pursuit that lets quests through will not hold him for ever.
    return !acts || (pursuits().blocksQuests() && !task.isAtIt());
}

}

TEST_P(OtherTaps, LeaveNobodyStuck) {
    const PlayersTask& task = playersTasks.at(GetParam());
    TestHud game(task.level);
    enterWithEndlessQuest(game, task.quest);
    for (const auto& [name, tap] : taps) {
        SCOPED_TRACE(name);
        closeAll(game);
        task.begin(game);
        // Short enough that those who were sent off without waiting are mostly still on their way
        // when the tap comes.
        game.run(1.5);
        tap(game);
        // Time to finish what the tap has started and to return to the task, before he is judged.
        game.run(30);
        EXPECT_FALSE(isStuck(game, task)) << describeMoment();
    }
}

// If such an arrival didn't count, the player would arrive again later, and open a window twice.
TEST(Arrivals, CountDuringAPresentation) {
    TestHud game(46);
    game.goTo(lake, {1500, 900});
    int arrivals = 0;
    sceneProxy().playerMoveTo({}, {2100, 900}, {.fly = false, .onArrive = [&] { ++arrivals; }});
    game.run(0.5);
    uiManager().openUI(Screen::TaskChapterUI, 1);
    ASSERT_TRUE(game.until([&] { return arrivals == 1; }, 10));
    // Shows that the arrival was counted while the presentation was still open, not after its end.
    EXPECT_TRUE(uiManager().isUIOpened(Screen::TaskChapterUI));
    game.run(0.5);
    closeAll(game);
    // Time for a second arrival, which must not come now that nothing covers the game.
    game.run(5);
    EXPECT_EQ(arrivals, 1);
}

// Without a connection, the server doesn't know that the player has arrived.
TEST(Arrivals, StartNoTalkWithoutAConnection) {
    TestHud game(53);
    enterWithEndlessQuest(game, 20108);
    closeAll(game);
    game.goTo(105, {1200, 1000});
    // The server is made unreachable before the connection is dropped; in the opposite order, the
    // client could log in again at once.
    game.reachable = false;
    game.server.dropAll();
    game.run(1);
    TaskLogic::gotoTask(20108);
    // Long enough for the walk on the same map, so that he stands at his goal when the absence of
    // the talk is checked.
    game.run(15);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::TaskSubmitUI));
    game.reachable = true;
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }, 40));
}

// On the server, the player has already landed, and monsters attack him.
TEST(Arrivals, CountThoughThePlayerIsStoppedBeforeTheLanding) {
    for (bool falls : {false, true}) {
        SCOPED_TRACE(falls);
        TestHud game(53);
        enterWithEndlessQuest(game, 20108);
        // With one flight left, the quest takes him there by air, and the interruption can come
        // before the landing.
        game.player.set(UPDATE_FLY_LEFT_COUNT, 1);
        closeAll(game);
        TaskLogic::gotoTask(20108);
        game.run(falls ? 1.5 : 0.5);
        // Makes sure that the interruption comes during the change of maps; after it, the test
        // would check an ordinary arrival.
        ASSERT_TRUE(sceneProxy().playerIsChangeMapIng());
        (falls ? fallAndRise<BattleDefine::RELIVE_IN_PLACE> : stun)(game);
        EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }, 20)) << describeMoment();
    }
}

// Otherwise the player would run off to the next monster, for example during a talk.
TEST(Arrivals, EndAutoFightThatThePlayerHasStartedOnTheWay) {
    // Three cases: he comes to a talk for a quest, he comes to the window of the escort, and he
    // comes to that window while the server is silent, so that it can open only after a new login.
    for (auto [comesToTalk, isCutOff] : {std::pair(true, false), {false, false}, {false, true}}) {
        SCOPED_TRACE(fmt::format("{} {}", comesToTalk, isCutOff));
        TestHud game(53);
        enterWithEndlessQuest(game, 20108);
        closeAll(game);
        game.begin(ACTIVITY_ID::CONVOY2);
        comesToTalk ? game.goTo(cave, {300, 900}) : game.goTo(capital, {1800, 1280});
        comesToTalk ? TaskLogic::gotoTask(20108) : Convoy::goToAcceptDistination();
        game.run(0.5);
        game.press("bottomright/skill/hook");
        if (isCutOff) {
            game.server.switches.silent = true;
            game.run(5);  // the hero arrives
            game.server.switches.silent = false;
            game.reconnect();
        }
        std::string_view screen = comesToTalk ? Screen::TaskSubmitUI.name : Screen::ConvoyWindowUI.name;
        ASSERT_TRUE(game.until([&] { return uiManager().isUIOpened(screen); }, 20));
        game.run(1);
        // The window alone doesn't prove that auto-fight has ended: he also has to stand still a
        // while after it has opened.
        EXPECT_TRUE(sceneProxy().getPlayerIsWait());
    }
}

TEST(Arrivals, CountThoughThePlayerAttacksInAnExitOnTheWay) {
    TestHud game(46);
    enterWithQuest(game, 0);
    closeAll(game);
    game.goTo(lake, {1500, 900});
    bool hasArrived = false;
    sceneProxy().playerMoveTo(capital, {1800, 1140}, {.onArrive = [&] { hasArrived = true; }});
    game.run(1);
    // A slow server makes him wait in the exit, which opens a gap between his reaching it and the
    // change of maps. The attack is placed in that gap, and `getPlayerIsWait` tells when it has
    // begun.
    game.server.switches.slow = 1;
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerIsWait(); }, 60));
    attack(game);
    game.server.switches.slow = 0;
    EXPECT_TRUE(game.until([&] { return hasArrived; }, 60)) << describeMoment();
}

TEST(Arrivals, CountThoughTheHeroHasDiedInAnExitOnTheWay) {
    TestHud game(60);
    enterWithQuest(game, 0);
    closeAll(game);
    game.goTo(capital, {3300, 1280});
    bool hasArrived = false;
    sceneProxy().playerMoveTo(lake, {1500, 900}, {.fly = false, .onArrive = [&] { hasArrived = true; }});
    game.run(0.5);
    game.server.switches.slow = 1;
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerIsWait(); }, 20));
    game.server.command("die");
    game.run(3);
    game.server.switches.slow = 0;
    // The test sends no CS_PLAYER_RELIVE, so the limit has to cover his revival as well as the
    // rest of the way.
    EXPECT_TRUE(game.until([&] { return hasArrived; }, 120)) << describeMoment();
}

TEST(Arrivals, CountThoughThePlayerWasLeavingTheMapWhenHeChangedHisMind) {
    TestHud game(46);
    enterWithQuest(game, 0);
    closeAll(game);
    game.goTo(capital, {3300, 1280});
    sceneProxy().playerMoveTo(lake, {1500, 900}, {.fly = false});
    game.run(0.5);
    game.server.switches.slow = 1;
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerIsWait(); }, 20));
    game.run(0.3);
    bool hasArrived = false;
    // The empty map means the one he is on at the time of this order, the capital, although he is
    // about to be taken to the lake.
    sceneProxy().playerMoveTo({}, {3000, 1280}, {.fly = false, .onArrive = [&] { hasArrived = true; }});
    // The change that was already under way still takes place. From the lake he must then find the
    // way back to the capital, which the last check confirms.
    ASSERT_TRUE(game.until([] { return master().getCurMapId() == lake; }, 5));
    game.server.switches.slow = 0;
    EXPECT_TRUE(game.until([&] { return hasArrived; }, 30)) << describeMoment();
    EXPECT_EQ(master().getCurMapId(), capital);
}

TEST(Arrivals, CountThoughThePlayerWasFlyingElsewhereWhenHeChangedHisMind) {
    TestHud game(60);
    enterWithQuest(game, 0);
    // Enough flights for both orders, so that the second isn't turned into a walk for want of one.
    game.player.set(UPDATE_FLY_LEFT_COUNT, 9);
    closeAll(game);
    game.goTo(TestWorld::village, {1500, 900});
    sceneProxy().playerMoveTo(cave, {1500, 900}, {.fly = true});
    ASSERT_TRUE(game.until([] { return sceneProxy().playerIsChangeMapIng(); }));
    game.run(0.3);
    bool hasArrived = false;
    sceneProxy().playerMoveTo(TestWorld::village, {1700, 900}, {.fly = true, .onArrive = [&] { hasArrived = true; }});
    EXPECT_TRUE(game.until([&] { return hasArrived; }, 90)) << describeMoment();
    EXPECT_EQ(master().getCurMapId(), TestWorld::village);
}

TEST(Arrivals, AreRepeatedIfTheTalkWasCutShort) {
    for (const char* interruption : {"dungeon", "fall"}) {
        SCOPED_TRACE(interruption);
        TestHud game(53);
        enterWithQuest(game, 20108);
        closeAll(game);
        game.goTo(cave, {500, 900});
        auto talks = [] { return uiManager().isUIOpened(Screen::TaskSubmitUI); };
        TaskLogic::gotoTask(20108);
        ASSERT_TRUE(game.until(talks, 20));
        interruptions.at(interruption)(game);
        // If the first talk were still open, the next check would hold at once, without a second
        // arrival.
        uiManager().closeWindows();
        EXPECT_TRUE(game.until(talks, 20)) << describeMoment();
    }
}

// The player has read it when he set out.
TEST(Arrivals, AreDelayedWithoutRepeatingWhyThePlayerMustWalk) {
    constexpr int textNoRightToFly = 115;
    TestHud game(60);
    enterWithQuest(game, 0);
    closeAll(game);
    game.goTo(capital, {470, 1280});
    // Flying is asked for though the test has granted no flights, so he is told why he must walk.
    sceneProxy().playerMoveTo({}, {3140, 1270}, {.fly = true});
    game.run(0.2);
    EXPECT_TRUE(game.hasSaid(textNoRightToFly));
    loseTheConnection(game);
    ASSERT_TRUE(game.until(walks, 10));
    game.run(0.2);
    EXPECT_FALSE(game.hasSaid(textNoRightToFly));
}

// Counts on the server, since `hunts` reports only what the client believes. `before` is read
// once, when the condition is created; `killed()` is read anew at each poll.
static bool killsSomebody(TestHud& game) {
    auto killed = [&game] { return server::tally(game.player, server::Did::kill).ever; };
    return game.until([&, before = killed()] { return killed() > before; }, 20);
}

TEST(Hunts, GoOnAfterAHerbWasTappedWithoutAConnection) {
    TestHud game(60);
    game.logIn();
    hunt(game);
    ActorId plant = game.spawn(herb, {20, 0});
    game.reachable = false;
    game.server.dropAll();
    game.run(2);
    sceneProxy().playerAutoCollect(plant);
    game.run(2);
    game.reachable = true;
    ASSERT_TRUE(game.until(hunts, 40));
    EXPECT_TRUE(killsSomebody(game));
}

// Auto-fight is switched on while the server can't be reached, and he must be back at the quest
// after the login.
TEST(Hunts, StartedWithoutAConnectionDontEndGatheringForAQuest) {
    TestHud game(50);
    enterWithEndlessQuest(game, 20103);
    closeAll(game);
    followMainQuest(game);
    game.reachable = false;
    game.server.dropAll();
    game.run(2);
    game.press("bottomright/skill/hook");
    game.reachable = true;
    ASSERT_TRUE(game.until([] { return network().isLoginDataComplete(); }, 40));
    // A hunt that starts only after the login would show itself in this time.
    game.run(5);
    EXPECT_TRUE(isAtQuest<0>()) << describeMoment();
}

TEST(Hunts, StartedRightAfterADungeonDontEndGatheringForAQuest) {
    TestHud game(50);
    enterWithEndlessQuest(game, 20103);
    closeAll(game);
    followMainQuest(game);
    visitADungeon(game);
    uiManager().closeWindows();
    // So short that he has hardly resumed his quest when auto-fight is switched on.
    game.run(0.3);
    game.press("bottomright/skill/hook");
    EXPECT_TRUE(game.until(gathers, 20)) << describeMoment();
}

TEST(Hunts, StartedByMistakeAndStoppedAgainChangeNothing) {
    for (const char* name :
         {"walking for a quest", "gathering for a quest", "on an errand", "opening boxes", "escorting a lady"}) {
        SCOPED_TRACE(name);
        const PlayersTask& task = playersTasks.at(name);
        TestHud game(task.level);
        enterWithEndlessQuest(game, task.quest);
        closeAll(game);
        task.begin(game);
        // Two taps switch auto-fight on and off again. With an odd number it would stay on, and
        // the task would rightly be replaced.
        for (int taps = 0; taps < 2; ++taps) {
            game.run(0.7);
            game.press("bottomright/skill/hook");
        }
        game.run(1);
        EXPECT_TRUE(game.until(task.isAtIt, 20)) << describeMoment();
    }
}

TEST(Hunts, GoOnAfterTheQuestIsDone) {
    TestHud game(60);
    // Not `enterWithEndlessQuest`, because here the quest has to be completed.
    enterWithQuest(game, 0);
    closeAll(game);
    acceptAndFollow<nightAtTheWell>(game);
    ASSERT_TRUE(game.until([] { return taskInfo().getAccept(nightAtTheWell)->isFinish; }, 200));
    loseTheConnection(game);
    EXPECT_TRUE(game.until(hunts, 20)) << describeMoment();
}

TEST(Hunts, BeginAtTheGoalIfThePlayerHasStartedThemOnTheWay) {
    for (const char* interruption : {"jump", "stun", "fall", "loss"}) {
        SCOPED_TRACE(interruption);
        TestHud game(60);
        enterWithQuest(game, 0);
        closeAll(game);
        game.goTo(lake, {1500, 900});
        // 900 to the left of (1500, 900), which is (600, 900). A hunt that began at once would
        // draw him away from this line, so reaching the goal to within 10 shows that the walk came
        // first.
        Vec2 goal = game.here() - Vec2{900, 0};
        sceneProxy().playerMoveTo({}, goal, {.fly = false});
        game.run(0.5);
        game.press("bottomright/skill/hook");
        game.run(0.2);
        interruptions.at(interruption)(game);
        ASSERT_TRUE(game.until([&] { return (game.here() - goal).length() < 10; }, 30)) << describeMoment();
        game.run(1);
        EXPECT_TRUE(hunts());
    }
}

TEST(Hunts, BeginAtAnExitThatRefusesTheHero) {
    TestHud game(60);
    enterWithQuest(game, 0);
    closeAll(game);
    game.goTo(TestWorld::village, {500, 820});
    sceneProxy().playerMoveTo(mountain, {1500, 1360}, {.fly = false});
    // The level is raised only after the walk has been planned. The way therefore leads to the
    // exit, which then turns back a hero of level 60.
    editRow(conf::scene().at(mountain)).lowlevel = 100;
    game.run(0.5);
    game.press("bottomright/skill/hook");
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerIsWait(); }, 20));
    Vec2 exit = game.here();
    // Being 300 away from the exit proves that he really goes after monsters; the flag checked
    // next could be set while he stands there.
    EXPECT_TRUE(game.until([&] { return (game.here() - exit).length() > 300; }, 20)) << describeMoment();
    EXPECT_TRUE(hunts());
}

TEST(Hunts, BeginAfterAnExcavation) {
    for (bool isInterrupted : {false, true}) {
        SCOPED_TRACE(isInterrupted);
        TestHud game(60);
        enterWithQuest(game, 0);
        closeAll(game);
        huntAndStop(game);
        dig(game);
        game.run(1.5);
        game.press("bottomright/skill/hook");
        if (isInterrupted) loseTheConnection(game);
        game.run(10);
        closeAll(game);
        // Puts a monster beside him, so that the test doesn't depend on what lives where the
        // treasure was.
        game.spawn(bandit, {110, 40});
        EXPECT_TRUE(killsSomebody(game)) << describeMoment();
    }
}

TEST(Hunts, GoOnInTheirPlaceAfterAnExcavationElsewhere) {
    TestHud game(60);
    enterWithQuest(game, 0);
    closeAll(game);
    game.begin(ACTIVITY_ID::TREASURE);
    game.server.command("give 17050009 1");
    uiManager().openUI(Screen::TreasureUI);
    game.run(0.5);
    // Any map but the treasure's: he has to change maps for the excavation, and his return can
    // then be told from staying where he has dug.
    int away = kept<TreasureInfo>().mapId == mountain ? lake : mountain;
    game.goTo(away, {1500, 900});
    closeAll(game);
    onHook().startHookByCondition();
    game.run(1);
    Treasure::goDigging();
    ASSERT_TRUE(game.until([=] { return master().getCurMapId() != away && digs(); }, 90)) << describeMoment();
    game.run(8);
    // As long as the result is shown, he must neither hunt nor set out on the way back.
    EXPECT_TRUE(uiManager().isUIOpened(Screen::TreasureResultUI) && sceneProxy().getPlayerIsWait());
    closeAll(game);
    EXPECT_TRUE(game.until([=] { return master().getCurMapId() == away && hunts(); }, 90)) << describeMoment();
}

TEST(Hunts, GoOnAfterADeathAtTheLanding) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::SWORD_COMPARE);
    game.run(1);
    network().sendMsg(CS_PVPPT_ENTER{});
    ASSERT_TRUE(game.until(hunts, 30));
    int floor = master().getCurMapId();
    // The condition itself lets time pass: each poll slays one enemy and waits briefly for the
    // next floor. It stops as soon as the floor changes, so that the death which follows comes
    // right after the landing.
    ASSERT_TRUE(game.until([&] {
        game.server.command("slay 1");
        return game.until([=] { return master().getCurMapId() != floor; }, 2);
    }, 30));
    fallAndRise<BattleDefine::RELIVE_IN_PLACE>(game);
    EXPECT_TRUE(game.until(hunts, 5));
}

TEST(Hunts, GoOnBehindAWindowCoveredByAPresentation) {
    TestHud game(52);
    enterWithEndlessQuest(game, 20104);
    closeAll(game);
    followMainQuest(game);
    uiManager().openUI(Screen::MountUI, "");
    uiManager().openUI(Screen::TaskChapterUI, 1);
    loseTheConnection(game);
    // Only the presentation is closed. The window beneath it stays open, as the last check
    // confirms, and must not hold up the hunt.
    uiManager().closeSilently(Screen::TaskChapterUI);
    EXPECT_TRUE(game.until(hunts, 10)) << describeMoment();
    EXPECT_TRUE(uiManager().isUIOpened(Screen::MountUI));
}

TEST(Hunts, GoOnAfterADungeonWhoseEndThePlayerHasMissed) {
    TestHud game(60);
    game.logIn();
    hunt(game);
    game.run(1);
    game.server.command("dup 3001");
    ASSERT_TRUE(game.until([] { return !MapTypeUtil::isInOpenWorld() && hunts(); }, 30));
    // Ends the dungeon on the server just before the connection is lost. The cast to a reference
    // throws if the player's current play isn't a dungeon, instead of going on with a null
    // pointer.
    dynamic_cast<server::DupRun&>(*game.player.currentPlay()).win();
    game.reconnect(45);  // not idle time, which would start auto-fight after 30 s
    ASSERT_TRUE(game.until([] { return MapTypeUtil::isInOpenWorld() && !sceneProxy().playerIsChangeMapIng(); }, 60));
    closeAll(game);
    EXPECT_TRUE(game.until(hunts, 10)) << describeMoment();
}

template <class World> static void leaveTheGameIn(int mapId, bool willHunt) {
    SCOPED_TRACE(mapId);
    // Declared before the game, so that it is set up first and outlives it.
    World setting;
    TestHud game(60);
    game.logIn();
    game.goTo(mapId, {1800, 1280});
    closeAll(game);
    uiManager().openUI(Screen::MountUI, "");
    // Together with the next wait, this brackets the moment: no hunt at 580, but one by 660 if
    // `willHunt` is true. If it is false, he is watched for the entire 80.
    game.run(580);
    EXPECT_FALSE(hunts());
    EXPECT_EQ(game.until(hunts, 80), willHunt) << describeMoment();
}

TEST(Hunts, BeginWhenThePlayerHasLeftTheGame) {
    // The kind of world makes a difference in the capital only; on the other two maps the hunt
    // begins in both.
    leaveTheGameIn<InNewerWorld>(capital, true);
    leaveTheGameIn<InEarlierWorld>(capital, false);
    for (int map : {TestWorld::village, hallOfBosses}) {
        leaveTheGameIn<InNewerWorld>(map, true);
        leaveTheGameIn<InEarlierWorld>(map, true);
    }
}
