/*
 * Fills three windows of the guild war: the buffs of two sides, the ranking of guilds and the
 * result with its awards. The first two read guildWarInfo() and redraw themselves on its events,
 * while the result is drawn once from the message handed to onShow(). The ranking window serves
 * both the current and the last war, told apart by the type it was opened with.
 */
#include "modules/guildWar/ui/GuildWarScreens.h"

#include "config/GuildWarRow.h"
#include "core/ui/Helpers.h"
#include "core/ui/Messages.h"
#include "core/ui/RankLine.h"
#include "core/utils/SharedTexts.h"
#include "modules/guildWar/GuildWarDefine.h"
#include "modules/guildWar/GuildWarInfo.h"
#include "modules/guildWar/GuildWarInterface.h"
#include "modules/master/Master.h"
#include "modules/operateActivity/OperateActivity.h"
#include "platform/base/Value.h"
#include "protocol/PlayerProtocol.h"

// ---- the buffs

namespace {

// One layout for both halves of the window; build() writes the fixed texts and refreshUI() the
// changing ones.
struct BuffHalf : Bound {
    Child<Image> badge{this, "badge"};
    Child<Label> txtName{this, "txtName"}, txtBonus{this, "txtBonus"}, txtLevel{this, "txtLevel"};
    Child<Label> txtRes{this, "txtRes"}, txtTip{this, "txtTip"}, txtBonusTitle{this, "txtBonusTitle"};
    Child<Label> txtLevelTitle{this, "txtLevelTitle"}, txtResTitle{this, "txtResTitle"};
};

}

void GuildWarBossUI::build() {
    constexpr int textTitle = 133000, textTip = 133009, textGather = 133010;
    // Each pair is indexed by side, 0 for the left half and 1 for the right, in the same order as
    // halves below.
    constexpr int textName[] = {133001, 133002}, textBonus[] = {133003, 133004}, textSide[] = {133007, 133008};
    constexpr int textLevel = 133005, textResources = 133006;
    title->setString(lang(textTitle));
    txtTip->setString(lang(textTip));
    btnRes->setString(lang(textGather));
    btnRes->onClick = [this] {
        GuildWarInterface::gotoResArea();
        closeUI();
    };
    Control* halves[] = {left.get(), right.get()};
    for (std::size_t side = 0; side < std::size(halves); ++side) {
        BuffHalf& half = rowOf<BuffHalf>(*halves[side]);
        half.txtName->setString(lang(textName[side]));
        half.txtBonusTitle->setString(lang(textBonus[side]));
        half.txtLevelTitle->setString(lang(textLevel));
        half.txtResTitle->setString(lang(textResources));
        half.txtTip->setString(lang(textSide[side]));
    }
}

void GuildWarBossUI::onShow() {
    refreshUI();
    listen<Event::GuildWarBuffUpdate>([this](auto&) { refreshUI(); });
    // News about the war can swap attacker and defender, which changes the badges even if no buff
    // has changed.
    listen<Event::GuildWarInfoUpdate>([this](auto&) { refreshUI(); });
}

void GuildWarBossUI::refreshUI() {
    Control* halves[] = {left.get(), right.get()};
    for (std::size_t side = 0; side < std::size(halves); ++side) {
        BuffHalf& half = rowOf<BuffHalf>(*halves[side]);
        // Uses the side as index, so boss_buff must hold two entries, with the left half's first.
        const GuildWarBuff& buff = guildWarInfo().boss_buff[side];
        // The two halves always get opposite badges. If the player's side attacks, side 0 gives
        // true == true and side 1 gives true == false; if it defends, both results flip.
        bool attacks = GuildWarInterface::isAttack() == (side == 0);
        half.badge->setSpriteFrameByName(attacks ? "qk.img.attack02" : "qk.img.defend02");
        half.txtBonus->setString(Value(buff.level * buff.attrOffset).whole());
        half.txtLevel->setString(buff.level);
        half.txtRes->setString(buff.resCount);
    }
}

// ---- the rankings

namespace {

// Used for the list and for the player's own line. Mind the order of arguments: here the rank
// comes last.
struct GuildWarLine : RankLine {
    Child<Label> txtName{this, "txtName"}, txtScore{this, "txtScore"};

    void show(const std::string& name, std::int64_t score, int rank) {
        showRank(rank);
        showShortened(*txtName, name);
        txtScore->setString(score);
    }
};

}

