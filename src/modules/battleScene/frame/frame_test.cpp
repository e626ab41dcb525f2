/*
 * These tests play the main screen through TestHud: they dispatch events, press buttons or let the
 * server act, let game time run, and then look at the nodes' places, visibility, opacity and red
 * dots. Each test builds its own TestHud. Time passes only where a test asks for it, so a check
 * that directly follows an event demands an immediate effect, while one after run() allows slides
 * and fades to end. Small helpers open a chosen set of functions, measure nodes in the window and
 * gather the visible buttons.
 */
#include "core/ui/Badges.h"
#include "core/ui/Button.h"
#include "core/ui/Notch.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/CornerPanel.h"
#include "modules/battleScene/TestHud.h"
#include "modules/battleScene/frame/LeftPanels.h"
#include "modules/dup/Dup.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/FuncOpenInfo.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/master/Master.h"
#include "modules/master/SkillServer.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "protocol/CampProtocol.h"
#include "protocol/SwordCompareProtocol.h"
#include "protocol/UnionProtocol.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "tests/Camera.h"

#include <random>

using Btn = FUNCBTNDEFINE;
using namespace BattleUIInterface;

// The reset makes a second call in the same test replace the earlier set instead of adding to it.
// The buttons are refreshed once, after all functions are open.
static void openOnly(std::vector<int> functions) {
    kept<FuncOpenInfo>().reset();
    for (int function : functions) kept<FuncOpenInfo>().notifyNewFunc(SYSFUNCDEFINE(function));
    for (int function : functions) kept<FuncOpenInfo>().newFuncOpen(SYSFUNCDEFINE(function));
    hud().refreshButtons();
}

// A bounding box is given in the coordinates of the parent, so the parent's transform takes it to
// the window. The node must have a parent.
static Rect inWindow(const DisplayObject& node) { return node.parentNode()->toWorld().box(node.getBoundingBox()); }

static void collectButtons(const Control& parent, std::vector<const Button*>& buttons) {
    parent.eachChild([&](DisplayObject& child) {
        // A hidden group ends the descent, so buttons inside it aren't collected even if they are
        // visible themselves. The visibility of the first parent isn't checked.
        if (!child.isVisible()) return;
        if (auto* button = dynamic_cast<Button*>(&child)) buttons.push_back(button);
        else if (auto* group = dynamic_cast<Control*>(&child)) collectButtons(*group, buttons);
    });
}

TEST(MainScreen, AGroupTurnsTransparentInFrontOfThePlayer) {
    TestHud game(30);  // a player of this level has quests
    auto opacityAt = [&](Vec2 place) {
        game.goTo(game.village, place);
        // Long enough for the next check of the groups (0.15 s) and the whole fade (0.2 s). The
        // limit of 150 used below lies between the transparent opacity of 100 and the full 255.
        game.run(0.6);
        return int(game.node("lefttask").getOpacity());
    };
    EXPECT_LT(opacityAt({150, 1560}), 150) << "at the map's left edge";
    EXPECT_EQ(opacityAt({1500, 900}), 255);

    auto buttonsOpacity = [&] {
        game.run(0.6);
        return int(game.node("bottomright").getOpacity());
    };
    game.goTo(game.village, {2900, 1000});
    BattleUIInterface::switchButton(HudCorner::skills, Motion::none);
    EXPECT_LT(buttonsOpacity(), 150) << "at the right edge, behind the skills";
    // The player stays where he is and only the corner's content changes, so the return to 255
    // comes from the function buttons alone.
    BattleUIInterface::switchButton(HudCorner::functions, Motion::none);
    EXPECT_EQ(buttonsOpacity(), 255) << "the function buttons must be legible";
}

static Panel& openInvitation(TestHud& game) {
    // The state of the activity reaches the client first, and then the card is opened for the same
    // activity and state.
    game.receive(SC_ACTIVITY_DATA{.list = {{ACTIVITY_ID::CAMP, ACTIVITY_STATE_OPEN, 900}}});
    return *uiManager().openUI(Screen::ActivityOpenUI, ACTIVITY_ID::CAMP, ACTIVITY_STATE_OPEN);
}

