/*
 * Plays the guide in a running test game and checks what the player would see: arrows, masks, open
 * screens and whether the main quest still waits. Most tests start at a level whose quest leads to
 * the wanted guide, hand that quest in with finishMainQuest(), let game time pass and then act
 * with the test's hand. The times matter: they are chosen around the countdowns of the steps, the
 * length of presentations and secondsToReact, so a change to one of those can make a test check a
 * different moment. Other tests call GuideInterface directly on a button from addButton().
 */
#include "config/MonsterRow.h"
#include "core/SystemEvents.h"
#include "core/base/Layer.h"
#include "core/base/Panel.h"
#include "core/base/TapMeaning.h"
#include "core/scene/MainScene.h"
#include "core/ui/Button.h"
#include "core/ui/Flights.h"
#include "modules/battleScene/TestHud.h"
#include "modules/dup/Dup.h"
#include "modules/equip/Equip.h"
#include "modules/equip/ui/EquipListUI.h"
#include "modules/funcNotice/FuncNotice.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guide/GuideInterface.h"
#include "modules/lowpower/LowPower.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/SkillBook.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/settings/Settings.h"
#include "modules/task/Task.h"
#include "protocol/DupProtocol.h"
#include "server/Deeds.h"

using namespace GUIDE_ID;

// The layer keeps the button alive, so the returned reference stays good while the button is in
// it. Later tests tap at 640,320 and 650,320 to hit this button, so its place and size can't be
// changed alone.
static Button& addButton(Call<void()> onClick = {}) {
    auto button = mainScene().uiLayer().add(create<Button>());
    button->setName("target");
    button->setContentSize({100, 40});
    button->setPosition(600, 300);
    button->onClick = std::move(onClick);
    return *button;
}

// Searches depth first and returns the first widget that has an arrow, a parent before its
// children. A hidden control is skipped with all its children, so an arrow that the player can't
// see isn't found.
static Control* pointedAt(Control& root) {
    for (const Ref<DisplayObject>& child : root.getChildren()) {
        auto* control = dynamic_cast<Control*>(child.get());
        if (!control || !control->isVisible()) continue;
        if (GuideInterface::getGuideArrow(control)) return control;
        if (Control* found = pointedAt(*control)) return found;
    }
    return nullptr;
}

// The server hands the quest in, and the short run lets its messages reach the client before the
// test goes on.
static void finishMainQuest(TestGame& game) {
    game.server.command("task");
    game.run(0.2);
}

// Step 1 counts as taken, so step 2 is due. Each tap stores the next number and signals, and the
// listener offers all three steps again, of which one is due. After the third tap 4 is stored,
// which none of the offered steps waits for, so the arrow is gone.
TEST(Guide, OneButtonHostsThreeStepsAndEachTapTakesOne) {
    TestHud game(14);
    int clicks = 0;
    Button& forge = addButton([&] { ++clicks; });
    auto pointForGuide = [&](const auto&) {
        for (int step : {2, 3, 4}) guide::showStep(FORGE_GUIDE, step, forge);
    };
    Scope scope;
    eventBus().listen<Event::UIGuideMsg>(scope, pointForGuide);
    guideInfo().setCurGuideStep(FORGE_GUIDE, 1);
    // No signal has been sent yet, so the first offer is made by hand; the argument is ignored.
    pointForGuide(0);
    for (int step : {2, 3, 4}) {
        ASSERT_TRUE(GuideInterface::getGuideArrow(&forge));
        game.hand.tap("640,320");
        EXPECT_TRUE(guideInfo().checkInGuide(FORGE_GUIDE, step));
    }
    // The arrow doesn't swallow the taps: the button has had its own click each time.
    EXPECT_EQ(clicks, 3);
    EXPECT_FALSE(GuideInterface::getGuideArrow(&forge));
}

// The same tap on the words is tried under four conditions: under a screen, in low power, over
// another button and with nothing in the way. Only the last may press the widget, and then both
// the click and the step count once.
TEST(Guide, ATapOnAnArrowsWordsPressesItsWidgetUnlessAScreenCoversThem) {
    TestHud game(60);
    int clicks = 0, steps = 0;
    Button& button = addButton([&] { ++clicks; });
    auto tapWords = [&] {
        DisplayObject* words = GuideInterface::getGuideArrow(&button)->getChild("text");
        // The place is worked out anew for each tap, because an arrow can move its words when
        // something else needs the room.
        Vec2 at = words->convertToWorldSpace({5, 5});
        game.hand.tap(std::to_string(int(at.x)) + "," + std::to_string(int(at.y)));
    };
    GuideInterface::createGuideArrow(button, "点击这里开始挑战", GUIDE_ARROW_DIR::LEFT, [&] { ++steps; });
    auto cover = mainScene().uiLayer().add(create<Panel>());
    cover->setContentSize({1280, 720});
    // A panel that lets no click through has to stop the tap, although the words aren't its
    // children.
    cover->isClickThrough = false;
    tapWords();
    ASSERT_EQ(clicks, 0);
    cover->removeFromParent();
    // After this long time without a touch the client saves power, which the next line makes sure
    // of.
    game.run(130);
    ASSERT_TRUE(LowPower::isOn());
    tapWords();
    EXPECT_FALSE(LowPower::isOn());
    EXPECT_EQ(clicks, 0) << "the tap that wakes the client does nothing else";
    int beneath = 0;
    auto neighbour = mainScene().uiLayer().add(create<Button>());
    neighbour->setContentSize({500, 100});
    // This button reaches from x 100 to 600, where the target begins, so it lies behind words on
    // the target's left.
    neighbour->setPosition(100, 280);
    neighbour->onClick = [&] { ++beneath; };
    tapWords();
    EXPECT_EQ(beneath, 1) << "a button behind the text still gets its taps";
    EXPECT_EQ(clicks, 0);
    neighbour->removeFromParent();
    game.run(2);
    tapWords();
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(steps, 1);
    EXPECT_FALSE(GuideInterface::getGuideArrow(&button));
}

// Taps just inside a corner of the text, not on the widget, so the press has to come through the
// arrow's words.
static void tapWordsOf(TestHud& game, const Control& widget) {
    Vec2 at = GuideInterface::getGuideArrow(&widget)->getChild("text")->convertToWorldSpace({5, 5});
    game.hand.tap(std::to_string(int(at.x)) + "," + std::to_string(int(at.y)));
}

// The test doesn't know which control of the quest card carries the arrow, so it searches the card
// for it. A window that opens within 5 seconds shows that the tap on the words has reached the
// quest.
TEST(Guide, ATapOnTheWordsBesideTheMainQuestContinuesIt) {
    TestHud game(28);
    game.run(1);
    eventBus().dispatch(Event::TriggleMainTaskGuide{});
    game.run(1);
    Control* marker = pointedAt(game.node("lefttask/task"));
    ASSERT_TRUE(marker);
    tapWordsOf(game, *marker);
    EXPECT_TRUE(game.until([] { return uiManager().isInAWindow(); }, 5));
}

