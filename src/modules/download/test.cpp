#include "app/Boot.h"
#include "app/ErrorTrap.h"
#include "core/DownloadedContent.h"
#include "core/dialogs/WaittingUI.h"
#include "core/managers/ExtPacks.h"
#include "core/utils/Lang.h"
#include "modules/download/Download.h"
#include "modules/download/DownloadExtLogic.h"
#include "modules/download/DownloadLogic.h"
#include "modules/download/ExtLists.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/login/Login.h"
#include "modules/login/Screens.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/sdk/SdkUtil.h"
#include "modules/sdk/Servers.h"
#include "platform/base/Json.h"
#include "platform/base/PackageFile.h"
#include "platform/engine/Background.h"
#include "platform/engine/Files.h"
#include "platform/engine/Frames.h"
#include "platform/engine/Store.h"
#include "platform/formats/Layout.h"
#include "platform/formats/Pictures.h"
#include "platform/zr/Digest.h"
#include "protocol/DownloadProtocol.h"
#include "qkgame/ResManager.h"
#include "server/StandIn.h"
#include "tests/RealTime.h"
#include "tests/TestGame.h"

#include <filesystem>
#include <zip.h>

using engine::readFile, engine::writeFile;

namespace {

// The name of changedFile has a comma, a space and letters outside ASCII, so each fetch of it also
// tests the escaping of addresses.
constexpr const char *changedFile = "ui/other/新, 旧.txt", *addedFile = "sound/added.txt",
                     *packFile = "model/2103/a.txt",
                     *lostFile = "sound/lost.txt";  // the installation has lost this one

std::string installedRecord() { return std::string(contentFolder()) + "/version.json"; }
Value installedVersion() { return parseJson(readFile(installedRecord()))["packageVersion"]; }

// Two small content packages, and the update from one to the other in the servers' folder. They pass for the installed
// content, or the servers wouldn't offer the update.
struct Updates {
    TempFolder folder;
    std::string served = folder.path + "/server/update/";

    // `address` is the folder below the server's root. A game server with its own address needs
    // "/android" at the end, which combineUpdateUrl appends.
    explicit Updates(const std::string& address = "update") : served(folder.path + "/server/" + address + "/") {
        for (std::string package : {"/old/", "/new/"}) {
            // The copied record makes both packages pass for the installed content.
            writeFile(folder.path + package + "version.json", readFile(installedRecord()));
            // The texts "/old/" and "/new/" are equally long, so only the checksum tells them
            // apart. packFile and lostFile are the same in both packages.
            writeFile(folder.path + package + changedFile, package);
            writeFile(folder.path + package + packFile, "wings");
            writeFile(folder.path + package + lostFile, "as before");
        }
        writeFile(folder.path + "/new/" + addedFile, "added");
        update::makeUpdate(folder.path + "/old", folder.path + "/new", served);
    }

    // Changes one field of the served record and leaves the other files alone, so record and files
    // may contradict each other on purpose.
    void setVersion(const char* field, const Value& value) const {
        Value version = parseJson(readFile(served + "version.json"));
        version.set(field, value);
        writeFile(served + "version.json", toJson(version));
    }
    // The version record gets the matching sum, as a hostile server could do.
    void serveManifest(const std::string& text) const {
        setVersion("fileMapMd5", zr::MD5(text));
        writeFile(served + "fileMap.txt", text);
    }
};

// A client that can be restarted on one user folder, with the stand-in's servers.
struct Device {
    TempFolder user;
    server::StandIn standIn;
    std::optional<Client> client;
    bool wantsRestart = false;
    Hand hand{[this] { frame(); }};

    explicit Device(const Updates& updates)
        : standIn(updates.folder.path + "/server", [] { return gameClock().time(); }) {}
    ~Device() { end(); }

    void end() {
        // This must precede the reset below, and the destructor takes the same way through end().
        if (client) standIn.closeWorld();  // the client's data tables are needed to close the world
        client.reset();
    }
    // Ends the running client at whatever point it has reached, which is how the tests kill it.
    // The user folder and the servers stay. `change` runs after the servers have entered
    // themselves in the configuration, so it has the last word.
    void start(const Call<void(Config&)>& change = {}) {
        end();
        Config config{.IsSdkLogin = false};
        standIn.announce(config);
        change(config);
        client.emplace(
            Client::Setup{.content = contentFolder(), .userFolder = user.path, .clockByHand = true, .config = config});
        wantsRestart = false;
        Boot::start();
        Boot::updateAndShowTitle();
    }
    void frame() {
        standIn.pass(0.02);
        // Client and servers advance by the same 20 ms. The wish to restart is kept once it has
        // been seen, until the next start() clears it.
        wantsRestart |= !client->frame(0.02);
    }
    // Also returns when the client wants to restart or patience runs out, so a caller that depends
    // on `reached` has to check it afterwards.
    template <class Reached> void until(Reached reached) {
        constexpr double patience = 600;  // seconds: the client may compare all files while other programs use the disk
        untilReally([this] { frame(); }, [&] { return wantsRestart || reached(); }, patience);
    }
    // How the start ends: "restart", "asked" by a dialog, or the name of the next screen.
    std::string settle() {
        // A dialog may open on top of the update screen, so either event ends the wait. If neither
        // comes in time, the update screen is still open and the answer is "stuck".
        until([] { return uiManager().isUIOpened("TopTipsUI") || !uiManager().isUIOpened(Screen::UpdateUI); });
        if (wantsRestart) return "restart";
        if (uiManager().isUIOpened("TopTipsUI")) return "asked";
        return uiManager().isUIOpened(Screen::UpdateUI) ? "stuck" : uiManager().getTopUIName();
    }
    void reachTitle() {
        EXPECT_EQ(settle(), "LoginUI");
        // The login screen opens before the client counts the title as reached, and some tests
        // depend on the latter.
        until([this] { return client->hasReached("title"); });
    }
    // Up to the screen that loads the world.
    void logIn() {
        reachTitle();
        until([] { return !master().servers().serverList.empty(); });
        for (const char* screen : {"AccountLoginUI", "LoginNoticeUI"}) uiManager().closeSilently(screen);
        master().login().account = "test";
        hand.tap("LoginUI/startbtn");
        auto isLoading = [] { return uiManager().isUIOpened(Screen::LoadingUI); };
        // A new account has to create a character first, while a known one goes straight to
        // loading. Tests that log in repeatedly on one device meet both.
        until([&] { return uiManager().isUIOpened(Screen::CreatePlayerUI) || isLoading(); });
        if (!isLoading()) hand.tap("CreatePlayerUI/right/btnStart");
        until(isLoading);
    }
    bool hasOtherVersion() const { return hotUpdate().getVersionInfo()["packageVersion"] != installedVersion(); }
    // Looks at three traces of the update: a changed file, an added one and the version record.
    // They must agree at each call, so any test that asks also checks that no half of an update is
    // in use.
    bool isUpdated() const {
        bool changed = files().exists(changedFile), added = files().exists(addedFile);
        bool recorded = hasOtherVersion();
        EXPECT_TRUE(changed == added && added == recorded) << "half of an update";
        return recorded;
    }
};

}