TEST(MainScreen, ButtonsNeitherOverlapNorLeaveTheWindow) {
    // The three shapes differ widely: 1280 / 720 is about 1.78, 1024 / 768 about 1.33 and 2436 /
    // 1125 about 2.17. Only the last one gets a notch.
    for (Size window : {Size{1280, 720}, Size{1024, 768}, Size{2436, 1125}}) {
        Camera camera(int(window.width), int(window.height));
        TestHud game;
        game.addAllButtons();
        // The screen is filled as far as possible before measuring: all buttons, all message
        // icons, one more skill, and the anger that the xinfa button needs to appear. The ASSERT
        // below makes sure that this button is among those measured.
        for (int icon = 0; icon < int(MessageIcon::count); ++icon) hud().showMessageIcon(MessageIcon(icon), true);
        server::raiseSkill(game.player, BattleDefine::ICE_SKY_SKILL_ID);
        game.player.set(UPDATE_ANGER, 500);
        game.run(2);
        ASSERT_TRUE(game.shows("bottomright/skill/skillxinfa"));
        if (window.width > 2000) setNotch(Notch::Right);
        for (HudCorner shown : {HudCorner::skills, HudCorner::functions}) {
            switchButton(shown, Motion::none);
            std::vector<const Button*> buttons;
            collectButtons(*uiManager().getOpenedUI(Screen::BattleUI), buttons);
            // Without this lower limit the loops below would also pass on an empty or nearly empty
            // list.
            ASSERT_GT(buttons.size(), 30u);
            Panel& invitation = openInvitation(game);
            for (const Button* one : buttons) {
                Rect box = inWindow(*one);
                EXPECT_TRUE(box.intersection(inWindow(*invitation.find("ui"))).empty())
                    << one->getName() << " is covered";
                // The part inside the stage equals the whole box only if no edge sticks out.
                EXPECT_EQ(box.intersection({0, 0, stage().width(), stage().height()}), box) << one->getName();
                for (const Button* other : buttons) {
                    // The comparison of the pointers comes first, because a button always overlaps
                    // itself.
                    EXPECT_TRUE(one == other || box.intersection(inWindow(*other)).empty())
                        << one->getName() << " " << other->getName();
                }
            }
        }
        // On the widest window the notch is on the right, so the corner group must end 44 before
        // the stage's edge. On the others it must touch the edge.
        float notch = window.width > 2000 ? 44 : 0;
        EXPECT_NEAR(inWindow(game.node("bottomright")).maxX(), stage().width() - notch, 0.1);
        EXPECT_NEAR(inWindow(game.node("bottomexp")).centre().x, stage().width() / 2, 0.1);
        EXPECT_NEAR(inWindow(game.node("topmid")).maxY(), stage().height(), 0.1);
    }
}

TEST(MainScreen, ACardCoversNoSkillOfABattle) {
    const struct {
        int activity;
        void (*enter)(server::Player&);
    } battles[] = {
        {ACTIVITY_ID::CAMP, [](server::Player& player) { player.ask(CS_TRI_JOIN{}); }},
        {ACTIVITY_ID::SWORD_COMPARE, [](server::Player& player) { player.ask(CS_PVPPT_ENTER{}); }},
        {ACTIVITY_ID::UNION_BATTLE, [](server::Player& player) { player.ask(CS_GVG_APPLY_ENTER{GvgEntry::war}); }}};
    for (const auto& [activity, enter] : battles) {
        SCOPED_TRACE(activity);
        TestHud game(60);
        game.player.set(UPDATE_ATTRIB_UNION, BattleDefine::UNION_JUSTICE);
        game.server.command("activity " + std::to_string(activity));
        enter(game.player);
        // The request to enter is answered by the server, so the test waits until the player has
        // left the open world. The second after that lets the battle's screen settle.
        ASSERT_TRUE(game.until([] { return !MapTypeUtil::isInOpenWorld(); }));
        game.run(1);
        const Rect card = inWindow(*uiManager().openUI("ItemFastUseUI", {})->find("ui"));
        std::vector<const Button*> buttons;
        for (const char* screen : {"BattleUI", "WarSkillUI"}) {
            // A screen that isn't open in this battle is passed over. The card is compared with
            // the buttons of those that are.
            if (Panel* open = uiManager().getOpenedUI(screen)) collectButtons(*open, buttons);
        }
        for (const Button* one : buttons) EXPECT_TRUE(card.intersection(inWindow(*one)).empty()) << one->getName();
    }
}