// The arrow is made by the event, and nobody touches it: it has to go because the player arrives
// on another map.
TEST(Guide, TheArrowAtAutoFightEndsWithItsMap) {
    TestHud game(20);
    eventBus().dispatch(Event::MainUIGuideMsg{ONHOOK_GUIDE});
    Control& hook = game.node("bottomright/skill/hook");
    ASSERT_TRUE(GuideInterface::getGuideArrow(&hook));
    game.goTo(103, {1800, 1140});
    EXPECT_FALSE(GuideInterface::getGuideArrow(&hook));
}

// The switch hides the auto-fight button while its arrow is counting. The countdown of 5 seconds
// has to go on, so auto-fight must run within 6. The level has to be in the first chapters,
// because showStep() sets no countdown later.
TEST(Guide, AutoFightBeginsEvenIfItsButtonIsFoldedAwayDuringTheCountdown) {
    TestHud game(9);
    eventBus().dispatch(Event::MainUIGuideMsg{ONHOOK_GUIDE});
    game.press("bottomright/switch");
    EXPECT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 6));
}

TEST(Guide, AMissedTouchEndOnAnArrowsWordsLosesNoLaterTap) {
    TestHud game(9);
    int clicks = 0;
    Button& button = addButton([&] { ++clicks; });
    GuideInterface::createGuideArrow(button, "点击这里开始挑战");
    // Only the beginning of this touch is delivered, as if its end had got lost. The full tap that
    // follows at the same place must count as a new touch and click once.
    TouchRecord finger{.etype = TouchPhase::began};
    finger.p = GuideInterface::getGuideArrow(&button)->getChild("text")->convertToWorldSpace({5, 5});
    ASSERT_TRUE(GuideInterface::takesTouchOnWords(finger));
    game.hand.tap(std::to_string(int(finger.p.x)) + "," + std::to_string(int(finger.p.y)));
    EXPECT_EQ(clicks, 1);
}

// Both arrows ask for the left side. The neighbour reaches from x 401 to 571, which leaves 30
// before the second button at 601, so that arrow has to move to the other side. The lone button
// has free space, and its arrow stays on the left.
TEST(Guide, AnArrowHidesNoNeighbourOfItsWidget) {
    TestHud game;
    auto screen = mainScene().uiLayer().add(create<Panel>());
    screen->setContentSize({1280, 720});
    auto addTo = [&](Vec2 at) -> Button& {
        Ref<Button> button = create<Button>();
        // The name comes from x, which is why the buttons are at 600 and 601: the same x would
        // give two of them the same name.
        button->setName("button" + std::to_string(at.x));
        button->setContentSize({170, 56});
        screen->addChild(button);
        button->setPosition(at.x, at.y);
        return *button;
    };
    Button &alone = addTo({600, 500}), &second = addTo({601, 200});
    Button& neighbour = addTo({401, 200});
    for (Button* button : {&alone, &second}) GuideInterface::createGuideArrow(*button, "点击这里开始挑战");
    EXPECT_LT(GuideInterface::getGuideArrow(&alone)->getPositionX(), 10);
    EXPECT_GT(GuideInterface::getGuideArrow(&second)->getPositionX(), 10);
    // Once the neighbour is hidden, the left side is free again, and the arrow has to notice it
    // without being created anew.
    neighbour.setVisible(false);
    game.run(5);
    EXPECT_LT(GuideInterface::getGuideArrow(&second)->getPositionX(), 10);
}

// Written downwards, the words need more room than in a line.
TEST(Guide, AnArrowsWordsStayInTheWindowAndOutOfCards) {
    // The arrow is asked to be above the button, and its words are first expected on the left.
    // Then the button moves and a card takes up that side, so the words have to change to the
    // right.
    TestHud game;
    auto screen = mainScene().uiLayer().add(create<Panel>());
    screen->setContentSize({1280, 720});
    Ref<Button> button = create<Button>();
    button->setName("button");
    button->setContentSize({170, 56});
    screen->addChild(button);
    button->setPosition(450, 486);
    GuideInterface::createGuideArrow(*button, "点这里提升", GUIDE_ARROW_DIR::TOP);
    const DisplayObject* words = GuideInterface::getGuideArrow(button.get())->getChild("bg");
    auto isOnTheLeft = [&] {
        return words->convertToWorldSpace(words->innerPoint(0.5f, 0.5f)).x < button->getPositionX();
    };
    EXPECT_TRUE(isOnTheLeft());

    button->setPosition(600, 300);
    auto card = create<Panel>();
    card->setName("card");
    // The card is added to the layer and not to the button's screen, so the arrow must also look
    // beyond the children of its own screen.
    mainScene().uiLayer().addChild(card);
    card->setPosition(640, 360);
    auto face = card->add(create<Control>());
    face->setContentSize({200, 300});
    face->setPosition(390, 180);
    game.run(1);
    EXPECT_FALSE(isOnTheLeft());
}

// The icons are 70 wide at steps of 80, which leaves gaps of 10, too narrow for the words. Hiding
// icons 2 and 7, both in the column of the middle icon 12, opens the one larger place beside it,
// so the words have to go there.
TEST(Guide, AmongIconsAnArrowsWordsMoveToAFreePlace) {
    TestHud game;
    auto screen = mainScene().uiLayer().add(create<Panel>());
    screen->setContentSize({1280, 720});
    auto grid = screen->add(create<Control>());
    std::vector<Ref<Button>> icons;
    for (int i = 0; i < 25; ++i) {
        Ref<Button> icon = grid->add(create<Button>());
        icon->setName("icon" + std::to_string(i));
        icon->setContentSize({70, 70});
        icon->setPosition(float(500 + i % 5 * 80), float(200 + i / 5 * 80));
        icons.push_back(icon);
    }
    Ref<Button> middle = icons[12];
    for (std::size_t below : {2, 7}) icons[below]->setVisible(false);
    GuideInterface::createGuideArrow(*middle, "点击这里开始挑战");
    DisplayObject* words = GuideInterface::getGuideArrow(middle.get())->getChild("text");
    auto inWindow = [](const DisplayObject& node) {
        return node.toWorld().box({0, 0, node.getContentSize().width, node.getContentSize().height});
    };
    // The way from the middle of the button to the middle of the words is followed too, as the
    // arrow must not point across another icon.
    Vec2 from = inWindow(*middle).centre(), way = inWindow(*words).centre() - from;
    for (const auto& icon : icons) {
        if (!icon->isVisible()) continue;
        EXPECT_TRUE(inWindow(*words).intersection(inWindow(*icon)).empty()) << icon->getName();
        // Checks 20 points of that way, in steps of 0.05. The button itself is left out, because
        // the way begins inside it.
        for (float part = 0; part < 1 && icon != middle; part += 0.05f)
            EXPECT_FALSE(inWindow(*icon).contains(from + way * part)) << icon->getName();
    }
}

