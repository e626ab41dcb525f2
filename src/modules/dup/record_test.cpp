/*
 * Hands made-up results and server messages to a client and checks what it lists, asks or sends
 * back. Covered are the order and merging of award cells, the end of a run at a quest's wave, the
 * red dot of a gift and the question before a purchase. Game time has to run between a purchase
 * and the check of its window.
 */
#include "config/ItemDefine.h"
#include "core/utils/Lang.h"
#include "modules/dup/DupLogic.h"
#include "modules/dup/result/ResultAwards.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"
#include "tests/TestClient.h"

static std::vector<std::pair<int, std::int64_t>> cellsOf(const DupResult& result) {
    std::vector<std::pair<int, std::int64_t>> cells;
    for (const ResultAward& award : listResultAwards(result)) cells.emplace_back(award.itemTId, award.cnt);
    return cells;
}

TEST(DupRecord, AResultListsFirstAwardsFirstAndMergesOnlyAfterASweep) {
    TestClient game;
    using Cells = std::vector<std::pair<int, std::int64_t>>;
    using enum DupResult::Mode;
    constexpr int stone = STRENGTH_STONE_TID, rose = 17010001, fame = FAME_ITEM_TID;
    DupAwardGroups groups{{{{stone, 2}, {fame, 140}}}, {{{rose, 1}}, DupAwardType::firstPass}, {{{stone, 3}}}};

    EXPECT_EQ(cellsOf({fight, DupType::STORY, 3001, groups}), (Cells{{rose, 1}, {stone, 2}, {fame, 140}, {stone, 3}}));
    EXPECT_EQ(cellsOf({wipe, DupType::STORY, 3001, groups}), (Cells{{rose, 1}, {stone, 5}, {fame, 140}}));
    // The dungeon's own award contains 100 fame, so the 140 are split, and the 40 move ahead of
    // the usual awards.
    EXPECT_EQ(cellsOf({fight, DupType::MATCH, 6001, groups}),  // 40 of the fame is for the team
              (Cells{{rose, 1}, {fame, 40}, {stone, 2}, {fame, 100}, {stone, 3}}));

    Dup::record().setDupId(6100, false);
    Dup::record().refreshDropItemData({{rose, 2}, {GOLD_TID, 1}, {rose, 1}});
    // The drops hold 2 and 1 roses, which join the one already listed: 1 + 2 + 1 = 4. Gold is new
    // and goes to the end.
    EXPECT_EQ(cellsOf({fight, DupType::MARRY, 6100, {groups[1]}}), (Cells{{rose, 4}, {GOLD_TID, 1}}));
}

TEST(DupRecord, TheWaveThatAQuestAsksForEndsTheRunOnce) {
    TestClient game;
    Dup::noteQuest(false, 3);
    // Wave 3 is passed only when wave 4 begins, so the report is due then. The 0 for wave 5 shows
    // that it is not repeated, and that sent() returns only what is new.
    for (auto [wave, reports] : {std::pair(3, 0u), {4, 1u}, {5, 0u}}) {
        game.receive(SC_DUP_EXP_TRACE{.enterWave = 1, .wave = wave});
        EXPECT_EQ(game.sent<CS_DUP_EXP_REPORT>().size(), reports) << wave;
    }
}

TEST(DupRecord, ClaimingTheLastGiftEndsTheRedDotEvenIfThePageIsClosed) {
    TestClient game;
    game.receive(SC_DUP_EXP_AWARD_INFO{.list = {{5, GuildDupAwardState::enableGet}}});
    EXPECT_TRUE(dupInfo().ExpDupAwardState);
    game.receive(SC_DUP_EXP_GET_AWARD{.wave = 5});
    EXPECT_FALSE(dupInfo().ExpDupAwardState);
}

TEST(DupRecord, PurchasesGoAsFarAsTheVipLevelAllows) {
    struct Case {
        void (*buy)();
        int vip, bought;
        std::string told;
        // 0 if the purchase is not allowed or the player declines.
        std::size_t requests = 0;
    };
    TestClient game;
    master().attributes().gold = 1000;
    const Case cases[] = {
        {Dup::getExtAdvanceTimesSB, 0, 0, lang(111255, 20, 0, 1), 1},
        {Dup::getExtAdvanceTimesSB, 1, 1, lang(111255, 40, 1, 1), 1},
        {Dup::getExtAdvanceTimesSB, 2, 3, lang(111253, 4)},  // VIP 3 allows no more than VIP 2
        {Dup::getExtAdvanceTimesSB, 10, 7, lang(111252)},
        {Dup::getExtAdvanceTimes, 0, 0, lang(111253, 5)},
        {Dup::getExtAdvanceTimes, 5, 0, lang(132087, 50, 1), 1},
    };
    for (const Case& one : cases) {
        master().attributes().vip = one.vip;
        // Both counters are set for each case, since the two purchases read different messages.
        game.receive(SC_DUP_ADVANCE_BUY_COUNT{0, one.bought});
        game.receive(SC_DUP_EXP_INFO{.buyResetNum = one.bought, .isNeedReset = 1});
        one.buy();
        game.run(0.4);
        bool asks = uiManager().isUIOpened("TipsUI");
        // The text may come as a question or as a passing message, and is read from wherever it
        // appeared.
        EXPECT_EQ(asks ? game.text("TipsUI/ui/rttipcontent") : game.said().back(), one.told);
        if (asks) game.hand.tap(one.requests ? "TipsUI/ui/yes" : "TipsUI/ui/no");
        game.run(0.4);
        EXPECT_EQ(game.sent<CS_DUP_ADVANCE_BUY_COUNT>().size() + game.sent<CS_DUP_EXP_RESET>().size(), one.requests);
    }
    // The last case has left the player able to buy, so the question opens again. It must vanish
    // once there is nothing left to reset.
    Dup::getExtAdvanceTimes();
    game.run(0.4);
    ASSERT_TRUE(uiManager().isUIOpened("TipsUI"));
    game.receive(SC_DUP_EXP_INFO{.isNeedReset = 0});  // as sent at midnight
    game.run(0.4);
    EXPECT_FALSE(uiManager().isUIOpened("TipsUI"));
}