SCREEN(CoversAllUI);
// A panel without behaviour of its own, used in two roles: as a window that hides the main screen,
// and later as a left panel.
struct CoversAllUI : Panel {
    using Panel::Panel;
    void onShow() {}
};

TEST(MainScreen, GroupsReturnHomeAfterAnyOrderOfSlides) {
    TestHud game;
    uiManager().add<CoversAllUI>(Screen::CoversAllUI, {.layout = "gallery/GalleryCornerUISkin", .hidesMainUI = true});
    const char* groups[] = {"topleft",
                            "topright",
                            "topright/activity",
                            "topright/activity2",
                            "topright/showpreshow",
                            "lefttask",
                            "virtualRocker",
                            "bottommid",
                            "bottomright",
                            "bottomright/skill",
                            "topright/radarmap/mapcontent"};
    std::vector<Vec2> homes;
    // Read before the first action, while no group has been moved yet. These values are the
    // measure for every round.
    for (const char* group : groups) homes.push_back(game.node(group).getPosition());

    const std::function<void()> actions[] = {
        [] { eventBus().dispatch(Event::MapFlyStart{}); },
        [] { eventBus().dispatch(Event::ShrinkAllLayerEvent{true}); },
        [] { eventBus().dispatch(Event::MapFlyComplete{}); },
        [&] { game.node<Button>("topright/showpreshow").onClick(); },
        [&] { game.node<Button>("topright/radarmap/hideradar").onClick(); },
        [&] { game.node<Button>("topright/radarmap/showradar").onClick(); },
        onSwitch,
        [] { setNotch(Notch::Left); },
        [] { uiManager().openUI(Screen::CoversAllUI); },
        [] { uiManager().closeUI(Screen::CoversAllUI); },
        [&] {
        // The target is 102 from map 101, and 101 from anywhere else, so each such step really
        // changes the map.
        server::travel(game.player,
                       server::commonSpot(game.server, master().getCurMapId() == 101 ? 102 : 101, {900, 900}));
    },
    };
    // The fixed seed gives the same order of actions in every run, so a failure can be repeated.
    // The plain remainder is used below because the numbers of mt19937 are fixed by the standard,
    // while those of its distributions aren't.
    std::mt19937 order(7);
    for (int round = 0; round < 6; ++round) {
        for (int step = 0; step < 20; ++step) {
            actions[order() % std::size(actions)]();
            // A short pause, so that the next action can fall into the slide of the one before.
            game.run(0.1);
        }
        // From here the test undoes what the random steps may have left: the covering window is
        // closed, the notch removed, the flight completed, the skills brought back to the corner
        // and the radar shown. A new action in the list above that moves or hides a group needs
        // its counterpart here, or the comparison with the homes fails.
        uiManager().closeUI(Screen::CoversAllUI);
        game.run(0.5);
        setNotch(Notch::None);
        eventBus().dispatch(Event::MapFlyComplete{});
        showRightBtns();
        switchButton(HudCorner::skills, Motion::animated);
        game.node<Button>("topright/radarmap/showradar").onClick();
        game.run(0.6);
        for (std::size_t i = 0; i < homes.size(); ++i) {
            EXPECT_EQ(game.node(groups[i]).getPosition(), homes[i]) << groups[i];
            // The place alone proves too little: a group can stand at its home and still be
            // hidden.
            EXPECT_TRUE(game.shows(groups[i])) << groups[i];
        }
    }
}

TEST(MainScreen, AllButTheQuestsReturnAfterADuelBetweenServers) {
    TestHud game;
    // No time runs in this test, so the groups must vanish and return at once and not at the end
    // of a slide.
    showCrossServerArean();
    EXPECT_FALSE(game.shows("topleft") || game.shows("lefttask") || game.shows("topright/showpreshow"));
    hideCrossServerArean();
    EXPECT_TRUE(game.shows("topleft") && game.shows("topright/showpreshow"));
    EXPECT_FALSE(game.shows("lefttask"));
}

