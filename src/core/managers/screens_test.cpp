/*
 * Opens small test screens on a real main scene and checks their masks, order, animations, sounds,
 * listeners and timers. The screens report to the shared string told, which take() reads and
 * empties, while wantedEffects decides which effects the screens of class Any ask for. Both are
 * globals, so SetUp() resets them before each test. Animations and timers need game.run() to
 * advance, so the checks before and after such a call see different stages of an opening or
 * closing.
 */
#include "core/Hand.h"
#include "core/Platform.h"
#include "core/base/UserAction.h"
#include "core/managers/AudioEngineManager.h"
#include "core/scene/MainScene.h"
#include "core/ui/Button.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Masks.h"
#include "core/ui/Notch.h"
#include "core/ui/PopUps.h"
#include "core/ui/UIComponentSkin.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/chat/ChatInterface.h"
#include "platform/engine/Audio.h"
#include "platform/engine/Input.h"
#include "protocol/PlayerProtocol.h"
#include "tests/TestClient.h"

// SetUp() registers the first three. OneUI and OtherUI stay free, so that each test can register
// them with its own ScreenEntry.
SCREEN(MaskedUI, int number);
SCREEN(KeptUI, int number);
SCREEN(SlidingUI, int number);
SCREEN(OneUI, int number);
SCREEN(OtherUI, int number);

namespace {

std::string told;

// Writes down each call that the manager makes, in order. A listener and a one-second timer start
// with each showing, so text that appears too often or too late reveals one that outlived its
// showing.
struct Shown : Panel {
    using Panel::Panel;
    void onShow(int number) {
        told += "show" + std::to_string(number) + " ";
        listen<Event::PurseRefresh>(&Shown::heard);  // ends when the screen is shown again
        after(1, [] { told += "late "; });
    }
    void heard() { told += "heard "; }
    void onHide() override { told += "hide "; }
    void onPrepare() override { told += "prepare "; }
};
struct Masked : Shown {
    using Shown::Shown;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }
};
// Read anew at each call of uiEffect(), so a test can open a screen with one effect and close it
// with another. It applies to all open screens of class Any at once.
unsigned wantedEffects = 0;
struct Any : Shown {
    using Shown::Shown;
    unsigned uiEffect() override { return wantedEffects; }
    // False keeps the screen open when its mask is tapped, so a test can switch this off by
    // setting anchored.
    bool maskLayerCb() override { return !anchored; }
};
struct Sliding : Shown {
    using Shown::Shown;
    unsigned uiEffect() override { return kSlideLeftIn | kSlideLeftOut; }
};

}

struct OpenScreens : testing::Test {
    static constexpr const char* layout = "common/WaittingUISkin";  // any layout
    TestClient game;
    // Each step of a gesture advances the game by a sixtieth of a second.
    Hand hand{[this] { game.run(1.0 / 60); }};

    void SetUp() override {
        stage().replaceScene(make<MainScene>());
        uiManager().add<Masked>(Screen::MaskedUI, {.layout = layout}, 1);
        uiManager().add<Masked>(Screen::KeptUI, {.layout = layout, .needCache = true, .hidesMainUI = true}, 1);
        uiManager().add<Sliding>(Screen::SlidingUI, {.layout = layout, .needCache = true}, 1);
        told.clear();
        wantedEffects = 0;
    }
    // The entry counts only when the name is first opened in a test. Later calls may pass {} and
    // the screen still keeps, for example, its needCache. The effects, however, are replaced by
    // each call.
    template <class Name> static Panel* open(Name name, ScreenEntry entry, unsigned effects = 0) {
        entry.layout = layout;
        if (!uiManager().isRegistered(name.name)) uiManager().add<Any>(name, entry, 1);
        wantedEffects = effects;
        return uiManager().openUI(name, 1);
    }
    static std::string take() { return std::exchange(told, ""); }
    // Only for screens that have a mask, since the pointer isn't checked.
    static int maskOf(Panel* screen) { return uiManager().maskLayer(*screen)->getOpacity(); }
};