TEST(Update, IsFetchedPutInPlaceAndNewestAfterTheRestart) {
    Updates updates;
    Device device(updates);
    device.start();
    EXPECT_EQ(device.settle(), "restart");
    device.start();
    EXPECT_EQ(device.settle(), "LoginUI");
    ASSERT_TRUE(device.isUpdated());
    EXPECT_EQ(files().read(changedFile), "/new/");
    // The version has moved on, but the origin still names the installation.
    EXPECT_EQ(hotUpdate().getVersionInfo()["originVersion"], installedVersion());
    EXPECT_FALSE(files().exists(packFile)) << "a pack that was never installed takes no part";
    // Both packages have the same lostFile, so only a comparison with the content on the device
    // finds that it is needed.
    EXPECT_TRUE(files().exists(lostFile)) << "an update repairs the installation";
}

TEST(Update, OneForOlderContentIsNotOffered) {
    Updates updates;
    // The record now names other content than the installed one, so the first start goes on to the
    // title without a download.
    updates.setVersion("contentSum", "last week's");
    Device device(updates);
    device.start();
    EXPECT_EQ(device.settle(), "LoginUI");
}

TEST(Update, AManifestWithAnImpossibleSizeIsRefused) {
    auto isValid = [](std::int64_t size) {
        return update::parseManifest(update::manifestText({{addedFile, {zr::MD5("added"), size}}})).has_value();
    };
    EXPECT_TRUE(isValid(0));
    // The second size is 1 TiB. A size of -1 would give the download a limit of 0 bytes, as
    // FileFetch adds 1 to it.
    for (std::int64_t size : {std::int64_t(-1), std::int64_t(1) << 40}) EXPECT_FALSE(isValid(size)) << size;
}

TEST(Update, TheNextOneReachesPlayersWhoHaveTheLast) {
    Updates updates;
    Device device(updates);
    device.start();
    EXPECT_EQ(device.settle(), "restart");
    // The device now holds "/new/" from the first update, so going back to the former text is a
    // change that has to be fetched.
    writeFile(updates.folder.path + "/new/" + changedFile, "/old/");  // as in the release again
    // The new record must carry another packageVersion than the first, or checkIsNewest would find
    // nothing to do.
    update::makeUpdate(updates.folder.path + "/old", updates.folder.path + "/new", updates.served);
    device.start();
    EXPECT_EQ(device.settle(), "restart");
    device.start();
    EXPECT_EQ(device.settle(), "LoginUI");
    EXPECT_EQ(files().read(changedFile), "/old/");
}

TEST(Update, BringsNewPictures) {
    constexpr const char *index = "ui/pictures.index", *picture = "qk.img.fromTheUpdate";
    auto pictures = unpacked<PictureIndex>(readFile(std::string(contentFolder()) + "/" + index), index);
    // The picture exists only in this added sheet, so finding it after the restart proves that the
    // client reads the index from the update.
    pictures.sheets.push_back({"ui/sheets/new.png", 4, 2, 1, {{picture, 0, 0, 4, 2, {}, {4, 2}}}});
    Updates updates;
    writeFile(updates.folder.path + "/new/" + index, packed(pictures));
    update::makeUpdate(updates.folder.path + "/old", updates.folder.path + "/new", updates.served);
    Device device(updates);
    device.start();
    EXPECT_EQ(device.settle(), "restart");
    device.start();
    EXPECT_TRUE(frames().find(picture));
}

