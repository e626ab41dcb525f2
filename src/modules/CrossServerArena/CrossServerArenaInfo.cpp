/*
 * Holds what the client knows of the player's duels and turns stage numbers into texts, icons and
 * bars. Server packets replace or amend the data through the update methods; updateScore works out
 * the new points from a duel's result alone. Both parts read a stage's full points from the table
 * through pointsOfStage.
 */
#include "modules/CrossServerArena/CrossServerArenaInfo.h"

#include "core/utils/Lang.h"

static constexpr int stepsOfTier = 5;
static constexpr const char* RankLvIconName[] = {"qk.img.stage01", "qk.img.stage02", "qk.img.stage03", "qk.img.stage04",
                                                 "qk.img.stage05"};

DuelStage::DuelStage(int stage) : index(std::clamp(stage, 1, stepsOfTier * int(std::size(RankLvIconName)))) {
    constexpr int textTier = 13038, textStep = 13045, textStage = 13043;
    // Stage 7 gives tier 1 and step 1, both counted from 0: texts 13039 and 13046, and the icon
    // stage02.
    int tier = (index - 1) / stepsOfTier, step = (index - 1) % stepsOfTier;
    name = lang(textTier + tier) + lang(textStep + step) + lang(textStage);
    icon = RankLvIconName[tier];
}

// 0 for the last stage, which has no maximum
static int pointsOfStage(int stage) {
    const DuelStageRow* row = conf::cross_1v1_stage().find(stage);
    return row ? row->maxscore : 0;
}

DuelStage::Progress DuelStage::progress(int score) const {
    // The last stage has no maximum of its own, so the text shows that of the stage before.
    int full = pointsOfStage(index), shown = full > 0 ? full : pointsOfStage(index - 1);
    float percent = full > 0 ? 100 * std::clamp(float(score) / float(full), 0.f, 1.f) : 100;
    return {std::to_string(score) + "/" + std::to_string(shown), percent};
}

CrossServerArenaInfo::CrossServerArenaInfo() {
    // The chests come from the table, so screens have them before the first panel arrives.
    for (const DuelWinsRow& row : conf::cross_1v1_win_ctn().rows()) awardStateList.push_back({row.id});
    std::ranges::sort(awardStateList, {}, &WinAward::WinTimes);
}

void CrossServerArenaInfo::updateInfo(const SC_CROSS_1V1_PANEL& panel) {
    rankIndex = panel.rankIndex;
    score = panel.score;
    fightTimes = panel.fightTimes;
    streakWin = panel.streakWin;
    std::vector<WinAward> awards = panel.awardStateList;
    std::ranges::stable_sort(awards, {}, &WinAward::WinTimes);
    if (awards.empty()) {
        for (WinAward& chest : awardStateList) chest.state = DuelRewardState::unabelGet;
    }
    // Both lists are sorted by wins, so places match. Chests beyond the end of the server's list
    // keep their state.
    for (std::size_t i = 0; i < std::min(awards.size(), awardStateList.size()); ++i) awardStateList[i] = awards[i];
}

void CrossServerArenaInfo::updateChartList(const SC_CROSS_1V1_CHART& page) {
    // Page 1 starts the list anew. Another page must be the next one, or rows would repeat or be
    // missing.
    if (page.page != 1 && page.page != rankPageNum + 1) return;  // the page was requested twice
    rankPageNum = page.page;
    rankTotalPageNum = page.pages;
    if (page.page == 1) rankList.clear();
    rankList.insert(rankList.end(), page.list.begin(), page.list.end());
}

void CrossServerArenaInfo::updateRewardList(const WinAward& award) {
    if (auto* chest = findIn(awardStateList, award.WinTimes, &WinAward::WinTimes)) chest->state = award.state;
}

// Points beyond a full stage count for the next one. The server sends the exact score when the player is back.
void CrossServerArenaInfo::updateScore(const DuelResult& result) {
    std::int64_t reached = std::int64_t(score) + result.scoreAdd;
    int before = std::max(1, rankIndex), full = pointsOfStage(result.currRank);
    // With a maximum of 30, 25 + 10 points make 35, and 5 count in the next stage.
    if (result.currRank == std::int64_t(before) + 1) reached -= pointsOfStage(before);
    rankIndex = result.currRank;
    score = int(std::clamp<std::int64_t>(reached, 0, full > 0 ? full : std::numeric_limits<int>::max()));
}
