/*
 * Fills three windows of the tower: the result of a visit, the ranking, and the preview of awards.
 * Each sets its fixed texts once in build and its data in onShow. The awards of a result aren't
 * taken from the server's message but added up from the config tables by sumOf, while the ranking
 * is displayed as received. Result and preview both ask isTowerDouble when they are shown, so they
 * follow the same doubling.
 */
#include "modules/swordCompare/ui/SwordCompareScreens.h"

#include "config/ItemRow.h"
#include "config/TowerRow.h"
#include "core/net/Network.h"
#include "core/ui/RankLine.h"
#include "core/utils/Common.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Master.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/shop/Shop.h"
#include "modules/swordCompare/SwordCompareInfo.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textTowerRank = 71016, textTowerScore = 130780, textConfirm = 111203, textToRanking = 130781;
static constexpr int textTowerShop = 130782, textTowerRanking = 130788, textPlace = 100613, textPlayer = 70902;
static constexpr int textKillHead = 130786, textStreakHead = 130787;
static constexpr int textNobodyClimbed = 50155001;
static constexpr int textPreview = 100509, textLayerAward = 100510, textOfTop = 100511, textOfChest = 100512;

static bool isTowerDouble() { return OperateActivity::bHadDoubleInfo(AreaDefine::PVPPT); }

void SwordCompareAccountUI::build() {
    txtRankTitle->setString(lang(textTowerRank));
    txtScoreTitle->setString(lang(textTowerScore));
    btnConfirm->setString(lang(textConfirm));
    btnRank->setString(lang(textToRanking));
    btnShop->setString(lang(textTowerShop));
    btnConfirm->onClick = [this] { closeUI(); };
    // Only asks for the ranking; this window stays open, and the list is shown when the answer has
    // come.
    btnRank->onClick = [] { network().sendMsg(CS_PVPPT_LOG{}); };
    btnShop->onClick = [] { Shop::onbuy(ShopTab::lilian); };
}

Awards SwordCompareAccountUI::sumOf(const TowerResult& result, bool isDouble) {
    Awards all;
    auto add = [&all](const auto& row) {
        Awards more = row.award_items;
        all.insert(all.end(), more.begin(), more.end());
    };
    for (const TowerLayerRow& row : conf::jzhs_ceng_award().rows()) {
        // The highest layer itself counts: with highestLayer 3, rows 1, 2 and 3 are added.
        if (row.id <= result.highestLayer) add(row);
    }
    for (const TowerGradeRow& row : conf::jzhs_jifen_award().rows()) {
        // Unlike a layer, the present grade doesn't count, as it is the one still being worked
        // for: with scoreGrade 2 only row 1 is added, and with 1 none.
        if (row.id < result.scoreGrade) add(row);
    }
    // Merging joins the same item from several rows into one entry. The winner's prize is added
    // after the doubling, so it stays at 1 on double days too.
    all = doubled(mergeSame(all), isDouble);
    if (result.rank == 1) all.push_back({SwordCompareDefine::AWARD_OF_RANK, 1});
    // Falling order by colour, then by item id: colour 5 stands before 4, and of two items with
    // the same colour the higher id comes first.
    std::ranges::stable_sort(all, std::greater(), [](const Award& award) {
        return std::pair(conf::item_data().at(award.itemTId).defaultcolor, award.itemTId);
    });
    return all;
}

void SwordCompareAccountUI::onShow(const TowerResult& result) {
    // A rank of 0 or less means that the player has no place.
    txtRank->setString(result.rank > 0 ? std::to_string(result.rank) : lang(texts::unranked));
    txtScore->setString(std::to_string(result.score));
    txtLayer->setString(std::to_string(result.highestLayer));
    Awards awards = sumOf(result, isTowerDouble());
    tvAward->setVisible(!awards.empty());
    struct Cell : Bound {
        // The path "." binds the grid to the cell itself, as the cell's skin is the item grid and
        // has no child for it.
        Child<ItemGrid> grid{this, "."};
    };
    fill(*tvAward, awards, [](Cell& cell, const Award& award, int) { cell.grid->show(award); },
         {.columns = 5, .cell = "grid"});
}

namespace {

// Serves both the lines of the list and the player's own line, so the two read the same child
// names.
struct TowerRankLine : RankLine {
    Child<Label> txtName{this, "txtName"}, txtKill{this, "txtKill"}, txtMultiKill{this, "txtMultiKill"};
    Child<Label> txtScore{this, "txtScore"};

    void show(const TowerLogRow& row, int rank) {
        showRank(rank);
        txtName->setString(Common::stripServerName(row.playerName));
        txtKill->setString(std::to_string(row.killNum));
        txtMultiKill->setString(std::to_string(row.doubleHitNum));
        txtScore->setString(std::to_string(row.score));
    }
};

}

void SwordCompareRankUI::build() {
    constexpr int textScore = 71014;
    title->setString(lang(textTowerRanking));
    ownTitle->setString(lang(texts::ownRank));
    titlerankingtxt->setString(lang(textPlace));
    titlenametxt->setString(lang(textPlayer));
    titlekilltxt->setString(lang(textKillHead));
    titlemultikillltxt->setString(lang(textStreakHead));
    titlescoretxt->setString(lang(textScore));
    emptytxt->setString(lang(textNobodyClimbed));
    close->adjustTouchBox(11, 7);
}

void SwordCompareRankUI::onShow(const std::vector<TowerLogRow>& ranking) {
    const PlayerData& own = master().attributes();
    // Null when the player isn't in the ranking. His line then carries just his id and name, with
    // the other values at their defaults, instead of staying empty.
    auto* found = findIn(ranking, own.playerId, &TowerLogRow::playerId);
    rowOf<TowerRankLine>(*myRank).show(found ? *found : TowerLogRow{own.playerId, own.playerName},
                                       placeIn(ranking, own.playerId, &TowerLogRow::playerId));
    emptytxt->setVisible(ranking.empty());
    fill(*rankList, ranking, [own = own.playerId](TowerRankLine& line, const TowerLogRow& row, int number) {
        line.show(row, number);
        // His own line passes None in place of his id, so the menu has no player to act on there.
        line.offerMenu({.playerId = row.playerId == own ? PlayerId::None : row.playerId,
                        .playerName = row.playerName,
                        .btnList = {PlayerMenu::CheckInfo, PlayerMenu::PrivateChat, PlayerMenu::AddFriend,
                                    PlayerMenu::BlackName}});
    });
}

void SwordCompareAwardUI::build() { txtTitle->setString(lang(textPreview)); }

static void showReward(Control& group, const Awards& awards) {
    constexpr float gap = 20;
    centre(showIn(cellsOf(group, "grid"), awards), gap);
}

void SwordCompareAwardUI::onShow(int layer) {
    txtTitle1->setString(lang(textLayerAward, layer));
    txtTitle2->setString(lang(textOfTop));
    txtTitle3->setString(lang(textOfChest));
    // A layer without a row gives an empty first group, while the other two groups are still
    // shown.
    const TowerLayerRow* row = conf::jzhs_ceng_award().find(layer);
    bool isDouble = isTowerDouble();
    showReward(*reward1, doubled(row ? row->award_items : Awards(), isDouble));
    // This and the chest below are single items, shown as 1, or as 2 while awards are doubled.
    showReward(*reward2, doubled({{SwordCompareDefine::ARRIVE_TOP_AWARD, 1}}, isDouble));
    showReward(*reward3, doubled({{SwordCompareDefine::SECRET_AWARD, 1}}, isDouble));
}