TEST(Update, ABadOneChangesNothingAndAGoodOneStillInstalls) {
    // The sum in the version record will match this manifest, so the path is the only thing left
    // to refuse it for.
    auto entry = [](const std::string& path) { return update::manifestText({{path, {zr::MD5("x"), 1}}}); };
    const std::pair<const char*, Call<void(Updates&)>> faults[] = {
        {"truncated", [](Updates& u) { writeFile(u.served + addedFile, "add"); }},
        {"swapped", [](Updates& u) { writeFile(u.served + addedFile, "/new/"); }},
        {"far too long", [](Updates& u) { writeFile(u.served + addedFile, std::string(4 << 20, 'a')); }},
        {"missing", [](Updates& u) { engine::removeAll(u.served + addedFile); }},
        {"another manifest", [](Updates& u) { writeFile(u.served + "fileMap.txt", "return{\n}"); }},
        {"no version record", [](Updates& u) { u.setVersion("packageVersion", "2"); }},
        {"a path that leads out", [&](Updates& u) { u.serveManifest(entry("ui/../../store.json")); }},
        {"the settings", [&](Updates& u) { u.serveManifest(entry("settings/client.json")); }},
    };
    for (const auto& [name, spoil] : faults) {
        SCOPED_TRACE(name);
        Updates updates;
        // addedFile holds "added", 5 bytes. "add" is too short, and "/new/" has the right length
        // but a wrong sum. The 4 MiB file runs into the limit of 6 bytes. A packageVersion given
        // as text makes the whole record invalid, so that case ends before any manifest is
        // fetched.
        spoil(updates);
        Device device(updates);
        device.start();
        EXPECT_EQ(device.settle(), "asked");
        EXPECT_FALSE(device.isUpdated());

        // Puts good files in place of the spoilt ones. The same client then tries again from its
        // dialog, without a restart.
        update::makeUpdate(updates.folder.path + "/old", updates.folder.path + "/new", updates.served);
        device.hand.tap("TopTipsUI/ui/confirm");
        // Gives the dialog time to close, or settle() would find it still open and answer "asked"
        // again.
        device.hand.wait(0.5);
        EXPECT_EQ(device.settle(), "restart");
        EXPECT_TRUE(device.isUpdated());
    }
}

TEST(Update, AStopAtAnyMomentLeavesOneWholeVersion) {
    Updates updates;
    Device device(updates);
    // Stops after 1, 2, 3, 4, 5, 6, 8, 10 frames and so on: closely spaced at first, then wider,
    // to keep the test short. Complete staged files survive each stop, so later rounds get
    // further, until the client asks for a restart.
    for (int frames = 1; !device.wantsRestart && frames < 3000; frames += 1 + frames / 6) {
        device.start();
        // A stop during the last steps may have left a commit that this start has finished. The
        // call also checks that no half of it is visible.
        if (device.isUpdated()) break;
        for (int frame = 0; frame < frames && !device.wantsRestart; ++frame) device.frame();
    }
    device.start();
    EXPECT_TRUE(device.isUpdated());
}

// A file in place of the folder "package" interrupts the commit.
TEST(Update, AnInterruptedCommitIsFinishedOrUndone) {
    for (bool mended : {true, false}) {
        Updates updates;
        Device device(updates);
        // With a file of this name in the way, the commit can't create its folder, so saveDownload
        // fails and the client asks the player.
        std::string obstacle = device.user.path + "/package";
        writeFile(obstacle, "");
        device.start();
        EXPECT_EQ(device.settle(), "asked");
        if (mended) engine::removeAll(obstacle);
        device.start();
        // No frame has run since the start, so nothing was fetched: the start itself has finished
        // the commit from the staged files. With the obstacle still there, the client has to run
        // on the old content.
        EXPECT_EQ(device.isUpdated(), mended);
    }
}

TEST(Update, ADamagedRecordManifestOrFileFallsBackToTheInstallation) {
    Updates updates;
    Device device(updates);
    device.start();
    device.settle();
    for (std::string file : {update::versionFile, update::baseManifestFile, changedFile}) {
        SCOPED_TRACE(file);
        // Three letters that are neither a record nor a manifest, and that are too short for
        // changedFile, which should have five. All three kinds of damage show at the start. The
        // fetch that follows puts the package in order for the next round.
        writeFile(device.user.path + "/package/" + file, R"({"p)");
        device.start();
        EXPECT_FALSE(device.isUpdated());
        EXPECT_EQ(device.settle(), "restart");
    }
}

// A bad block on the disk damages the layout of the title screen.
TEST(Update, OneWithADamagedFileIsFetchedAgain) {
    constexpr const char* layout = "ui/login/LoginUISkin";
    Updates updates;
    std::string own = readFile(std::string(contentFolder()) + "/" + layout);
    // The update lists the layout with the sum of the installed copy, so it isn't fetched. The
    // damaged copy written below then hides the good one of the installation.
    writeFile(updates.folder.path + "/new/" + layout, own);
    update::makeUpdate(updates.folder.path + "/old", updates.folder.path + "/new", updates.served);
    Device device(updates);
    device.start();
    EXPECT_EQ(device.settle(), "restart");
    // The zeros keep the length of the file, so its size gives nothing away, and the client fails
    // only when it reads the layout.
    writeFile(device.user.path + "/package/" + layout, std::string(own.size(), '\0'));
    setErrorListener(trapError);
    guarded("the way to the title", [&] { device.start(); });
    // Either the login screen opens or the client asks for a restart. The test expects the latter.
    device.until([] { return uiManager().isUIOpened(Screen::LoginUI); });
    setErrorListener(nullptr);
    EXPECT_TRUE(device.wantsRestart);
    device.start();
    // The update has been dropped but not refused, because a damaged file explains the failure. So
    // the same version may be fetched and used again below.
    EXPECT_FALSE(device.isUpdated());
    EXPECT_EQ(device.settle(), "restart");
    device.start();
    EXPECT_TRUE(device.isUpdated());
    EXPECT_EQ(device.settle(), "LoginUI");
}