TEST(Guide, OnlyTheArrowOfACountingStepPressesItsWidgetAndOnlyOnce) {
    TestHud game(9);
    int clicks = 0;
    Button& button = addButton([&] { ++clicks; });
    // A step of another guide could be stored as well. It is set so that the last check can tell
    // that ending ONHOOK_GUIDE has reset it.
    guideInfo().setCurGuideStep(ONHOOK_GUIDE, 1);
    GuideInterface::doGuide(&button, MAIN_TASK_GUIDE);
    // MAIN_TASK_GUIDE has no countdown, so even 6 seconds, one more than ONHOOK_GUIDE needs, must
    // not press the button.
    game.run(6);
    EXPECT_EQ(clicks, 0);

    // A widget keeps the arrow it has, so the old one must go before the counting one can be
    // created.
    GuideInterface::removeGuideArrow(&button);
    GuideInterface::doGuide(&button, ONHOOK_GUIDE);
    // The press comes after 5 seconds; the other 3 would reveal a second one.
    game.run(8);
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(guideInfo().getCurGuideStep(), GuidePosition{});
}

TEST(Guide, ACountingArrowPressesNoButtonThatHasChangedItsMeaning) {
    TestHud game;
    int clicks = 0;
    // The countdown takes 3 seconds. The button changes its meaning once in the middle of it and
    // once just after its end, when the arrow is still there but hasn't pressed yet. In both cases
    // the arrow has to leave without a click.
    for (double seconds : {1.0, 3.05}) {
        Button& button = addButton([&] { ++clicks; });
        GuideInterface::createGuideArrow(button, "点击这里自动战斗", GUIDE_ARROW_DIR::LEFT, {}, {.waitTime = 3});
        game.run(seconds);
        ASSERT_TRUE(GuideInterface::getGuideArrow(&button));
        setTapTarget(button, 1);  // now the same button would stop what it should have started
        game.run(4);
        EXPECT_TRUE(clicks == 0 && !GuideInterface::getGuideArrow(&button)) << seconds;
    }
}

TEST(Guide, ACountingArrowThatMovesAsideStillPressesItsWidget) {
    TestHud game(9);
    int clicks = 0;
    auto screen = mainScene().uiLayer().add(create<Panel>());
    screen->setContentSize({1280, 720});
    Ref<Button> button = screen->add(create<Button>());
    button->setName("target");
    button->setContentSize({100, 40});
    button->setPosition(600, 300);
    button->onClick = [&] { ++clicks; };
    GuideInterface::createGuideArrow(*button, "点击这里开始挑战", GUIDE_ARROW_DIR::LEFT, {}, {.waitTime = 2});
    // The countdown of 2 seconds ends inside the long frame: 1.5 and 0.7 make 2.2. The press is
    // then still to come when the new button pushes the arrow aside.
    game.run(1.5);
    game.client.frame(0.7);  // then a timer makes up its missed calls, one per frame
    Ref<Button> other = screen->add(create<Button>());
    other->setContentSize({250, 40});
    // The new button ends at x 590, 10 before the target, so the arrow can't stay on the left.
    other->setPosition(340, 300);
    game.run(0.09);
    EXPECT_GT(GuideInterface::getGuideArrow(button.get())->getPositionX(), 50);
    // Moving to the other side must neither cancel the press that is due nor cause a second one.
    game.run(1);
    EXPECT_EQ(clicks, 1);
}

TEST(Guide, AMaskEndsWithATouchOrAChangeOfMap) {
    TestHud game;
    int clicks = 0;
    Button& button = addButton([&] { ++clicks; });
    auto hole = [] { return mainScene().uiLayer().getChild("middleLayer"); };
    GuideInterface::doGuide(&button, GUILD_INFO_GUIDE, 1);
    ASSERT_TRUE(hole());
    // The lit area begins 10 outside the button on both axes, the margin that showStep() passes
    // for dark steps.
    EXPECT_EQ(hole()->getPosition(), button.convertToWorldSpace({-10, -10}));
    // This tap is outside the lit area: it takes the step, which stores 2, but doesn't reach the
    // button.
    game.hand.tap("100,100");
    EXPECT_FALSE(hole());
    EXPECT_EQ(guideInfo().getCurGuideStep(), (GuidePosition{GUILD_INFO_GUIDE, 2}));
    EXPECT_EQ(clicks, 0);
    // doGuide() doesn't ask which step is stored, so it can show step 1 again although 2 is due.
    GuideInterface::doGuide(&button, GUILD_INFO_GUIDE, 1);
    game.run(0.5);
    // Inside the lit area one tap does both: it removes the mask and clicks the button.
    game.hand.tap("650,320");
    EXPECT_TRUE(clicks == 1 && !hole());

    // This guide stores its next step, so step 2 is due at the stored 2. Nobody touches this mask,
    // and the change of map has to remove it.
    guide::showStep(GUILD_INFO_GUIDE, 2, button);
    ASSERT_TRUE(hole());
    game.goTo(102, {1350, 900});
    EXPECT_FALSE(hole());
}

// The second line replaces the first after 1.5 seconds and should stay until 3.5. At 3 seconds the
// first line's time is over, but its end must not remove the second; at 4 seconds the second is
// gone too.
TEST(Guide, EachLineOfWordsIsShownForItsWholeTime) {
    TestHud game;
    GuideInterface::showWordTips(2, 0, 12514);
    game.run(1.5);
    GuideInterface::showWordTips(2, 0, 13735);
    game.run(1.5);
    EXPECT_TRUE(game.shows("guideWordTips"));
    game.run(1);
    EXPECT_FALSE(game.shows("guideWordTips"));
}

// The threat is hidden while the shop is open, not removed, which is why the same pointer can be
// asked again afterwards.
TEST(Guide, ABossThreatDoesNotCoverAWindow) {
    TestHud game;
    GuideInterface::showBossTalkUI(*conf::monster().find(1001), 105173);
    DisplayObject* threat = mainScene().uiEffectLayer().getChild("GuideBossTalkUI");
    ASSERT_TRUE(threat && threat->isVisible());
    uiManager().openUI("ShopUI", {});
    game.run(0.2);
    EXPECT_FALSE(threat->isVisible());
}

// The flying item and the bag belong together, so both are checked in each case: visible over an
// ordinary window, hidden while a new skill is presented.
TEST(Guide, TheBagIsShownOverAWindowButNotOverAPresentation) {
    TestHud game;
    for (auto [screen, standsOut] : {std::pair{"ShopUI", true}, {"GuideSkillUI", false}}) {
        uiManager().openUI(screen, {});
        game.run(0.5);
        DisplayObject* bag = bagInSight();
        auto icon = flyItemToTarget(*bag, 7170001, 1, {640, 360});
        game.run(0.2);
        EXPECT_EQ(bag->isVisible(), standsOut) << screen;
        EXPECT_EQ(icon->isVisible(), standsOut) << screen;
    }
}