void GuildWarRankUI::build() {
    constexpr int textRank = 71012, textName = 130329, textScore = 71014, textOwn = 130361, textNoWar = 50134006;
    txtRankHead->setString(lang(textRank));
    txtNameHead->setString(lang(textName));
    txtScoreHead->setString(lang(textScore));
    ownTitle->setString(lang(textOwn));
    empty->setString(lang(textNoWar));
}

void GuildWarRankUI::onShow(int type) {
    // Must be set before refreshUI(), which picks the ranking by it. A type other than
    // RANK_OF_LAST_WAR shows the current war.
    type_ = type;
    refreshUI();
    // Listens for both rankings, whichever is shown; the update of the other one merely redraws
    // the same data.
    listen<Event::GuildBossrankUpdate>([this](auto&) { refreshUI(); });
    listen<Event::GuildWarTop10Update>([this](auto&) { refreshUI(); });
}

void GuildWarRankUI::refreshUI() {
    constexpr int textScoreRanking = 100307, textLastWar = 100308;
    bool isLast = type_ == GuildWarDefine::RANK_OF_LAST_WAR;
    const GuildWarRanking& ranking = isLast ? guildWarInfo().top10 : guildWarInfo().boss_rank;
    title->setString(lang(isLast ? textLastWar : textScoreRanking));
    empty->setVisible(ranking.allRanks.empty());
    // The list is filled again on each update, and without a jump to the top the player keeps the
    // place he has scrolled to.
    fill(*list, ranking.allRanks, [](GuildWarLine& line, const GuildWarRank& guild, int rank) {
        line.show(guild.guildName, guild.score, rank);
    }, {.jumpToTop = false});
    // Taken from the ranking's own fields and not searched for in the list, so the line is right
    // for a guild that isn't listed.
    rowOf<GuildWarLine>(*myRank).show(master().attributes().guildName, ranking.score, ranking.rank);
}

// ---- the result

void GuildWarResultUI::build() {
    constexpr int textAwards = 130064, textConfirm = 111203, textRanking = 130364;
    txtAward->setString(lang(textAwards));
    btnConfirm->setString(lang(textConfirm));
    btnRank->setString(lang(textRanking));
    awards->setDirectionHorizontal();
    btnConfirm->onClick = [this] { closeUI(); };
    btnRank->onClick = [] { GuildWarInterface::openGuildWarRankUI(GuildWarDefine::RANK_OF_THIS_WAR); };
}

// Puts the goods from the message and the awards of all reached tiers into one list, merges it and
// shows either the cells or the note for no awards.
void GuildWarResultUI::onShow(const GuildWarResult& result) {
    constexpr int textFirst = 130362, textOwnRank = 130363, textPlace = 100309;
    txtFirst->setString(lang(textFirst) + " " + (result.first.empty() ? lang(texts::none) : result.first));
    // A rank of 0 or less means that the guild has no place.
    txtRank->setString(lang(textOwnRank) + " " +
                       (result.rank > 0 ? lang(textPlace, result.rank) : lang(texts::unranked)));
    for (Label* line : {txtFirst.get(), txtRank.get()}) keepClearOf(*line);  // the attack mode changes back meanwhile
    Awards all;
    for (const GuildWarGoods& goods : result.goods) all.push_back({goods.goodsID, goods.count});
    // The doubling applies to the awards from the table only; the goods from the message are added
    // with the count they came with.
    bool isDouble = OperateActivity::bHadDoubleInfo(AreaDefine::GUILD_WAR);
    // Tiers count from 1 and add up: 3 reached tiers give the awards of rows 1, 2 and 3. The cap
    // keeps a larger number from the server within the table.
    for (int tier = 1; tier <= std::min(result.tiers, int(conf::gang_hegemony_award().rows().size())); ++tier) {
        const HegemonyAwardRow* row = conf::gang_hegemony_award().find(tier);
        // A tier without a row adds nothing, and the loop goes on.
        Awards ofTier = row ? doubled(row->award_items, isDouble) : Awards();
        all.insert(all.end(), ofTier.begin(), ofTier.end());
    }
    all = mergeSame(all);
    // Decided after the merge, on the final list, so just one of the two is visible.
    awards->setVisible(!all.empty());
    awardsEmpty->setVisible(all.empty());
    cells_.fill(*awards, all);
    // Slides to the end of the row: a view 300 wide over contents 500 wide gives -200. It has to
    // follow the filling, which determines the width of the contents.
    awards->setInnerPositionX(awards->getContentSize().width - awards->inner().getContentSize().width,
                              Motion::animated);
}