// The client can play without this file, so it notices the damage only when it compares all files.
TEST(Update, OneWithADamagedPictureIsFetchedAgain) {
    Updates updates;
    Device device(updates);
    device.start();
    EXPECT_EQ(device.settle(), "restart");
    // As long as "/new/", so unlike the shorter text in the test of damaged records, it isn't
    // noticed at the start.
    writeFile(device.user.path + "/package/" + changedFile, "/odd/");
    device.start();
    device.reachTitle();
    // The comparison of all files runs in the background behind the title. Its result takes effect
    // at the next start.
    device.until([] { return !background().busy(); });
    device.start();
    EXPECT_FALSE(device.isUpdated());
    EXPECT_EQ(device.settle(), "restart");
}

TEST(Update, AFileOfTheInstallationThatIsDamagedLaterIsFetched) {
    Updates updates;
    Device device(updates);
    device.start();
    EXPECT_EQ(device.settle(), "restart");
    engine::removeAll(device.user.path + "/package/" + lostFile);  // now it is missing in both places
    device.start();
    device.reachTitle();
    device.until([] { return !background().busy(); });
    device.start();
    // The update stays in use, as its own files are whole. The record is only marked as dirty,
    // which makes checkIsNewest answer false although the versions are equal.
    EXPECT_TRUE(device.isUpdated());
    EXPECT_EQ(device.settle(), "restart");
    device.start();
    EXPECT_TRUE(files().exists(lostFile));
    EXPECT_EQ(device.settle(), "LoginUI");
}

TEST(Update, ALostFileOfAPackIsFetched) {
    Updates updates;
    Device device(updates);
    // Makes the first start fetch the pack together with the update. The later starts lack this
    // setting, so they treat ext2 only as a pack that is already installed.
    device.start([](Config& config) { config.FirstDownloadExtList = {"ext2"}; });
    EXPECT_EQ(device.settle(), "restart");
    engine::removeAll(device.user.path + "/package/" + packFile);
    device.start();
    device.reachTitle();
    device.until([] { return !background().busy(); });
    device.start();
    // The pack's sum hasn't changed. Its manifest is compared only because the content is marked
    // as damaged, and that finds the lost file.
    EXPECT_EQ(device.settle(), "restart");
    device.start();
    EXPECT_TRUE(files().exists(packFile));
    EXPECT_EQ(device.settle(), "LoginUI");
}

// The update's sums are right, but its language table is damaged. Without texts no screen could fetch a better update.
TEST(Update, OneThatBreaksTheStartIsDroppedAndOnlyABetterOneIsFetched) {
    Updates updates;
    auto serve = [&](const std::string& languages) {
        // Without the folder the next update has no language table at all, and the installed one
        // applies again.
        if (languages.empty()) engine::removeAll(updates.folder.path + "/new/config");
        else writeFile(updates.folder.path + "/new/config/language.table", languages);
        update::makeUpdate(updates.folder.path + "/old", updates.folder.path + "/new", updates.served);
    };
    serve("broken");
    Device device(updates);
    device.start();
    EXPECT_EQ(device.settle(), "restart");
    setErrorListener(trapError);
    guarded("the broken start", [&] { device.start(); });
    // Leaves the client time to ask for a restart by itself, as no screen can open without texts.
    device.hand.wait(11);
    setErrorListener(nullptr);
    EXPECT_TRUE(device.wantsRestart);
    // The server still offers the broken update. The second round shows that the refusal is
    // remembered from one start to the next.
    for (bool again : {false, true}) {
        device.start();
        EXPECT_EQ(device.settle(), "LoginUI") << again;
        EXPECT_FALSE(device.isUpdated());
    }
    // Another set of files gives the manifest another sum, so the refusal of the former one
    // doesn't cover it.
    serve("");
    device.start();
    EXPECT_EQ(device.settle(), "restart");
    device.start();
    EXPECT_EQ(device.settle(), "LoginUI");
    EXPECT_TRUE(device.isUpdated());
}

TEST(Update, AGoodOneStaysWhenThePlayerQuitsWithoutANetwork) {
    Updates updates;
    Device device(updates);
    device.start();
    EXPECT_EQ(device.settle(), "restart");
    device.standIn.web.switches.silent = true;
    // Four kills are more than the two that cost an update its place in the next test. Here the
    // update screen has appeared each time, so the starts don't count as failed although no server
    // has answered.
    for (int kills = 0; kills < 4; ++kills) {
        device.start();
        EXPECT_TRUE(device.isUpdated()) << kills;
        device.hand.wait(0.6);
        EXPECT_TRUE(uiManager().isUIOpened(Screen::UpdateUI));
    }
}

// A crash before the first picture looks like a player who quits at once.
TEST(Update, OneThatCrashesTheClientSilentlyIsFetchedOnceMore) {
    Updates updates;
    Device device(updates);
    // No frame runs between these starts, so each kill counts as a start that has failed. The
    // update survives one, and the second drops it. After the first round it is fetched again,
    // which is the "restart" of the second.
    for (bool again : {false, true}) {
        device.start();
        EXPECT_EQ(device.settle(), "restart") << again;
        for (int kills = 0; kills < 2; ++kills) device.start();
        EXPECT_TRUE(device.isUpdated());
    }
    // Dropped for the second time, the update is now refused, so the client goes to the title
    // instead of fetching it once more.
    device.start();
    EXPECT_EQ(device.settle(), "LoginUI");
    EXPECT_FALSE(device.isUpdated());
}

