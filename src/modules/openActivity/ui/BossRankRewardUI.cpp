/*
 * Shows the guilds' hunt for bosses and claims its awards. The virtual methods hunt,
 * requestRanking and countsBeyond let one page serve both hunts, and refresh reads its numbers
 * through hunt(). onShow first draws what is already known and then asks the server, and
 * BossKillRefresh brings the page up to date. Once a ranking has arrived, a button appears that
 * hands it to SubBossRankListUI.
 */
#include "modules/openActivity/ui/BossRankRewardUI.h"

#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/RankLine.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/Award.h"
#include "modules/master/Master.h"
#include "modules/openActivity/ui/RewardRow.h"
#include "modules/openActivity/ui/Screens.h"
#include "modules/operateActivity/ActivityHall.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textRules = 85108, textNobody = 85107, textNoGuild = 6371;
static constexpr int textEnough = 85104, textMissing = 85103, textKills = 85102, textRanking = 50417;

void BossRankRewardUI::build() {
    help->onClick = [this] { showHelp(lang(texts::notice), lang(textRules), help.get()); };
    openrank->setString(lang(textRanking));
    openrank->onClick = [this] {  // opens nothing until the first ranking has arrived
        if (const auto& ranks = hunt().ranks) uiManager().openUI(Screen::SubBossRankListUI, *ranks);
    };
}

void BossRankRewardUI::onShow() {
    refresh();
    ranklist->jumpToTop();
    requestRanking();
    listen<Event::BossKillRefresh>(&BossRankRewardUI::refresh);
}

// Requests the ranking first, because the page is updated by the answer to the second request.
void BossRankRewardUI::requestRanking() {
    network().sendMsg(CS_GET_KILLBOSS_RANK{});
    network().sendMsg(CS_KILL_WORLDBOSS_INFO{});
}

void BossRankRewardUI::goToBosses() {
    using namespace PlayHallDefine;
    if (!Gate().func(PLAYHALL_BOSS).checkOrSay()) return;  // without the boss hall, joining a guild wouldn't help
    if (master().attributes().guildId == GuildId{}) return refuse(textNoGuild);
    auto shows = [](int boss) { return PlayHall::checkActivityOpenShow(boss); };
    // One of the three world bosses on show is enough. Both windows are closed in either case,
    // since the page may stand in one or the other, and if no boss is on show the player gets a
    // message instead of the hall.
    bool isShown = std::ranges::any_of(
        std::array{ACTIVITY_ID::WORLD_BOSS1, ACTIVITY_ID::WORLD_BOSS2, ACTIVITY_ID::WORLD_BOSS3}, shows);
    uiManager().closeUI(Screen::OpenActivityUI);
    uiManager().closeUI(Screen::OperateActivityHallUI);
    if (isShown) PlayHall::OpenPlayHall(PLAYHALL_BOSS);
    else refuse(texts::functionNotOpenYet);
}

void BossRankRewardUI::showFirst() {
    const auto& ranks = hunt().ranks;
    openrank->setVisible(ranks.has_value());
    // The name stays empty before a ranking has come, and a ranking without guilds gets a text of
    // its own, so front() is read only from a list that isn't empty.
    firstname->setString(!ranks ? "" : ranks->rankList.empty() ? lang(textNobody) : ranks->rankList.front().name);
    showIn(cellsOf(*rankfirst, "good"), hunt().firstGuildAward);
}

void BossRankRewardUI::refresh() {
    showFirst();
    countdown(*this, *toptime, ServerTime{hunt().endTime},
              {.text = timeLeft, .onEnd = [this] { toptime->setString(lang(texts::activityOver)); }});
    std::vector<ClaimOffer> offers;
    for (const KillStep& step : hunt().steps) {
        auto* awards = findIn(hunt().stepAwards, step.needKillNum);
        // The needed kills serve as the id, so sorting by id orders the rows by kills, and the
        // row's text can use the id as its goal. A step without an entry in stepAwards still gets
        // a row, just without awards.
        offers.push_back({.id = step.needKillNum,
                          .claim = claimOf(step.awardState),
                          .awards = awards ? *awards : Awards(),
                          .take = [kills = step.needKillNum] { network().sendMsg(CS_GET_KILLBOSS_AWARD{kills}); },
                          .go = [this] { goToBosses(); }});
    }
    std::ranges::sort(offers, {}, &ClaimOffer::id);
    fillClaims<RewardRow>(*ranklist, readyFirst(std::move(offers)),
                          [this, killed = hunt().killNum](RewardRow& row, const ClaimOffer& offer) {
        int text = killed >= offer.id ? textEnough : textMissing;
        // With 12 kills and a need of 10 the row shows 12, or 10 where countsBeyond is false.
        int shown = countsBeyond() ? killed : std::min(killed, offer.id);
        row.desc->setString(lang(textKills, lang(text, shown, offer.id)));
    });
}

namespace {

struct HuntingGuild : RankLine {
    Child<Label> txtName{this, "txtName"}, leaderName{this, "leaderName"};
    Child<Label> totalPower{this, "totalPower"}, txtScore{this, "txtScore"};

    void show(const auto& guild, int rank) {
        showRank(rank);
        showShortened(*txtName, guild.name);
        showShortened(*leaderName, guild.leadername);
        totalPower->setString(std::to_string(guild.totalFighting));
        txtScore->setString(std::to_string(guild.killNum));
    }
};

}

void SubBossRankListUI::onShow(const SC_GET_KILLBOSS_RANK& ranking) {
    fill(*rankList, ranking.rankList,
         [](HuntingGuild& line, const KillRank& guild, int number) { line.show(guild, number); });
    noGuild->setVisible(ranking.rankList.empty());
    own->setVisible(ranking.selfRank.id != GuildId{});
    // The player's own guild brings its rank along, while in the list above the line's number is
    // the rank.
    if (own->isVisible()) rowOf<HuntingGuild>(*own).show(ranking.selfRank, ranking.selfRank.rank);
}
