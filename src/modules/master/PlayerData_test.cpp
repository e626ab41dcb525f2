/*
 * Checks how the main player's record and what hangs on it react to packets: batched changes,
 * experience, the world level, death, skills and figures. Each test feeds packets to a TestClient,
 * lets time run where a timer has to fire, and compares the record, the messages, the open windows
 * or the packets sent. Events that matter are written as words into one log, so a single
 * comparison checks both their number and their order. The last test needs no packets: it checks
 * that the config tables fit the effects and picture files.
 */
#include "config/EffectRow.h"
#include "config/SceneRow.h"
#include "core/managers/ExtPacks.h"
#include "core/scene/MainScene.h"
#include "core/ui/Flights.h"
#include "core/ui/RichText.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/master/BuffBook.h"
#include "modules/master/Figures.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/PlayerState.h"
#include "modules/master/SkillBook.h"
#include "modules/sdk/SdkUtil.h"
#include "modules/settings/Settings.h"
#include "modules/union/Union.h"
#include "platform/engine/Files.h"
#include "tests/GainLines.h"
#include "tests/TestClient.h"

namespace {

struct MainRecord : testing::Test {
    // Adds a word to the log for each such event.
    template <class E> void note(auto word) {
        // The word may be a plain text or a function of the event. The choice is made at compile
        // time, so a text is never called and a function never converted to a string.
        eventBus().listen<E>(scope, [this, word](const E& event) {
            if constexpr (std::is_invocable_v<decltype(word), const E&>) log += word(event) + " ";
            else log += std::string(word) + " ";
        });
    }
    // Reading empties the log, so each check sees only what has happened since the one before.
    std::string heard() { return std::exchange(log, {}); }
    void tell(std::vector<AttrUpdate> list) { game.receive(SC_PLAYER_UPDATE_ATTR{std::move(list)}); }

    // Members are destroyed from last to first. The scope to which the listeners are bound
    // therefore goes before the log they write to.
    std::string log;
    TestClient game;
    Scope scope;
};

}

TEST_F(MainRecord, ChangesApplyAtOnceAndAreReportedTogether) {
    std::vector<Event::PlayerDataUpdate> updates;
    eventBus().listen<Event::PlayerDataUpdate>(scope, [&](const auto& update) { updates.push_back(update); });
    game.receive(SC_PLAYER_DATA{{.attack = 5, .gold = 10, .feats = 120}});
    // Feats change twice, gold is reported without a change, attack changes and returns to 5, and
    // the battle state belongs to no field. All of them must appear in data, but only feats,
    // attack and the guild name in preData.
    tell({{UPDATE_FEATS, 90},
          {UPDATE_FEATS, 100},
          {UPDATE_GOLD, 10},
          {UPDATE_ATTACK, 6},
          {UPDATE_ATTACK, 5},
          {UPDATE_BATTLE_STATE, 3}});
    game.receive(SC_PLAYER_UPDATE_ATTR_STRING{{{UPDATE_GUILD_NAME, "青云"}}});
    EXPECT_EQ(master().attributes().feats, 100);
    // The record already holds the new feats, while the listeners wait for the timer.
    EXPECT_TRUE(updates.empty());

    // Long enough for two rounds of the half-second timer. The second finds nothing to report, so
    // there is still only one update.
    game.run(1.1);
    ASSERT_EQ(updates.size(), 1u);
    EXPECT_EQ(updates[0].data, (AttrValues{{UPDATE_FEATS, 100},
                                           {UPDATE_GOLD, 10},
                                           {UPDATE_ATTACK, 5},
                                           {UPDATE_BATTLE_STATE, 3},
                                           {UPDATE_GUILD_NAME, "青云"}}));
    // Attack is listed with 5 although it is 5 again: the previous value was noted at the step to
    // 6 and isn't removed at the step back.
    EXPECT_EQ(updates[0].preData, (AttrValues{{UPDATE_FEATS, 120}, {UPDATE_ATTACK, 5}, {UPDATE_GUILD_NAME, ""}}));
    EXPECT_TRUE(updates[0].changed(&PlayerData::attack) && updates[0].changed(&PlayerData::guildName));
    EXPECT_FALSE(updates[0].changed(&PlayerData::gold));
    // One line for the whole batch, 100 - 120 = -20, and not one for each packet entry.
    EXPECT_EQ(gainLines(), list(lang(315, "-20")));
}

