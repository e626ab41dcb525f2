/*
 * Runs the client through starts, restarts, pauses and faults, and checks what the player sees,
 * hears and finds in the log. Tests of a complete program build an App from options and a script,
 * call run(), and then read velkaro.log and the global state the App leaves behind. The others
 * hold a Client or TestClient and move its time on themselves. A state that has to survive from
 * one client to the next, such as a download or the player's data, lies in a TempFolder that
 * outlives them.
 */
#include "app/App.h"
#include "app/Boot.h"
#include "app/ErrorTrap.h"
#include "app/Story.h"
#include "core/DownloadedContent.h"
#include "core/base/Layer.h"
#include "core/dialogs/WaittingUI.h"
#include "core/scene/MainScene.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/Notch.h"
#include "modules/battleScene/TestHud.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/master/Master.h"
#include "modules/offlineGuaji/OfflineGuajiInfo.h"
#include "modules/sdk/Sdk.h"
#include "modules/settings/Settings.h"
#include "modules/task/Task.h"
#include "platform/base/Json.h"
#include "platform/engine/Files.h"
#include "platform/phone/Phone.h"
#include "platform/zr/Update.h"
#include "protocol/PlayerProtocol.h"
#include "server/Game.h"
#include "server/Guest.h"
#include "tests/Camera.h"
#include "tests/TestClient.h"

#include <SDL.h>
#include <filesystem>
#include <gmock/gmock.h>
#include <iostream>
#include <sstream>

using testing::HasSubstr;

// Three clients share one folder. The first ends with restartGame(), so the second must find
// isRestart() set; the second ends without it, so for the third the flag must be gone again.
TEST(Boot, ShowsTheLogoAndTheMainSceneAlsoAfterARestart) {
    TempFolder folder;
    for (bool again : {false, true, false}) {
        Client client({.content = contentFolder(), .userFolder = folder.path, .clockByHand = true});
        // The clock is moved by hand, so time passes only through these steps of 0.05 s; run(1) is
        // about twenty frames.
        auto run = [&](double seconds) {
            for (; seconds > 0; seconds -= 0.05) client.frame(0.05);
        };
        EXPECT_EQ(Boot::isRestart(), again);
        std::string order;
        Scope scope;
        // Both callbacks append to one string, so its final text also proves their order: InitEnd
        // comes while the main scene exists, and the first screen follows.
        eventBus().listen<Event::InitEnd>(scope, [&](const Event::InitEnd&) { order += mainScene().getName(); });
        Boot::main([&] { order += ", first screen"; });
        EXPECT_TRUE(stage().currentScene()->getChild("white"));
        EXPECT_FALSE(stage().currentScene()->getChild("logo"));
        run(0.3);
        // The logo is missing right after main(). Its picture has to finish loading, and one more
        // frame has to pass, before it can be looked up.
        textures().finish();
        client.frame(0.01);
        auto logo = stage().currentScene()->getChild<Image>("logo");
        ASSERT_TRUE(logo);
        EXPECT_FALSE(logo->picture().empty());
        EXPECT_EQ(order, "");
        run(1);
        EXPECT_EQ(order, "main, first screen");
        if (!again) Boot::restartGame();
        // frame() returns false once a restart has been asked for, which is the case in the rounds
        // where again is false.
        EXPECT_EQ(client.frame(0.05), again);
    }
}