TEST(Update, AGoodStartResetsTheCrashCount) {
    Updates updates;
    Device device(updates);
    // Each round ends with two failed starts, and the next one begins by dropping the update and
    // fetching it anew. If reaching the world didn't reset the count, the third round would find
    // the update refused, as in the test above, and end at "LoginUI".
    for (int round = 0; round < 3; ++round) {
        device.start();
        EXPECT_EQ(device.settle(), "restart") << round;
        device.start();
        device.logIn();
        device.until([] { return client().hasReached("world"); });
        for (int kills = 0; kills < 2; ++kills) device.start();
        EXPECT_TRUE(device.isUpdated());
    }
}

// At the title screen the phone may have ended the client. While the world loads, only the content can be at fault.
TEST(Update, OneThatCrashesTheClientWhileTheWorldLoadsIsDropped) {
    Updates updates;
    Device device(updates);
    device.start();
    EXPECT_EQ(device.settle(), "restart");
    // Three kills at the title, which must not count against the update.
    for (int kills = 0; kills < 3; ++kills) {
        device.start();
        device.reachTitle();
    }
    // logIn() returns at the loading screen, and the next start() kills the client there. Two such
    // kills are enough.
    for (int crashes = 0; crashes < 2; ++crashes) {
        device.start();
        EXPECT_TRUE(device.isUpdated());
        device.logIn();
    }
    device.start();
    EXPECT_FALSE(device.isUpdated());
}

// If the update stayed, the player could never enter the world.
TEST(Update, OneWithADamagedScreenBeforeTheWorldIsDropped) {
    // This layout can be read, but it has none of the nodes that a screen looks for. "broken"
    // can't even be read. The two reach different errors in the client.
    const std::string lacksAll = packed(LayoutNode{.name = "lacks all its nodes"});
    struct {
        std::string feature, screen, layout;
    } damages[] = {{"login", "CreatePlayerUI", "broken"},
                   {"login", "LoadingUI", lacksAll},
                   {"login", "LoginUI", lacksAll},
                   {"login", "AccountLoginUI", lacksAll},
                   {"loginNotice", "LoginNoticeUI", lacksAll},
                   {"login", "ServerUI", lacksAll},
                   {"login", "CreatePlayerUI", lacksAll},
                   {"battleScene", "BattleUI", lacksAll}};
    for (const auto& [feature, screen, layout] : damages) {
        SCOPED_TRACE(screen);
        Updates updates;
        writeFile(updates.folder.path + "/new/ui/" + feature + "/" + screen + "Skin", layout);
        update::makeUpdate(updates.folder.path + "/old", updates.folder.path + "/new", updates.served);
        Device device(updates);
        device.start();
        EXPECT_EQ(device.settle(), "restart");

        setErrorListener(trapError);
        guarded("the way to the title", [&] { device.start(); });
        ASSERT_TRUE(device.isUpdated());
        device.until([] { return client().hasReached("title"); });
        // A damaged login screen fails before the title, so the client already wants to restart.
        // The other screens are opened directly here, which spares the test the way to them.
        if (client().hasReached("title")) guarded("the next screen", [&] { uiManager().openUI(screen, {}); });
        device.hand.wait(11);
        setErrorListener(nullptr);
        EXPECT_TRUE(device.wantsRestart);
        device.start();
        EXPECT_FALSE(device.isUpdated());
        // The server still offers the update, so "LoginUI" instead of "restart" shows that it was
        // refused and not only dropped.
        EXPECT_EQ(device.settle(), "LoginUI");
    }
}

TEST(Update, OneWithADamagedScreenInTheWorldIsDroppedAtTheNextStart) {
    constexpr const char* layout = "ui/strong/strongSkin";
    LayoutNode screen = unpacked<LayoutNode>(readFile(std::string(contentFolder()) + "/" + layout), layout);
    // The rest of the layout stays as it is, so the error comes only when this screen looks for
    // its button.
    std::erase_if(screen.children, [](const LayoutNode& node) { return node.name == "closeBtn"; });
    Updates updates;
    writeFile(updates.folder.path + "/new/" + layout, packed(screen));
    update::makeUpdate(updates.folder.path + "/old", updates.folder.path + "/new", updates.served);
    Device device(updates);
    device.start();
    EXPECT_EQ(device.settle(), "restart");
    device.start();
    device.logIn();
    device.until([] { return client().hasReached("world"); });
    guarded("his tap", [] { uiManager().openUI("StrongUI", {}); });
    EXPECT_FALSE(uiManager().isUIOpened("StrongUI"));
    // An error in one screen must not throw the player out of the world. The client plays on
    // without the screen, and the update goes at the next start.
    device.hand.wait(2);
    EXPECT_FALSE(device.wantsRestart);
    device.start();
    EXPECT_FALSE(device.isUpdated());
}

// The client fails at a file that the update hasn't changed.
TEST(Update, OneThatCannotBeToBlameIsFetchedAgain) {
    struct {
        const char* name;
        bool isInstallationDamaged, failsWithoutIt, isRefused;
    } cases[] = {{"the update is bad", false, false, true},
                 {"a file of the installation is damaged", true, false, false},
                 {"nobody knows why", false, true, false}};
    // The manifest lists changedFile, which the package holds, and lostFile, which only the
    // installation has. In the second case the installed copy is empty although the manifest wants
    // "x", so the fault lies outside the update. In the third, the client fails again after the
    // update has gone, which clears the update too.
    for (const auto& [name, isInstallationDamaged, failsWithoutIt, isRefused] : cases) {
        SCOPED_TRACE(name);
        TempFolder user, content;
        const std::string folder = user.path + "/", package = DownloadedContent::packageFolder(folder);
        const std::string manifest =
            update::manifestText({{changedFile, {zr::MD5("new"), 3}}, {lostFile, {zr::MD5("x"), 1}}});
        Value::Object version{{"packageVersion", 1},
                              {"originVersion", 1},
                              {"extList", Value::Object()},
                              {"fileMapMd5", zr::MD5(manifest)}};
        writeFile(content / update::versionFile, toJson(version));
        writeFile(content / lostFile, isInstallationDamaged ? "" : "x");
        writeFile(package + update::versionFile, toJson(version));
        writeFile(package + update::baseManifestFile, manifest);
        writeFile(package + changedFile, "new");

        EXPECT_TRUE(DownloadedContent::refuse(folder, "no screen has come"));
        DownloadedContent::prepare(folder, content.path);
        EXPECT_FALSE(std::filesystem::exists(package));
        // No update is left to drop, so the answer is false. The call also lifts the refusal of
        // the former update.
        if (failsWithoutIt) EXPECT_FALSE(DownloadedContent::refuse(folder, "no screen has come"));
        EXPECT_EQ(DownloadedContent::isRefused(folder, zr::MD5(manifest)), isRefused);
    }
}

