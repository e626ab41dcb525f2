// A day of an experienced player. The test turns the clock from one activity to the next. The player accepts the
// invitations that appear, taps what their screens offer, and gets an award for each.
// VELKARO_PICTURES=/tmp/day ./test Day saves screenshots.

#include "config/ActivityRow.h"
#include "config/ItemRow.h"
#include "core/scene/MainScene.h"
#include "core/ui/Purse.h"
#include "core/ui/RichText.h"
#include "core/utils/Lang.h"
#include "core/utils/TimeWindows.h"
#include "modules/arena/Arena.h"
#include "modules/battleScene/TestHud.h"
#include "modules/lowpower/LowPower.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "platform/engine/Files.h"
#include "protocol/PlayerProtocol.h"
#include "tests/Camera.h"

#include <gmock/gmock.h>

namespace {

constexpr int town = 103;

// The player's belongings, by their Chinese names. Experience includes the level, so that a new level counts as a gain.
std::map<std::string, std::int64_t> belongings() {
    // Level 60 with 500 points gives 60,000,000,500, and level 61 with none gives 61,000,000,000,
    // which is more. The points within a level must stay below this factor.
    constexpr std::int64_t expPerLevel = 1'000'000'000;
    std::map<std::string, std::int64_t> all;
    for (const char* kind : {"gold", "bindGold", "fame", "honor", "feats", "lilian", "guildDonate", "jungong"}) {
        all[lang(Purse::find(kind)->name)] = purse().amount(kind);
    }
    all["经验"] = master().attributes().level * expPerLevel + master().attributes().exp;
    for (const auto& [pos, unit] : Bag::getBagByType(BagType::BAG)) {
        // Adds up, because several stacks, or several item ids, can have the same name.
        all[conf::item_data().at(unit.itemTId).name] += unit.cnt;
    }
    return all;
}

// Plays through activities on the weekday given by the parameter. The constructor sets the clock,
// logs in and records the belongings. A test then repeats one pattern: turnTo() an hour,
// followInvitation(), press() what the screens offer, and expectPaid(), which compares the
// belongings with the last record and replaces it. The steps share one client and one clock, so
// their order matters.
class Day : public testing::TestWithParam<int> {
protected:
    Day() {
        game.server.lively = true;
        game.hand.wait(0.1);
        int weekday = PlayHallInfo::weekdayOf({game.server.now()});
        // Goes to 23:55 on the eve of the wanted weekday. From weekday 3 to weekday 1, it is 7 + 1
        // - 3 = 5 days after today's start, less 300 seconds. The 7 keeps the wanted day after
        // today, even if its number is lower or the same.
        game.server.skip(game.server.dayStart() + 86400 * (7 + GetParam() - weekday) - 300 - game.server.now());
        game.logIn();
        game.run(3);
        closeWindows();  // windows with the day's news
        before_ = belongings();
    }

    void photograph(const std::string& what) {
        if (!camera_) return;
        engine::makeFolder(album_);
        // Counting from 1000 keeps the pictures in order when sorted by name: the third one on
        // weekday 1 begins with "1-1002-".
        camera_->save(std::string(album_) + "/" + std::to_string(GetParam()) + "-" + std::to_string(1000 + taken_++) +
                      "-" + what + ".png");
    }

    // ---- the hand

    // A label with exactly this text, or a button whose caption contains it.
    static bool isCalled(DisplayObject& node, std::string_view caption) {
        if (auto* label = dynamic_cast<Label*>(&node)) return label->getString() == caption;
        auto* button = dynamic_cast<Button*>(&node);
        return button && button->label() && button->label()->isShown() &&
               button->label()->getString().find(caption) != std::string::npos;
    }
    static std::optional<Vec2> placeOf(DisplayObject& node, std::string_view caption) {
        // An invisible node hides its whole subtree, so the search doesn't go into it.
        if (!node.isVisible()) return {};
        if (isCalled(node, caption) && isInWindow(node)) return node.convertToWorldSpace(node.centerInner());
        std::optional<Vec2> found;
        if (auto* parent = dynamic_cast<Control*>(&node)) {
            parent->eachChild([&](DisplayObject& child) {
                // eachChild() goes on after a hit, so this check keeps the first match from being
                // replaced by a later one.
                if (!found) found = placeOf(child, caption);
            });
        }
        return found;
    }
    static std::optional<Vec2> placeOf(std::string_view caption) {
        auto screens = mainScene().uiLayer().getChildren();
        // Searches from the last child back to the first: if two open panels have the same
        // caption, the later one wins. Panels that are still in the layer but no longer open are
        // skipped.
        for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen) {
            auto* panel = dynamic_cast<Panel*>(screen->get());
            if (!panel || !uiManager().isUIOpened(panel->getName())) continue;
            if (std::optional<Vec2> place = placeOf(*panel, caption)) return place;
        }
        return {};
    }