// The window, the servers and the player stay the same, and nothing is printed to the terminal.
TEST(Boot, RestartsFromTheWorldAndReturnsToIt) {
    // SDL reads these variables when it starts its video and audio, so they must be set before the
    // App is constructed.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    TempFolder user;
    App app({.open = "Gallery",
             .script = "server set 30 77; wait 0.2; restart; restart; wait 0.2",
             .fast = true,
             .width = 640,
             .height = 360,
             .userFolder = user.path});
    // The capture must span run() and be fetched afterwards, because gtest allows one capture of
    // stdout at a time.
    testing::internal::CaptureStdout();
    app.run();
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "");
    EXPECT_TRUE(Boot::isRestart());
    // The script set this gold before its two restarts, so finding it here shows that the player's
    // data came through both.
    EXPECT_EQ(master().attributes().gold, 77);
    EXPECT_TRUE(uiManager().isUIOpened("Gallery"));
    std::string log = engine::readFile(user / "velkaro.log");
    EXPECT_THAT(log, testing::Not(HasSubstr("ERROR")));
    // MatchesRegex has to match the whole text, so it gets the first line alone, cut off before
    // its newline.
    EXPECT_THAT(
        log.substr(0, log.find('\n')),
        testing::MatchesRegex(" +[0-9.]+  [0-9]+-[0-9]+-[0-9]+ [0-9:]+ .*, version [0-9.]+, .+, .*OpenGL ES.*"));
}

// An update that an earlier client refused by mistake is installed. It stays, however early the player closes the game.
TEST(Boot, StartsWithoutErrorsAndKeepsDownloads) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    TempFolder user, before, after;
    // Both packages get the same version.json, so the added sound file is the difference that the
    // update carries.
    for (const TempFolder* package : {&before, &after})
        engine::writeFile(*package / "version.json", engine::readFile(std::string(contentFolder()) + "/version.json"));
    engine::writeFile(after / "sound/new.txt", "");
    update::makeUpdate(before.path, after.path, user / "server/update");
    Value served = parseJson(engine::readFile(user / "server/update/version.json"));
    // The list names the checksum of the very update that is being served, so the first start
    // finds it marked as refused.
    engine::writeFile(user / "refused.json", toJson(Value::List{served["fileMapMd5"]}));

    const char *untilTheTitle = "wait 15", *duringTheLogo = "wait 0.5",
               *withoutANetwork = "server web fail 99; wait 25";
    // The order matters: the first run has time to install the update, three runs end during the
    // logo, one has a failing web server, and the last is normal again. The file must be there
    // after each of them.
    for (const char* script :
         {untilTheTitle, duringTheLogo, duringTheLogo, duringTheLogo, withoutANetwork, untilTheTitle}) {
        SCOPED_TRACE(script);
        App app({.script = script, .fast = true, .width = 480, .height = 270, .userFolder = user.path});
        app.run();
        EXPECT_THAT(engine::readFile(user / "velkaro.log"), testing::Not(HasSubstr("ERROR")));
        EXPECT_TRUE(std::filesystem::exists(user / "package/sound/new.txt"));
        // This compares pointers, not texts. It works because the list holds the same pointer
        // variables. The title is due in the 15 s runs, but neither within 0.5 s nor without a
        // network.
        EXPECT_EQ(client().hasReached("title"), script == untilTheTitle);
    }
    const std::string contentVersion = std::to_string(served["packageVersion"].whole());
    // The update's number must follow a dot in the version: for packageVersion 7, "version 1.2.7"
    // would match.
    EXPECT_THAT(engine::readFile(user / "velkaro.log"),
                testing::ContainsRegex("start, version .*[.]" + contentVersion));
    // An unknown window, an unknown command and an unknown target must each be refused as a wrong
    // option, and such a failed run must not cost the player the download.
    for (Options mistyped : {Options{.open = "ShpoUI"}, Options{.script = "tpa ok"}, Options{.script = "tap nobody"}}) {
        mistyped.fast = true;
        mistyped.userFolder = user.path;
        EXPECT_THROW(App(mistyped).run(), WrongOption);
        EXPECT_TRUE(std::filesystem::exists(user / "package/sound/new.txt"));
    }

    // The graphics are lost during the logo, and the start before had failed.
    DownloadedContent::prepare(user.path + "/", contentFolder());
    App app({.script = duringTheLogo, .fast = true, .width = 480, .height = 270, .userFolder = user.path});
    // The event is queued after the App exists and before run(), so it is waiting when the loop
    // begins. The loss must lead to a restart, which isRestart() shows below.
    SDL_Event lost{.type = SDL_RENDER_DEVICE_RESET};
    SDL_PushEvent(&lost);
    app.run();
    EXPECT_TRUE(Boot::isRestart());
    EXPECT_TRUE(std::filesystem::exists(user / "package/sound/new.txt"));
}

