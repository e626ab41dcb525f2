// Each kind of dungeon is played to its end by auto-fight alone, by a player of its level, and pays once.

#include "modules/dup/DupTeam.h"
#include "modules/dup/TestDup.h"
#include "server/Deeds.h"

using namespace server;

namespace {

struct Kind {
    const char* name;
    int dupId, level;
    void (*prepare)(TestDup&) = [](TestDup&) {};
    bool showsResult = true;
};

void becomeVip(TestDup& game) { game.player.set(UPDATE_VIP, 1); }

void marry(TestDup& game) {
    for (Player* resident : freeResidents(game.player)) {
        if (resident->data.sex == game.player.data.sex) continue;
        game.player.data.mateRoleId = resident->id;
        return;
    }
}

void joinTeam(TestDup& game) {
    Dup::RequsetMutilPlayerDupTeamListInfo(6001);
    game.run(0.2);
    Dup::quickJoinTeam(6001);
    Dup::SendMutilPlayerDupReadyState(true);
    game.run(0.2);
}

const Kind kinds[] = {
    {.name = "AutoFightLesson", .dupId = 100, .level = 9, .showsResult = false},
    {.name = "RageLesson", .dupId = 10101, .level = 21, .showsResult = false},
    {"Story", 3001, 40},
    {"Vip", 4001, 45, becomeVip},
    {"Team", 6001, 50, joinTeam},
    {"Couple", 6100, 35, marry},
};

class DupKinds : public testing::TestWithParam<Kind> {};

}

TEST_P(DupKinds, IsWonByAutoFightAndPaysOnce) {
    const Kind& kind = GetParam();
    TestDup game(kind.level);
    kind.prepare(game);
    game.enter(kind.dupId);
    Play* run = game.player.play();
    ASSERT_TRUE(game.until([&] { return run->isOver(); }, 180));
    EXPECT_EQ(tally(game.player, Did::passDup, kind.dupId).ever, 1);

    if (kind.showsResult) {
        std::int64_t gains = times(game.player, Did::gain).ever;
        ASSERT_TRUE(game.untilOpen(Screen::DupSuccessUI));
        game.run(3);
        bool mayGoOn = game.hand.find("DupSuccessUI/continueGroup").isVisible();
        game.hand.tap(mayGoOn ? "DupSuccessUI/continueGroup/left" : "DupSuccessUI/exitGroup/exit");
        game.run(0.2);
        EXPECT_GT(times(game.player, Did::gain).ever, gains);
    }
    std::int64_t gains = times(game.player, Did::gain).ever;
    network().sendMsg(CS_DUP_GET_RESULT_AWARD{kind.dupId, 1});
    ASSERT_TRUE(game.untilOutside());
    EXPECT_EQ(times(game.player, Did::gain).ever, gains);
}

INSTANTIATE_TEST_SUITE_P(Dup, DupKinds, testing::ValuesIn(kinds), [](const auto& one) { return one.param.name; });