    std::string whatIsOpen() const {
        std::string open = "on map " + std::to_string(master().getCurMapId()) + ", in";
        for (const std::string& name : uiManager().names()) {
            if (uiManager().isUIOpened(name)) open += " " + name;
        }
        return open;
    }

    void tapThroughGuide() {
        // The limit keeps a guide that never ends from hanging the test.
        for (int taps = 0; taps < 9 && mainScene().uiLayer().getChild("middleLayer"); ++taps) {
            game.hand.run("tap 640,700; wait 0.7");
        }
    }
    void closeWindows() {
        for (int tries = 0; tries < 5 && uiManager().isInAWindow(); ++tries) game.hand.run("key back; wait 0.7");
    }
    // After a long fight without touches, the screen is in power-saving mode.
    void wakeScreen() {
        if (LowPower::isOn()) game.hand.run("tap 640,20; wait 0.5");
    }
    void tapAt(Vec2 at) {
        // Waking comes first, as a tap on the power-saving screen wouldn't reach the button.
        wakeScreen();
        game.hand.tap(std::to_string(int(at.x)) + "," + std::to_string(int(at.y)));
    }

    // Waits until the caption is in sight, then taps it. A button needs only to contain the
    // caption, so a short one can match a longer button; the first match in the search order of
    // placeOf() is taken. `patience` is in seconds of the game's clock and often has to cover a
    // whole fight.
    void press(std::string_view caption, double patience = 10) {
        const std::string celebration = "MountUpResultUI/result/getreward";
        auto isThere = [&] {  // a celebration may cover the button until it is closed
            if (isInSight(celebration)) tap(celebration);
            return placeOf(caption).has_value();
        };
        require(game.until(isThere, patience), "no button " + std::string(caption) + " " + whatIsOpen());
        game.run(0.5);  // until the button has stopped moving
        photograph(std::string(caption));
        // Searched again, because the place found during the wait may be out of date after the
        // pause.
        tapAt(*placeOf(caption));
        game.run(0.5);
    }
    static bool isInSight(const std::string& path) {
        // The part before the first slash is the screen, the rest is the path within it:
        // "ExamUI/examreward/reward" looks for "examreward/reward" in ExamUI. A screen that isn't
        // open counts as not in sight.
        std::size_t slash = path.find('/');
        Panel* screen = uiManager().getOpenedUI(path.substr(0, slash));
        DisplayObject* node = screen ? screen->find(path.substr(slash + 1)) : nullptr;
        return node && node->isShown();
    }
    void tap(const std::string& path) {
        require(game.until([&] { return isInSight(path); }, 10), "no " + path + " " + whatIsOpen());
        game.run(0.5);
        wakeScreen();
        photograph("tap");
        game.hand.tap(path);
        game.run(0.5);
    }
    void arrive(int mapId) {
        require(game.untilOn(mapId, 200), "not on map " + std::to_string(mapId) + " " + whatIsOpen());
        game.run(1);
    }

    // ---- the day

    void turnTo(int hour, int minute = 0) {
        constexpr std::int64_t day = 86400, late = 300;
        std::int64_t goal = game.server.dayStart() + hour * 3600 + minute * 60;
        // A goal that passed more than five minutes ago means tomorrow. At 23:55, turnTo(0) goes
        // to the coming midnight. At 10:03, turnTo(10) stays where it is, and at 10:06 it goes to
        // the next day. So a test must name its hours in ascending order to stay within one day.
        if (goal < game.server.now() - late) goal += day;
        game.server.skip(std::max<std::int64_t>(0, goal - game.server.now()));
        game.run(1.5);
    }