// The search result is compared with debug itself, so the test fails both if the line is missing
// with debug and if it appears without.
TEST(Boot, SoundsAreLoggedOnlyWithDebug) {
    for (bool debug : {false, true}) {
        TestClient game;
        config().Debug = debug;
        audioEngineManager().playEffect("quest_done");
        EXPECT_EQ(engine::readFile(files().writablePath() + "velkaro.log").find("sound") != std::string::npos, debug);
    }
}

// Options for a guest of level 60 without a real window or sound. It also sets SDL's variables, so
// call it before the App is constructed; callers may still change the result, as the test with its
// own content folder does.
static Options asGuest(const TempFolder& user, const std::string& script) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    return {.script = script, .fast = true, .level = 60, .width = 480, .height = 270, .userFolder = user.path};
}

// Plays for a second, then opens the same players.db with a server whose clock is two hours ahead.
// If the logout was stored, the report covers about 7200 s; the tolerance accepts 6900 to 7500.
TEST(Boot, QuittingTheProgramLogsThePlayerOut) {
    TempFolder user;
    App(asGuest(user, "wait 1")).run();

    constexpr int hours = 2 * 3600;
    TestClient later;
    // The lambda needs no capture for hours, because it is constexpr.
    server::Game server(user / "server/players.db", [] { return gameClock().time() + hours; });
    server::Guest guest(server, "guest60", "", 60);
    // An assertion, since the report is dereferenced below.
    ASSERT_TRUE(kept<OfflineGuajiInfo>().report);
    constexpr int secondsPerKill = 300;  // the last kill wasn't finished
    EXPECT_NEAR(kept<OfflineGuajiInfo>().report->GJTime, hours, secondsPerKill) << "the hero has gone on fighting";
}

// The file holds plain text where a database belongs. run() must still return without an
// exception, and the log must name the file.
TEST(Boot, TheLogSaysThatTheServersDataWasDamaged) {
    TempFolder user;
    engine::makeFolder(user / "server");
    engine::writeFile(user / "server/players.db", "no database");
    App(asGuest(user, "wait 0.1")).run();
    EXPECT_THAT(engine::readFile(user / "velkaro.log"), HasSubstr("players.db is damaged"));
}

TEST(Boot, ADamagedInstallationEndsWithAnError) {
    TempFolder user, content;
    // The settings are well-formed, so the picture index is the damaged part that has to stop the
    // program.
    engine::writeFile(content / "settings/client.json", R"({"StandIn": true})");
    engine::writeFile(content / "ui/pictures.index", "damaged");
    Options options = asGuest(user, "");
    options.content = content.path;
    EXPECT_THROW(App(options).run(), Error);
}

// The script's next lines still run, but the program ends with an exit code for the calling script.
TEST(Boot, EndsWithAnErrorAfterAFailedCommand) {
    TempFolder user;
    // The script "-" reads its commands from std::cin, so the test puts its own text there.
    std::istringstream orders("server set 30 77\ntap nobody\nserver set 30 78\nwait 0.2");
    std::streambuf* terminal = std::cin.rdbuf(orders.rdbuf());
    App app(asGuest(user, "-"));
    testing::internal::CaptureStdout();
    // The exception comes after the last command, not at the failed tap: the gold of 78 checked
    // below is set by a later line.
    EXPECT_THROW(app.run(), Error);
    // The old buffer must return before orders is destroyed, or std::cin would keep a dangling
    // pointer.
    std::cin.rdbuf(terminal);
    EXPECT_THAT(testing::internal::GetCapturedStdout(), testing::MatchesRegex("done\ncan't: no nobody.*\ndone\n"));
    EXPECT_EQ(master().attributes().gold, 78);
}

TEST(Boot, AGuestOnAQuietMapIsNotKeptWaiting) {
    TempFolder user;
    App app(asGuest(user, "server lively off; server go 7105; wait 2; tap 800,300; wait 9"));
    app.run();
    EXPECT_FALSE(waitting().isShown());
}

