/*
 * Fills two list windows, one with winners and their awards, the other with prizes broken into
 * rows. Each title is set in build, while the rows are made from the data that onShow is passed.
 */
#include "modules/festivalGames/ui/FestivalRecordUI.h"

#include "modules/festivalGames/ui/GamePage.h"

static constexpr int textLatestDraws = 130271, textPrizes = 105002;

static constexpr int cellsPerRow = 5;

namespace {
struct FiveCells : Bound {
    Child<Control> all{this, "."};
    ItemCells cells() const { return cellsOf(*all, "grid"); }
};
struct RecordRow : FiveCells {
    Child<Label> nametxt{this, "nametxt"};
};
}

// "13:05:09", on the device's clock.
static std::string timeOfDay(std::int64_t seconds) {
    engine::DateTime day = gameClock().dateTime(Time::clampedTime(seconds));
    return fmt::format("{:02}:{:02}:{:02}", day.hour, day.min, day.sec);
}

void FestivalRecordUI::build() { title->setString(lang(textLatestDraws)); }

void FestivalRecordUI::onShow(const DrawRecords& records) {
    const std::vector<Winner>& list = records.list;
    // An empty list that is still being asked for is not yet known to be empty, so the notice
    // stays hidden until the answer comes.
    none->setVisible(list.empty() && !records.isAsked);
    auto showRow = [](RecordRow& row, const Winner& record, int) {
        row.nametxt->setString(record.name + " " + timeOfDay(record.time));
        showIn(row.cells(), toAwards(record.rewardList));
    };
    fill(*award, list, showRow, {.fade = 0.3f, .step = 0.02f});
}

void FestivalPreviewUI::build() { title->setString(lang(textPrizes)); }

void FestivalPreviewUI::onShow(const PrizeList& all) {
    std::vector<std::vector<GamePrize>> rows;
    for (const GamePrize& prize : all.list) {
        // A row starts with the first prize and after each full row: 12 prizes give rows of 5, 5
        // and 2, and an empty list gives none.
        if (rows.empty() || rows.back().size() == cellsPerRow) rows.emplace_back();
        rows.back().push_back(prize);
    }
    fill(*rewardList, rows,
         [](FiveCells& row, const std::vector<GamePrize>& prizes, int) { showPrizes(row.cells(), prizes); });
}
