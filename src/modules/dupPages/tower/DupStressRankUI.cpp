#include "modules/dupPages/tower/DupStressRankUI.h"

#include "core/net/Network.h"

static constexpr int textRankingTitle = 130202, textNobodyRanked = 89206, textNotRanked = 12480;
static constexpr int textRank = 70901, textPlayer = 71013, textFloors = 70171, textOwnRank = 70172;
static constexpr const char* medals[] = {"qk.img.rank01", "qk.img.rank02", "qk.img.rank03"};

namespace {

struct RankLine : Bound {
    Child<Label> rank{this, "rank"}, name{this, "name"}, waveNum{this, "waveNum"};
    Child<DisplayObject> band{this, "band"};
    Child<Image> rankTop{this, "rankTop"};

    void show(const StressRankEntry& entry, int number) {
        rank->setString(number);
        name->setString(entry.playerName);
        waveNum->setString(entry.dupNo);
        bool isOwn = entry.playerId == master().attributes().playerId;
        for (Label* label : {rank.get(), name.get(), waveNum.get()})
            label->setFontColor(isOwn ? dupYellow : Color::WHITE);
        band->setVisible(number % 2 == 1);
        rankTop->setVisible(number <= std::ssize(medals));
        if (number <= std::ssize(medals)) rankTop->setSpriteFrameByName(medals[number - 1]);
    }
};

}

void DupStressRankUI::build() {
    title->setString(lang(textRankingTitle));
    emptyNotice->setString(lang(textNobodyRanked));
    rankCount->setString(lang(textRank));
    playerCount->setString(lang(textPlayer));
    waveCount->setString(lang(textFloors));
    rankTitle->setString(lang(textOwnRank));
}

void DupStressRankUI::onShow() {
    showOwn(0, 0);
    listen(&DupStressRankUI::onRankInfo);
    network().sendMsg(CS_DUP_STRESS_RANK{});
}

void DupStressRankUI::onRankInfo(const Event::StressDupRankInfo& ranking) {
    fill(*rankList, ranking.player,
         [](RankLine& line, const StressRankEntry& entry, int number) { line.show(entry, number); });
    emptyNotice->setVisible(ranking.player.empty());
    showOwn(ranking.rank, ranking.dupNo);
}

void DupStressRankUI::showOwn(int rank, int floor) {
    ownName->setString(master().attributes().playerName);
    ownRank->setString(rank > 0 ? std::to_string(rank) : lang(textNotRanked));
    rankNum->setString(floor);
}