TEST(Guide, AMissingStepLetsTheMainQuestContinue) {
    TestClient game;
    // Guide 0 is no guide, 77 isn't in the table, and FORGE_GUIDE has five steps, so 6 lies behind
    // its end and 0 before its start. Each case must clear the flag, or the main quest would wait
    // for a step that can't be taken.
    for (auto [guideId, step] : {std::pair(0, 1), {77, 1}, {FORGE_GUIDE, 6}, {FORGE_GUIDE, 0}}) {
        guideInfo().setGuide(true);
        GuideInterface::doGuide(nullptr, guideId, step);
        EXPECT_FALSE(guideInfo().isGuide());
    }
}

TEST(Guide, TheLogKeepsItsOtherEntries) {
    TestClient game;
    // The entry without "::" is lost when the log is written again, while the others keep their
    // values. The new entry has key 4, the number of GUIDE_RUNE_GUIDE, and a key that was not set
    // reads as 0.
    Settings::setSettings(SETTINGS_GUIDE_LOG, "1::1||broken||2::2");
    GuideInterface::setGuideLog(GUIDE_RUNE_GUIDE, 1);
    EXPECT_EQ(Settings::getSettings(SETTINGS_GUIDE_LOG).text(), "1::1||2::2||4::1");
    EXPECT_EQ(GuideInterface::getGuideLog(GUIDE_JUMP_TIPS), 2);
    EXPECT_EQ(GuideInterface::getGuideLog(GUIDE_GUILD_INFO), 0);
}

// Follows the mount from its notice to the ride: the preview, the presentation after the quest,
// the button that claims it and the screen that waits for a swipe. The last line makes sure that
// the story goes on after the ride has begun.
TEST(Guide, TheMountIsPreviewedPresentedClaimedAndMountedWithASwipe) {
    TestHud game(5);
    game.press("leftnotice/funcnotice/preshow");
    EXPECT_EQ(game.text("FunctionNoticeTipUI/ui/txtname"), "坐骑");
    EXPECT_EQ(game.text("FunctionNoticeTipUI/ui/attributes"), "攻击+26  防御+3  气血+60");
    game.hand.tap("FunctionNoticeTipUI/ui/btnClose");

    finishMainQuest(game);
    EXPECT_EQ(kept<FuncNoticeInfo>().functionId, MOUNT_FABAO);
    game.hand.tap("FunctionNoticeFinishUI/btnGet");
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::GuideRideUI); }, 3));
    EXPECT_TRUE(BattleUIInterface::isSwitchSkill()) << "the player may be attacked";
    // A swipe of 80 is too short and leaves the screen open; the next one covers 200 and closes
    // it.
    game.hand.drag("640,300", "640,380");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::GuideRideUI));
    game.hand.drag("640,200", "640,400");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::GuideRideUI));
    EXPECT_TRUE(game.until([] { return sceneProxy().getPlayerRideState() != BattleDefine::ROLE_RIDE_STATE_DOWN; }, 1));
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }, 5));
}

// Here the player taps beside the presentation instead of using its button, while auto-fight is
// on. The mount's screen must follow all the same, and after the swipe the quest has to get to its
// next window.
TEST(Guide, ATapBesideTheMountsPresentationDoesntStopTheStory) {
    TestHud game(5);
    onHook().startOnHook();
    finishMainQuest(game);
    game.hand.tap("60,400");
    ASSERT_TRUE(uiManager().isUIOpened(Screen::GuideRideUI));
    game.hand.run("drag 640,200 640,400");
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TaskSubmitUI); }, 8));
}

TEST(Guide, ANewPieceIsShownAfterTheFeatureThatCameWithIt) {
    TestHud game(5);
    auto gain = [] { return mainScene().uiEffectLayer().getChild("GuideEquipGainUI"); };
    // The piece is announced before the quest brings the new feature, yet it has to wait: its node
    // exists after 4 seconds but stays hidden behind the presentation and later behind the mount's
    // screen.
    GuideInterface::showEquipGet(4, 9044001, 0);
    finishMainQuest(game);
    game.run(4);
    ASSERT_TRUE(gain());
    EXPECT_FALSE(gain()->isVisible());

    game.hand.run("key back");
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::GuideRideUI); }, 3));
    EXPECT_FALSE(gain() && gain()->isVisible());
    game.hand.run("drag 640,200 640,400");
    auto isSeen = [&] {
        // The story opens this window after the ride, and it would hide the piece, so each look
        // closes it first.
        uiManager().closeUI(Screen::TaskSubmitUI);
        return gain() && gain()->isVisible();
    };
    EXPECT_TRUE(game.until(isSeen, 6));
    // The piece must also disappear by itself, which here means that it is no longer seen within 4
    // seconds.
    EXPECT_TRUE(game.until([&] { return !isSeen(); }, 4));
}

TEST(Guide, AfterANewPieceIsShownTheSkillButtonsReturn) {
    TestHud game(60);
    auto show = [] {
        // Marks what follows as not caused by the player. Without it, the change of buttons would
        // count as his own choice, which the second part of the test needs to tell apart.
        UserAction::ByItself byItself;
        GuideInterface::showEquipGet(4, 9044001, 0);
    };
    show();
    game.run(0.5);
    EXPECT_FALSE(BattleUIInterface::isSwitchSkill());
    EXPECT_TRUE(mainScene().tapGuard().isTooSoon(game.hand.place("BattleUI/bottomright/switch")))
        << "the functions have just appeared by themselves: the tap would hide them";
    // The presentation is over by now, so the corner has to return from the functions to the
    // skills.
    game.run(4);
    EXPECT_TRUE(BattleUIInterface::isSwitchSkill());
    // Now the player has switched to the functions himself, and the end of the presentation must
    // leave them there.
    game.press("bottomright/switch");
    show();
    game.run(4.5);
    EXPECT_FALSE(BattleUIInterface::isSwitchSkill()) << "the player has chosen the functions himself";

    game.goToTheWild();
    onHook().startOnHook();
    // Waits for a target that can be attacked, because in a fight the skill buttons may not be
    // replaced even for a moment.
    EXPECT_TRUE(game.until([] { return sceneProxy().isCanAttack(sceneProxy().getPlayerTargetId()); }, 20));
    show();
    game.run(0.5);
    EXPECT_TRUE(BattleUIInterface::isSwitchSkill()) << "the player needs them in a fight";
    game.run(4);
    onHook().stopOnHook();
    // Without a target and without auto-fight the player could seem to be at peace, but the fight
    // has just been going on.
    sceneProxy().resetPlayerTargetId();
    show();
    game.run(0.5);
    EXPECT_TRUE(BattleUIInterface::isSwitchSkill()) << "also between two enemies";
}

// The level's next quest opens the forge. The time of 10 seconds covers the pop-up and the flight
// of its icon, after which the arrow stands at the button. The main quest has to wait until the
// press takes step 1 of FORGE_GUIDE.
TEST(Guide, ANewFunctionPopsUpFliesToItsButtonAndIsPointedAt) {
    TestHud game(13);
    game.addAllButtons();
    finishMainQuest(game);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::FuncOpenUI));
    // the end of this presentation doesn't end the guide
    GuideInterface::showEquipGet(1, TaskDefine::CHAPTER1_WEAPON, 0);
    game.run(10);
    EXPECT_TRUE(GuideInterface::getGuideArrow(BattleUIInterface::getButton(FUNCBTNDEFINE::FORGE)));
    EXPECT_TRUE(guideInfo().isGuide()) << "the story would open the forge before he has seen where it is";
    game.press("bottomright/entry/forge");
    EXPECT_TRUE(guideInfo().checkInGuide(FORGE_GUIDE, 1));
}