TEST_F(OpenScreens, OnlyTheFrontMaskShowsAndATapOnItCloses) {
    Panel* below = uiManager().openUI(Screen::MaskedUI, 1);
    Panel* front = uiManager().openUI(Screen::KeptUI, 2);
    EXPECT_EQ(maskOf(below), 0);
    EXPECT_EQ(maskOf(front), 222);
    std::string closed;
    Scope scope;
    eventBus().listen<Event::UIClose>(scope, [&](const Event::UIClose& event) { closed += event.name + " "; });
    // The point lies outside both windows, so the tap hits the front mask. KeptUI closes first,
    // then the mask of MaskedUI becomes visible again and takes the second tap.
    hand.tap("5,5");
    EXPECT_EQ(maskOf(below), 222);
    hand.tap("5,5");
    EXPECT_EQ(closed, "KeptUI MaskedUI ");
    // Both are closed, but only KeptUI has needCache and is still there to be found.
    EXPECT_TRUE(uiManager().getCachedUI("KeptUI") && !uiManager().getCachedUI("MaskedUI"));
}

TEST_F(OpenScreens, NoWindowIsDrawnBehindALargeOne) {
    Panel* dialog = uiManager().openUI(Screen::MaskedUI, 1);
    Panel* below = open(Screen::OneUI, {}, kSnapshotBg);
    Panel* above = open(Screen::OtherUI, {}, kSnapshotBg);
    // The front large window hides everything below it, the other large one included. When it
    // closes, that one is drawn again but still hides the dialog, which returns only after both
    // are gone.
    EXPECT_TRUE(dialog->isBehindFrame && below->isBehindFrame && !above->isBehindFrame);
    uiManager().closeUI(*above);
    EXPECT_TRUE(dialog->isBehindFrame && !below->isBehindFrame);
    uiManager().closeUI(*below);
    EXPECT_FALSE(dialog->isBehindFrame);
}

TEST_F(OpenScreens, MasksOfOtherKindsAndWhatTheyLetThrough) {
    Panel* gray = uiManager().openUI(Screen::MaskedUI, 1);
    Panel* clear = open(Screen::OneUI, {.isMaskClickAndThrough = true}, kTransparent | kBalckBg);
    // A transparent mask doesn't count as the front one: the gray mask behind it keeps its 222.
    EXPECT_TRUE(maskOf(gray) == 222 && maskOf(clear) == 0 && uiManager().isExistOnlyOneGrayMaskLayerInCurScene());
    Panel* black = open(Screen::OtherUI, {}, kBalckBg | kGray | kTouch2Close);
    // The black mask takes over with an opacity of 200, and the gray one drops to 0. One mask is
    // visible again, but it isn't a gray one.
    EXPECT_TRUE(maskOf(gray) == 0 && maskOf(black) == 200 && !uiManager().isExistOnlyOneGrayMaskLayerInCurScene());

    int touches = 0;
    black->on<Event::TouchUIMask>([&](const auto&) { ++touches; });
    black->anchored = true;  // its maskLayerCb() then refuses to close it
    hand.tap("5,5");
    // The mask still reports the touch, although the screen refuses to close.
    EXPECT_TRUE(touches == 1 && uiManager().isUIOnTop(*black));

    black->setZOrder(-5), uiManager().updateZOrder();
    EXPECT_TRUE(maskOf(gray) == 222 && maskOf(black) == 0);
    hand.tap("5,5");  // the transparent mask lets the tap through
    EXPECT_TRUE(!uiManager().isUIOpened(Screen::MaskedUI) && uiManager().isUIOpened(Screen::OneUI));
}

TEST_F(OpenScreens, ADragFromTheScreenOntoItsMaskIsNoTap) {
    Panel* screen = uiManager().openUI(Screen::MaskedUI, 1);
    auto window = screen->add(create<Control>());
    window->setContentSize({300, 300});
    // The two drags cross the window's edge in opposite directions. With only one of them, a mask
    // that looked just at the start or just at the end of a touch could pass.
    hand.drag("400,100", "100,100", 0.5), hand.drag("100,100", "400,100", 0.5);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::MaskedUI));
}

