/*
 * Checks the settings from the stored text through the windows to the server's side. Some tests
 * call Settings directly; others tap controls by their path and then look at the file, the
 * messages sent or the server's player. Where a message has to travel, the game runs for a moment
 * before the check. Two helpers serve several tests: one switches the account and server, the
 * other reads the saved settings back.
 */
#include "config/SettingsRow.h"
#include "core/scene/MainScene.h"
#include "core/utils/Lang.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "modules/settings/Settings.h"
#include "modules/settings/SettingsLogic.h"
#include "modules/settings/SettingsServer.h"
#include "platform/base/Json.h"
#include "platform/engine/Files.h"
#include "platform/engine/Store.h"
#include "protocol/NoticeProtocol.h"
#include "tests/TestWorld.h"

// The login fields must be set before the update, which picks the choices by account and server.
static void logIn(const std::string& account, int serverId) {
    master().login().account = account;
    master().login().serverId = serverId;
    Settings::update();
}

// A second Store opened on the same file shows what was really written, not what the running game
// still holds in memory.
static Value settingsOnDisk() {
    engine::Store fresh(files().writablePath() + "store.json");
    return parseJson(fresh.getString("settings"));
}

// The switch is on by default, so a false can only come from the stored choice of account 甲 on
// server 1. Server 2 must not see it, and a return to server 1 must bring it back.
TEST(Settings, EachAccountAndServerHasItsOwnAndTheOldestAreDropped) {
    TestClient game;
    logIn("甲", 1);
    Settings::setSettings(SETTINGS_ID_HOOK_XINFA, false);
    Settings::setSettings("unknown", 7);
    logIn("甲", 2);
    EXPECT_TRUE(Settings::isOn(SETTINGS_ID_HOOK_XINFA));
    logIn("甲", 1);
    EXPECT_FALSE(Settings::isOn(SETTINGS_ID_HOOK_XINFA)) << "a stored false holds over the default";
    EXPECT_TRUE(Settings::getSettings("unknown").isNull());

    // Servers 3 to 7 make five new entries, as many as are kept. Both entries of 甲 are pushed out,
    // so the next login there finds the default again.
    for (int server = 3; server < 8; ++server) logIn("乙", server);
    EXPECT_EQ(settingsOnDisk().list().size(), SettingsLogic::MAX_SAVE_ACCOUNT_NUM);
    logIn("甲", 1);
    EXPECT_TRUE(Settings::isOn(SETTINGS_ID_HOOK_XINFA));
}

TEST(Settings, DamagedOnesArePutAsideAndTheDefaultsHold) {
    TestClient game;
    // The text breaks off in the middle of a value, so it can't be parsed. The switch must then be
    // off, although the fragment seems to turn it on.
    store().setString("settings", R"([{"maskSound": tr)");
    Settings::init();
    EXPECT_FALSE(Settings::isOn(SETTINGS_ID_MASK_SOUND));
    // Saving writes new settings under the usual key; the broken text must survive this under its
    // own key, letter for letter.
    Settings::save();
    EXPECT_EQ(store().getString("settings.damaged"), R"([{"maskSound": tr)");
}

TEST(Settings, ChangedSwitchesAreSavedAtOnce) {
    TestGame game;
    Settings::openSettingUI();
    game.hand.tap("page:settings/music");
    EXPECT_TRUE(audioEngineManager().isPauseMusic());
    game.hand.tap("page:settings/friend");
    // The music stops within the tap itself, but the refusal has to reach the server first, which
    // takes this short run.
    game.run(0.1);
    EXPECT_TRUE(server::refuses(game.player, SETTINGS_ID_MASK_FRIEND));

    EXPECT_TRUE(settingsOnDisk()[0][SETTINGS_ID_MASK_MUSIC].truth()) << "though the phone may end the game now";
    game.hand.tap("tabbar/hook");
    game.hand.tap("page:hook/skill3");
    EXPECT_FALSE(settingsOnDisk()[0][SETTINGS_ID_HOOK_SKILL3].truth(true));
}

