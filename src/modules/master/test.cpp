/*
 * Feeds server messages into a test client and checks what its features keep or say: cooldowns,
 * buffs, the right to fly, settings, item counts and achievements. Each test makes its own
 * TestClient, and run lets its time pass.
 */
#include "core/utils/Lang.h"
#include "modules/achieve/AchieveInfo.h"
#include "modules/dropItemCheck/DropItemCheck.h"
#include "modules/master/BuffBook.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "modules/master/SkillBook.h"
#include "modules/settings/Settings.h"
#include "protocol/HookProtocol.h"
#include "protocol/NoticeProtocol.h"
#include "tests/TestClient.h"

// In the sample content, skills 2 to 5 share a cooldown of one second. Skill 2 also has its own of six, skill 3 of
// nine.
TEST(Skills, HaveTheirOwnAndSharedCooldowns) {
    TestClient game;
    // Skill 2 has 5.5 of its six seconds left, so it was used half a second ago and the shared
    // second has another half to go.
    game.receive(SC_PLAYER_SKILL_LIST{{{1, 0, 1, 0}, {2, 5500, 1, 0}, {3, 0, 1, 0}}});
    SkillBook& skills = master().skills();
    auto ready = [&] {
        std::string ready;
        // Skill 4 is missing from the list above and counts as not ready throughout.
        for (int id : {1, 2, 3, 4})
            if (!skills.isSkillCd(id)) ready += std::to_string(id);
        return ready;
    };
    EXPECT_EQ(ready(), "1");  // the shared cooldown still lasts half a second
    game.run(0.7);
    EXPECT_EQ(ready(), "13");
    game.run(5);
    EXPECT_EQ(ready(), "123");
    skills.setSkillCd(1);
    EXPECT_EQ(ready(), "123");
    // Holds back skill 2 for the shared second and skill 3 for its own nine, so 1.2 seconds later
    // skill 2 has returned and skill 3 has not.
    skills.setSkillCd(3);
    EXPECT_EQ(ready(), "1");
    game.run(1.2);
    EXPECT_EQ(ready(), "12");
}

TEST(Buffs, OfOneKindCanComeFromSeveralAttackers) {
    TestClient game;
    auto buff = [](int id, int from, std::int64_t value) {
        return BuffData{id, ActorId(from), 0, {{UPDATE_ATTACK, value, 1}}};
    };
    // A buff is told apart by its id and its attacker together. The update for 8 finds no buff and
    // adds none, and the removal takes the one from attacker 1, which leaves the value 25.
    game.receive(SC_PLAYER_BUFF_DATA{{buff(7, 1, 10)}});
    game.receive(SC_PLAYER_ADD_BUFF{buff(7, 2, 20)});
    game.receive(SC_PLAYER_UPDATE_BUFF{buff(7, 2, 25)});
    game.receive(SC_PLAYER_UPDATE_BUFF{buff(8, 2, 5)});
    game.receive(SC_PLAYER_REMOVE_BUFF{7, ActorId(1)});
    ASSERT_EQ(master().buffs().list().size(), 1u);
    EXPECT_EQ(master().buffs().getBuffInfoByBuffId(7)->valueList[0].value, 25);
}

TEST(PlayerChecks, FlightsAreLimitedExceptForHighVips) {
    TestClient game;
    // Flying takes a flight left and a sufficient level. VIP 4 lifts both conditions, VIP 3
    // doesn't.
    struct {
        int left, level, vip;
        bool canFly;
    } cases[] = {{0, 99, 0, false}, {3, 1, 0, false}, {3, 99, 0, true}, {0, 1, 3, false}, {0, 1, 4, true}};
    for (const auto& c : cases) {
        PlayerData& player = master().attributes();
        player.flyLeftCount = c.left;
        player.level = c.level;
        player.vip = c.vip;
        EXPECT_EQ(PlayerChecks::checkCanFly(), c.canFly) << c.left << " " << c.level << " " << c.vip;
    }
}

TEST(Notices, ReachTheirFeatures) {
    TestClient game;
    game.receive(SC_PLAYER_SETTING{{{SETTINGS_ID_MASK_GUILD, 1}, {77, 1}, {SETTINGS_ID_MASK_FRIEND, 1}}});
    // Names one setting, and the other keeps its value.
    game.receive(SC_PLAYER_SETTING{{{SETTINGS_ID_MASK_GUILD, 0}}});
    EXPECT_FALSE(kept<SettingsInfo>().getSysServerSettings(SETTINGS_ID_MASK_GUILD));
    EXPECT_TRUE(kept<SettingsInfo>().getSysServerSettings(SETTINGS_ID_MASK_FRIEND));

    game.receive(SC_HOOK_STAT{{{7, 1}, {8, 2}}});
    // The new count replaces the old: 8 goes from 2 to 5, not to 7. The empty update after it
    // changes nothing.
    game.receive(SC_UPDATE_HOOK_STAT{{{8, 5}}});
    game.receive(SC_UPDATE_HOOK_STAT{});
    EXPECT_EQ(kept<DropItemCheckInfo>().dropItemList, (std::map<int, std::int64_t>{{7, 1}, {8, 5}}));

    game.receive(SC_ACHIEVE_DATA{.statusList = {{3, ACHIEVE_STATE_GOTREWARD}, {4, ACHIEVE_STATE_GOTREWARD}}});
    // Achievement 3 is in the list already. It ends up last and isn't listed twice.
    game.receive(SC_ACHIEVE_ADD{3, 1});
    EXPECT_EQ(achieveInfo().overview.statusList.back().achieveId, 3);
    EXPECT_EQ(achieveInfo().overview.statusList.size(), 2u);

    game.receive(SC_ADVICE_FEEDBACK{Refused::yes});
    game.receive(SC_ADVICE_FEEDBACK{Refused::no});
    EXPECT_EQ(game.said(), list(lang(80003)));
}
