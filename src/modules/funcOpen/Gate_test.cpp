/*
 * Checks that a gate reports just the first failing condition, in the order of its calls, and that
 * missing gold opens a window while missing honor gives a message.
 */
#include "modules/funcOpen/Gate.h"

#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"
#include "tests/TestClient.h"

TEST(Gate, OnlyTheFirstFailingConditionIsShown) {
    TestClient game;
    master().attributes().level = 10;
    Gate levelFirst = Gate().entry(ENTRY_SHOP).level(30).pay("honor", 5);
    Gate moneyFirst = Gate().pay("honor", 5).level(30);
    // ok() adds nothing to said(), so both messages collected below come from the two checkOrSay()
    // calls.
    EXPECT_FALSE(levelFirst.ok());
    EXPECT_TRUE(game.said().empty());
    EXPECT_FALSE(levelFirst.checkOrSay());
    EXPECT_FALSE(moneyFirst.checkOrSay());
    EXPECT_EQ(game.said(), list<std::string>(lang(21022), "荣誉不足"));

    master().attributes().level = 30;
    master().attributes().honor = 5;
    EXPECT_TRUE(levelFirst.checkOrSay());
    EXPECT_FALSE(pay::checkOrSay("gold", 1));  // offers to recharge
    game.run(0.2);
    EXPECT_EQ(uiManager().getTopUIName(), "TipsUI");
}