// A client that was killed while it deleted an update has left some of its files.
TEST(Update, OneThatIsHalfDeletedNoLongerCounts) {
    // Neither folder has a version record. Without one the files are leftovers, wherever the
    // deletion was interrupted, and prepare() has to remove them.
    for (const char* left : {"/package/", "/dropped/package/"}) {
        TempFolder user, content;
        writeFile(user.path + left + changedFile, "/new/");
        DownloadedContent::prepare(user.path + "/", content.path);
        EXPECT_TRUE(engine::listFiles(user.path).empty()) << left;
    }
}

TEST(Update, AFileMayBecomeAFolderAndAFolderAFile) {
    TempFolder user;
    const std::string folder = user.path + "/";
    auto install = [&](const std::string& path) {
        writeFile(DownloadedContent::stagingFolder(folder, "update") + path, path);
        DownloadedContent::commit(folder, "update", {path});
        EXPECT_EQ(readFile(DownloadedContent::packageFolder(folder) + path), path);
    };
    // The second path needs a folder where the first has put a file, and the third needs a file
    // where that folder is. Each commit has to clear what is in its way.
    for (const char* path : {"ui/other/a", "ui/other/a/b/c", "ui/other/a"}) install(path);
}

// Some disks store both names as one file, with the latest content.
TEST(Update, TwoNamesThatDifferOnlyInCaseAreValid) {
    TempFolder user, content;
    const std::string folder = user.path + "/", package = DownloadedContent::packageFolder(folder);
    const char* version = R"({"packageVersion":1,"originVersion":1,"fileMapMd5":"","extList":{}})";
    writeFile(content / update::versionFile, version);
    // `found` is what the disk holds under the shared name. "22" matches the second entry in
    // length and sum, so the package is kept. "333" matches neither entry, so the file is damaged
    // and the package goes.
    auto isKept = [&](const std::string& found) {
        writeFile(user / "first", "1"), writeFile(user / "second", "22");
        update::Manifest both{{"ui/Fox", {zr::getFileMD5(user / "first"), 1}},
                              {"ui/fox", {zr::getFileMD5(user / "second"), 2}}};
        writeFile(package + update::versionFile, version);
        writeFile(package + update::baseManifestFile, update::manifestText(both));
        writeFile(package + "ui/Fox", found);
        DownloadedContent::prepare(folder, content.path);
        return std::filesystem::exists(package);
    };
    EXPECT_TRUE(isKept("22"));
    EXPECT_FALSE(isKept("333"));
}

// The player has installed a newer client. Files from old packs would hide its pictures, texts and prices.
TEST(Update, ANewInstallationKeepsOnlyThePacksThatStillFit) {
    struct {
        const char* name;
        bool isUpdate, hasNewTexts, hasNewWings, isKept;
    } cases[] = {{"an update for this installation", true, false, false, true},
                 {"an update for the former one", true, true, false, false},
                 {"wings that are still the same", false, true, false, true},
                 {"wings that look different now", false, true, true, false}};
    for (const auto& [name, isUpdate, hasNewTexts, hasNewWings, isKept] : cases) {
        SCOPED_TRACE(name);
        TempFolder user, content;
        const std::string folder = user.path + "/", package = DownloadedContent::packageFolder(folder);
        // Writes an installation: `contentSum` stands for all its content, `wings` is the file of
        // the pack ext2. The record is returned as a base for that of the package.
        auto install = [&](const char* contentSum, const char* wings) {
            Value version = Value::Object{{"packageVersion", 1},
                                          {"contentSum", contentSum},
                                          {"fileMapMd5", ""},
                                          {"extList", Value::Object{}},
                                          {"packFolders", Value::Object{{"ext2", Value::List{"model/2103"}}}}};
            writeFile(content / update::versionFile, toJson(version));
            writeFile(content / packFile, wings);
            return version;
        };
        Value record = install("1", "wings");
        // Made from the first installation, before the second replaces it, so the pack always fits
        // the former client.
        const std::string pack = update::manifestText(update::packsOf(content.path).at("ext2"));
        record.set("originVersion", 1);
        record.set("extList", Value::Object{{"ext2", zr::MD5(pack)}});
        writeFile(package + update::versionFile, toJson(record));
        writeFile(package + update::getExtFileMapPath("ext2"), pack);
        writeFile(package + packFile, "wings");
        // Only an update brings a base manifest. Without it the package consists of packs alone,
        // and these may outlive a new installation if their own files are still the same. With it,
        // another contentSum drops everything, even wings that haven't changed.
        if (isUpdate) writeFile(package + update::baseManifestFile, update::manifestText({}));

        install(hasNewTexts ? "2" : "1", hasNewWings ? "other wings" : "wings");
        // The second round checks that a start leaves the package in a state that the next start
        // judges in the same way.
        for (int start = 0; start < 2; ++start) {
            DownloadedContent::prepare(folder, content.path);
            // Without this, the repeated prepare() would look like a start that has failed.
            DownloadedContent::forgetFailedStarts(folder);
            EXPECT_EQ(std::filesystem::exists(package + packFile), isKept);
        }
    }
}