TEST(MainScreen, SlidesAndDialogsDoNotShowWhatAFeatureHides) {
    TestHud game;
    // Three causes overlap here: the dungeon, the shrinking and the dialog. After the last two are
    // lifted, topleft is back, but the quests stay hidden because the dungeon still holds.
    eventBus().dispatch(Event::DupApply{1});
    eventBus().dispatch(Event::ShrinkAllLayerEvent{});
    eventBus().dispatch(Event::MainSceneHideLeftView{false});
    game.run(0.5);
    EXPECT_FALSE(game.shows("topleft"));
    eventBus().dispatch(Event::ResetShrinkAllLayerEvent{});
    eventBus().dispatch(Event::MainSceneHideLeftView{true});
    EXPECT_TRUE(game.shows("topleft"));
    EXPECT_FALSE(game.shows("lefttask") || game.shows("layLeftMid"));

    // A panel that doesn't take turns with the quests keeps them hidden after the dungeon.
    hud().addLeftPanel<CoversAllUI>("Standing", "battleScene/RightupClassifyActivityUISkin", true);
    addUIToLayLeftMid("Standing");
    WeakRef<Panel> first = getLayLeftMidUILoad("Standing");
    // Adding the same name again must keep the existing panel, which the comparison with first
    // shows. A name that was never registered must do no harm.
    addUIToLayLeftMid("Standing");
    addUIToLayLeftMid("Unknown");
    EXPECT_EQ(getLayLeftMidUILoad("Standing"), first.get());
    eventBus().dispatch(Event::DupExit{});
    EXPECT_TRUE(game.shows("layLeftMid/Standing") && !game.shows("lefttask"));
    hudPiece<LeftPanels>()->remove("Standing");
    eventBus().dispatch(Event::DupExit{});
    // The weak reference is empty once the removed panel is gone. Now nothing keeps the quests
    // hidden when the dungeon ends.
    EXPECT_TRUE(!first && game.shows("lefttask"));
}

TEST(MainScreen, PanelsOfActivitiesTakeTurnsWithTheQuests) {
    TestHud game;
    for (const char* name : {"First", "Second"}) hud().addLeftPanel<CornerPanel>(name, "gallery/GalleryCornerUISkin");
    // Joins the names of all panels that are shown and inside the window. An empty result means
    // none, and two panels at once give a string that equals no expected name, so each comparison
    // also proves that nothing else is in front. The half second lets a page finish turning.
    auto inFront = [&] {
        game.run(0.5);
        std::string seen;
        for (const char* node : {"lefttask/task", "layLeftMid/First/taskView", "layLeftMid/Second/taskView"}) {
            if (getLayLeftMidUILoad("First") && game.shows(node) && isInWindow(game.node(node))) seen += node;
        }
        return seen;
    };
    const std::string quests = "lefttask/task", first = "layLeftMid/First/taskView",
                      second = "layLeftMid/Second/taskView";

    addUIToLayLeftMid("First");
    game.run(0.5);
    addUIToLayLeftMid("Second");
    EXPECT_EQ(inFront(), second);
    // Only the newest panel goes. First was pushed back by it and must come forward again, not the
    // quests.
    hudPiece<LeftPanels>()->remove("Second");
    game.run(0.5);
    EXPECT_TRUE(isInWindow(game.node(first))) << "its activity still lasts";
    addUIToLayLeftMid("Second");
    EXPECT_EQ(inFront(), second);
    hudPiece<LeftPanels>()->remove("Second");
    // A chosen panel keeps the front when another one is added. Without the choice the newcomer
    // takes it, as Second did above.
    choosePanel("First");
    addUIToLayLeftMid("Second");
    EXPECT_EQ(inFront(), first) << "he set out for that one";
    choosePanel("Second");
    EXPECT_EQ(inFront(), second);
    EXPECT_FALSE(game.shows("layLeftMid/First/changeBtn"));
    // The pages turn in a circle: quests, First, Second, quests. While the quests are in front,
    // the button of First turns the page.
    game.press("layLeftMid/Second/changeBtn");
    EXPECT_EQ(inFront(), quests);
    game.press("layLeftMid/First/changeBtn");
    // If this second click counted, the circle would move on from First to Second and the next
    // check would fail. onClick() is called directly, without a press by the hand.
    game.node<Button>("layLeftMid/First/changeBtn").onClick();  // ignored: the page is still turning
    EXPECT_EQ(inFront(), first);

    // A dialog hides all, and leaves the quests in front. hideTask() makes room for a dungeon's panel.
    eventBus().dispatch(Event::MainSceneHideLeftView{false});
    EXPECT_EQ(inFront(), "");
    eventBus().dispatch(Event::MainSceneHideLeftView{true});
    EXPECT_EQ(inFront(), quests);
    game.press("layLeftMid/First/changeBtn");
    hideTask();
    EXPECT_EQ(inFront(), "");
    // First was in front when hideTask() came, so it returns, and not the quests.
    showTask();
    EXPECT_EQ(inFront(), first);

    // A folded panel shows only its tab. It unfolds when it comes to the front. The quests return when it closes.
    game.press("layLeftMid/First/taskView/taskLayer/hideBtn");
    game.run(0.5);
    EXPECT_FALSE(isInWindow(game.node("layLeftMid/First/taskView/taskLayer")));
    // One full circle from the folded First: to Second, to the quests and back to First, which
    // must now be unfolded.
    for (const char* turn :
         {"layLeftMid/First/changeBtn", "layLeftMid/Second/changeBtn", "layLeftMid/First/changeBtn"}) {
        game.press(turn);
        game.run(0.5);
    }
    EXPECT_TRUE(isInWindow(game.node("layLeftMid/First/taskView/taskLayer")));
    game.press("layLeftMid/First/changeBtn");
    EXPECT_EQ(inFront(), second);
    // Second was in front, so its removal brings back the quests, although First is still there
    // with its button.
    hudPiece<LeftPanels>()->remove("Second");
    game.run(0.5);
    EXPECT_TRUE(game.shows("lefttask/task") && isInWindow(game.node("lefttask/task")));
    EXPECT_TRUE(game.shows("layLeftMid/First/changeBtn"));
}