    // Accepts or declines the invitation to the activity. Other cards may cover it: their awards are taken, and other
    // invitations declined.
    void followInvitation(const std::string& activity, bool accepts = true) {
        constexpr const char* others[] = {"AchieveGetUI/tips/receive",   "DupPushUI/bg/btnClose",
                                          "ItemFastUseUI/ui/use",        "MountNoticeUI/ui/close",
                                          "OfflineItemFastUseUI/ui/use", "MountUpResultUI/result/getreward"};
        const std::string notice = "ActivityOpenUI/ui/";
        auto isInvited = [&] {
            return isInSight(notice + "goto") && game.text(notice + "txttitle").find(activity) != std::string::npos;
        };
        for (int looks = 0; looks < 30; ++looks) {
            game.run(0.5);
            // Other cards go first, since they may lie over the invitation. One card is handled
            // per look, and the next look sees what was beneath it.
            if (auto* other = findIf(others, isInSight)) {
                tapAt(game.hand.place(other));
            } else if (isInSight(notice + "goto")) {
                // Recorded before the tap, because the tap is meant to remove the card that this
                // is read from.
                bool isIt = isInvited();
                photograph("invitation");
                // An invitation to something else is closed even if `accepts` is true; the loop
                // then waits for the right one.
                tapAt(game.hand.place(notice + (isIt && accepts ? "goto" : "close")));
                game.run(0.5);
                if (isIt && !isInvited()) return;  // if not, another card has moved it, and the tap has missed
            }
        }
        fail("no invitation to " + activity + " " + whatIsOpen());
    }

    void comeToBattlefield() {
        auto showsRules = [] { return uiManager().isUIOpened("BattleFieldRulesUI"); };
        require(game.until(showsRules, 20), "not on a battlefield " + whatIsOpen());
    }
    void startAutoFight() {
        if (!onHook().getIsAutoBattle()) tap("BattleUI/bottomright/skill/hook");
    }

    // For goals without a button, such as a place in the maze.
    void runTo(Vec2 goal) {
        sceneProxy().playerMoveTo({}, goal, {.fly = false});
        // Gives the run time to begin. Otherwise untilIdle() could find the player still standing
        // and return at once.
        game.run(0.5);
        game.untilIdle(30);
        game.run(1.5);  // a jump sign there makes the player jump on
        game.untilIdle();
        photograph("there");
    }

    void eat() {
        // Looks for each table once, without waiting, and passes over a missing one. The player
        // must therefore have arrived before this is called.
        for (int tid : {30350, 30351}) {
            ActorId table = sceneProxy().getRoleIdByTemplateId(tid);
            if (table == ActorId::None) continue;
            game.tap(table);
            photograph("table");
            game.run(6);
        }
    }

    // Tries several times, as something may interrupt the player.
    void leaveFor(int mapId) {
        for (int tries = 0; tries < 5; ++tries) {
            // Windows left open by the fight could cover the way out.
            closeWindows();
            press("退出");
            if (game.untilOn(mapId, 30)) return game.run(1);
        }
        fail("no way out " + whatIsOpen());
    }
    void fightWorldBoss() {
        // Read before the invitation is accepted, because that may already take the player to
        // another map.
        int home = master().getCurMapId();
        followInvitation("世界首领");
        press("前往挑战");
        press("掷骰", 60);
        press("拆开", 120);
        leaveFor(home);
        expectPaid("世界首领", {"绑元", "头冠碎片"});
    }
    void fightCrossServerBoss() {
        followInvitation("跨服首领");
        press("前往挑战");
        arrive(7105);
        tap("CrossServerBossListUI/panel/tbList/inner/item1/go");
        press("拆开", 150);
        // The way out has two steps: from the fight back to map 7105, where the list of bosses is,
        // and from there to the town.
        leaveFor(7105);
        leaveFor(town);
        expectPaid("跨服首领", {"绑元", "项链碎片"});
    }

    void expectPaid(const std::string& activity, const std::vector<std::string>& with) {
        game.run(1);
        photograph(activity);
        std::map<std::string, std::int64_t> now = belongings();
        std::string gained;
        for (const auto& [name, count] : now) {
            // A name without an earlier record counts as 0, so the first item of its kind is a
            // gain too.
            if (count > before_[name]) gained += name + "+" + std::to_string(count - before_[name]) + " ";
        }
        // Only the expected names must have grown; other gains just appear in the message. A name
        // that is missing now counts as 0 and fails.
        for (const std::string& name : with) EXPECT_GT(now[name], before_[name]) << activity << ": " << gained;
        if (camera_) std::printf("%s: %s\n", activity.c_str(), gained.c_str());
        // Each check counts from the one before it, so an award can't be credited to two
        // activities.
        before_ = now;
    }

private:
    const char* album_ = std::getenv("VELKARO_PICTURES");
    // Reads album_, so it must stay declared after it. As `game` is declared later still, the
    // camera is created before the client and destroyed after it.
    std::optional<Camera> camera_ = album_ ? std::optional<Camera>(std::in_place) : std::nullopt;
    int taken_ = 0;
    std::map<std::string, std::int64_t> before_;

protected:
    TestWorld game{60};
};

}