TEST(Update, AServerWithItsOwnAddressCanBeEnteredAndLeft) {
    // Only the address of server 7 offers this update.
    Updates updates("ahead/android");
    Device device(updates);
    auto play = [&](int serverId) {
        EXPECT_EQ(device.settle(), "LoginUI");
        device.until([] { return !master().servers().serverList.empty(); });
        for (const char* screen : {"AccountLoginUI", "LoginNoticeUI"}) uiManager().closeSilently(screen);
        master().login().account = "test";
        master().login().serverId = serverId;
        dynamic_cast<Button&>(device.hand.find("LoginUI/startbtn")).onClick();
        device.until([] { return master().login().connected; });
        return device.wantsRestart ? "restart" : master().login().connected ? "connected" : "stuck";
    };
    constexpr int ahead = 7, usual = 8;
    device.start();
    EXPECT_STREQ(play(ahead), "restart");
    device.start();
    EXPECT_EQ(Servers::lastPlayed().serverId, ahead) << "the title offers what he has chosen";
    // The content now fits this server, so the same choice connects without another download.
    EXPECT_STREQ(play(ahead), "connected");
    EXPECT_TRUE(device.hasOtherVersion());
    Login::backLogin();
    // This server wants the content of the usual address, so the client has to leave the update
    // behind, and it needs a restart for that as well.
    EXPECT_STREQ(play(usual), "restart");
    EXPECT_FALSE(device.hasOtherVersion());
}

TEST(Update, ChoosingAnotherServerEndsTheCheckOfTheFirst) {
    Updates updates("ahead/android");
    Device device(updates);
    device.start();
    device.reachTitle();
    device.until([] { return !master().servers().serverList.empty(); });
    for (const char* screen : {"AccountLoginUI", "LoginNoticeUI"}) uiManager().closeSilently(screen);
    master().login().account = "test";
    master().login().serverId = 7;  // with its own address
    // Delays the answer to the version check, so that the player can change his mind while the
    // client still waits for it.
    device.standIn.web.switches.slow = 1;
    device.hand.tap("LoginUI/startbtn");
    device.until([] { return waitting().isWaiting("version"); });
    device.hand.tap("LoginUI/server/change");
    // Long enough for the delayed answer to arrive. It must no longer open the update screen or
    // restart the client.
    device.hand.wait(3);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ServerUI));
    EXPECT_FALSE(uiManager().isUIOpened(Screen::UpdateUI) || device.wantsRestart);
}

TEST(Update, PacksComeAsFilesOrArchivesOrAreSkipped) {
    struct {
        bool zip, spoilt;
    } cases[] = {{false, false}, {true, false}, {false, true}, {true, true}};
    for (auto [zip, spoilt] : cases) {
        SCOPED_TRACE(testing::Message() << "zip " << zip << ", spoilt " << spoilt);
        Updates updates;
        // Replaces the archive or the single file by one letter, so its sum no longer fits the
        // served record or manifest.
        if (spoilt) writeFile(updates.served + (zip ? "ext2.zip" : packFile), "x");
        Device device(updates);
        device.start([zip](Config& config) {
            config.ExtZip = zip;
            // No server has ext9. It comes first in the list, so it also shows that an unknown
            // pack doesn't hold up the next one.
            config.FirstDownloadExtList = {"ext9", "ext2"};
        });
        if (spoilt) {
            EXPECT_EQ(device.settle(), "asked");
            device.hand.tap("TopTipsUI/ui/confirm");
            device.hand.wait(0.5);
        }
        // The update itself is installed in all four cases. A spoilt pack is only left out.
        EXPECT_EQ(device.settle(), "restart");
        device.start();
        EXPECT_EQ(extPacks().hasExt("ext2"), !spoilt);
        EXPECT_EQ(files().exists(packFile), !spoilt);
    }
}

// The pack smuggles in a table for the start, and a ready.json, whose files the next start would install.
TEST(Packs, MayOnlyContainFilesOfTheirOwnFolders) {
    for (bool zip : {false, true}) {
        SCOPED_TRACE(zip);
        Updates updates;
        const std::map<std::string, std::string> files = {{"config/language.table", "broken"},
                                                          {"model/2103/a", "a"},
                                                          {"model/2103/a/b", "stops the unpacking"},
                                                          {"ready.json", R"(["settings/client.json"])"},
                                                          {"settings/client.json", "{}"}};
        // Sum and size of the table are right, so only its folder, which isn't one of the pack's,
        // can be a reason to refuse it.
        update::Manifest manifest{{"config/language.table", {zr::MD5("broken"), 6}}};
        std::string archive = updates.served + "ext2.zip", listed = update::manifestText(manifest);
        // zip_open would otherwise open the existing archive and add to its files.
        engine::removeAll(archive);
        zip_t* made = zip_open(archive.c_str(), ZIP_CREATE, nullptr);
        // libzip doesn't copy the texts and reads them only in zip_close, so `files` has to live
        // until then.
        for (const auto& [name, text] : files)
            zip_file_add(made, name.c_str(), zip_source_buffer(made, text.data(), text.size(), 0), 0);
        zip_close(made);
        writeFile(updates.served + "config/language.table", "broken");
        writeFile(updates.served + update::getExtFileMapPath("ext2"), listed);
        Value version = parseJson(readFile(updates.served + "version.json"));
        // With the installed version there is no update to fetch, and the test is about the pack
        // alone.
        version.set("packageVersion", installedVersion());
        version.set("extList", Value::Object{{"ext2", zr::MD5(listed)}});
        auto size = std::int64_t(std::filesystem::file_size(archive));
        // The archive gets its true size and sum, so it passes these checks and has to be stopped
        // by what it contains.
        Value packed = Value::Object{{"size", size}, {"md5", zr::getFileMD5(archive)}};
        version.set("extZipList", Value::Object{{"ext2", packed}});
        writeFile(updates.served + "version.json", toJson(version));

        Device device(updates);
        // If the first start had let the smuggled ready.json through, the second would take it for
        // a commit to finish.
        for (int start = 0; start < 2; ++start) {
            device.start([zip](Config& config) {
                config.ExtZip = zip;
                config.FirstDownloadExtList = {"ext2"};
            });
            EXPECT_EQ(device.settle(), "asked");
            EXPECT_FALSE(extPacks().hasExt("ext2"));
        }
        EXPECT_TRUE(engine::listFiles(device.user.path + "/package").empty());
    }
}