TEST(MainScreen, EachFunctionOfAHighLevelPlayerHasAButton) {
    TestHud game(90);
    for (const FuncButtons& row : kept<FuncOpenInfo>().getMainUIOpenFuncList()) {
        for (Btn button : row) {
            // A function that belongs in the classify menu needs a button, but not a visible one,
            // since the menu may have folded it away.
            bool isFolded = FuncOpenDefine::checkInClassify(button).has_value();
            EXPECT_TRUE(hud().buttons.contains(button) && (isFolded || getButton(button)->isVisible()))
                << FuncOpenDefine::btnInfo(button)->btnName;
        }
    }
}

TEST(MainScreen, ButtonsLeaveNoGapsAroundTheShop) {
    TestHud game;
    game.addAllButtons();
    auto slotOf = [&](const char* name) {
        // The slot comes from the skin's record and not from the node, because the layout moves
        // the nodes themselves.
        const Skin& record = game.node(std::string("bottomright/entry/") + name).getSkin();
        return Vec2{record->x, record->y};
    };
    openOnly({ROLE, GUILD, MALL, RUNE});
    // Only a few functions are open, so the others close up: GUILD moves to the slot of pet and
    // RUNE to that of forge, while the shop between them stays.
    EXPECT_EQ(getButton(Btn::GUILD)->getPosition(), slotOf("pet"));
    EXPECT_EQ(getButton(Btn::SHOP)->getPosition(), slotOf("shop"));
    EXPECT_EQ(getButton(Btn::RUNE)->getPosition(), slotOf("forge"));
    EXPECT_FALSE(getButton(Btn::PET)->isVisible() || game.shows("topright/showpreshow"));

    // The shop keeps its place. The eighth of the other buttons comes after it.
    openOnly({ROLE, MOUNT_HORSE, EQUIP_STRENGTH, CHAR_LUOMO, PHOTO, GUILD, MALL, RUNE, YINYUAN});
    // Of the nine functions eight remain without MALL, and YINYUAN is the last of them. Seven fill
    // the slots before the shop, so it gets the slot of rune.
    EXPECT_EQ(getButton(Btn::YINYUAN)->getPosition(), slotOf("rune"));

    game.press("bottomright/switch");
    game.run(0.2);
    game.press("bottomright/entry/shop");
    EXPECT_TRUE(uiManager().isUIOpened("ShopUI"));
}

TEST(MainScreen, AFightHidesTheFunctionButtonsButGatheringDoesNot) {
    TestHud game;
    game.press("bottomright/switch");
    // Gathering is started while the function buttons are shown, and they must stay. The later
    // start without a target to gather is a fight, which brings the skills back.
    onHook().startOnHook(0, {{ObjectType::Collect, 9000}}, false);
    game.run(0.5);
    EXPECT_FALSE(isSwitchSkill());
    onHook().startOnHook();
    game.run(0.5);
    EXPECT_TRUE(isSwitchSkill());
}