TEST_F(OpenScreens, ATapBetweenADialogsButtonsDoesntCloseIt) {
    Panel* dialog = uiManager().openUI(Screen::MaskedUI, 1);
    // Converts from stage coordinates, so the background begins at 100 on the stage wherever the
    // dialog itself lies. A tap at 110 then hits it, and one at 90 misses it by 10.
    Vec2 at = dialog->convertToNodeSpace({100, 100});
    dialog->add(UIComponentSkin::createBg(UIComponentSkin::BG_TYPE_2, "frame", at.x, at.y, 300, 300));
    dialog->add(create<Button>());
    hand.tap("110,110");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::MaskedUI));
    hand.tap("90,110");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::MaskedUI));
}

TEST_F(OpenScreens, NodesAtTheWindowsSidesMoveClearOfTheNotch) {
    Panel* screen = open(Screen::OneUI, {}, kGray);
    auto part = [&](const char* name) {
        return screen->add(create<Control>(std::make_shared<LayoutNode>(LayoutNode{.name = name, .x = 100})));
    };
    Ref<Control> left = part("left"), right = part("right"), middle = part("middle");
    left->anchorToLeft();
    right->anchorToRight();
    float atTheRight = right->getPositionX();
    // The notch returns to the left at the end to show that shifts don't add up: the left node
    // goes to 144, back to 100 and to 144 again, not to 188.
    for (Notch side : {Notch::Left, Notch::Right, Notch::Left}) {
        setNotch(side);
        // The screen is open already. Showing it again is what adapts it to the new notch.
        uiManager().openUI(Screen::OneUI, 2);
        EXPECT_EQ(left->getPositionX(), side == Notch::Left ? 144 : 100);
        EXPECT_EQ(left->home(), left->getPosition());  // home(): where it returns after each animation
        EXPECT_EQ(right->getPositionX(), atTheRight - (side == Notch::Right ? 44 : 0));
        EXPECT_EQ(middle->getPositionX(), 100);
        // The mask keeps its place on the stage whichever side the notch is on, so it still covers
        // the edge that the nodes have left.
        EXPECT_EQ(uiManager().maskLayer(*screen)->convertToWorldSpace({}).x, -10);
    }
}

TEST_F(OpenScreens, SomeLowerTheMusicAndSomeCloseTheChat) {
    uiManager().openUI(Screen::ChatUI, ChannelType::WORLD);
    open(Screen::OneUI, {.closesChat = true, .lowersMusic = true});
    open(Screen::OtherUI, {});
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ChatUI));
    // OtherUI was opened last and doesn't lower the music, but one open screen that does is
    // enough. The volume returns when OneUI closes, even though OtherUI stays.
    EXPECT_FLOAT_EQ(audioEngineManager().getMusicVolume(), UI_AUDIO_VOLUME);
    uiManager().closeUI(Screen::OneUI);
    EXPECT_FLOAT_EQ(audioEngineManager().getMusicVolume(), 0.7f);
}

TEST_F(OpenScreens, AScreenOfALockedFunctionDoesntOpen) {
    uiManager().checkSysFuncOpen = [](int function) { return function != 7; };
    // Function 7 is locked, so the result is nullptr and the player gets one message. Function 8
    // passes the same check.
    EXPECT_FALSE(open(Screen::OneUI, {.prerequisite = 7}));
    EXPECT_EQ(game.said(), list(lang(10936)));
    EXPECT_TRUE(open(Screen::OtherUI, {.prerequisite = 8}));
}

TEST_F(OpenScreens, APreparedScreenIsOnlyShown) {
    uiManager().prepareUI("KeptUI"), uiManager().prepareUI("KeptUI"), uiManager().prepareUI("MaskedUI");
    // The search goes by class, and both MaskedUI and KeptUI are Masked. It finds KeptUI, built
    // but not yet on a layer.
    Masked* ahead = uiManager().cached<Masked>();
    EXPECT_TRUE(ahead && !ahead->parentNode() && !uiManager().opened<Masked>());
    EXPECT_EQ(uiManager().openUI(Screen::KeptUI, 1), ahead);
    EXPECT_EQ(uiManager().opened<Masked>(), ahead);
    // One "prepare" for three calls: the second for KeptUI finds it built, and MaskedUI isn't
    // cached, so nothing is built ahead for it.
    EXPECT_EQ(take(), "prepare show1 ");
}

