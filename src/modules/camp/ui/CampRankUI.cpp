/*
 * Draws the ranking of the battlefield and keeps asking the server for a newer one. build() sets
 * the fixed texts and starts the timer for the requests, while onShow() draws a single chart. The
 * player's own line and the lines of the list go through the same CampRankLine, so both look
 * alike.
 */
#include "modules/camp/ui/CampRankUI.h"

#include "core/net/Network.h"
#include "core/ui/RankLine.h"
#include "core/utils/Common.h"
#include "core/utils/SharedTexts.h"
#include "modules/camp/CampDefine.h"
#include "modules/camp/CampInfo.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textScoreRanking = 100307, textPlayer = 71013, textScore = 71014;
static constexpr int textGroupColumn = 50110005, textVacant = 6184;
static constexpr std::size_t minLines = 5;

namespace {

struct CampRankLine : RankLine {
    Child<Label> txtName{this, "txtName"}, txtScore{this, "txtScore"}, txtCamp{this, "camp/txtCamp"};
    Child<Image> camp{this, "camp/icon"};

    void show(const CampRankRow& row, int rank) {
        showRank(rank);
        txtName->setString(Common::stripServerName(row.name));
        txtScore->setString(std::to_string(row.score));
        // A camp that is neither of the two groups gets the text for none in place of an icon.
        // Both controls are set each time, since a line may be filled again with another row.
        bool isZheng = row.camp == CampDefine::CAMP_ZHENG, hasGroup = isZheng || row.camp == CampDefine::CAMP_MO;
        camp->setVisible(hasGroup);
        txtCamp->setVisible(!hasGroup);
        txtCamp->setString(lang(texts::none));
        if (hasGroup) camp->setSpriteFrameByName(isZheng ? CampDefine::ICON_ZHENG_BIG : CampDefine::ICON_MO_BIG);
    }
};

}

void CampRankUI::build() {
    constexpr int textRank = 71012;
    title->setString(lang(textScoreRanking));
    titlerankingtxt->setString(lang(textRank));
    titlenametxt->setString(lang(textPlayer));
    titlescoretxt->setString(lang(textScore));
    titlepartytxt->setString(lang(textGroupColumn));
    ownTitle->setString(lang(texts::ownRank));
    close->adjustTouchBox(11, 7);
    constexpr double secondsBetweenRankings = 5;
    every(secondsBetweenRankings, [] { network().sendMsg(CS_TRI_PLAYER_CHART{}); });
}

void CampRankUI::onShow(const SC_TRI_PLAYER_CHART& chart) {
    const PlayerData& own = master().attributes();
    auto* found = findIn(chart.list, own.playerId, &CampRankRow::id);
    // A player who isn't in the chart still gets a line, with 0 points and the group that the
    // chart names.
    rowOf<CampRankLine>(*myRank).show(found ? *found : CampRankRow{own.playerId, own.playerName, 0, chart.group},
                                      placeIn(chart.list, own.playerId, &CampRankRow::id));

    // The chart is const, so the padding goes into a copy: two players are followed by three
    // vacant lines, while five or more get none.
    std::vector<CampRankRow> lines = chart.list;
    while (lines.size() < minLines) lines.push_back({.name = lang(textVacant)});
    // Fresh charts come while the player reads, so the list keeps its scroll position.
    fill(*toplist, lines, [](CampRankLine& line, const CampRankRow& row, int number) { line.show(row, number); },
         {.jumpToTop = false});
}
