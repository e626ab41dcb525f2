/*
 * Tests the commands from the panel to the server and back. TestGame is used where a server must
 * answer, TestClient where only the client's side counts. choose() fills the edit box by taps as a
 * player would, while answerTo() sends a command past the panel and returns the last message
 * shown. Expected answers are the numbers of the server's Answer texts, from 103310 on.
 */
#include "config/GmCommandRow.h"
#include "core/ui/EditBox.h"
#include "core/ui/PopUps.h"
#include "core/utils/Lang.h"
#include "modules/download/DownloadLogic.h"
#include "modules/gm/Gm.h"
#include "modules/gm/GmDefine.h"
#include "modules/gm/GmServer.h"
#include "modules/guide/GuideInfo.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "platform/engine/Director.h"
#include "platform/engine/Files.h"
#include "protocol/GmProtocol.h"
#include "tests/TestGame.h"

namespace {

// The cast to a reference throws if the node isn't an edit box, so a changed layout fails here and
// not at a later null.
EditBox& editBox(const TestClient& game) { return dynamic_cast<EditBox&>(game.hand.find("GMUI/inputEditBox")); }

// Opens a tab, taps a cell and returns the text this puts into the edit box. Lines and cells count
// from 1, as in the layout's names.
std::string choose(TestClient& game, const std::string& type, int line, int cell) {
    game.hand.tap("GMUI/type/" + type);
    game.hand.tap("GMUI/choice/inner/item" + std::to_string(line) + "/item" + std::to_string(cell));
    return editBox(game).getText();
}

std::string answerTo(TestGame& game, const std::string& command) {
    popUps().clear();  // waiting windows would replace the answer
    network().sendMsg(CS_GM_COMMAND{command});
    // Gives the command time to reach the server and the answer time to come back.
    game.run(0.2);
    return game.said().back();
}

}

TEST(Gm, OnlyAGameMasterMayUseCommandsAndHisRightIsSaved) {
    TempFolder folder;
    {
        // The block ends the first game before the second one opens the same database, so the
        // second sees only what was saved.
        TestGame game(folder.path + "/players.db");
        EXPECT_FALSE(isGmOpen());
        EXPECT_EQ(answerTo(game, "set yuanbao 99999 0"), lang(103310));
        // The refused command must leave the gold as it was.
        EXPECT_EQ(game.player.data.gold, 2888);
        server::setGameMaster(game.player, true);
    }
    TestGame game(folder.path + "/players.db");
    // Nobody grants the right in this second game: it comes from the database and reaches the
    // client on entry.
    EXPECT_TRUE(isGmOpen());
    uiManager().openUI(Screen::GMUI);
    EXPECT_EQ(choose(game, "currency", 1, 4), "set lvl 45");
    game.hand.tap("GMUI/send");
    EXPECT_EQ(choose(game, "item", 3, 2), "add item 8010002 1 0 1 0");
    game.hand.tap("GMUI/send");
    game.run(0.6);
    EXPECT_EQ(master().attributes().level, 45);
    EXPECT_EQ(Bag::getCntByItemTId(8010002), 1);
}

// All cases run in turn on one player, so the order matters. The refused commands on gold expect
// the 9 set by the second case, and "equip" raises the attack of 220 set just before it to 670.
TEST(Gm, CommandsChangeThePlayerOrSayWhyNot) {
    TestGame game;
    server::setGameMaster(game.player, true);
    struct {
        const char* command;
        int answer;
        std::int64_t PlayerData::* field;
        std::int64_t then;
    } cases[] = {{"set yuanbao 7 1", 103311, &PlayerData::bindGold, 7},
                 {"set yuanbao 9 0", 103311, &PlayerData::gold, 9},
                 {"dec guild_fame 1000", 103311, &PlayerData::guildDonate, 0},
                 {"add exp 150", 103311, &PlayerData::level, 2},
                 {"set gj 220", 103311, &PlayerData::attack, 220},
                 {"equip 9011003 0", 103311, &PlayerData::attack, 670},
                 {"set hp 9999999", 103311, &PlayerData::hp, 1700},
                 {"set hpmax 500", 103311, &PlayerData::hp, 500},
                 {"active dress 21010003 0", 103311, &PlayerData::dressId, 21010003},
                 {"active dress xxx 0", 103313, &PlayerData::dressId, 21010003},
                 {"set yuanbao -5 0", 103313, &PlayerData::gold, 9},
                 {"add yuanbao 99999999999999999999", 103313, &PlayerData::gold, 9},
                 {"equip 7170001 0", 103314, &PlayerData::attack, 670},
                 {"add item 4 1", 103314, &PlayerData::gold, 9},
                 {"maze 1", 103312, &PlayerData::gold, 9},
                 {"", 103312, &PlayerData::gold, 9}};
    for (const auto& c : cases) {
        // Both the answer and the field are checked, so a refused command that still changed
        // something would fail.
        EXPECT_EQ(answerTo(game, c.command), lang(c.answer)) << c.command;
        EXPECT_EQ(master().attributes().*c.field, c.then) << c.command;
    }
    EXPECT_EQ(Bag::getCntByItemTId(9011001), 1);  // the sword that the player wore before
    answerTo(game, "add item 18010001 1 " + std::to_string(gameClock().time()) + " 1");  // as the panel writes it
    // The time sent is already past for the server, which replaces it with one a day ahead. An
    // item kept with the sent time would fail here.
    EXPECT_GT(Bag::getItemByItemTId(18010001)->expTime, game.server.now());
    answerTo(game, "add skill 2");
    EXPECT_EQ(master().skills().skillList.at(2).skillLevel, 2);
    answerTo(game, "clear bp");
    EXPECT_TRUE(Bag::getBagByType(BagType::BAG).empty());
}

