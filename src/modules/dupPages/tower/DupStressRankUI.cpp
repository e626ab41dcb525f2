/*
 * Asks the server for the tower's ranking whenever the window is shown, and fills the list and the
 * player's own row from the answer. The fixed texts are set once in build(). onShow() starts
 * listening before it sends the request, so the answer can't be missed.
 */
#include "modules/dupPages/tower/DupStressRankUI.h"

#include "core/net/Network.h"
#include "core/ui/RankLine.h"
#include "core/utils/SharedTexts.h"

static constexpr int textRankingTitle = 130202, textNobodyRanked = 89206;
static constexpr int textRank = 70901, textPlayer = 71013, textFloors = 70171;

namespace {

struct Climber : RankLine {
    Child<Label> name{this, "name"}, waveNum{this, "waveNum"};

    void show(const StressRankEntry& entry, int number) {
        showRank(number);
        name->setString(entry.playerName);
        waveNum->setString(entry.dupNo);
        // Compared by id, since a name alone needn't tell players apart.
        bool isOwn = entry.playerId == master().attributes().playerId;
        for (Label* label : {txtRank.get(), name.get(), waveNum.get()})
            label->setFontColor(isOwn ? dupYellow : Color::WHITE);
    }
};

}

void DupStressRankUI::build() {
    title->setString(lang(textRankingTitle));
    emptyNotice->setString(lang(textNobodyRanked));
    rankCount->setString(lang(textRank));
    playerCount->setString(lang(textPlayer));
    waveCount->setString(lang(textFloors));
    rankTitle->setString(lang(texts::ownRank));
}

void DupStressRankUI::onShow() {
    myRank->setVisible(false);  // hidden until the server has answered
    listen(&DupStressRankUI::onRankInfo);
    network().sendMsg(CS_DUP_STRESS_RANK{});
}

void DupStressRankUI::onRankInfo(const Event::StressDupRankInfo& ranking) {
    fill(*rankList, ranking.player,
         [](Climber& line, const StressRankEntry& entry, int number) { line.show(entry, number); });
    // The own row is shown even if nobody is ranked.
    emptyNotice->setVisible(ranking.player.empty());
    showOwn(ranking.rank, ranking.dupNo);
}

void DupStressRankUI::showOwn(int rank, int floor) {
    myRank->setVisible(true);
    ownName->setString(master().attributes().playerName);
    // Only the rank is drawn by RankLine; the floor goes into rankNum, a label that the rows of
    // the list don't use.
    rowOf<RankLine>(*myRank).showRank(rank);
    rankNum->setString(floor);
}