TEST_F(MainRecord, TheWholeRecordIsNotReportedAsAGain) {
    // This change makes sure that an update is really sent. Without it the batch would be empty,
    // and the test would pass without checking how fame and the mode are treated.
    tell({{UPDATE_VIP, 1}});
    game.receive(SC_PLAYER_DATA{{.fame = 2000, .pkMode = PK_MODE_ALL}});
    game.run(0.6);
    EXPECT_TRUE(gainLines().empty() && game.said().empty());
}

TEST_F(MainRecord, ANewConnectionDropsPendingChangesAndTemporaryData) {
    note<Event::PlayerDataUpdate>("update");
    game.receive(SC_PLAYER_DATA{{.level = 30, .vip = 2, .guildId = GuildId(7), .guildName = "青云"}});
    master().state().titleList = {3};
    tell({{UPDATE_GOLD, 5}});
    // Stands for a new connection: the cached gold change is dropped, and clearUnreportedData()
    // runs. The level is no part of what is cleared, so it stays 30.
    kept().connected();
    game.run(1);
    EXPECT_EQ(heard(), "");
    const PlayerData& player = master().attributes();
    EXPECT_TRUE(player.vip == 0 && player.guildId == GuildId::None && player.guildName.empty());
    EXPECT_TRUE(master().state().titleList.empty());
    EXPECT_EQ(player.level, 30);
}

TEST_F(MainRecord, ExperienceMovesTheBarOrFlies) {
    note<Event::ShowAddExpText>([](auto& event) { return event.text; });
    note<Event::RefreshPlayerExp>([](auto& event) { return "plain:" + std::to_string(event.gain); });
    note<Event::UpdateExpAction>([](auto& event) { return "bar:" + std::to_string(event.levels); });
    // Each counter is replaced by one that only writes to the log, which tells a flight from a
    // movement of the bar.
    for (auto& [kind, counter] : flightLooks().counters) {
        counter = [this]() -> DisplayObject* {
            log += "flies ";
            return nullptr;
        };
    }
    // Each packet lists source, experience, gain, base gain, level and the level's maximum. With a
    // gain of 50 on a base of 30, the bonus is 20 / 30, shown as 66%, and no plain event follows.
    // After one new level the gain is computed: 100 were missing and 50 are left over, so 150. The
    // limit for a flight uses the new level: 550 is below 6 * 100 and moves the bar, 600 flies.
    struct {
        SC_PLAYER_EXP packet;
        // If this isn't 0, a flight of that gain from a given point was announced beforehand. Then
        // even 50 experience flies, though the same packet without it moves the bar.
        std::int64_t announced;
        const char* heard;
    } cases[] = {
        {{1, 950, 50, 50, 5, 1000}, 0, "经验 +50 plain:50 bar:0 "},
        {{1, 950, 50, 30, 5, 1000}, 0, "经验 +50（66%） bar:0 "},
        {{1, 50, 0, 0, 6, 2000}, 0, "经验 +150 plain:150 bar:1 "},
        {{1, 450, 0, 0, 6, 2000}, 0, "经验 +550 plain:550 bar:1 "},
        {{1, 500, 0, 0, 6, 2000}, 0, "经验 +600 plain:600 flies "},      // a gain of 100 times the level flies
        {{1, 0, 1, 1, 7, 3000}, 0, "经验 +1 plain:1 flies "},            // two levels at once
        {{1, 50, 0, 2150, 7, 3000}, 0, "经验 +2150 plain:2150 flies "},  // 100, the 2000 of level 6, and 50
        {{1, 950, 50, 50, 5, 1000}, 50, "经验 +50 plain:50 flies "},
    };
    for (const auto& c : cases) {
        // Every case starts at level 5 with 900 of 1000, so that 100 are missing to the next
        // level.
        game.receive(SC_PLAYER_DATA{{.level = 5, .exp = 900, .maxExp = 1000}});
        if (c.announced) master().state().flyExpParams = {c.announced, {10, 10}};
        game.receive(c.packet);
        game.run(2);
        EXPECT_EQ(heard(), c.heard);
        // An announcement serves for one gain and must not be left for the next.
        EXPECT_FALSE(master().state().flyExpParams);
    }
}