TEST(Packs, ArriveAfterATimeWithoutANetwork) {
    for (bool zip : {false, true}) {
        SCOPED_TRACE(zip);
        Updates updates;
        Device device(updates);
        device.start();
        EXPECT_EQ(device.settle(), "restart");
        device.start([zip](Config& config) { config.ExtZip = zip; });
        device.reachTitle();
        DownloadExtLogic& packs = packDownloads();
        // More failures than the test can use up, so each request fails until the switch is set
        // back below.
        device.standIn.web.switches.failNext = 1000;
        packs.download("ext2");
        // Repeated failures must not make the client give up the pack, as they may only mean that
        // there is no network.
        device.until([&] { return packs.failures() >= 3; });
        device.hand.wait(4);
        const std::string archive = updates.served + "ext2.zip", whole = readFile(archive);
        const int failures = packs.failures();
        if (zip) writeFile(archive, "damaged on its way, once");
        device.standIn.web.switches.failNext = 0;
        // The damaged archive has been fetched once the count changes. Only then is the good one
        // put back, so the client certainly meets the bad one first.
        if (zip) device.until([&] { return packs.failures() != failures; });
        writeFile(archive, whole);
        device.hand.wait(4);
        // False would mean that the pack was given up. Neither the lost network nor one damaged
        // archive may lead to that.
        ASSERT_TRUE(packs.hasServerExt("ext2"));
        device.until([] { return extPacks().hasExt("ext2"); });
    }
}

TEST(Packs, TheirFoldersFollowFromTheTables) {
    TestClient game;
    for (const auto& [pack, folders] : Common::extLists("")) {
        // The installed version record repeats the folders that the tables give each pack. If a
        // table moves a folder to another pack, the record has to be made anew, or this comparison
        // fails.
        Value listed = hotUpdate().getVersionInfo()["packFolders"][pack];
        EXPECT_EQ(listed, Value(Value::List(folders.begin(), folders.end()))) << pack;
    }
}

TEST(Packs, WingsHaveASubstituteUntilTheirPackIsThereAndItsAwardIsTakenOnce) {
    TestGame game;
    server::StandIn web("", [] { return gameClock().time(); });
    web.announce(config());
    // The game and the web servers keep separate clocks here, so both are moved on by the same
    // step.
    auto until = [&](auto reached) {
        auto pass = [&] {
            web.pass(0.01);
            game.run(0.01);
        };
        return untilReally(pass, reached);
    };
    DownloadExtLogic& packs = packDownloads();
    EXPECT_TRUE(ResManager::checkIsUseReplaceRes("ext2"));
    uiManager().openUI(Screen::DownloadUI);
    game.hand.tap("ok");
    // The tap has only started the version check. The stop must hold when the answer arrives, or
    // the download would begin against the player's wish.
    DownloadExtManager::stopDownload();  // before the server has told its version
    ASSERT_TRUE(until([] { return hotUpdate().getLastCheckVersionTime() != 0; }));
    EXPECT_FALSE(packs.isRunning());

    game.hand.tap("ok");
    ASSERT_TRUE(until([&] { return packs.isRunning(); }));
    // Has the effect of leaving Wi-Fi: onNetworkChange pauses the manual download, and the button
    // then offers to continue.
    eventBus().dispatch(Event::NetWorkTypeChange{NETWORK_CLASS_4G});
    EXPECT_FALSE(packs.isRunning());
    EXPECT_EQ(game.text("ok/label"), "继续");

    // The network is still 4G, but the player has now decided to go on, so nothing pauses the
    // download again.
    game.hand.tap("ok");
    ASSERT_TRUE(until([] { return !ResManager::checkIsUseReplaceRes("ext2"); }));
    EXPECT_EQ(game.text("downloadtxt"), "0.48MB/0.48MB");
    std::int64_t before = game.player.data.bindGold;
    game.hand.tap("ok");
    // The tap has already taken the award, and this asks for it a second time. The server pays
    // once, so the balance rises by 500 and not by 1000.
    network().sendMsg(CS_GET_PACKAGE_AWARD{});
    game.run(0.5);
    EXPECT_EQ(game.player.data.bindGold, before + 500);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::DownloadUI));
    EXPECT_FALSE(FuncOpen::checkFuncOpenWithoutClose(RES_DOWNLOAD));
}
