// Dungeons with nothing but fights: two tutorials; and the story and VIP dungeons, each once a day.

#include "core/game/BattleCodes.h"
#include "modules/dup/DupServer.h"
#include "server/Deeds.h"

namespace server {

constexpr int textNothingToSweep = 10300;

// Texts for players who enter, and the words of a mission's monster when it appears; both by the monster's id.
static const std::map<int, int> plots = {
    {1410301, 50120001}, {1410303, 50120002}, {1410305, 50120003}, {1410308, 50120004}, {1410311, 50120005}};
static const std::map<int, int> speeches = {
    {1410302, 50120006}, {1410307, 50120007}, {1202, 50120008}, {1410313, 50120009}};

struct RunWithSpeech : DupRun {
    using DupRun::DupRun;

    void onEnter(Player& one) override {
        DupRun::onEnter(one);
        if (plots.contains(mission().monster)) one.send(SC_DUP_PLAY_PLOT{plots.at(mission().monster)});
    }
    void onMissionCleared() override {
        DupRun::onMissionCleared();
        if (isOver() || !speeches.contains(mission().monster)) return;
        tellAll(
            SC_DUP_MONSTER_TIP{livingMonsters(mission().monster).front()->actorId(), speeches.at(mission().monster)});
    }
};

// ---- tutorials: no result is shown, and the client leaves automatically

struct TutorialRun : RunWithSpeech {
    using RunWithSpeech::RunWithSpeech;

    void onStart() override {
        if (row.type == DupType::XP) hero.set(UPDATE_ANGER, BattleDefine::ICE_SKY_FULL_ANGER);
        RunWithSpeech::onStart();
    }
    void tellTrace(Player& one) override {
        if (row.type == DupType::XP) one.send(SC_DUP_XP_TRACE{{endTime}, goals()});
        else one.send(SC_DUP_SKILL3_TRACE{{endTime}, goals()});
    }
    void onWin(Player& one) override {
        one.send(SC_DUP_COMPLETE{});
        countPass(one, row);
    }
};

// ---- once a day; only a win counts

static Attempts dailyWin(const DupRow& row) { return {.function = row.id, .free = 1}; }

static std::vector<const DupRow*> rowsOf(DupType kind) {
    std::vector<const DupRow*> rows;
    for (const DupRow& row : conf::duplicate().rows()) {
        if (row.type == kind) rows.push_back(&row);
    }
    return rows;
}

static DupApplyResult refusalOf(DupState state) {
    if (state == DupState::open) return DupApplyResult::ok;
    return state == DupState::passed ? DupApplyResult::alreadyPassed : DupApplyResult::notOpen;
}

// ---- story: each opens when the one before it was passed

static DupState storyState(Player& player, const DupRow& row) {
    bool isReached = player.data.level >= row.enter_lev;
    for (const DupRow* other : rowsOf(DupType::STORY)) isReached &= other->id >= row.id || hasPassed(player, other->id);
    if (!isReached) return DupState::locked;
    return dailyWin(row).left(player) > 0 ? DupState::open : DupState::passed;
}

static std::vector<const DupRow*> sweepable(Player& player) {
    std::vector<const DupRow*> rows = rowsOf(DupType::STORY);
    std::erase_if(rows, [&](const DupRow* row) {
        return !hasPassed(player, row->id) || storyState(player, *row) != DupState::open;
    });
    return rows;
}

static void sendStoryInfo(Player& player) {
    SC_DUP_STORY_INFO info{.wipe = !sweepable(player).empty()};
    for (const DupRow* row : rowsOf(DupType::STORY)) {
        bool isPassed = hasPassed(player, row->id);
        DupState state = storyState(player, *row);
        info.dupList.push_back({row->id, state, isPassed, row->enter_lev});
        // If nothing is left to sweep today, the list shows the awards of tomorrow's sweep, never doubled.
        if (!isPassed || (info.wipe && state != DupState::open)) continue;
        Awards awards =
            info.wipe ? awardsWithBonus(player.game, *row, row->pass_award) : awardsOf(player.game, row->pass_award);
        std::ranges::copy(awards, std::back_inserter(info.award));
    }
    info.award = mergeSame(info.award);
    player.send(info);
}

static void onCSDupStoryInfo(Player& player, const CS_DUP_STORY_INFO&) { sendStoryInfo(player); }

static void onCSDupStorySweep(Player& player, const CS_DUP_STORY_SWEEP&) {
    if (!maySweepOrSay(player)) return;
    if (sweepable(player).empty()) return player.sayError(textNothingToSweep);
    DupAwardGroups results;
    for (const DupRow* row : sweepable(player)) {
        dailyWin(*row).use(player);
        Awards awards = awardsWithBonus(player.game, *row, row->pass_award);
        for (const Award& drop : awardsOf(player.game, row->drop_award)) awards.push_back(drop);
        results.push_back({.awardItem = awards, .dupId = row->id});
    }
    settleSweep(player, DupType::STORY, results);
    sendStoryInfo(player);
}

struct StoryRun : RunWithSpeech {
    using RunWithSpeech::RunWithSpeech;