TEST(Guide, ThePoemMakesWayForASpeaker) {
    constexpr int firstVerse = 50157001, words = 50157045, speaker = 35001;
    TestHud game;
    // The tail of 10 seconds keeps the poem on the screen far longer than the test runs, so only
    // the speaker can be the reason why it is hidden.
    GuideInterface::showSong(0, 0.1f, 0, 10, firstVerse, 4);
    game.run(0.5);
    const DisplayObject& poem = *mainScene().uiEffectLayer().getChild("song");
    EXPECT_TRUE(poem.isVisible());
    GuideInterface::showNpcWordUI(2, words, speaker, 1);
    game.run(0.5);
    EXPECT_FALSE(poem.isVisible());
}

TEST(Guide, ASpeechEndsWhenItWouldCoverTheFoldedIcons) {
    constexpr int words = 50157051, speaker = 35014;
    TestHud game(60);
    game.addAllButtons();
    // The speech would last 4 seconds. It is ended after about one, so its end comes from
    // unfolding the icons and not from its own time.
    GuideInterface::showNpcWordUI(4, words, speaker, 1);
    game.run(1);
    ASSERT_TRUE(GuideInterface::isSomebodySpeaking());
    game.press("topright/activity/classify");
    EXPECT_FALSE(GuideInterface::isSomebodySpeaking());
}

TEST(Guide, AQuestThatArrivesFinishedStillAnnouncesItsFunction) {
    constexpr int firstFloor = 10001, secondFloor = 10002;
    const struct {
        int level, passedDungeon;
        const char* opens;  // null: the guide would lead to the floor that the player has already passed
    } cases[] = {{10, 0, "GuideFirstRechargeUI"}, {31, firstFloor, nullptr}, {32, secondFloor, "FuncOpenUI"}};
    // The player may have passed the dungeon that the new quest asks for, so the quest arrives
    // finished. A guide to another floor is still shown, but one to a floor already passed is left
    // out.
    for (const auto& [level, passedDungeon, opens] : cases) {
        SCOPED_TRACE(level);
        TestHud game(level);
        game.addAllButtons();
        uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
        // The deed is recorded before the quest is handed in, so that the next quest finds it done
        // when it arrives.
        if (passedDungeon) server::did(game.player, {server::Did::passDup, passedDungeon});
        finishMainQuest(game);
        ASSERT_TRUE(taskInfo().getMainTask()->isFinish);
        int quest = taskInfo().getMainTaskId().value();
        auto isAnnounced = [&] { return opens ? uiManager().isUIOpened(opens) : uiManager().isInAWindow(); };
        // Stops at the announcement or when the story has moved on to another quest. The result
        // isn't used, because the next line tells the two apart. If nothing may open, any window
        // counts as an announcement.
        game.until([&] { return isAnnounced() || taskInfo().getMainTaskId() != quest; }, 30);
        EXPECT_EQ(isAnnounced(), opens != nullptr);
    }
}

TEST(Guide, TheStoryContinuesIfTheArrowAtTheForgeIsIgnored) {
    TestHud game(13);
    game.addAllButtons();
    finishMainQuest(game);
    // After 7 seconds the pop-up and the flight are over and the arrow is there, but the time that
    // the quest waits is still running.
    game.run(7);
    Control* button = BattleUIInterface::getButton(FUNCBTNDEFINE::FORGE);
    ASSERT_TRUE(GuideInterface::getGuideArrow(button));
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened("EquipUI"); }, GuideInterface::secondsToReact + 1));
    EXPECT_FALSE(GuideInterface::getGuideArrow(button));
    game.run(1);
    // The ignored step counts as taken, so 1 is stored and the window can point at the strengthen
    // button, which is step 2.
    Control& strengthen = static_cast<Control&>(game.hand.find("EquipUI/page:EquipStrengthUI/bottom/info/btnStrength"));
    EXPECT_TRUE(GuideInterface::getGuideArrow(&strengthen));
}

TEST(Guide, TheStoryContinuesIfTheForgesButtonIsTouchedButNotPressed) {
    TestHud game(13);
    game.addAllButtons();
    finishMainQuest(game);
    game.run(7);
    // Takes the step as a touch does, but without a click, so the window doesn't open. The check
    // in goOnWhenIdle() doesn't ask for the arrow and still lets the story continue when the
    // player is at rest.
    GuideInterface::takeGuideStep(*BattleUIInterface::getButton(FUNCBTNDEFINE::FORGE));
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened("EquipUI"); }, GuideInterface::secondsToReact + 3));
}

// Something happens in the middle of the waiting time: the character walks, the player taps the
// ground or he uses a key. Each has to start the rest of 15 seconds again, or the forge would open
// while he is busy.
TEST(Guide, TheStoryWaitsWhileThePlayerIgnoresTheArrowButActs) {
    for (std::string action : {"", "tap 560,300", "key left"}) {
        TestHud game(13);
        game.addAllButtons();
        finishMainQuest(game);
        game.run(7);
        Control* button = BattleUIInterface::getButton(FUNCBTNDEFINE::FORGE);
        auto isLedThere = [] { return uiManager().isUIOpened("EquipUI"); };
        ASSERT_TRUE(GuideInterface::getGuideArrow(button));
        // About 5 seconds pass before the action. Without it the forge would open within the next
        // 12; with it, the rest begins anew and the window may come only in the 20 seconds after
        // that.
        game.run(GuideInterface::secondsToReact - 10);
        bool walksByItself = action.empty();
        if (walksByItself) sceneProxy().playerMoveTo({}, game.here() + Vec2{-100, 0}, {});
        else game.hand.run(action);
        EXPECT_FALSE(game.until(isLedThere, 12));
        // The arrow stays if the player acts himself, but it goes when the character is sent
        // walking by the program.
        EXPECT_EQ(GuideInterface::getGuideArrow(button) != nullptr, !walksByItself);
        EXPECT_TRUE(game.until(isLedThere, 20));
    }
}

