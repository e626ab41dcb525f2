/*
 * Shows one of the war's rankings as a list of players with their awards, and below it the
 * player's own standing. onShow stores which ranking is meant, asks the server for it and draws at
 * once what unionInfo() already holds; UnionRankRefresh later leads to the same refresh. The
 * awards aren't part of the server's rows: they are looked up in the config tables by place. The
 * rows of the list and the player's own row are both drawn by WarriorLine.
 */
#include "modules/union/ui/UnionRankUI.h"

#include "config/UnionRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Helpers.h"
#include "core/ui/RankLine.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Master.h"
#include "modules/union/UnionDefine.h"
#include "protocol/PlayerProtocol.h"

namespace {

struct WarriorLine : RankLine {
    Child<Image> faction{this, "union"};
    Child<Label> player{this, "player"}, score{this, "score"}, killNumber{this, "killNumber"};
    Child<ItemGrid> item1{this, "award/item1"}, item2{this, "award/item2"}, item3{this, "award/item3"},
        item4{this, "award/item4"};

    void show(const GvgRankRow& row, const Awards& awards) {
        constexpr int textDeeds = 134053;
        showRank(row.num);
        faction->setVisible(row.unionId != Union::UNION_NONE);
        // Any faction other than UNION_EVIL gets the justice picture, UNION_NONE too, which
        // doesn't show because the line above hides the picture then.
        faction->setSpriteFrameByName(row.unionId == Union::UNION_EVIL ? "qk.img.evil3" : "qk.img.justice3");
        player->setString(row.name);
        score->setString(std::to_string(row.score));
        killNumber->setString(lang(textDeeds, row.kill, row.killed));
        std::size_t place = 0;
        // Visibility is set both ways because the own row is filled again at each refresh. With
        // two awards, item1 and item2 are shown and the other two hidden; awards after the fourth
        // have no cell.
        for (ItemGrid* cell : {item1.get(), item2.get(), item3.get(), item4.get()}) {
            cell->setVisible(place < awards.size());
            if (place < awards.size()) cell->show(awards[place]);
            ++place;
        }
    }
};

}

// If several rows match a rank, the last one counts. The weekly rankings also give a title and a costume.
static Awards awardsOfPlace(int place, GvgRanking type) {
    Awards awards;
    // Both ends belong to the range: with ranking_min 4 and ranking_max 10, places 4 and 10 match
    // and 11 doesn't. A place outside every range leaves the awards empty.
    auto isFor = [&](const auto& row) { return row.ranking_min <= place && place <= row.ranking_max; };
    if (type == GvgRanking::today) {
        for (const GvgRankingRow& row : conf::gvg_ranking_cfg().rows()) {
            if (isFor(row)) awards = row.award;
        }
        return awards;
    }
    for (const GvgWeekRankingRow& row : conf::gvg_cs_ranking_cfg().rows()) {
        if (isFor(row)) awards = Union::awardsOfWeek(row);
    }
    return awards;
}

void UnionRankUI::build() {
    constexpr int textNobodyYet = 134099;
    constexpr int textRulesTitle = 13067, textRulesOfToday = 135133, textRulesOfTheWeek = 135131;
    static constexpr std::pair<const char*, int> captions[] = {
        {"top/rank", 134060}, {"top/name", 134061}, {"top/score", 134062}, {"top/kill", 134063}, {"top/award", 134064}};
    for (auto [path, text] : captions) find<Label>(path)->setString(lang(text));
    tips->setString(lang(textNobodyYet));
    help->onClick = [this] {
        int rules = type_ == GvgRanking::today ? textRulesOfToday : textRulesOfTheWeek;
        showHelp(lang(textRulesTitle), lang(rules), help.get());
    };
}

void UnionRankUI::onShow(GvgRanking type) {
    type_ = type;
    listen<Event::UnionRankRefresh>([this](auto&) { refresh(); });
    network().sendMsg(CS_GVG_SCORE_RANK{type_});
    refresh();
}

// Also shows the score of a player who isn't in the ranking.
GvgRankRow UnionRankUI::ownRow() const {
    // Called after refresh has made sure that the ranking is there: the [] below would add an
    // empty list for a missing one, and refresh would then take it as received.
    const PlayerData& own = master().attributes();
    for (const GvgRankRow& row : unionInfo().rankList[type_]) {
        if (row.id == own.playerId) return row;
    }
    const SC_GVG_SCORE_INFO& info = unionInfo().scoreInfo;
    GvgRankRow row{.id = own.playerId, .name = own.playerName, .unionId = int(own.unionId)};
    if (type_ == GvgRanking::today) {
        row.score = info.todayScore;
        row.kill = info.todaykill;
        row.killed = info.todaykilled;
    } else if (type_ == GvgRanking::week) {
        row.score = info.weekScore;
        row.kill = info.weekill;
        row.killed = info.weekilled;
    } else {
        row.score = info.lastWeekScore;
        row.kill = info.lastWeekKill;
        row.killed = info.lastWeekKilled;
    }
    return row;
}

void UnionRankUI::refresh() {
    const auto& rankings = unionInfo().rankList;
    bool isTold = rankings.contains(type_);
    const std::vector<GvgRankRow> ranking = isTold ? rankings.at(type_) : std::vector<GvgRankRow>();
    // A ranking that hasn't arrived shows neither the tip nor the own row; one that arrived empty
    // shows both.
    tips->setVisible(isTold && ranking.empty());
    myrank->setVisible(isTold);
    fill(*ranklist, ranking, [type = type_](WarriorLine& line, const GvgRankRow& row, int) {
        line.show(row, awardsOfPlace(row.num, type));
        line.offerMenu({.playerId = row.id,
                        .playerName = row.name,
                        .btnList = {PlayerMenu::CheckInfo, PlayerMenu::PrivateChat, PlayerMenu::AddFriend}});
    }, {.jumpToTop = false});
    if (!isTold) return;
    GvgRankRow own = ownRow();
    rowOf<WarriorLine>(*myrank).show(own, awardsOfPlace(own.num, type_));
}