TEST(Boot, AGuestReconnectsAfterTheServerWasAway) {
    TempFolder user;
    // The gold is changed after the server's absence, so seeing 77 proves that news reaches the
    // client over the new connection.
    App app(asGuest(user, "server lively off; server away 1; wait 7; server set 30 77; wait 1"));
    app.run();
    EXPECT_EQ(master().attributes().gold, 77);
    EXPECT_THAT(engine::readFile(user / "velkaro.log"), testing::Not(HasSubstr("ERROR")));
}

// The timer completes a quest every 3 s while the bubble stays over the world. Story counts the
// quests begun since something appeared in front, and must give up with an error that quotes the
// node's name. If play() returns normally, ADD_FAILURE reports it.
TEST(StoryPlayer, FailsIfABubbleStaysInFrontOverSeveralQuests) {
    TestHud game(3);
    auto bubble = make<Control>();
    bubble->setName("bubble");
    mainScene().messageLayer().addChild(bubble);
    Scope scope;
    timers().every(scope, 3, [&] { game.server.command("task"); });
    try {
        Story(game.hand).play(20010);
        ADD_FAILURE() << "it didn't notice";
    } catch (const Error& error) {
        EXPECT_THAT(error.what(), HasSubstr("bubble stays"));
    }
}

TEST(StoryPlayer, ClosesTheWindowThatOffersARecharge) {
    TestHud game(20);
    constexpr int quests = 2;
    // Quest ids are taken as consecutive: starting from n, the player must reach n + 2 with the
    // window open at the start.
    int recharges = 0, nextQuest = taskInfo().getMainTaskId().value() + quests;
    FirstCharge::openFirstChargeUI();
    Scope scope;
    // Adds 1 for each sample, ten a second, that finds the window open; zero means that no sample
    // saw it.
    timers().every(scope, 0.1, [&] { recharges += uiManager().isUIOpened("RechargeUI"); });
    Story(game.hand).play(nextQuest);
    EXPECT_EQ(recharges, 0);
}

TEST(Boot, ASecondProgramCantUseTheSameFolder) {
    TempFolder user;
    // The optional allows the lock to be released in the middle of the test. The App must already
    // throw in its constructor, so run() isn't needed.
    std::optional<FolderLock> first(user.path);
    EXPECT_THROW(App({.userFolder = user.path}), Error);
    first.reset();
    EXPECT_NO_THROW(FolderLock{user.path});
}

TEST(Boot, IphonesSkipTheLogoAndOnlyThoseWithANotchReportItsSide) {
    struct Iphone final : Phone {
        System system() const override { return Ios; }
        Value call(const PhoneClass&, const char*, const Value&) override { return {}; }
    };
    // The side ratio tells the phones apart: 2436 / 1125 is about 2.17, with a notch, and 1920 /
    // 1080 about 1.78, without. With a notch, the two orientation calls below bring one event
    // each, hence 2.
    for (auto [frame, news] : {std::pair{Size{2436, 1125}, 2}, {Size{1920, 1080}, 0}}) {
        TestClient game;
        Sdk::init(std::make_unique<Iphone>());
        stage().setFrameSize(frame);
        bool started = false;
        Boot::main([&] { started = true; });
        // No frame has run since main(), so the first screen must have been called at once,
        // without waiting for a logo.
        EXPECT_TRUE(started);
        int calls = 0;
        Scope scope;
        eventBus().listen<Event::IosOrientationChangedEvent>(scope, [&](const auto&) { ++calls; });
        Boot::barOrientationLeft();
        Boot::barOrientationRight();
        EXPECT_EQ(calls, news);
    }
}