TEST(Gm, EveryItemOfTheListsExists) {
    TestClient game;
    for (const GmCommandRow& entry : conf::gm_command().rows()) {
        // Covers "item" and "deadlineitem", whose values are item ids. Only an entry's first type
        // is looked at.
        if (!entry.types.at(0).ends_with("item")) continue;
        EXPECT_EQ(Item::getItemName(int(entry.value)), lang(entry.label));
    }
}

TEST(Gm, TheChosenEntryDecidesWhetherClientOrServerRunsTheText) {
    TestClient game;
    uiManager().openUI(Screen::GMUI);
    // Nothing is chosen yet, so even the empty text goes to the server.
    game.hand.tap("GMUI/send");
    EXPECT_EQ(game.sent<CS_GM_COMMAND>(), list(CS_GM_COMMAND{""}));
    game.hand.tap("130,400");  // a tap on the window's background doesn't close the window

    game.hand.tap("GMUI/type/deadlineitem");
    std::int64_t chosenAt = gameClock().time();
    // Lets the clock move on, to show that the command holds the time when the tab was opened. The
    // second tap on the same tab must not renew it.
    game.run(5);
    EXPECT_EQ(choose(game, "deadlineitem", 1, 1), "add item 18010001 1 " + std::to_string(chosenAt) + " 1");

    guideInfo().setGuide(true);
    EXPECT_EQ(choose(game, "other", 3, 3), "2");
    // "horse" is no number, so the action fails and the panel stays open for the next try.
    editBox(game).setText("horse");
    game.hand.tap("GMUI/send");
    editBox(game).setText("70");  // opens function 70, which ends the guide
    game.hand.tap("GMUI/send");
    game.run(1);
    EXPECT_FALSE(guideInfo().isGuide());
    EXPECT_FALSE(uiManager().isUIOpened(Screen::GMUI));
    // The chosen entry carries an action, so neither text may reach the server.
    EXPECT_TRUE(game.sent<CS_GM_COMMAND>().empty());
}

TEST(Gm, TheClientRunsSomeCommandsItself) {
    TestClient game;
    // Saved out of order to test the sorting: by text, "ext10" would come before "ext2". The sixth
    // pack in the message, ext1, isn't saved here.
    for (const char* pack : {"ext11", "ext2", "ext10", "ext3", "ext12"}) hotUpdate().saveExtVersion(pack, {});
    runFrontAction(FRONT_LIST_PACKS, "");
    EXPECT_EQ(game.said().back(), "ext1,ext2,ext3,ext10,ext11,<br></br>ext12,");
    runFrontAction(FRONT_FPS_45, "");
    EXPECT_DOUBLE_EQ(director().getAnimationInterval(), 1.0 / 45);

    std::string folder = files().writablePath();
    // A setting that has nothing to do with the area; the last line checks that it is still there.
    engine::writeFile(folder + "settings.json", R"({"FPS": 30})");
    auto areaAfter = [&](const char* text) {
        runFrontAction(FRONT_AREA_FIRST, text);
        // Reads the settings from disk again, since saving an area doesn't change the running
        // configuration.
        return readConfig(contentFolder(), folder).Area;
    };
    EXPECT_EQ(areaAfter("korea"), "");  // refused, as this isn't a development install
    config().IsDev = true;
    EXPECT_EQ(areaAfter("korea"), "korea");
    // The dots, the slash and the quote are refused, so the area saved before stays.
    EXPECT_EQ(areaAfter("../\"x"), "korea");
    EXPECT_EQ(readConfig(contentFolder(), folder).FPS, 30);
}