TEST_P(Day, Night) {
    // The constructor stopped shortly before midnight, so this step enters the weekday under test.
    turnTo(0);
    fightWorldBoss();

    turnTo(0, 10);
    followInvitation("登塔论剑");
    press("立即进入");
    comeToBattlefield();
    startAutoFight();
    // The patience covers the whole fight, because the button is expected only at its end.
    press("确定", 300);
    expectPaid("登塔论剑", {"历练"});

    turnTo(0, 20);
    followInvitation("护送佳人");
    press("前往护送");
    press("开始护送", 100);
    press("取消", 100);
    expectPaid("护送佳人", {"经验"});

    turnTo(0, 30);
    followInvitation("捉鼠");
    arrive(town);
    runTo({1500, 950});  // auto-fight takes near targets, and the mice are on the square
    startAutoFight();
    game.run(150);
    expectPaid("捉鼠", {"天降宝匣"});

    turnTo(0, 40);
    followInvitation("寻宝");
    press("领取");
    press("开始寻宝");
    press("前往寻宝");
    press("退出", 300);
    expectPaid("寻宝", {"绑元"});
}

TEST_P(Day, EarlyMorning) {
    turnTo(2);
    followInvitation("迷踪径");
    press("进入迷踪");
    arrive(1900);
    // The order is the route: each run starts where the previous one, with its jump, has ended.
    for (Vec2 sign : {Vec2{900, 340}, {1620, 800}, {2300, 860}, {700, 1370}, {1780, 1770}}) runTo(sign);
    press("离开");
    press("领取");
    closeWindows();
    expectPaid("迷踪径", {"天工强化石"});

    turnTo(4);
    fightCrossServerBoss();

    game.server.command("go 101");  // leaves the town: players in it get no invitation to its boxes
    arrive(101);
    turnTo(6);
    for (int awards = 0; awards < 2; ++awards) press("领取");  // awards of the player's guild for the maze
    expectPaid("迷踪径", {"帮贡"});
    closeWindows();
    followInvitation("天降宝箱");
    press("前往");
    arrive(town);
    game.run(150);
    expectPaid("天降宝箱", {"天降宝匣"});
}

TEST_P(Day, Morning) {
    turnTo(7);
    followInvitation("望月宴");
    arrive(town);
    // The invitation only starts the trip. eat() doesn't wait for the tables, so the player has to
    // stand still first.
    ASSERT_TRUE(game.untilIdle(60));
    eat();
    expectPaid("望月宴", {"声望"});

    turnTo(8);
    fightWorldBoss();

    turnTo(10, 30);
    followInvitation("帮派战");
    press("参战");
    comeToBattlefield();
    startAutoFight();
    press("确定", 400);
    expectPaid("帮派战", {"天工强化石"});

    turnTo(11);
    followInvitation("帮派神兽");
    press("召唤神兽");
    tap("TipsUI2/yes");
    tap("BattleUI/bottomright/switch");
    tap("BattleUI/bottomright/entry/guild");
    game.run(1.5);
    tapThroughGuide();
    press("帮派神兽");
    press("前往驻地");
    game.run(120);
    expectPaid("帮派神兽", {"帮贡"});
}

TEST_P(Day, Afternoon) {
    turnTo(12);
    fightCrossServerBoss();

    turnTo(13);
    followInvitation("三方战场");
    press("前往");
    press("确定", 400);
    expectPaid("三方战场", {"功勋"});

    turnTo(15);
    followInvitation("趣味答题");
    press("开始答题");
    for (int question = 0; question < 30; ++question) {
        // Picks the answers 1, 2, 3, 4, 1 and so on without reading the questions, so the expected
        // award must not depend on a perfect score. With the pauses in tap(), each round takes at
        // least 6.5 seconds.
        tap("ExamUI/selects/select" + std::to_string(1 + question % 4));
        game.run(5.5);
    }
    tap("ExamUI/examreward/reward");
    expectPaid("趣味答题", {"声望"});
    closeWindows();

    turnTo(15, 30);
    followInvitation("跨服对决");
    press("寻找对手");
    press("确定", 150);
    expectPaid("跨服对决", {"功勋"});
}

