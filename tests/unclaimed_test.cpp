/*
 * Moves the server's clock on by a day or by weeks and looks at what has been mailed to the
 * player. Awards that he earned but didn't take must come by mail, and those he took must not come
 * again. For hunts that a player of level 5 can't enter yet, nothing may come.
 */
#include "config/ArenaRow.h"
#include "config/DupRow.h"
#include "config/SwordPoolRow.h"
#include "modules/master/Master.h"
#include "protocol/ArenaProtocol.h"
#include "protocol/DupProtocol.h"
#include "protocol/MailProtocol.h"
#include "protocol/SwordPoolProtocol.h"
#include "server/Deeds.h"
#include "tests/TestGame.h"

TEST(Unclaimed, HonourAndBoxesOfADayAreMailedIfNotTaken) {
    constexpr int textArena = 50105002, textPool = 50156004;
    TestGame game(60);
    game.run(1);
    for (bool isTaken : {true, false}) {
        server::did(game.player, {server::Did::passDupKind, int(DupType::ADVANCE)});
        if (isTaken) {
            game.player.ask(CS_ARENA_GET_AWARD{});
            game.player.ask(CS_ROMO_LIVENESS_AWARD{1});
        }
        game.server.skip(24 * 3600);
        game.run(0.5);
        std::size_t mails = isTaken ? 0 : 1;
        EXPECT_EQ(game.mailed(textArena).size(), mails);
        // Expects as many copies of the award as mails: an empty list if it was taken, one entry
        // if not.
        EXPECT_EQ(game.mailed(textPool), std::vector<Awards>(mails, conf::romo_award_cfg().at(1).award));
    }
    std::int64_t before = master().attributes().honor;
    game.player.ask(CS_MAIL_RECEIVE{});
    game.run(0.5);
    // Receiving the mail must pay out exactly the award, neither less nor twice.
    EXPECT_EQ(master().attributes().honor, before + getAwardConfig(0).ranking_award);
}

TEST(Unclaimed, HuntsThatAreStillLockedSendNoMail) {
    constexpr int textLeftOver = 50147001;
    TestGame game(5);
    for (int weeks = 0; weeks < 2; ++weeks) {
        game.server.skip(7 * 24 * 3600);
        game.run(0.5);
    }
    EXPECT_TRUE(game.mailed(textLeftOver).empty());
}