TEST_F(OpenScreens, AChangeOfMapAndTheBackKeyLeaveSomeOpen) {
    uiManager().openUI(Screen::MaskedUI, 1);
    open(Screen::OneUI, {.isFullScreen = true})->anchored = true;
    open(Screen::OtherUI, {.isAnchored = true, .canNotCloseByKeyEsc = true});
    // Counts the nodes on the layer, so a screen that left the list of open ones but not the layer
    // would be noticed.
    auto opened = [] { return mainScene().uiLayer().getChildrenCount(); };
    uiManager().closeUnanchoredUI();
    // Only MaskedUI has closed. OneUI stays because of its own anchored and OtherUI because of its
    // entry, and the full screen OneUI still blocks the rocker.
    EXPECT_TRUE(opened() == 2 && !uiManager().checkCanTouchVirtualRocker());
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    EXPECT_TRUE(opened() == 1 && uiManager().checkCanTouchVirtualRocker());
    uiManager().openUI(Screen::MaskedUI, 1);
    // The first key closes MaskedUI. The second finds only OtherUI, which doesn't close by this
    // key.
    hand.run("key back; key back");
    EXPECT_TRUE(opened() == 1 && uiManager().getTopUIName() == "OtherUI");
}

TEST_F(OpenScreens, AScreenReopensCorrectlyAfterEachAnimation) {
    Panel* screen = open(Screen::OneUI, {.needCache = true});
    Vec2 place = screen->getPosition();
    Scope scope;
    eventBus().listen<Event::UIClose>(scope, [&](const auto&) { told += "closed "; });
    auto slideOut = [&] {
        wantedEffects = kSlideLeftOut;
        screen->closeUI();
    };
    auto scaleInAndOut = [&] {
        uiManager().setUIScaleIn(*screen);
        // Stops partway through the opening, so the closing animation starts from a half-scaled
        // screen.
        game.run(0.1);
        uiManager().setUIScaleOut(*screen);
    };
    for (auto& leave : std::vector<std::function<void()>>{slideOut, scaleInAndOut}) {
        take();
        leave();
        game.run(0.2);
        // Halfway through the animation the screen no longer counts as open but is still on the
        // layer, and neither onHide nor UIClose has come. Both follow in the next 0.2 seconds.
        EXPECT_TRUE(take().empty() && screen->parentNode() && !uiManager().isUIOpened(Screen::OneUI));
        game.run(0.2);
        EXPECT_EQ(take(), "hide closed ");
        open(Screen::OneUI, {}, kSlideLeftIn | kScaleIn);  // with both effects it doesn't slide
        // A cached screen is the same object as before, so a position, opacity or scale left over
        // from the closing animation would show here.
        EXPECT_TRUE(screen->getPosition() == place && screen->getOpacity() == 255 && screen->getScale() == 1);
    }
    take();
    wantedEffects = kSlideLeftOut;
    uiManager().releaseAllUI();
    // No time has passed: releasing everything skips the closing animation, although the screen
    // asks for one, but onHide and UIClose still come.
    EXPECT_EQ(take(), "hide closed ");
}

TEST_F(OpenScreens, FlowersBlowOverSomeMaps) {
    auto blowing = [] { return mainScene().getChild<Control>("weatherLayer")->getChildrenCount(); };
    for (int scene : {101, 101, 802}) playFlowerEffect(scene);
    // Three requests leave one effect on the layer: neither the repeated map 101 nor 802 adds
    // another.
    EXPECT_EQ(blowing(), 1);
    stopFlowerEffect(101);
    EXPECT_EQ(blowing(), 0);
}