    void tellTrace(Player& one) override { one.send(SC_DUP_STORY_TRACE{{endTime}, goals(), hasPassed(one, row.id)}); }
    void onWin(Player& one) override {
        use(dailyWin(row), one);
        RunWithSpeech::onWin(one);
    }
};

static DupApplyResult refuseStory(Player& player, const DupRow& row) { return refusalOf(storyState(player, row)); }

// A character that starts at a higher level has passed the story dungeons below it, but never the last of all.
static void prepareStory(Player& player, int level) {
    std::vector<const DupRow*> rows = rowsOf(DupType::STORY);
    for (const DupRow* row : rows) {
        if (row != rows.back() && row->enter_lev < level) markPassed(player, row->id);
    }
}

// ---- VIP: each dungeon has a boss, and opens at a VIP level

static DupState vipState(Player& player, const DupRow& row) {
    if (player.data.vip < row.vip_lv) return DupState::locked;
    return dailyWin(row).left(player) > 0 ? DupState::open : DupState::passed;
}

static void onCSDupVipInfo(Player& player, const CS_DUP_VIP_INFO&) {
    SC_DUP_VIP_INFO info;
    for (const DupRow* row : rowsOf(DupType::VIP)) info.list.push_back({row->id, vipState(player, *row)});
    player.send(info);
}

struct VipRun : DupRun {
    using DupRun::DupRun;

    void tellTrace(Player& one) override {
        one.send(SC_DUP_VIP_TRACE{{endTime}, goalOf(1).killedNum, mission().monster});
    }
    void onWin(Player& one) override {
        use(dailyWin(row), one);
        DupRun::onWin(one);
    }
};

static DupApplyResult refuseVip(Player& player, const DupRow& row) { return refusalOf(vipState(player, row)); }

// Makes the client request the data of all dungeon pages again.
static void refreshAllPages(Player& player) { player.send(SC_DUP_PAGE_STATE{}); }

static const Feature storyDungeons("dupStory", [](Game& game) {
    addDupKind<TutorialRun>(game, {DupType::XP, DupType::SKILL3});
    addDupKind<StoryRun>(game, {DupType::STORY}, refuseStory);
    addDupKind<VipRun>(game, {DupType::VIP}, refuseVip);
    game.on(onCSDupStoryInfo);
    game.on(onCSDupStorySweep);
    game.on(onCSDupVipInfo);
    game.onStartAtLevel(prepareStory);
    game.onNewDay(refreshAllPages);
    game.onDeed([](Player& player, const Deed& deed) {
        if (deed.what == Did::level) refreshAllPages(player);  // a new level may open some dungeons
    });
});

}
