/*
 * Plays the main quests by looking at the screen and tapping, as a player would. play() loops: it
 * waits, compares storyProgress() with the last value, and then lets takeAStep() do one thing.
 * That is to follow a guide arrow, grow stronger before a dungeon, operate the front window, or
 * tap on in the world. The counters in presses_ stop it from repeating a useless tap forever;
 * play() clears them at each progress, and gives up when there was none for `patience` seconds.
 */
#include "app/Story.h"

#include "core/Client.h"
#include "core/scene/MainScene.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/death/Death.h"
#include "modules/guide/GuideInterface.h"
#include "modules/guide/ui/GuideArrowUI.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/Task.h"
#include "modules/task/trace/TaskTraceManager.h"
#include "platform/base/Change.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/model/util/MapTypeUtil.h"

static constexpr double readingTime = 1;  // seconds between two looks at the screen
// In seconds: how long the player may stand idle before the next tap in the world, how long the
// story may go without progress, and the time between two pictures.
static constexpr double idleTime = 3, patience = 600, secondsBetweenPictures = 30;
// Also limits the pulls at a list and the tries to close windows.
static constexpr int maxPressesPerCaption = 12;

// Buttons that lead on, in order of preference.
static constexpr std::string_view advancingCaptions[] = {"(已完成)", "复活",     "领取奖励", "提交任务", "接取任务",
                                                         "领取",     "确定",     "挑战",     "开始",     "快速加入",
                                                         "随机加入", "创建队伍", "前往"};
// Buttons that spend resources on growing stronger.
static constexpr std::string_view upgradeCaptions[] = {"一键升星", "一键进阶", "自动强化"};

// ---- looking

static DisplayObject* findShown(Control& root, const std::function<bool(DisplayObject&)>& isWanted) {
    // Depth first: a child is tested before its own children, and the first match wins. A hidden
    // node is skipped with everything below it, and `root` itself isn't tested.
    for (const Ref<DisplayObject>& child : root.getChildren()) {
        if (!child->isVisible()) continue;
        if (isWanted(*child)) return child.get();
        auto* holder = dynamic_cast<Control*>(child.get());
        if (DisplayObject* found = holder ? findShown(*holder, isWanted) : nullptr) return found;
    }
    return nullptr;
}

static Vec2 middleOf(DisplayObject& node) { return node.convertToWorldSpace(node.centerInner()); }

// The middle counts because that is where tap() goes. A node scrolled off the stage, or one
// without a width, is out of reach.
static bool isWithinReach(DisplayObject& node) {
    Vec2 at = middleOf(node);
    return node.getContentSize().width > 0 && at.x > 0 && at.y > 0 && at.x < stage().width() && at.y < stage().height();
}

// Finds no button that leads to a recharge, because real money is spent there.
static DisplayObject* findButton(Control& window, std::string_view caption) {
    return findShown(window, [caption](DisplayObject& node) {
        auto* button = dynamic_cast<Button*>(&node);
        if (!button || dynamic_cast<RadioButton*>(button) || button->getState() == Button::UI_BUTTON_DISABLE)
            return false;
        std::string text = button->label() ? button->label()->getString() : "";
        // The caption may be a part of the text, so "领取" finds "领取奖励" as well. A button "前往充值"
        // contains "前往" but is refused because of "充值".
        return text.find(caption) != std::string::npos && text.find("充值") == std::string::npos && isWithinReach(node);
    });
}

// The front window that blocks touches on the main screen; null: none.
static Panel* windowInFront() {
    constexpr unsigned masks = kGray | kSnapshotBg | kBalckBg | kTransparent;
    for (Panel* screen : uiManager().frontToBack()) {
        // A screen blocks the main one by a mask layer of its own or by one of the effects above;
        // other open screens are passed over.
        bool hasOwnMask = screen->getChild("bgLayer") || screen->getName() == Screen::BattleDeadUI.name;
        if (hasOwnMask || (screen->uiEffect() & masks)) return screen;
    }
    return nullptr;
}

// ---- doing

static std::string coordinatesOf(Vec2 at) { return std::to_string(int(at.x)) + "," + std::to_string(int(at.y)); }

// Closes invitations to activities and bosses: the story stays with the quests.
void Story::declineNotices() {
    for (const char* notice : {Screen::ActivityOpenUI.name, Screen::ActivityBossOpenUI.name})
        uiManager().closeUI(notice);
}

void Story::tap(DisplayObject& node, const std::string& what) {
    // Closing the notices or taking the picture may remove the node. The Ref keeps the object
    // alive, so that dead() can still be asked.
    Ref<DisplayObject> kept = &node;
    declineNotices();
    if (takePicture) takePicture(what);
    if (node.dead()) return;
    // The tap goes to coordinates, so it falls on whatever lies in front there; that is why the
    // notices are closed first.
    hand_.tap(coordinatesOf(middleOf(node)));
}