TEST_F(OpenScreens, ListenersAndTimersEndAtTheNextShowOrHide) {
    uiManager().openUI(Screen::KeptUI, 1);
    uiManager().openUI(Screen::KeptUI, 2);  // it is open already, and shown again
    eventBus().dispatch(Event::PurseRefresh{});
    // Both showings have registered the listener, yet one event is heard once, because the second
    // showing ended the listener of the first.
    EXPECT_EQ(take(), "show1 show2 heard ");
    game.run(2);
    EXPECT_EQ(take(), "late ") << "the second show's timer, and not that of the first";
    uiManager().openUI(Screen::KeptUI, 3);
    uiManager().closeUI(Screen::KeptUI);
    eventBus().dispatch(Event::PurseRefresh{});
    game.run(2);
    EXPECT_EQ(take(), "show3 hide ");
    uiManager().openUI(Screen::KeptUI, 4);
    game.run(2);
    // The cached screen starts a new timer, and nothing is left of the one that its closing
    // stopped.
    EXPECT_EQ(take(), "show4 late ");
}

TEST_F(OpenScreens, ListenersOfAScreenThatHasClosedItselfEndToo) {
    struct Refusing : Shown {
        using Shown::Shown;
        void onShow(int number) {
            // Closing comes before the listener and the timer are set up, so ending only those
            // that exist at the time of closing wouldn't be enough.
            closeUI();
            Shown::onShow(number);
        }
    };
    uiManager().add<Refusing>(Screen::OneUI, {.layout = layout, .needCache = true}, 1);
    EXPECT_FALSE(uiManager().openUI(Screen::OneUI, 1));
    eventBus().dispatch(Event::PurseRefresh{});
    game.run(2);
    // "hide" comes before "show1" because the screen closes inside its own onShow. No "heard" or
    // "late" follows.
    EXPECT_EQ(take(), "hide show1 ");
}

TEST_F(OpenScreens, OpeningAgainBringsBackAClosingScreen) {
    Panel* screen = uiManager().openUI(Screen::SlidingUI, 1);
    // Lets the opening slide finish, so that place is where the screen rests.
    game.run(0.5);
    Vec2 place = screen->getPosition();
    uiManager().closeUI(Screen::SlidingUI);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::SlidingUI));
    game.run(0.1);
    EXPECT_EQ(uiManager().openUI(Screen::SlidingUI, 2), screen);
    // Longer than the interrupted closing would have needed. If that animation still ran to its
    // end, it would take the reopened screen off the layer.
    game.run(1);
    EXPECT_TRUE(screen->parentNode() && uiManager().isUIOpened(Screen::SlidingUI));
    EXPECT_EQ(screen->getPosition(), place);
    EXPECT_EQ(screen->getOpacity(), 255);
    uiManager().closeUI(Screen::SlidingUI);
    game.run(0.5);
    EXPECT_FALSE(screen->parentNode());
}

TEST_F(OpenScreens, ATapPassesThroughAClosingScreen) {
    int taps = 0;
    open(Screen::OneUI, {}, kTransparent)->on<Event::TouchUIMask>([&taps](const auto&) { ++taps; });
    uiManager().openUI(Screen::SlidingUI, 1);
    game.run(0.5);
    uiManager().closeUI(Screen::SlidingUI);
    // No time is run after the closing starts, so SlidingUI still lies over OneUI. The tap must
    // reach the mask below it.
    hand.tap("300,360");
    EXPECT_EQ(taps, 1);
}

TEST_F(OpenScreens, AScreenCanHideTheMainScreen) {
    Panel* main = uiManager().openUI(Screen::BattleUI);
    uiManager().openUI(Screen::KeptUI, 2);
    // The main screen is taken off the layer but still counts as open, so it can come back without
    // being opened again.
    EXPECT_TRUE(!main->parentNode() && uiManager().isUIOpened(Screen::BattleUI));
    EXPECT_TRUE(uiManager().closeTopUIByKeyEsc());
    EXPECT_TRUE(main->parentNode());
    uiManager().releaseAllUI();
    EXPECT_EQ(mainScene().uiLayer().getChildrenCount(), 0);
    EXPECT_FALSE(uiManager().closeTopUIByKeyEsc());
}