TEST(MainScreen, InAFightFunctionsReplaceTheSkillsOnlyUnderAWindow) {
    TestHud game;
    switchButton(HudCorner::skills, Motion::none);
    eventBus().dispatch(Event::PlayerSkillUse{});
    Scope show;
    // In a fight and without a window this request changes nothing. After the shop opens, the same
    // request with the same Scope succeeds, and ending the Scope brings the skills back.
    showFunctions(show);
    EXPECT_TRUE(isSwitchSkill());
    game.hand.open("ShopUI");
    showFunctions(show);
    EXPECT_FALSE(isSwitchSkill());
    show.end();
    EXPECT_TRUE(isSwitchSkill());
}

TEST(MainScreen, KnowsWhetherThePlayerFights) {
    TestHud game(60);
    game.logIn();
    // The state follows from what the server and the map do, so each change gets up to 20 s to
    // arrive.
    auto comes = [&game](Fight fight) { return game.until([fight] { return popUps().fight() == fight; }, 20); };
    EXPECT_TRUE(comes(Fight::none));
    game.goToTheWild();
    onHook().startOnHook();
    EXPECT_TRUE(comes(Fight::hunt));
    // The dungeon begins while the hunt is still on, and battle must win over hunt.
    game.server.command("dup 3001");
    EXPECT_TRUE(comes(Fight::battle));
    game.goTo(103, {1500, 1000});
    EXPECT_TRUE(comes(Fight::none));
}

TEST(MainScreen, IconsThatDoNotFitFoldAwayWithTheirRedDots) {
    TestHud game;
    // Both buttons are taken out first, so that addAllButtons() makes them anew. CONVOYTITLE is
    // then taken out again and stays open as a function without a button.
    hud().buttons.erase(Btn::CONVOYTITLE);
    hud().buttons.erase(Btn::CASH_GIFT);
    game.addAllButtons();
    hud().buttons.erase(Btn::CONVOYTITLE);  // without a button, this function takes no place in the row
    bool waits = false;
    badges().add("waits", [&] { return waits; });
    // One badge sits on an icon that will fold into the menu, the other on a button behind the
    // corner's switch. So each must pass its red dot to what stands in for it.
    hud().addBadge(Btn::CASH_GIFT, "waits");
    hud().addBadge(Btn::ROLE, "waits");

    std::vector<int> functions{ROLE, OPENACTIVITY, HUNDREDFEEDBACK, INVEST_PLAN, EXPLORATION, CASH_GIFT, CONVOYTITLE};
    openOnly(functions);
    EXPECT_TRUE(game.shows("topright/activity/gift") && !game.shows("topright/activity/classify"));
    // One more function is too many for the row: the gift icon folds away and the classify icon
    // appears.
    functions.push_back(SEVENDAYLOGIN);
    openOnly(functions);
    EXPECT_TRUE(!game.shows("topright/activity/gift") && game.shows("topright/activity/classify"));

    waits = true;
    // Setting the variable alone shows nothing; the badge asks its condition again on refresh.
    badges().refresh("waits");
    EXPECT_TRUE(commonUI().isRed(game.node("topright/activity/classify")));
    EXPECT_TRUE(commonUI().isRed(game.node("bottomright/switch")));
    // Now the button of ROLE is visible and carries its own dot, so the switch needs none.
    onSwitch();
    EXPECT_FALSE(commonUI().isRed(game.node("bottomright/switch")));

    game.press("topright/activity/classify");
    EXPECT_TRUE(commonUI().isRed(dynamic_cast<Control&>(game.hand.find("content/gift"))));
    game.hand.tap("content/gift");
    EXPECT_EQ(game.opened, list(Btn::CASH_GIFT));
    // The tap on the folded icon must open its function and also close the menu, which leaves the
    // main screen on top.
    EXPECT_EQ(uiManager().getTopUIName(), "BattleUI");
}