TEST(Guide, ANewSkillIsOfferedInTheNextFight) {
    auto isPresented = [] { return uiManager().isUIOpened(Screen::GuideSkillUI); };
    auto isOffered = [] { return onHookModel().skillForPlayer != 0; };
    // If the program is killed before that fight, the skill is offered after the next login.
    for (const std::function<bool()>& killWhen : {std::function<bool()>(), {isPresented}, {isOffered}}) {
        bool presses = !killWhen;
        TestHud game(3);
        game.logIn();
        finishMainQuest(game);
        if (killWhen) {
            ASSERT_TRUE(game.until(killWhen));
            int noted = GuideInterface::getGuideLog(GUIDE_NEW_SKILL);
            uiManager().closeSilently(Screen::GuideSkillUI);
            GuideInterface::setGuideLog(GUIDE_NEW_SKILL, noted);  // undoes what closing the screen has changed
            eventBus().dispatch(Event::BackLogin{});
            game.logIn();
        }
        Control* button = BattleUIInterface::getskillIcon(SKILL_POS_2);
        auto isAsked = [&] { return GuideInterface::getGuideArrow(button) != nullptr; };
        ASSERT_TRUE(game.until(isAsked, 60));
        int skill = onHookModel().skillForPlayer;
        // The arrow may only appear when a press would work, so the skill can't be in its cooldown
        // now.
        EXPECT_FALSE(master().skills().isSkillCd(skill));
        if (presses) game.press("bottomright/skill/skill2");
        // A press uses the skill within 1.5 seconds. If the player ignores the arrow, the offer
        // ends after 8 seconds and auto-fight uses the skill later, which needs the longer limit.
        EXPECT_TRUE(game.until([&] { return !isAsked() && master().skills().isSkillCd(skill); }, presses ? 1.5 : 20));
        // After a touch the offer lasts a second longer, so it needn't be over at once.
        EXPECT_TRUE(game.until([] { return onHookModel().skillForPlayer == 0; }, 2));
    }
}

TEST(Guide, AutoFightDoesNotUseANewSkillBeforeItIsOffered) {
    TestHud game(7);
    game.logIn();
    game.goToTheWild();
    // Monsters without attack keep the fight going and can't defeat the player before the quest
    // brings the skill.
    for (float x : {60.f, 70.f, 80.f}) game.monster(game.spawn(1202, {x, 0}))->data.attack = 0;
    onHook().startOnHook();
    game.run(1);
    finishMainQuest(game);
    int newSkill = getSkillIdWithPos(SKILL_POS_3, int(master().attributes().sex));
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::GuideSkillUI); }));
    game.run(1);
    // The skill's own cooldown is still 0, so auto-fight has left it alone although there were
    // enemies within reach.
    EXPECT_EQ(master().skills().skillList.at(newSkill).cd, 0);
}

TEST(Guide, ANewSkillIsOfferedUntilThePlayerHasTriedIt) {
    // The skill at SKILL_POS_2 is offered, and the player uses either another skill or this one.
    // The other one starts just the shared cooldown, so the offer stays and the arrow comes later;
    // the offered one has been tried, so no arrow may come.
    for (int used : {SKILL_POS_3, SKILL_POS_2}) {
        TestHud game(30);
        game.goToTheWild();
        auto skillAt = [](int position) { return getSkillIdWithPos(position, int(master().attributes().sex)); };
        GuideInterface::offerNewSkill(skillAt(SKILL_POS_2));
        game.monster(game.spawn(1202, {60, 0}))->data.attack = 0;
        game.run(0.5);
        ASSERT_FALSE(master().skills().isSkillCd(skillAt(used)));
        sceneProxy().useSkill(skillAt(used));
        ASSERT_TRUE(game.until([&] { return master().skills().isSkillCd(skillAt(used)); }, 5));
        game.run(0.5);
        auto isPointedAt = [] { return GuideInterface::getGuideArrow(BattleUIInterface::getskillIcon(SKILL_POS_2)); };
        EXPECT_FALSE(isPointedAt()) << "a tap would be refused during the shared cooldown";
        bool isOffered = used != SKILL_POS_2;
        EXPECT_EQ(onHookModel().skillForPlayer != 0, isOffered);
        // The arrow has to appear within 4 seconds if the skill is still offered, and must stay
        // away if it isn't.
        EXPECT_EQ(game.until(isPointedAt, 4), isOffered);
        // Follows the arrow for up to 4 seconds: as long as it is there, the skill must be ready
        // to use.
        for (int i = 0; i < 40 && isPointedAt(); ++i) {
            EXPECT_FALSE(master().skills().isSkillCd(skillAt(SKILL_POS_2)));
            game.run(0.1);
        }
    }
}

// After a login in the middle of an announcement it is shown again, also if it was still waiting
// behind the shop. After a login that follows its end, it must not come back.
TEST(Guide, AnAnnouncementIsRepeatedIfTheGameWasKilledDuringIt) {
    const struct {
        int level;
        const char* show;
        bool waits = false;  // the announcement waits until the player closes the open window
    } cases[] = {
        {5, Screen::FunctionNoticeFinishUI.name}, {41, Screen::FuncOpenUI.name}, {41, Screen::FuncOpenUI.name, true}};
    for (auto [level, show, waits] : cases) {
        SCOPED_TRACE(std::string(show) + (waits ? ", behind a window" : ""));
        TestHud game(level);
        auto isShown = [show] {
            uiManager().closeUI(Screen::SongUI);  // the finished quest has started a song
            return uiManager().isUIOpened(show);
        };
        auto shows = [&] { return game.until(isShown, 8); };
        auto startAnew = [&] {
            eventBus().dispatch(Event::BackLogin{});
            game.logIn();
        };
        game.logIn();
        game.run(0.5);
        if (waits) uiManager().openUI("ShopUI", {});
        finishMainQuest(game);
        // Behind the open shop nothing may be shown yet, so this wait has to run out in that case.
        ASSERT_EQ(shows(), !waits);
        startAnew();
        ASSERT_TRUE(shows());
        // The announcement and its guide count as finished when the quest no longer waits; only
        // then does the second login check the other rule.
        ASSERT_TRUE(game.until([] { return !guideInfo().isGuide(); }, 60));
        startAnew();
        EXPECT_FALSE(shows());
    }
}

// Only the connection is lost here, while the program keeps running and remembers what it has
// shown. The presentation closes with the disconnect, and the player must not get it a second time
// after the reconnect.
TEST(Guide, ADisconnectAtTheMountsPresentationDoesNotRepeatIt) {
    TestHud game(5);
    game.logIn();
    game.run(0.5);
    finishMainQuest(game);
    auto isShown = [] { return uiManager().isUIOpened(Screen::FunctionNoticeFinishUI); };
    ASSERT_TRUE(game.until(isShown, 8));
    game.server.dropAll();
    // The test first waits until the client has noticed the loss. Otherwise the next wait could
    // take the old session for the new one.
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
    ASSERT_TRUE(game.until([&] { return network().isEnterGame && !isShown(); }, 20));
    EXPECT_FALSE(game.until(isShown, 20));
}

TEST(Guide, TheMainQuestContinuesHoweverAPresentationEnds) {
    // A presentation can end with a tap beside it, with the back key or because the player changes
    // the map. Each way has to release the quest, although none of them uses the presentation's
    // own button.
    const std::function<void(TestHud&)> ways[] = {
        [](TestHud& game) { game.hand.tap("60,400"); },
        [](TestHud& game) { game.hand.run("key back"); },
        [](TestHud& game) { game.goTo(102, {1900, 1100}); },
    };
    for (const auto& end : ways) {
        TestHud game(14);
        finishMainQuest(game);
        ASSERT_TRUE(uiManager().isUIOpened(Screen::FunctionNoticeFinishUI));
        end(game);
        // The difference of the two pointers is the index of the way, so a failure names it.
        EXPECT_TRUE(game.until([] { return taskInfo().getDoingTaskId() == 20015; }, 10)) << &end - ways;
        EXPECT_FALSE(guideInfo().isGuide());
    }
}