bool Story::followArrow(Control& screen) {
    DisplayObject* target = findShown(screen, [](DisplayObject& node) {
        auto* arrow = static_cast<GuideArrowUI*>(GuideInterface::getGuideArrow(dynamic_cast<Control*>(&node)));
        return arrow && !arrow->isCountingDown() && isWithinReach(node);
    });
    // After 12 taps at targets of the same name without progress the arrow is ignored, and
    // takeAStep() goes on to its other choices.
    if (!target || ++presses_["arrow at " + target->getName()] > maxPressesPerCaption) return false;
    tap(*target, "arrow");
    return true;
}

void Story::operate(Control& window) {
    std::string name = window.getName();
    // This screen is answered by a drag upwards, from y = 200 to y = 420, and not by a tap.
    if (name == Screen::GuideRideUI.name) {
        if (takePicture) takePicture(name);
        return hand_.drag("640,200", "640,420");
    }
    // Has to come before the captions: the confirmation over the camp screen is answered with yes.
    if (name == "TipsUI" && uiManager().isUIOpened(Screen::CampJoinUI)) return tap(hand_.find("TipsUI/ui/yes"), name);
    for (std::string_view caption : advancingCaptions) {
        DisplayObject* button = findButton(window, caption);
        // Counted per window and caption. The 13th time the button is passed over and the next
        // caption gets its turn; when none is left, the back key closes the window.
        if (button && ++presses_[name + std::string(caption)] <= maxPressesPerCaption) return tap(*button, name);
    }
    if (takePicture) takePicture(name);
    hand_.run("key back");
}

// The main quest's row. If that quest waits for a level: the daily quests' row, or else the bounties'.
static Control* rowToFollow() {
    std::optional<int> main = taskInfo().getMainTaskId();
    if (!main) return nullptr;
    if (Task::isMainChapter()) {
        return uiManager().getOpenedUI(Screen::BattleUI)->find<Control>("lefttask/task/chapter/bg");
    }
    // A quest that doesn't wait for a level is followed by its own row, which may be null.
    if (!TaskLogic::isLevelMainTask(*main)) return hudPiece<TaskTraceManager>()->getTaskItem(*main);
    for (int taskId : {TaskDefine::DAILY_TASK_ID, TaskDefine::BOUNTIY_TASK_ID}) {
        if (Control* row = hudPiece<TaskTraceManager>()->getTaskItem(taskId)) return row;
    }
    return nullptr;
}

// False: the row was too far from the list's middle, and the list was scrolled towards it.
bool Story::scrollTo(Control& row) {
    constexpr float inSight = 80, pull = 60;
    Vec2 middle = middleOf(hand_.find("BattleUI/lefttask/task/list"));
    float away = middleOf(row).y - middle.y;
    if (std::abs(away) <= inSight) return true;
    // The list follows the finger. A row 200 above the middle gives away = 200, so the drag goes
    // 60 down and brings the row nearer. The caller taps nothing this time and looks again after
    // the next idle period.
    hand_.drag(coordinatesOf(middle), coordinatesOf(middle + Vec2{0, away > 0 ? -pull : pull}), 1);
    return false;
}

// Auto-fight continues after its quest is done, so outside dungeons it is progress only while the quest needs it.
static bool isMakingProgress() {
    // Without auto-fight, walking or changing the map is progress.
    if (!onHook().getIsAutoBattle()) return !sceneProxy().getPlayerIsWait() || sceneProxy().playerIsChangeMapIng();
    const TaskAccept* doing = taskInfo().getAccept(taskInfo().getDoingTaskId().value_or(0));
    bool wantsLevel = TaskLogic::isLevelMainTask(taskInfo().getMainTaskId().value_or(0));
    // While the main quest waits for a level, any unfinished quest justifies the fight; otherwise
    // it must be the main quest itself.
    bool isNeeded = doing && !doing->isFinish && (wantsLevel || doing == taskInfo().getMainTask());
    return isNeeded || MapTypeUtil::isInDup();
}

void Story::continueInWorld() {
    if (isMakingProgress()) lastBusy_ = timers().now();
    if (timers().now() - lastBusy_ < idleTime) return;
    // Restarts the idle period, so that the tap below has 3 seconds to show an effect before the
    // next one.
    lastBusy_ = timers().now();
    // The order matters: in a dungeon only auto-fight is turned on, and a quest's row is tapped
    // only if there is neither a way out nor a turn button.
    if (MapTypeUtil::isInDup()) return tap(hand_.find("BattleUI/bottomright/skill/hook"), "auto-fight");
    if (DisplayObject* wayOut = findButton(mainScene().uiLayer(), "退出")) return tap(*wayOut, "astray");
    if (Control* turn = BattleUIInterface::getTurnButton()) return tap(*turn, "back to the quests");
    if (Control* row = rowToFollow(); row && scrollTo(*row)) tap(*row, "quest");
}