TEST_F(OpenScreens, EscapeClosesTheFrontWindowFirst) {
    uiManager().openUI(Screen::MaskedUI, 1);
    // Opened last but placed behind MaskedUI, so the order of opening and the order on the screen
    // differ.
    open(Screen::OneUI, {})->setZOrder(-1);
    EXPECT_TRUE(uiManager().closeTopUIByKeyEsc());
    EXPECT_FALSE(uiManager().isUIOpened(Screen::MaskedUI));
    EXPECT_TRUE(uiManager().isUIOpened(Screen::OneUI));
    EXPECT_TRUE(uiManager().closeTopUIByKeyEsc());
    EXPECT_FALSE(uiManager().isUIOpened(Screen::OneUI));
}

TEST_F(OpenScreens, TheBackKeyClosesTheFrontScreenNotTheLatest) {
    open(Screen::OneUI, {.zOrder = 900});
    uiManager().openUI(Screen::MaskedUI, 1);
    open(Screen::OtherUI, {.foreground = Foreground::world});
    hand.run("key back");
    EXPECT_TRUE(!uiManager().isUIOpened(Screen::OneUI) && uiManager().isUIOpened(Screen::MaskedUI));
    // The first key closes MaskedUI. The second closes nothing, since OtherUI belongs to the world
    // in the foreground and isn't a window.
    hand.run("key back; key back");
    EXPECT_EQ(uiManager().getTopUIName(), "OtherUI");
}

TEST_F(OpenScreens, OnlyAnOpenScreenThatCameWithASoundPlaysOneWhenItCloses) {
    std::string heard;
    audio().onPlay = [&](const std::string& path) { heard += path; };
    uiManager().openUI(Screen::MaskedUI, 1);
    // Drops the sound of the opening. Up to the next check there are three occasions that must
    // stay silent: closing a screen that isn't open, and opening and closing one without audio.
    heard.clear();
    uiManager().closeUI(Screen::KeptUI);
    open(Screen::OneUI, {.isPlayAudio = false});
    {
        UserAction::ByItself timer;
        uiManager().closeUI(Screen::OneUI);
    }
    EXPECT_EQ(heard, "");
    uiManager().closeUI(Screen::MaskedUI);
    EXPECT_NE(heard, "");
}

TEST_F(OpenScreens, ArgumentsCanBeText) {
    uiManager().openUI("MaskedUI", {"42"});
    EXPECT_EQ(take(), "show42 ");
    // The cell must parse as an int, the number of cells must match onShow's arguments, and the
    // name must be registered. Each failure throws an Error instead of opening anything.
    EXPECT_THROW(uiManager().openUI("MaskedUI", {"x"}), Error);
    EXPECT_THROW(uiManager().openUI("MaskedUI", {"1", "2"}), Error);
    EXPECT_THROW(uiManager().openUI("NoUI", {}), Error);
}

// Screens that block taps on the world must not have Foreground::world.
TEST_F(OpenScreens, AllOpenWithTheirExamples) {
    game.receive(SC_PLAYER_DATA{{.mapId = 101}});
    for (const std::string& name : uiManager().names()) {
        SCOPED_TRACE(name);
        // The second round also meets what the first one left behind, such as a cached screen.
        for (int twice = 0; twice < 2; ++twice) {
            // Without cells each screen gets its registered example. The result can be nullptr,
            // for instance if the screen has to wait for its turn.
            Panel* screen = uiManager().openUI(name, {});
            if (screen && uiManager().foregroundBy(*screen) == Foreground::world) {
                DisplayObject* mask = uiManager().maskLayer(*screen);
                // A screen that leaves the world in the foreground must have no mask, or one whose
                // parent lets clicks through.
                EXPECT_TRUE(!mask || dynamic_cast<Control&>(*mask->parentNode()).isClickAndThrough);
            }
            game.run(0.4);
            uiManager().closeUI(name);
            game.run(0.4);
        }
    }
    // Screens that still wait for their turn are dropped first, so none of them can open after the
    // release and be counted below.
    popUps().clear();
    uiManager().releaseAllUI();
    game.run(0.1);
    EXPECT_EQ(mainScene().uiLayer().getChildrenCount(), 0);
}
