#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/operateActivity/ActivityHall.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/operateActivity/OperateActivityInfo.h"
#include "tests/TestGame.h"

#include <gmock/gmock.h>

static const OperateActivityInfo& info() { return moduleInfo<OperateActivityInfo>(); }

// ---- what the server describes

namespace {

struct OperateActivities : testing::Test {
    TestClient game;

    void configure(int id, ACTIVITY_TYPE kind, const std::string& uiDesc, ACTIVITY_STATUS status = ACTIVITY_STATUS_OPEN) {
        game.receive(SC_ADMIN_ACTIVITY_CNF{{{id, kind, status, "活动", 100, 200, uiDesc}}});
    }
    void close(int id) { game.receive(SC_ADMIN_ACTIVITY_STATUS_UPDATE{id, ACTIVITY_STATUS_CLOSE}); }
    std::vector<int> listed() {
        std::vector<int> ids;
        for (const OperateActivityRecord* record : info().getActivityList()) ids.push_back(record->cnf.id);
        return ids;
    }
};

}

TEST_F(OperateActivities, AreListedOnceTheirConfigurationAndTheirDataHaveCome) {
    configure(1, ACTIVITY_TYPE::ACC_CONSUME, R"({"ui_template": 2})");
    EXPECT_EQ(listed(), std::vector<int>());
    game.receive(SC_ADMIN_ACTIVITY_2{1, 50, {{3, REWARD_STATE_GET, 40}}});
    game.receive(SC_ADMIN_ACTIVITY_5{2});
    EXPECT_EQ(listed(), list(1));
    EXPECT_TRUE(info().checkRedTemplate2(1));
    configure(2, ACTIVITY_TYPE::SPECIAL_DROP, "{}", ACTIVITY_STATUS_END);
    configure(1, ACTIVITY_TYPE::ACC_CONSUME, R"({"ui_template": "7"})");  // keeps its data
    EXPECT_EQ(listed(), list(1, 2));
    EXPECT_EQ(info().getActivityData(1)->parm, 50);
    EXPECT_EQ(info().getActivityData(1)->uiDesc.ui_template, "7");

    close(1);
    configure(1, ACTIVITY_TYPE::ACC_CONSUME, "{}");
    EXPECT_EQ(listed(), list(2));
    game.receive(SC_ADMIN_ACTIVITY_2{1});
    EXPECT_EQ(listed(), list(1, 2));
    for (auto kind : {ACTIVITY_TYPE::SPECIAL_CONVERT, ACTIVITY_TYPE::SPECIAL_LOGIN_AWARD, ACTIVITY_TYPE::ACC_RECHARGE}) {
        configure(1, kind, "{}");  // they are shown elsewhere
        EXPECT_EQ(listed(), list(2));
    }
}

TEST_F(OperateActivities, ADescriptionThatMakesNoSenseCostsItsPageAlone) {
    for (const char* desc : {"", "{", "[1]", "7", R"({"ui_template": {"a": 1}, "view_desc": null})"}) {
        configure(1, ACTIVITY_TYPE::ACC_CONSUME, desc);
        game.receive(SC_ADMIN_ACTIVITY_2{1});
        EXPECT_EQ(info().getActivityData(1)->uiDesc.ui_template, "") << desc;
        EXPECT_EQ(activityHall().activities().size(), 1u) << desc;
    }
}

TEST_F(OperateActivities, TheSignInGivesTodaysAwardAndTheLastOneForAllDays) {
    struct {
        int signedDays, today;
        SignInState todays, bonus;
        bool isRed;
    } cases[] = {{0, 1, SIGN_IN_ACTIVITY_REWARD_GET, SIGN_IN_ACTIVITY_REWARD_GET, true},
                 {1, 1, SIGN_IN_ACTIVITY_REWARD_GOT, SIGN_IN_ACTIVITY_REWARD_GET, false},
                 {2, 2, SIGN_IN_ACTIVITY_REWARD_GOT, SIGN_IN_ACTIVITY_REWARD_GET, true},
                 {2, 2, SIGN_IN_ACTIVITY_REWARD_GOT, SIGN_IN_ACTIVITY_REWARD_GOT, false},
                 {0, 3, SIGN_IN_ACTIVITY_REWARD_GET, SIGN_IN_ACTIVITY_REWARD_GET, false},  // its days are over
                 {0, -5, SIGN_IN_ACTIVITY_REWARD_GET, SIGN_IN_ACTIVITY_REWARD_GET, false}};
    for (const auto& c : cases) {
        std::vector<SignInDay> days{{3, c.bonus}, {1, SIGN_IN_ACTIVITY_REWARD_GET}, {2, SIGN_IN_ACTIVITY_REWARD_GET}};
        for (SignInDay& day : days) {
            if (day.index == c.today && day.index != 3) day.state = c.todays;
        }
        game.receive(SC_SIGN_IN_ACTIVITY_CFG{5, days, c.signedDays, c.today});
        EXPECT_EQ(info().checkRedTemplate4(5), c.isRed) << c.signedDays << " " << c.today;
    }
    EXPECT_EQ(info().getSignInActivityId(), 5);
    configure(5, ACTIVITY_TYPE::SPECIAL_LOGIN_AWARD, "{}", ACTIVITY_STATUS_CLOSE);
    EXPECT_EQ(info().getSignInActivityId(), 0);
}