TEST(Guide, TheQuestCardContinuesAfterADisconnectAtAnyMoment) {
    struct Moment {
        int level;       // the level whose quest is handed in
        double seconds;  // seconds between handing in that quest and the disconnect
        const char* what;
    };
    // Each moment falls into another part of a guide, so the disconnect interrupts a pop-up, a
    // flight, a swipe or a waiting arrow. The seconds depend on how long those parts last.
    constexpr Moment moments[] = {
        {5, 1, "the mount's show"},        {5, 9, "the swipe"},
        {6, 1, "the arrow at the mounts"}, {13, 1, "the forge's pop-up"},
        {13, 5.3, "its icon's flight"},    {13, 8, "the arrow at the forge"},
    };
    auto isShowOver = [] {
        auto shows = {Screen::FunctionNoticeFinishUI.name, Screen::FuncOpenUI.name, Screen::GuideRideUI.name};
        return std::ranges::none_of(shows, [](const char* screen) { return uiManager().isUIOpened(screen); });
    };
    for (const Moment& moment : moments) {
        SCOPED_TRACE(moment.what);
        TestWorld game(moment.level);
        game.logIn();
        game.run(0.5);
        finishMainQuest(game);
        int quest = taskInfo().getMainTaskId().value();
        game.run(moment.seconds);
        game.server.dropAll();
        game.run(1);
        // A presentation may still be open or come back after the reconnect; the quest card is
        // tried after it has gone.
        ASSERT_TRUE(game.until(isShowOver, 25));

        if (!uiManager().isUIOpened(Screen::TaskSubmitUI)) game.hand.tap("BattleUI/lefttask/task/chapter/bg");
        auto isLedOn = [&] { return taskInfo().getMainTaskId() > quest || uiManager().isUIOpened("EquipUI"); };
        // The quest continues by itself after FREE_AUTO_TASK_TIME. The limit is a second shorter,
        // so success has to come from the player's tap or from the window that was already open.
        EXPECT_TRUE(game.until(isLedOn, TaskDefine::FREE_AUTO_TASK_TIME - 1));
    }
}

// Both quests lead to the tower. The second one's guide only introduces the activity hall.
TEST(Guide, ALoginResumesOnlyAGuideThatLeadsToTheQuest) {
    for (auto [level, guide] : {std::pair(32, DUP_STRESS_GUIDE), {34, OVER_GUIDE}}) {
        TestHud game(level);
        game.logIn();
        // Both quests ask for the same kind of dungeon, so this can't be what decides; the
        // difference lies in where their guides lead.
        EXPECT_TRUE(taskInfo().getMainTask()->asksFor(EVENT_DUP_STRESS));
        EXPECT_EQ(guideInfo().getCurGuideStep().guideId, guide) << level;
    }
}

// The screens of the result count as part of the duel, because they still cover the game after the
// fight is over.
static bool isInADuel() {
    return std::ranges::any_of(std::array{"ArenaBattleUI", "ArenaWinUI", "ArenaLoseUI"},
                               [](const char* screen) { return uiManager().isUIOpened(screen); });
}

// The story also continues if the player leaves with the back key, at once or after the first arrow.
TEST(Guide, LeavingAGuidesWindowContinuesTheStory) {
    // Each level leads to another guide with windows of its own. The player follows its arrows for
    // a while and then leaves with the back key, and in every case the quest must stop waiting.
    for (int level : {13, 27, 29, 30, 33, 41}) {
        for (int arrowsInWindow : {9, 0, 1}) {
            SCOPED_TRACE(std::to_string(level) + ", " + std::to_string(arrowsInWindow) + " arrows");
            TestWorld game(level);
            game.logIn();
            game.run(0.5);
            finishMainQuest(game);
            game.until([] { return pointedAt(mainScene().uiLayer()); }, 25);
            for (int left = arrowsInWindow; left >= 0; --left) {
                // Read before the tap, because the tap itself can open the window.
                bool isInside = uiManager().isInAWindow();
                Control* target = pointedAt(mainScene().uiLayer());
                if (!target) break;
                // An arrow on the main screen gives its count back, so only taps inside a window
                // use up the number.
                if (!isInside) ++left;
                Vec2 at = target->convertToWorldSpace(target->centerInner());
                game.hand.tap(std::to_string(int(at.x)) + "," + std::to_string(int(at.y)));
                game.run(1.5);
            }
            game.until([] { return !isInADuel(); }, 90);  // the back key doesn't end a duel
            // Windows can lie on top of each other, so the back key is used up to four times, with
            // a second for each to close.
            for (int i = 0; i < 4 && uiManager().isInAWindow(); ++i) game.hand.run("key back; wait 1");
            EXPECT_FALSE(uiManager().isInAWindow());
            EXPECT_TRUE(game.until([] { return !guideInfo().isGuide(); }, 4));
        }
    }
}

TEST(Guide, AGuideThatIsDueInADungeonStartsAfterIt) {
    for (int level : {27, 31}) {  // the next quest's guide opens the window of dungeons
        SCOPED_TRACE(level);
        TestHud game(level);
        // With the shop open the guide is held back, so it is still due when the server moves the
        // player into a dungeon.
        uiManager().openUI("ShopUI", {});  // the guide waits until the window is closed
        finishMainQuest(game);
        game.server.command("dup 8400");
        game.run(5);
        ASSERT_TRUE(Dup::CheckInDupScene());
        // While the player is in the dungeon the guide must not try to open its window, which
        // would show him a refusal.
        EXPECT_TRUE(game.said().empty());
        network().sendMsg(CS_DUP_EXIT{});
        // The window comes after the player has left, and its arrow within 3 more seconds. The
        // back key then has to release the quest as usual.
        EXPECT_TRUE(game.until([] { return uiManager().isUIOpened("DupUI"); }));
        EXPECT_TRUE(game.until([] { return pointedAt(mainScene().uiLayer()); }, 3));
        game.hand.run("key back; wait 1");
        EXPECT_FALSE(guideInfo().isGuide());
    }
}

// While a window is open, the player's character dodges a hit, and a guide explains the jump.
TEST(Guide, AHintOnJumpingKeepsTheStorysGuide) {
    TestHud game(15);
    game.logIn();
    game.run(0.5);
    finishMainQuest(game);
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened("MountUI"); }, 30));
    ASSERT_TRUE(guideInfo().isGuide());
    game.player.set(UPDATE_FLASH, 1);
    game.run(6);
    // Makes sure that the hint has really come; without it the last check would prove nothing.
    ASSERT_TRUE(GuideInterface::getGuideLog(GUIDE_JUMP_ATTACKED));
    game.hand.run("key back; wait 1");
    EXPECT_FALSE(guideInfo().isGuide());
}