TEST(Boot, ReturningFromTheBackgroundRestoresAll) {
    TestClient game;
    game.client.audio.pauseMusic();  // switched off by the player
    Boot::enterBackground();
    // Entering twice must not store the paused state as the one to return to; a single
    // enterForeground() has to undo both calls.
    Boot::enterBackground();
    EXPECT_TRUE(game.client.audio.isPauseEffect());
    EXPECT_GT(network().connection.getHeartInterval(), 1000);
    Boot::enterForeground();
    EXPECT_FALSE(game.client.audio.isPauseEffect());
    // The music was already paused before, so the return must leave it paused while the effects
    // come back.
    EXPECT_TRUE(game.client.audio.isPauseMusic());
    EXPECT_EQ(network().connection.getHeartInterval(), HEART_INTERVAL);

    // With false, the sounds pause but the heartbeat keeps its normal interval.
    Boot::enterBackground(false);  // a minimised window
    EXPECT_TRUE(game.client.audio.isPauseEffect());
    EXPECT_EQ(network().connection.getHeartInterval(), HEART_INTERVAL);
}

TEST(Boot, AMinimisedWindowStaysSilentUntilItIsRestored) {
    TestClient game;
    AudioEngineManager& audio = game.client.audio;
    Settings::setSettings(SETTINGS_ID_MASK_MUSIC, true);
    Boot::enterBackground(false);
    // Applying the settings must not switch the sounds on while the window is minimised. After the
    // return, the effects play and the music stays off, as its setting demands.
    Settings::init();  // as when the window is minimised before the title has come
    EXPECT_TRUE(audio.isPauseEffect() && audio.isPauseMusic());
    Boot::enterForeground();
    EXPECT_FALSE(audio.isPauseEffect());
    EXPECT_TRUE(audio.isPauseMusic());
}

TEST(Boot, AMinimisedWindowStaysSilentAfterARestart) {
    TempFolder user;
    App app(asGuest(user, "wait 0.1; restart; wait 0.2"));
    // The event waits in the queue until run(), so the window counts as minimised before the
    // restart at 0.1 s. The client after the restart gets no such event of its own and must still
    // be silent.
    SDL_Event minimised{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_MINIMIZED}};
    SDL_PushEvent(&minimised);
    app.run();
    EXPECT_TRUE(Boot::isRestart());
    EXPECT_TRUE(client().audio.isPauseEffect() && client().audio.isPauseMusic());
}

TEST(Boot, AnAreasFilesReplaceCommonOnesAndUpdatesReplaceBoth) {
    TempFolder content, user;
    // Each name tests one more layer: a exists only in the common files, b also in the area's, and
    // c in the update too.
    for (const char* name : {"a", "b", "c"}) engine::writeFile(content / name, "common");
    for (const char* name : {"area/east/b", "area/east/c"}) engine::writeFile(content / name, "area");
    Client client({.content = content.path, .userFolder = user.path, .config = {.Area = "east", .IsDev = true}});
    // Written after the client was created, so a file that arrives later must be found as well.
    engine::writeFile(user / "package/c", "update");
    EXPECT_EQ(files().read("a") + " " + files().read("b") + " " + files().read("c"), "common area update");
}

// ---- errors

struct SC_TEST_FAULT {
    // A packet without fields; its type alone selects the handler.
    RECORD()
};

// Throws inside the handling of a packet, the third place besides timers and touches where the
// error trap must hold.
static void onSCTestFault(const SC_TEST_FAULT&) { fail("packet fault"); }

// The overlay's text in the current scene. An empty result means either that there is no overlay
// or that it has no text.
static std::string overlayText() {
    auto text = stage().currentScene()->find<Label>("debugLayout/scroll/inner/text");
    return text ? text->getString() : "";
}

