/*
 * Plays through the older character window by tapping nodes and reading their texts. Each test has
 * the server give the player something first, then opens a page and checks both the display and
 * the effect of a button. The runs between the steps give messages and animations time to pass.
 */
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/dress/Dress.h"
#include "modules/dress/DressServer.h"
#include "modules/master/SkillServer.h"
#include "modules/title/TitleInfo.h"
#include "modules/title/TitleServer.h"
#include "modules/unused/charWindows/CharScreens.h"
#include "tests/TestGame.h"

TEST(OldCharPages, APassiveSkillIsLearntAndAnActiveOneShowsItsPractice) {
    const std::string page = "OldCharUI/page:skill/";
    TestGame game;
    server::giveItem(game.player, 2518002, 1, BagSource::OTHER);
    game.run(0.2);
    openOldCharUI("skill");
    game.run(1);
    EXPECT_EQ(game.text(page + "describe/levelup/txtcon"), "内修秘卷：1/1");
    game.hand.tap(page + "describe/levelup/jihuo");
    // Raising the skill needs the server's answer, so the game must run before the level is read.
    game.run(0.2);
    EXPECT_EQ(game.text(page + "describe/base/skilllevel"), "1/6");

    game.hand.tap(page + "skill/skill01/skill2");
    // No run is needed after the tap, because choosing a cell redraws the sheet at once.
    EXPECT_EQ(game.text(page + "describe/skillexp/txtexp"), "0/100");
    EXPECT_EQ(game.text(page + "describe/base/skillcd"), "6秒");
    EXPECT_FALSE(game.hand.find(page + "describe/levelup").isVisible());
}

TEST(OldCharPages, ATimedCostumeIsWornAndATitleTakenOff) {
    const std::string costumes = "OldCharUI/page:dress/", titles = "OldCharUI/page:title/";
    TestGame game;
    server::giveDressQuietly(game.player, 21010004, 3);
    server::giveTitle(game.player, 5063);
    game.run(1.5);
    uiManager().closeUI(Screen::DressGetUI);
    openOldCharUI("dress");
    game.run(0.5);
    EXPECT_EQ(game.text(costumes + "titlelist/inner/item1_1/txtisubitem"), lang(70154, 1, 4));
    // This is the header of group 3, the second suit; touching it chooses the suit's first
    // costume.
    game.hand.tap(costumes + "titlelist/inner/item3_0");
    game.run(0.5);
    // Three days were given and some seconds have passed, hence 2 days and 23 hours.
    EXPECT_EQ(game.text(costumes + "activatetime/txtactivate"), lang(69921, 2, 23));
    EXPECT_EQ(game.text(costumes + "propertyshow/txtproperty3"), "+400");
    // On the costume page this button puts the costume on, but on the title page below it takes
    // the title off.
    game.hand.tap(costumes + "undress");
    game.run(0.2);
    EXPECT_EQ(game.player.data.dressId, 21010004);

    game.hand.tap("OldCharUI/left/title");
    game.run(0.5);
    // Under a day the time shows as a clock; the seconds are left out of the check because they
    // run on.
    EXPECT_TRUE(game.text(titles + "activatetime/txtactivate").starts_with("23:59:"));
    EXPECT_EQ(game.text(titles + "propertyshow/txtproperty2"), "+0");
    game.hand.tap(titles + "undress");
    game.run(0.2);
    EXPECT_EQ(TitleInfo::getId(), 0);
    EXPECT_TRUE(game.hand.find(titles + "dress").isVisible());
}