TEST_F(MainRecord, TheMainScreenShowsGainedExperience) {
    uiManager().openUI(Screen::BattleUI);
    // A base of 20 and a gain of 30 make a bonus of 10 / 20, so 50%.
    game.receive(SC_PLAYER_EXP{.source = 1, .exp = 30, .gain = 30, .baseGain = 20, .level = 1, .maxExp = 100});
    EXPECT_EQ(game.text("BattleUI/overlay/expNode/tips1"), "经验 +30（50%）");
    for (int i = 0; i < 10; ++i)
        game.receive(SC_PLAYER_EXP{.source = 1, .exp = 30, .gain = 30, .baseGain = 20, .level = 1, .maxExp = 100});
    auto& lines = dynamic_cast<Control&>(game.hand.find("BattleUI/overlay/expNode"));
    EXPECT_EQ(lines.getChildrenCount(), 3);  // the number of lines is limited
}

TEST_F(MainRecord, TheWorldLevelIsABuffWhileItGivesABonus) {
    game.receive(SC_WORLD_LV_EXP_RATE_INFO{60, 20});
    // The second packet replaces the first one's values. If it added a buff of its own, the list
    // would hold two.
    game.receive(SC_WORLD_LV_EXP_RATE_INFO{61, 30});
    ASSERT_EQ(master().buffs().list().size(), 1u);
    EXPECT_EQ(master().buffs().list()[0].valueList,
              list(BuffValue{UPDATE_LEVEL, 61, 1}, BuffValue{UPDATE_WORLD_LV_EXTRA_EXP, 30, 2}));
    // A bonus of 0 ends the buff, but the world level itself is still recorded.
    game.receive(SC_WORLD_LV_EXP_RATE_INFO{62, 0});
    EXPECT_TRUE(master().buffs().list().empty());
    EXPECT_EQ(master().state().worldLevel, 62);
}

TEST_F(MainRecord, DeathOpensThePanelOfTheMap) {
    using namespace BattleDefine;
    note<Event::PlayerDead>("dead");
    // The setting to go home suppresses the panel on a normal map, but not on the maps of the
    // cross-server boss or the union battle. A duplicate opens no panel here even without the
    // setting.
    struct {
        MapType map;
        bool goesHome;
        const char* panel;
    } cases[] = {{MAP_TYPE_NORMAL, false, "BattleDeadUI"},
                 {MAP_TYPE_NORMAL, true, ""},
                 {MAP_TYPE_DUPLICATE, false, ""},
                 {MAP_TYPE_CROSS_BOSS, true, "WorldBossTipsUI"},
                 {MAP_UNION_BATTLE, true, "UnionDeadUI"}};
    master().attributes().mapId = MapConsts::MainCityID;
    for (const auto& c : cases) {
        // The player stays on the same map, and only the type in its row changes from case to
        // case.
        editRow(conf::scene().at(MapConsts::MainCityID)).maptype = c.map;
        kept<SettingsInfo>().setSettingsInfo(SETTINGS_ID_HOOK_HOME, c.goesHome);
        game.receive(SC_PLAYER_DEAD{"山贼"});
        EXPECT_EQ(master().attributes().hp, 0);
        EXPECT_EQ(uiManager().getTopUIName(), c.panel);
        EXPECT_EQ(heard(), "dead ");
        // Reviving must close the panel, so that the next case starts without one.
        game.receive(SC_PLAYER_RELIVE{1, 2, 300});
        EXPECT_EQ(uiManager().getTopUIName(), "");
    }
}