// ---- growing stronger

static bool facesDungeon() {
    const TaskAccept* main = taskInfo().getMainTask();
    if (!main || main->isFinish || MapTypeUtil::isInDup() || guideInfo().isGuide()) return false;
    return main->asksFor(EVENT_DUP_STORY) || main->asksFor(EVENT_DUP_MUTLI);
}

void Story::closeWindows() {
    // The limit ends the loop if a window doesn't react to the back key.
    for (int tries = 0; windowInFront() && tries < maxPressesPerCaption; ++tries) {
        hand_.run("key back");
        hand_.wait(readingTime / 2);
    }
}

// Automatic upgrading continues until the material is used up, and shows a pop-up for each new step.
void Story::improveIn(Panel& window) {
    constexpr int longestRun = 40;
    // Keeps the window's object, because the loop asks it for dead() after it may have been
    // closed.
    Ref<Panel> kept = &window;
    auto pressAny = [&] {
        for (std::string_view caption : upgradeCaptions) {
            DisplayObject* button = findButton(window, caption);
            if (button) tap(*button, window.getName());
            // Only the first upgrade button found is pressed, even if the window has several.
            if (button) return;
        }
    };
    pressAny();
    for (int second = 0; second < longestRun && !window.dead(); ++second) {
        hand_.wait(readingTime);
        Panel* front = windowInFront();
        // A result pop-up over the window is closed, and the upgrade is started again. Without
        // one, the run goes on only while the window is in front and shows its stop button "停止";
        // else there is nothing more to wait for.
        bool isCelebrating = front && front != &window && front->getName().ends_with("ResultUI");
        if (isCelebrating) {
            hand_.run("key back; wait 0.5");
            pressAny();
        } else if (front != &window || !findButton(window, "停止")) {
            return;
        }
    }
}

// The next line of the get-stronger menu that wasn't followed yet. Scrolls until it is visible, and looks it up after each
// pull, because the menu may have been filled again or closed.
DisplayObject* Story::nextAdvice(std::set<std::string>& followed) {
    constexpr float pull = 100, margin = 20;
    auto captionOf = [](DisplayObject& item) { return dynamic_cast<Button&>(item).label()->getString(); };
    for (int pulls = 0; uiManager().isUIOpened(Screen::StrongerGuideUI); ++pulls) {
        auto& list = dynamic_cast<ListView&>(hand_.find("StrongerGuideUI/panel/guideList"));
        // Lines are remembered by their caption, since the items may be new objects each time the
        // menu is filled.
        auto* next = findIf(list.getItems(), [&](const Ref<DisplayObject>& item) {
            return item->isVisible() && !followed.contains(captionOf(*item));
        });
        if (!next) return nullptr;
        float lowerEdge = list.convertToWorldSpace({0, 0}).y;
        // A line counts as visible once its middle is 20 above the list's lower edge. After 12
        // pulls it is returned in any case, so the loop ends.
        if (middleOf(*next).y >= lowerEdge + margin || pulls == maxPressesPerCaption) {
            // Noted before it is tapped, so that a line that leads nowhere isn't tried again.
            followed.insert(captionOf(*next));
            return next;
        }
        Vec2 middle = middleOf(list);
        hand_.drag(coordinatesOf(middle), coordinatesOf(middle + Vec2{0, pull}), 1.5);
        hand_.wait(readingTime);
    }
    return nullptr;
}

// Follows each line of the main screen's get-stronger menu once.
void Story::growStronger() {
    std::set<std::string> followed;
    // Each round starts from the bare main screen, opens the menu anew and follows one line.
    // `followed` grows by one caption a round, which ends the loop when nextAdvice() finds no
    // other.
    for (closeWindows();; closeWindows()) {
        if (!BattleUIInterface::isSwitchSkill()) hand_.run("tap BattleUI/bottomright/switch; wait 1");
        DisplayObject& button = hand_.find("BattleUI/bottomright/skill/strongerguide");
        if (!button.isShown()) return;
        tap(button, "stronger");
        hand_.wait(readingTime / 2);
        DisplayObject* advice = nextAdvice(followed);
        if (!advice) return closeWindows();
        tap(*advice, "advice");
        hand_.wait(readingTime);
        if (Panel* window = windowInFront()) improveIn(*window);
    }
}

// ---- a step

