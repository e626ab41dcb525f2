/*
 * Checks the player menu and the inspection window by the texts and the visibility of their nodes.
 * The first two tests run against a test server, with bots as the inspected players. The last one
 * feeds replies to a client by hand, so that it can deliver them late, twice or about the wrong
 * player or line.
 */
#include "core/dialogs/PlayerMenuUI.h"
#include "core/utils/Lang.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/mount/MountServer.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "modules/playerInfo/ui/PlayerInfoUI.h"
#include "tests/TestGame.h"

namespace {

// A page's path uses its tab's pageKey if there is one and else its pageName, so all growth lines
// are found under "page:line".
const std::string character = "PlayerInfoUI/page:char/", line = "PlayerInfoUI/page:line/";
// Items count from 1: the character is item 1 and the first growth line item 2.
const std::string tab = "PlayerInfoUI/left/tablist/inner/item";

// The window must be open.
std::size_t tabCount() { return uiManager().opened<PlayerInfoUI>()->tabs().size(); }

}

TEST(Inspection, AMenuOpenedByIdGetsLevelAndGuild) {
    TestGame game;
    server::Player& stranger = *game.server.bots()[0];
    stranger.data.guildName = "流云山庄";
    const std::string card = "PlayerMenuUI/content/infoCon/";
    // Only the id is given, so the level and the guild expected below can come only from the
    // server's card.
    showPlayerMenyUI({.playerId = stranger.id, .btnList = {PlayerMenu::CheckInfo}});
    game.run(0.5);
    EXPECT_EQ(game.text(card + "lvTxt"), std::to_string(stranger.data.level));
    EXPECT_EQ(game.text(card + "guildTxt"), lang(50101042, stranger.data.guildName));

    showPlayerMenyUI({.playerId = stranger.id, .btnList = {PlayerMenu::CheckInfo}});
    // Opened before the reply to the menu above can arrive, as the game doesn't run in between.
    // That late card must not replace the 5 given here.
    showPlayerMenyUI({.playerId = game.server.bots()[2]->id, .btnList = {PlayerMenu::CheckInfo}, .playerLv = 5});
    game.run(0.5);
    EXPECT_EQ(game.text(card + "lvTxt"), "5") << "what is told of one isn't shown of the next";
}

TEST(Inspection, ShowsEachPlayersOwnPiecesAndLines) {
    TestGame game;
    // The first has all seven lines open and the second only one, which with the character's tab
    // makes 8 and 2 tabs.
    server::Player &veteran = *game.server.bots()[0], &newcomer = *game.server.bots()[2];
    showPlayerMenyUI({.playerId = veteran.id, .btnList = {PlayerMenu::CheckInfo}});
    game.hand.tap("PlayerMenuUI/content/btnCon/1");
    game.run(0.5);
    EXPECT_EQ(game.text(character + "bottom/name/lblName"), veteran.data.playerName);
    EXPECT_EQ(game.text(character + "right/baseatt/att3/val"), std::to_string(veteran.data.maxHp));
    EXPECT_EQ(tabCount(), 8u);

    // The window is still open and must change over to the new player.
    openShowInfoUI(newcomer.id);
    game.run(0.5);
    EXPECT_EQ(game.text(character + "right/fight/fightlabel"), std::to_string(newcomer.data.fight));
    EXPECT_EQ(tabCount(), 2u);
    game.hand.tap(tab + "2");
    game.run(0.5);
    // Computed by the same functions that describeLine uses for its reply.
    std::int64_t attack = server::toAttributes(server::attributesOf(newcomer, TYPE_ZQ))[UPDATE_ATTACK];
    EXPECT_EQ(game.text(line + "right/baseatt/att1/val"), std::to_string(attack));
    EXPECT_EQ(game.text(line + "right/skillNode/skill1/skilllv"), "1级");
    // The fourth skill isn't learnt yet: its level is 0, and the text stays empty.
    EXPECT_EQ(game.text(line + "right/skillNode/skill4/skilllv"), "");
    EXPECT_EQ(game.text("PlayerInfoUI/top/uititle"), lang(70909));
    game.hand.tap(line + "right/operate/contrast");
    EXPECT_EQ(game.said(), list(lang(70549)));

    EXPECT_TRUE(game.hand.find(line + "right/operate").isVisible());
    openShowInfoUI(game.player.id);
    game.run(0.5);
    EXPECT_FALSE(game.hand.find(character + "right/operateatt").isVisible());  // the player can't befriend himself
}

