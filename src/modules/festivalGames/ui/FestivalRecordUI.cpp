#include "modules/festivalGames/ui/FestivalRecordUI.h"

#include "core/ui/Helpers.h"
#include "modules/festivalActivity/FestivalGames.h"
#include "modules/item/ui/ItemGrid.h"

static constexpr int cellsARow = 5;

namespace {
struct FiveCells : Bound {
    Child<ItemGrid> grid1{this, "grid1"}, grid2{this, "grid2"}, grid3{this, "grid3"}, grid4{this, "grid4"},
        grid5{this, "grid5"};
    std::array<ItemGrid*, cellsARow> cells() const {
        return {grid1.get(), grid2.get(), grid3.get(), grid4.get(), grid5.get()};
    }
};
struct RecordRow : FiveCells {
    Child<Label> nametxt{this, "nametxt"};
};
}

// "13:05:09", on the device's clock.
static std::string timeOfDay(std::int64_t seconds) {
    engine::Calendar day = gameClock().calendar(Time::plausible(seconds));
    return fmt::format("{:02}:{:02}:{:02}", day.hour, day.min, day.sec);
}

void FestivalRecordUI::build() { title->setString(lang(130271)); }

void FestivalRecordUI::onShow(const DrawRecords& records) {
    const std::vector<DrawRecord>& list = records.list;
    none->setVisible(list.empty());
    auto showRow = [](RecordRow& row, const DrawRecord& record, int) {
        row.nametxt->setString(record.name + " " + timeOfDay(record.time));
        std::size_t place = 0;
        for (ItemGrid* cell : row.cells()) {
            bool isFilled = place < record.rewardList.size();
            cell->setVisible(isFilled);
            if (isFilled)
                cell->show(Award{.itemTId = record.rewardList[place].itemId, .cnt = record.rewardList[place].cnt});
            ++place;
        }
    };
    fill(*award, list, showRow, {.fade = 0.3f, .step = 0.02f});
}

void FestivalPreviewUI::build() { title->setString(lang(105002)); }

void FestivalPreviewUI::onShow(const PrizePool& pool) {
    std::vector<std::vector<GamePrize>> rows;
    for (const GamePrize& prize : pool.list) {
        if (rows.empty() || rows.back().size() == cellsARow) rows.emplace_back();
        rows.back().push_back(prize);
    }
    fill(*rewardList, rows, [](FiveCells& row, const std::vector<GamePrize>& prizes, int) {
        std::size_t place = 0;
        for (ItemGrid* cell : row.cells()) {
            bool isFilled = place < prizes.size();
            cell->setVisible(isFilled);
            FestivalInterface::removeBestMark(*cell);
            if (!isFilled) continue;
            const GamePrize& prize = prizes[place++];
            cell->show(Award{.itemTId = prize.itemId, .cnt = prize.cnt});
            if (prize.isBest) FestivalInterface::createBestMark(*cell);
        }
    });
}