TEST_P(Day, Evening) {
    turnTo(16);
    fightWorldBoss();

    turnTo(18);
    followInvitation("天降宝箱");
    press("前往");
    arrive(town);
    game.run(150);
    expectPaid("天降宝箱", {"天降宝匣"});

    turnTo(18, 30);
    followInvitation("攻城战");
    press("进入战场");
    arrive(910);
    startAutoFight();
    press("确定", 400);
    expectPaid("攻城战", {"天工强化石"});

    turnTo(19);
    followInvitation("阵营战");
    press("前往战场");
    game.run(4);
    closeWindows();  // the guide
    tap("UnionBattleTrackUI/panel/bg/panMap/minimap");
    press("枫桥镇");
    game.run(120);
    auto isUp = [] { return !uiManager().isUIOpened("UnionDeadUI"); };
    ASSERT_TRUE(game.until(isUp, 60));             // a dead player comes back to life by himself
    game.player.data.hp = game.player.data.maxHp;  // otherwise somebody might kill the player as he leaves
    press("退出");
    game.run(3);
    expectPaid("阵营战", {"军功"});

    turnTo(20);
    fightCrossServerBoss();

    turnTo(21, 10);
    followInvitation("多倍挂机");
    press("立即前往");
    game.run(100);
    expectPaid("多倍挂机", {"经验"});
}

TEST_P(Day, AtAnyHour) {
    // The hour is arbitrary: nothing below waits for an invitation. The steps still build on each
    // other, as each closes its windows so that the next finds the main screen's buttons.
    turnTo(10);
    tap("BattleUI/bottommid/chat/newmail");
    press("一键领取");
    expectPaid("邮件", {"复活药水"});
    closeWindows();

    press("更多");
    press("福利");
    press("每日签到");
    press("领取");
    expectPaid("每日签到", {"强化石"});
    closeWindows();

    press("活动");
    press("竞技场");
    press("挑战");
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::ArenaWinUI); }, 40));
    game.run(7);  // the duel's result closes by itself
    press("领取");
    expectPaid("竞技场", {"荣誉"});
    closeWindows();

    press("活动");
    press("日常任务");
    press("接取任务");
    press("前往");
    game.run(100);
    // Opens the hall again, because the task's award is collected there after the 100 seconds of
    // work.
    press("活动");
    press("日常任务");
    press("领取");
    expectPaid("日常任务", {"经验"});
    closeWindows();

    tap("BattleUI/bottomright/switch");
    tap("BattleUI/bottomright/entry/guild");
    game.run(1.5);
    tapThroughGuide();
    press("福利");
    expectPaid("帮派福利", {"绑元"});
    closeWindows();

    // Needs no tap on the switch, which the guild step above has already used to show the entries.
    tap("BattleUI/bottomright/entry/shop");
    // expectPaid() sees only gains, so the price is checked by comparing the gold directly.
    std::int64_t gold = purse().amount("gold");
    press("购买");
    EXPECT_LT(purse().amount("gold"), gold);
}
// Plays the long days for two weekdays only; the shorter Timetable test below covers all seven.
INSTANTIATE_TEST_SUITE_P(Weekdays, Day, testing::Values(1, 7));

// A suite of its own, so that it can use the fixture of Day with a different range of weekdays.
struct Timetable : Day {};

TEST_P(Timetable, HasEachActivitysAnnouncementOpeningAndEnd) {
    std::vector<TimeTableRow> rows = conf::time_table().rows();
    // Sorted by opening time, because turnTo() takes an hour that is long past as tomorrow's,
    // which would be another weekday.
    std::ranges::sort(rows, {}, [](const TimeTableRow& row) { return parseWindows(row.time).at(0).from; });
    const PlayHallInfo& hall = playHallInfo();
    for (const TimeTableRow& row : rows) {
        const ActivityRow& activity = conf::activity_all().at(row.funcId);
        if (activity.ready_time) {
            turnTo(activity.ready_time->hour, activity.ready_time->minute);
            EXPECT_EQ(hall.checkActicitState(row.funcId), ACTIVITY_STATE_READY) << row.name_a;
        }
        TimeWindow hours = parseWindows(row.time).at(0);
        // The window's bounds are minutes since midnight: 630 becomes 10:30.
        turnTo(hours.from / 60, hours.from % 60);
        // Stops the test on failure, because the next step relies on the open activity having an
        // end time.
        ASSERT_EQ(hall.checkActicitState(row.funcId), ACTIVITY_STATE_OPEN) << row.name_a;
        std::int64_t end = hall.getTime(row.funcId)->seconds - game.server.dayStart();
        // Compares seconds since the day's start. For an end of 23:59, the table gives 1439 * 60 =
        // 86340 and midnight is 86400: the difference of 60 is just within the 61 allowed.
        EXPECT_NEAR(double(end), hours.to * 60, 61) << row.name_a;  // 23:59 means midnight
        // Declines, so that the player stays free for the next activity. followInvitation() fails
        // if no card comes, so this also checks that the announcement appears.
        if (activities().wantsNotice(row.funcId)) followInvitation(activity.name_c, false);
    }
}
INSTANTIATE_TEST_SUITE_P(Weekdays, Timetable, testing::Range(1, 8));