void Story::takeAStep() {
    // Notices go first, or windowInFront() could take one for the window to operate.
    declineNotices();
    Panel* window = windowInFront();
    Panel* main = uiManager().getOpenedUI(Screen::BattleUI);
    // An arrow wins over everything else, and is looked for only in the front window if there is
    // one.
    if (!main || followArrow(window ? *window : *main)) return;
    // facesDungeon() is tested first, so the counter moves only before a dungeon. It lets
    // growStronger() run once until play() clears presses_ at the next progress.
    if (facesDungeon() && presses_["growing"]++ == 0) growStronger();
    else if (window) operate(*window);
    else if (uiManager().isInAWindow()) hand_.run("key back");  // a missed tap may have opened the chat
    else continueInWorld();
}

// ---- the whole line

// A value that changes whenever the story has made progress.
static auto storyProgress() {
    const TaskAccept* main = taskInfo().getMainTask();
    // Experience counts only while the quest waits for a level. Otherwise each gain would pass for
    // progress, and a stuck quest would never run out of patience.
    bool waitsForLevel = main && main->asksFor(EVENT_LEVEL);
    return std::tuple(taskInfo().getCurMainTaskId(), main && main->isFinish,
                      main && main->goal() ? main->goal()->num : 0, waitsForLevel ? master().attributes().exp : 0);
}

static bool isStoryOver() {
    std::optional<int> last = taskInfo().getCurMainTaskId();
    // Having no main quest at the moment isn't the end: the table must also hold no main quest
    // with a higher number than the last one.
    auto comesLater = [&](const TaskRow& row) { return row.type == TaskType::TYPE_MAIN && row.id > last; };
    return last && !taskInfo().getMainTaskId() && std::ranges::none_of(conf::task().rows(), comesLater);
}

// Everything over the world and the main screen that should go by itself.
static std::vector<DisplayObject*> whatIsInFront() {
    std::vector<DisplayObject*> found;
    for (Panel* screen : uiManager().frontToBack()) {
        if (uiManager().foregroundBy(*screen) != Foreground::world) found.push_back(screen);
    }
    for (Control* layer : {&mainScene().uiEffectLayer(), &mainScene().messageLayer()}) {
        for (const Ref<DisplayObject>& child : layer->getChildren()) {
            if (child->isVisible()) found.push_back(child.get());
        }
    }
    return found;
}

// Call it when a quest begins.
void Story::checkWhatStays() {
    constexpr int tooManyQuests = 3;
    std::vector<InFront> now;
    for (DisplayObject* node : whatIsInFront()) {
        // A node seen for the first time gets 0, and 1 more at each following quest, so it fails
        // at the fourth check in a row. One that was gone in between starts at 0 again, because
        // the list is replaced below.
        auto* before = findIn(inFront_, node, [](const InFront& one) { return one.node.get(); });
        now.push_back({node, before ? before->quests + 1 : 0});
        require(now.back().quests < tooManyQuests, node->getName() + " stays in front of the world");
    }
    inFront_ = std::move(now);
}

static std::string describeStuckQuest() {
    std::optional<int> taskId = taskInfo().getMainTaskId();
    if (!taskId) return "the story is stuck without a main quest";
    Panel* window = windowInFront();
    return "the story is stuck at quest " + std::to_string(*taskId) + " (" + conf::task().at(*taskId).name + "), " +
           (window ? "in " + window->getName() : "on map " + std::to_string(master().getCurMapId())) +
           (sceneProxy().getPlayerIsWait() ? "" : ", on his way");
}

void Story::play(int untilTask) {
    auto reached = storyProgress();
    double lastProgress = timers().now();
    while (!isStoryOver() && taskInfo().getMainTaskId() != untilTask) {
        require(timers().now() - lastProgress < patience, describeStuckQuest());
        hand_.wait(readingTime);
        // changeTo() overwrites `reached`, so the old value is copied to tell a new quest from a
        // mere step within one.
        const auto before = reached;
        if (changeTo(reached, storyProgress())) {
            lastProgress = timers().now();
            presses_.clear();
            // The first field is the quest's number. Other progress, such as a goal's count going
            // from 3 to 4, resets the patience but doesn't count as a new quest.
            if (std::get<0>(before) != std::get<0>(reached)) checkWhatStays();
            if (onNewTask && std::get<0>(before) != std::get<0>(reached)) onNewTask(std::get<0>(reached).value_or(0));
        }
        if (takePicture && timers().now() - lastPicture_ >= secondsBetweenPictures) {
            lastPicture_ = timers().now();
            takePicture("play");
        }
        // The quest may have changed during the wait above. Asking again leaves the target quest
        // untouched, as --until promises to stop when it is at hand.
        if (taskInfo().getMainTaskId() != untilTask) takeAStep();
    }
}