TEST(Guide, AnArrowThatOnlyExplainsLeavesWithoutPressing) {
    TestHud game(30);
    game.run(1);
    int flash = int(master().attributes().flash);
    // One jump less than before looks like a dodged hit, which brings up the hint at the jump
    // button.
    game.player.set(UPDATE_FLASH, flash - 1);
    Control* jump = &game.node("bottomright/skill/skilljump");
    game.run(1);
    ASSERT_TRUE(GuideInterface::getGuideArrow(jump));
    // Looks every 0.1 seconds for 4 seconds, longer than the hint's countdown of 3, because a jump
    // would be over too soon to be seen at the end.
    for (int i = 0; i < 40; ++i) {
        game.run(0.1);
        EXPECT_FALSE(sceneProxy().getPlayerIsJump());
    }
    EXPECT_FALSE(GuideInterface::getGuideArrow(jump));
}

TEST(Guide, ALoginDuringAQuestShowsTheArrowInItsWindow) {
    // Each level is in the middle of a quest whose window has a button with an arrow. This table
    // hides the function of the same name inside the test.
    constexpr std::pair<int, const char*> pointedAt[] = {
        {14, "EquipUI/page:EquipStrengthUI/bottom/info/btnStrength"}, {18, "DupUI/page:DupAdvanceUI/svConnent/item1"},
        {28, "DupUI/page:DupExpUI/dupList/page/item1/btnChallenge"},  {30, "GuildNoJoinWindowUI/page:page/right/join"},
        {32, "DupUI/page:DupStressUI/page/item1/item1/fight"},
    };
    for (const auto& [level, button] : pointedAt) {
        SCOPED_TRACE(button);
        TestWorld game(level);
        game.logIn();
        // Nobody taps the quest card: the quest has to open its window by itself, and 5 seconds
        // are added to the time it waits.
        ASSERT_TRUE(game.until([] { return uiManager().isInAWindow(); }, TaskDefine::FREE_AUTO_TASK_TIME + 5));
        game.run(1);
        Control* arrow = GuideInterface::getGuideArrow(dynamic_cast<Control*>(&game.hand.find(button)));
        ASSERT_TRUE(arrow);
        DisplayObject& words = *arrow->getChild("text");
        Vec2 left = words.convertToWorldSpace({0, 0});
        // Goes up through all parents of the arrow. A ScissorNode cuts off what lies outside it,
        // so the left end of the words must be inside each one.
        for (Control* above = arrow->getParent(); above; above = above->getParent()) {
            if (dynamic_cast<ScissorNode*>(above)) EXPECT_GT(above->convertToNodeSpace(left).x, 0) << "cut off";
        }
    }
}

TEST(Guide, TheArrowOfANewFunctionEndsWithItsQuestAfterAReconnect) {
    TestHud game(14);
    game.logIn();
    game.run(3);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    Control* forge = BattleUIInterface::getButton(FUNCBTNDEFINE::FORGE);
    // The event puts the arrow at the forge directly, without the quest's announcement.
    eventBus().dispatch(Event::FunctionLanded{FUNCBTNDEFINE::FORGE, FORGE_GUIDE});
    ASSERT_TRUE(GuideInterface::getGuideArrow(forge));
    // The arrow outlives the reconnect, and so does the note of which button is awaited. When the
    // quest card then leads to the forge, the arrow can still be found and removed.
    game.reconnect();
    game.run(1);
    game.press("lefttask/task/chapter/bg");
    game.run(1);
    EXPECT_TRUE(uiManager().isUIOpened("EquipUI"));
    EXPECT_FALSE(GuideInterface::getGuideArrow(forge));
}

// Three quick taps reach the button while the server answers slowly. They may take only one step,
// or the arrow would already be at the close button while two attempts are missing.
TEST(Guide, HurriedTapsAtTheForgeCountOnceUntilTheAnswer) {
    TestHud game(13);
    game.addAllButtons();
    finishMainQuest(game);
    game.run(7);
    game.press("bottomright/entry/forge");
    game.run(1);
    auto isPointedAt = [&](const std::string& button) {
        return GuideInterface::getGuideArrow(dynamic_cast<Control*>(&game.hand.find("EquipUI/" + button)));
    };
    const std::string strengthen = "page:EquipStrengthUI/bottom/info/btnStrength";
    ASSERT_TRUE(isPointedAt(strengthen));
    for (int piece : {2, 1}) {  // the quest needs the first piece
        // Choosing the second piece takes the arrow away and choosing the first brings it back, so
        // the player can't spend his attempts on the wrong one.
        eventBus().dispatch(Event::EquipListTouchEvent{piece});
        EXPECT_EQ(isPointedAt(strengthen) != nullptr, piece == 1);
    }
    game.server.switches.slow = 1;
    game.hand.rush("EquipUI/" + strengthen, 3);
    EXPECT_FALSE(isPointedAt("top/close"));
    // Gives the slow answer time to arrive before the remaining attempts are made at normal speed.
    game.run(3);
    game.server.switches.slow = 0;
    // The second and third attempt wait for their answers, and the arrow stays at the button until
    // both are done.
    for (int attempt : {2, 3}) {
        EXPECT_TRUE(isPointedAt(strengthen)) << attempt;
        game.hand.tap("EquipUI/" + strengthen);
        game.run(1);
    }
    EXPECT_TRUE(isPointedAt("top/close"));
}

TEST(Guide, TheForgeOpenedWithItsButtonPointsAtNoOtherPieceThanTheQuests) {
    TestHud game(14);  // two of the quest's three strengthening attempts are done
    game.run(0.5);
    // The player opens the forge himself and not through the quest card, so the window may show
    // another piece than the one the quest needs.
    EquipInterface::openEquipUI();
    game.run(1);
    const std::string strengthen = "EquipUI/page:EquipStrengthUI/bottom/info/btnStrength";
    EXPECT_FALSE(GuideInterface::getGuideArrow(dynamic_cast<Control*>(&game.hand.find(strengthen))));
}

TEST(Guide, ReturningToTheForgeAsksForTheRemainingAttempts) {
    // One attempt is missing, and either button may be used for it. After a single tap the arrow
    // therefore has to be at the close button, not ask for three attempts again.
    for (std::string button : {"btnStrength", "btnAutoStrength"}) {
        TestHud game(14);  // two of the quest's three strengthening attempts are done
        game.run(0.5);
        game.hand.tap("BattleUI/lefttask/task/chapter/bg");
        game.run(1);
        game.hand.tap("EquipUI/page:EquipStrengthUI/bottom/info/" + button);
        game.run(1);
        EXPECT_TRUE(GuideInterface::getGuideArrow(dynamic_cast<Control*>(&game.hand.find("EquipUI/top/close"))))
            << button;
        // Leaving with the back key has to end the guide just as the close button does, or the
        // forge would go on pointing at its last step.
        game.hand.run("key back");
        EXPECT_NE(guideInfo().getCurGuideStep().guideId, FORGE_GUIDE) << "the back key is as good as that button";
    }
}