// A tap on a sliding button could hit another button than the intended one.
TEST(MainScreen, AButtonThatSlidesAwayTakesNoTap) {
    TestHud game(60);
    game.addAllButtons();
    game.run(1);
    eventBus().dispatch(Event::MapFlyStart{});
    // The tap comes right after the start of the flight, while the icon still slides. The press at
    // the end of the test shows that the same icon works again after its return.
    game.hand.rush("BattleUI/topright/activity/happy7day", 1);
    EXPECT_EQ(uiManager().getTopUIName(), "BattleUI");
    game.run(0.5);
    eventBus().dispatch(Event::MapFlyComplete{});
    game.run(1);
    game.press("topright/activity/happy7day");
    EXPECT_NE(uiManager().getTopUIName(), "BattleUI");
}

TEST(MainScreen, AnInvitationIsHiddenDuringAFlight) {
    TestHud game;
    switchButton(HudCorner::functions, Motion::none);
    // The reference is used again after the flight, so the flight may only hide this panel and
    // must not close it.
    Panel& invitation = openInvitation(game);
    eventBus().dispatch(Event::MapFlyStart{});
    game.run(1);
    EXPECT_FALSE(invitation.isVisible());
    eventBus().dispatch(Event::MapFlyComplete{});
    game.run(1);
    EXPECT_TRUE(invitation.isVisible());
}

TEST(MainScreen, AMenuClosesWithTheIconThatOpenedIt) {
    TestHud game;
    game.addAllButtons();
    game.press("topright/activity/classify");
    ASSERT_TRUE(uiManager().isUIOpened("RightupClassifyActivityUI"));
    eventBus().dispatch(Event::MapFlyStart{});
    // Checked without letting time run: the menu must close as soon as the flight starts, not when
    // its icon has slid out.
    EXPECT_FALSE(uiManager().isUIOpened("RightupClassifyActivityUI"));
}

TEST(MainScreen, FoldedIconsAreShownAsRemindersInTurn) {
    TestHud game(60);
    game.addAllButtons();
    openOnly({OPENACTIVITY, WELFAREHALL, ADVICE_FEEDBACK});
    // Three functions are open, but only two take turns, so the third press is back at the first
    // one. The second press in each round closes the menu, which the next reminder needs.
    for (const char* tip : {"openserver", "welfare", "openserver"}) {
        game.press("topright/showpreshow");
        EXPECT_TRUE(game.hand.find(std::string("RightupClassifyActivityUI/content/") + tip).isShown());
        game.press("topright/showpreshow");
        EXPECT_FALSE(uiManager().isUIOpened("RightupClassifyActivityUI"));
    }
}

TEST(MainScreen, ANewFunctionsButtonWaitsForItsPopUp) {
    constexpr int questOfTeams = 20102;  // it also opens functions without a pop-up
    TestHud game(45);
    server::openFunctionsOfTask(game.player, questOfTeams);
    game.run(0.5);
    // The function is already open for the game's logic. Only its button is held back until the
    // pop-up has been shown.
    EXPECT_TRUE(FuncOpen::checkSysFuncOpen(DUP_MULTI));
    EXPECT_FALSE(getButton(Btn::MULTIDUP)->isVisible());
}

TEST(MainScreen, ANewFunctionsIconFliesToItsButton) {
    TestHud game;
    game.addAllButtons();
    eventBus().dispatch(Event::OpenFuncNotify{*FuncOpenDefine::btnInfo(Btn::GUILD), 0, true});
    game.run(0.2);
    // During the icon's flight the corner has already switched to the functions, but the target
    // button is still hidden.
    EXPECT_FALSE(isSwitchSkill() || getButton(Btn::GUILD)->isVisible());
    eventBus().dispatch(
        Event::OpenFuncNotify{*FuncOpenDefine::btnInfo(Btn::OPENCLASSIFY), 0, true});  // this function has no button
    // The notice for a function without a button came in mid-flight and must not stop the first
    // icon from landing.
    game.run(0.8);
    EXPECT_TRUE(getButton(Btn::GUILD)->isShown());
    game.press("bottomright/switch");
    EXPECT_TRUE(isSwitchSkill());
    eventBus().dispatch(Event::OpenFuncNotify{*FuncOpenDefine::btnInfo(Btn::HUNDREDFEEDBACK), 0, true});
    game.run(0.8);
    EXPECT_TRUE(isSwitchSkill()) << "its button lies elsewhere";
}