TEST(Settings, ASwitchChangedDuringADisconnectReachesTheServer) {
    TestWorld game;
    game.logIn();
    game.run(1);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    Settings::openSettingUI();
    game.run(1);
    // The server must be out of reach before the connections are dropped, or the client could be
    // back in the game before the switch is tapped.
    game.reachable = false;
    game.server.dropAll();
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
    game.hand.tap("page:settings/friend");
    game.reachable = true;
    ASSERT_TRUE(game.until([] { return network().isEnterGame; }));
    game.run(1);
    EXPECT_TRUE(server::refuses(game.player, SETTINGS_ID_MASK_FRIEND));
    // Both sides are compared: the server must refuse friendships, and the client must still hold
    // the choice after the server's list has come in.
    EXPECT_TRUE(kept<SettingsInfo>().getSysServerSettings(SETTINGS_ID_MASK_FRIEND));
}

TEST(Settings, HiddenEffectsIncludeThePetalsOfEachMap) {
    TestWorld game;
    auto arePetalsShown = [] { return mainScene().getChild<Control>("weatherLayer")->getChildrenCount() > 0; };
    EXPECT_TRUE(arePetalsShown());
    Settings::setSettings(SETTINGS_ID_MASK_EFFECT, true);
    EXPECT_FALSE(arePetalsShown());
    // The new map brings its own petals, so the switch has to work on a map entered later as well
    // as on the one shown when it was set.
    game.server.command("go 102");
    game.run(2);
    EXPECT_FALSE(arePetalsShown());
    Settings::setSettings(SETTINGS_ID_MASK_EFFECT, false);
    EXPECT_TRUE(arePetalsShown());
}

TEST(Settings, ANewPictureComesBackFromTheServer) {
    TestGame game;
    Settings::openSettingUI();
    game.hand.tap("page:settings/btnAvatar");
    game.hand.tap("line2/inner/item2");
    game.hand.tap("AvatarSettingsUI/ok");
    game.run(0.2);
    // The check reads the client's attributes, which the window doesn't write itself, so the
    // picture must have gone to the server and back. The expected id depends on the sex, since
    // each has its own rows.
    EXPECT_EQ(master().attributes().avatar, game.player.data.sex == 1 ? 5 : 105);
}

TEST(Settings, TheDefaultPictureHasThePlayersSex) {
    TestWorld game;
    for (int sex : {SEX_WOMAN, SEX_MAN}) {
        EXPECT_EQ(conf::avatar().at(PlayerChecks::getDefaultAvatrId(sex)).sex, sex);
    }
}

TEST(Settings, PushSwitchesReachThePhonesFile) {
    TestClient game;
    logIn("甲", 1);
    uiManager().openUI(Screen::PushSettingsUI);
    EXPECT_EQ(game.text("list/inner/item1/week"), "每日");
    EXPECT_EQ(SettingsLogic::getWeekTxt({1, 3, 7}), "每周一、三、日");
    // Both lines start switched off, so one tap each turns them on. The file is compared after the
    // window has closed, because closing is what updates the tags.
    game.hand.tap("list/inner/item1");
    game.hand.tap("list/inner/item4");
    uiManager().closeUI(Screen::PushSettingsUI);
    EXPECT_EQ(engine::readFile(files().writablePath() + "tags.json"), R"({"camp":true,"feast":true})");
}

TEST(Settings, FeedbackHasItsLengthAndAPause) {
    TestClient game;
    Settings::openFeedBackUI();
    auto send = [&](std::size_t letters) {
        game.hand.tap("FeedBackUI/input");
        game.hand.type(std::string(letters, 'a'));
        game.hand.tap("FeedBackUI/commit");
        return game.sent<CS_ADVICE_FEEDBACK>();
    };
    game.hand.tap("types/type2");
    // With 29 letters the text is one short of the minimum, so nothing may be sent.
    EXPECT_TRUE(send(29).empty());
    uiManager().closeUI(Screen::FeedBackUI);  // as a tap beside the window does
    Settings::openFeedBackUI();
    // Showing the window sets the kind back to the first, so the second must be tapped again. The
    // 29 letters are still there, and one more makes the 30 that are expected.
    game.hand.tap("types/type2");
    EXPECT_EQ(send(1), list(CS_ADVICE_FEEDBACK{2, std::string(30, 'a')}));
    EXPECT_TRUE(send(1).empty());
    EXPECT_EQ(game.said().back(), lang(80006));
    // The button opens when the time left falls below 0, which is in the 16th second, and it is
    // looked at once a second; 17 seconds cover both.
    game.run(17);
    EXPECT_EQ(send(30).size(), 1u);  // the pause of 15 seconds is over
}