TEST(Inspection, RepliesAboutAnotherPlayerOrLineAreNotDrawn) {
    TestClient game;
    const PlayerId first{5}, second{6};
    auto shows = [&](const std::string& path) { return game.hand.find(path).isVisible(); };
    // The worn piece in place 1 lets the test see later whether anything of this player is left in
    // the second one's window.
    const SC_OTHER_PLAYER_INFO aboutFirst{
        {.playerId = first, .dressId = 21010001, .equipList = {{.itemTId = 9011001, .pos = 1}}}};
    openShowInfoUI(first);
    game.receive(aboutFirst);
    openShowInfoUI(second);
    // The same reply again, now late: the window is already about the second player.
    game.receive(aboutFirst);
    game.receive(SC_OTHER_MODULE{first, {}});
    EXPECT_FALSE(shows(character + "bottom"));
    // Had the first player's empty list been used, only the character's tab would be left.
    EXPECT_EQ(tabCount(), 8u);

    game.receive(SC_OTHER_MODULE{second, {MOUNT_HORSE, MOUNT_WING}});
    game.receive(SC_OTHER_PLAYER_INFO{{.playerId = second, .dressId = 21010001}});
    EXPECT_TRUE(shows(character + "bottom"));
    // The second player wears nothing, so the first one's piece must be gone from the cell.
    EXPECT_FALSE(dynamic_cast<ItemGrid&>(game.hand.find(character + "bottom/equip1")).isValid());

    game.hand.tap(tab + "2");
    // The hit value of 9 is there to be noticed if it stays on the page when the wings are shown.
    game.receive(
        SC_OTHER_MODULE_DATA{{.playerId = second, .moduleId = MOUNT_HORSE, .step = 1, .attrList = {{UPDATE_HIT, 9}}}});
    // Looks the model up anew at each call, since a change of line replaces it. There must be one,
    // as front() needs a child.
    auto model = [&] {
        return dynamic_cast<Control&>(game.hand.find(line + "bodyshow/bodynode")).getChildren().front();
    };
    std::string horse = model()->getName();
    game.hand.tap(tab + "3");
    // With only mount and wings open, item 3 is the wings, and 5 is their otherInfoType.
    EXPECT_EQ(game.sent<CS_OTHER_PLAYER_INFO>().back(), (CS_OTHER_PLAYER_INFO{second, 5}));
    // Each of these two replies fails one half of the page's check: the first has the right player
    // but the wrong line, the second the right line but the wrong player.
    game.receive(SC_OTHER_MODULE_DATA{{.playerId = second, .moduleId = MOUNT_HORSE, .step = 1}});
    game.receive(SC_OTHER_MODULE_DATA{{.playerId = first, .moduleId = MOUNT_WING, .step = 1}});
    EXPECT_FALSE(shows(line + "right"));
    game.receive(SC_OTHER_MODULE_DATA{{.playerId = second, .moduleId = MOUNT_WING, .step = 1}});
    EXPECT_TRUE(shows(line + "right"));
    EXPECT_EQ(game.text(line + "right/baseatt/att4/val"), "0");  // the wings' value, not the mount's
    // Both lines are at step 1, so this fails if the page compares only the steps.
    EXPECT_NE(model()->getName(), horse);

    const BagUnit feather{.itemId = 77, .itemTId = 15010001, .cnt = 1, .step = 2, .refinement_lv = 3};
    game.receive(SC_OTHER_MODULE_DATA{{.playerId = second, .moduleId = MOUNT_WING, .step = 1, .equipList = {feather}}});
    game.hand.tap(line + "bottom/equipNode/equip1");
    game.run(0.3);
    const CS_EQUIP_DETAIL_TID asked = game.sent<CS_EQUIP_DETAIL_TID>().back();
    // The tip must ask with itemId 0 instead of the 77 received, because the piece isn't in the
    // player's own bags, but must keep the refinement level of 3.
    EXPECT_EQ(std::pair(asked.itemId, asked.refinement_lv), std::pair(0l, 3));
    game.hand.run("key back");

    // The reference keeps the old model alive, so a new one can't get the same address and pass
    // for it.
    Ref<DisplayObject> before = model();
    game.receive(SC_OTHER_MODULE{second, {MOUNT_HORSE, MOUNT_WING}});  // as after a lost connection
    game.receive(SC_OTHER_MODULE_DATA{{.playerId = second, .moduleId = MOUNT_WING, .step = 1}});
    // The tabs are the same, so the page isn't rebuilt, and the step is the same, so the model
    // stays.
    EXPECT_EQ(model(), before);
}