TEST_F(MainRecord, SkillsAreLearnedAndAHaloIsRemembered) {
    constexpr int wood = 2001, ice = 2002;
    note<Event::HaloSkillUpdate>([](auto& event) { return std::to_string(event.preSkillId); });
    // The first packet teaches the skill, the second changes only its last number, and the third
    // raises the level. Only the first and third give a message, and the halo is requested once,
    // when it is learnt.
    game.receive(SC_PLAYER_UPDATE_SKILL{wood, 1, 0});
    game.receive(SC_PLAYER_UPDATE_SKILL{wood, 1, 40});
    game.receive(SC_PLAYER_UPDATE_SKILL{wood, 2, 0});
    EXPECT_EQ(gainLines(), list(lang(6007, "青木心诀"), lang(37003, "青木心诀", 2)));
    EXPECT_EQ(game.sent<CS_PLAYER_HALO_SKILL>(), list(CS_PLAYER_HALO_SKILL{wood}));
    // The repeated answer for wood changes nothing. The log therefore holds two previous halos: 0
    // before wood and 2001 before ice.
    for (int halo : {wood, wood, ice}) game.receive(SC_PLAYER_HALO_SKILL{halo});
    EXPECT_EQ(heard(), "0 2001 ");
    EXPECT_EQ(game.said(), list(lang(70319, "玄冰心诀")));

    kept().connected();
    // Ice was active before the loss and is still in the list, so it stays chosen and no request
    // is needed.
    game.receive(SC_PLAYER_SKILL_LIST{{{wood, 0, 1, 0}, {ice, 0, 1, 0}}});
    EXPECT_EQ(master().skills().curHaloSkillId, ice);
    EXPECT_TRUE(game.sent<CS_PLAYER_HALO_SKILL>().empty());
    kept().connected();
    game.receive(SC_PLAYER_SKILL_LIST{{{wood, 0, 1, 0}}});  // the ice halo is lost
    EXPECT_EQ(game.sent<CS_PLAYER_HALO_SKILL>(), list(CS_PLAYER_HALO_SKILL{wood}));
}

TEST_F(MainRecord, TheLaterArtsHaloStaysIfAnEarlierArtIsLearnt) {
    constexpr int flame = 2003, heavenFire = 2006;
    // The later art comes first here and the earlier one second. The earlier must not take the
    // position over, neither when learnt nor when the whole list arrives in this order.
    for (int halo : {heavenFire, flame}) game.receive(SC_PLAYER_UPDATE_SKILL{halo, 1, 0});
    EXPECT_EQ(master().skills().skillPosList.at(SKILL_POS_ROMO_3), heavenFire);
    game.receive(SC_PLAYER_SKILL_LIST{{{heavenFire, 0, 1, 0}, {flame, 0, 1, 0}}});
    EXPECT_EQ(master().skills().skillPosList.at(SKILL_POS_ROMO_3), heavenFire);
}

TEST_F(MainRecord, FiguresHaveTheirEffectsAndWornOnesTheirPictures) {
    for (const char* table :
         {"dress", "arms_model", "wing_model", "mount_model", "extkung_model", "pet_armour_model", "pet_arms_model"}) {
        for (const FigureRow& row : conf::figure(table).rows()) EXPECT_TRUE(conf::effect().find(row.show_id)) << table;
    }
    auto isDrawn = [](int id) { return files().exists("ui/figure/" + std::to_string(id) + ".json"); };
    for (const FigureRow& row : conf::figure("dress").rows()) EXPECT_TRUE(isDrawn(row.show_id)) << row.id;
    for (const FigureRow& row : conf::figure("wing_model").rows()) EXPECT_TRUE(isDrawn(row.show_id)) << row.id;
    // Arms are looked up by the picture in held_id, unlike dresses and wings, which use show_id.
    // Each row of arms must have that value, since it is read without a check.
    for (const FigureRow& row : conf::figure("arms_model").rows()) EXPECT_TRUE(isDrawn(*row.held_id)) << row.id;
    // An id without a row must give a null pointer.
    EXPECT_EQ(getWingFigureConfig(77), nullptr);
}