TEST(ErrorTrap, ErrorsAreShownOnceAndTheClientGoesOn) {
    TestClient game;
    config().Debug = true;
    game.client.on(onSCTestFault);
    Boot::start();
    Scope scope;
    int rings = 0;
    timers().every(scope, 1, [&] {
        // Throws on the first ring alone, so that later rings can show that the timer outlived its
        // own exception.
        if (++rings == 1) fail("timer fault");
    });
    auto pad = mainScene().uiLayer().add(make<LayerColor>("pad", Color{}, 200.f, 200.f));
    pad->touchEnabled = true;
    // require() throws when its condition is false, here when a touch begins; the other phases of
    // the tap pass.
    pad->on<Event::TouchEvent>(
        [](const Event::TouchEvent& event) { require(event.touch.etype != TouchPhase::began, "touch fault"); });

    const std::pair<const char*, std::function<void()>> faults[] = {
        {"timer fault", [&] { game.run(1.5); }},
        {"touch fault", [&] { game.hand.tap("100,100"); }},
        {"packet fault", [&] { game.receive(SC_TEST_FAULT{}); }}};
    for (const auto& [text, happen] : faults) {
        testing::internal::CaptureStderr();
        happen();
        // One newline in stderr means that the error was printed once.
        EXPECT_EQ(std::ranges::count(testing::internal::GetCapturedStderr(), '\n'), 1);
        EXPECT_THAT(game.takeErrors(), testing::ElementsAre(HasSubstr(text)));
        EXPECT_THAT(overlayText(), HasSubstr(text));
        // The overlay keeps the first error it shows, so it must be closed before the next fault
        // can appear in it.
        game.hand.tap("debugLayout/close");
        EXPECT_EQ(overlayText(), "");
    }
    // Sets a known count beyond the throwing ring: 2.1 s bring at least two more rings, from 1 to
    // 3.
    rings = 1;
    game.run(2.1);
    EXPECT_GE(rings, 3);

    game.receive(SC_TEST_FAULT{});
    // The second error comes while the overlay still shows the first. It must go to the log and
    // leave the overlay's text as it is.
    guarded("later", [] { fail("second fault"); });
    EXPECT_THAT(overlayText(), HasSubstr("Network::take"));  // the first error stays, with its call stack
    EXPECT_THAT(engine::readFile(files().writablePath() + "velkaro.log"), HasSubstr("second fault"));
    game.takeErrors();
}

TEST(ErrorTrap, TheOverlayDimsTheGameAndNotItsOwnText) {
    Camera camera;
    TestClient game;
    // A plain grey of 200 under the overlay makes the dimming measurable: half of it is the 100
    // expected below.
    mainScene().uiLayer().add(make<LayerColor>("game", Color{200, 200, 200, 255}, 1280.f, 720.f));
    showDebugMsg("CLIENT ERROR");
    Camera::Photo photo = camera.take();
    EXPECT_NEAR(photo.at({640, 100}).r, 100, 2);
    // Looks for the brightest red value in the corner with the text. The grey behind it is at most
    // 200, so more than 240 can come only from letters that aren't dimmed.
    int brightest = 0;
    for (float y = 600; y < 720; ++y) {
        for (float x = 0; x < 200; ++x) brightest = std::max<int>(brightest, photo.at({x, y}).r);
    }
    EXPECT_GT(brightest, 240);
}

TEST(ErrorTrap, OnlyDebugModeShowsErrorsAlsoThoseDuringTheLogo) {
    for (bool debug : {false, true}) {
        TestClient game;
        config().Debug = debug;
        Boot::main([] {});
        // The error comes right after main(), before a frame has run. With debug, its text must
        // still be in the scene that is current 1.5 s later.
        guarded("start", [] { fail("early fault"); });
        game.run(1.5);
        EXPECT_EQ(overlayText().find("early fault") != std::string::npos, debug);
        game.takeErrors();
    }
}

// The error comes while the client is being created.
TEST(ErrorTrap, ADamagedStoreDoesntStopTheStart) {
    TempFolder folder;
    // The JSON breaks off inside a key, so it can't be parsed.
    engine::writeFile(folder / "store.json", "{\"isRest");
    // The listener must be set before the constructor runs, since the store is read there, and is
    // removed afterwards so that it doesn't stay for later tests.
    setErrorListener(trapError);
    Client client({.content = contentFolder(), .userFolder = folder.path, .clockByHand = true});
    setErrorListener(nullptr);
    EXPECT_THAT(engine::readFile(folder / "velkaro.log"), HasSubstr("put aside"));
}
