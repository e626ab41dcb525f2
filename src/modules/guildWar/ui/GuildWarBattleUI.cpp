/*
 * Drives the side panel that the player sees during the guild war, with one tab for the boss and
 * the player's own award and one for the leading guilds. build() puts in the texts and click
 * handlers; onShow() forgets the remembered score and award, draws every part and then ties each
 * refresh to the events that make its data stale. The refresh methods take their data from the
 * shared guildWarInfo() and master(), so they can run in any order, whichever tab is visible. Only
 * refreshCurAward() compares with its former run, through lastScore_ and lastReward_.
 */
#include "modules/guildWar/ui/GuildWarBattleUI.h"

#include "config/GuildWarRow.h"
#include "core/base/Stage.h"
#include "core/dialogs/LeaveQuestion.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "core/ui/Rt.h"
#include "core/utils/SharedTexts.h"
#include "modules/guildWar/GuildWarDefine.h"
#include "modules/guildWar/GuildWarInterface.h"
#include "modules/master/Master.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/playHall/PlayHall.h"
#include "platform/engine/Action.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/view/scene/scene_objects/ActorEvents.h"

// Scores below 10000 are written out, larger ones in whole thousands with the rest cut off: 9999
// stays "9999", 10000 gives "10k" and 12999 gives "12k".
static std::string toScoreString(std::int64_t score) {
    constexpr std::int64_t thousand = 1000;
    return score >= 10 * thousand ? std::to_string(score / thousand) + "k" : std::to_string(score);
}

namespace {

// Serves both the rows of rankList and the separate ownLine, so the two need children of the same
// names in the skin.
struct GuildScoreLine : Bound {
    Child<Label> txtRank{this, "txtRank"}, txtName{this, "txtName"}, txtScore{this, "txtScore"};

    void show(int rank, const std::string& name, std::int64_t score) {
        txtRank->setString(rank);
        showShortened(*txtName, name);
        txtScore->setString(toScoreString(score));
    }
};

}

void GuildWarBattleUI::build() {
    constexpr int textWhole = 130352, textRank = 70901, textScore = 130355, textRes = 100289, textMore = 130350;
    constexpr int textBoss = 130354, textGuilds = 130351;
    TracePanel::build();
    tabWhole->setString(lang(textWhole));
    tabRank->setString(lang(textRank));
    txtScoreTitle->setString(lang(textScore));
    txtBossTitle->setString(lang(textBoss));
    txtRankTitle->setString(lang(textGuilds));
    btnRes->setString(lang(textRes));
    btnMore->setString(lang(textMore));
    tabWhole->onClick = [this] { setTagIndex(1); };
    tabRank->onClick = [this] { setTagIndex(2); };
    bossHead->onClick = GuildWarInterface::gotoBoss;
    txtGoto->onClick = [](auto&) { GuildWarInterface::gotoBoss(); };
    btnRes->onClick = GuildWarInterface::gotoResArea;
    btnBuff->onClick = GuildWarInterface::openGuildWarBossUI;
    btnMore->onClick = [] { GuildWarInterface::openGuildWarRankUI(GuildWarDefine::RANK_OF_THIS_WAR); };
    btnHelp->onClick = [this] { PlayHall::openBattleFieldDescUI(ACTIVITY_ID::GUILD_WAR, btnHelp.get()); };
    btnQuit->onClick = [this] { askToLeave(); };
}

void GuildWarBattleUI::onShow() {
    gains_.clear();
    // With no former score, refreshCurAward() counts the gain as zero. Otherwise all the points
    // won while the panel was hidden would show up as one gain.
    lastScore_.reset();
    lastReward_.reset();  // awards for the known score don't fly to the bag again
    banner->setVisible(false);
    setTagIndex(1);
    refreshBoss();
    refreshHp();
    refreshCurAward();
    refreshRank();
    refreshGoto();
    // Drawn once by hand, so that the clock is right before the first tick of the timer below.
    refreshTime();
    every(1, [this] { refreshTime(); });
    listen(&GuildWarBattleUI::onWarUpdate);
    listen<Event::GuildWarMyInfoUpdate, Event::OperateActivityDoubleUpdate>(&GuildWarBattleUI::refreshCurAward);
    listen<Event::GuildBossrankUpdate>(&GuildWarBattleUI::refreshRank);
    listen<Event::GuildWarBossHurtUpdate>(&GuildWarBattleUI::refreshHp);
    listen<Event::MainPlayerCampChange>(&GuildWarBattleUI::refreshGoto);
}

// Both windows can be opened from this panel's buttons, so they go away together with it.
void GuildWarBattleUI::onHide() {
    uiManager().closeUI(Screen::GuildWarBossUI);
    uiManager().closeUI(Screen::GuildWarRankUI);
}

// Tag 1 shows the boss page and 2 the ranking; another value would hide both. Nothing is redrawn
// here, because the refresh methods also keep the hidden page up to date.
void GuildWarBattleUI::setTagIndex(int tag) {
    whole->setVisible(tag == 1);
    rank->setVisible(tag == 2);
    imgTabWhole->setSpriteFrameByName(tag == 1 ? "qk.btn.tab07" : "qk.btn.tab08");
    imgTabRank->setSpriteFrameByName(tag == 2 ? "qk.btn.tab07" : "qk.btn.tab08");
}

void GuildWarBattleUI::refreshBoss() {
    constexpr int textHolder = 130353;
    const std::string& holder = guildWarInfo().boss_info.guildName;
    // An empty guild name means that nobody holds the boss, and the word for "none" takes its
    // place.
    txtHolder->setString(lang(textHolder) + " " + (holder.empty() ? lang(texts::none) : holder));
    imgState->setSpriteFrameByName(GuildWarInterface::isAttack() ? "qk.img.attack" : "qk.img.defend");
}

void GuildWarBattleUI::refreshHp() {
    const GuildWarBossHurt& boss = guildWarInfo().boss_hurt_info;
    // Until the total is known it is 0, and the bar then stands at 0% instead of dividing by zero.
    double share = boss.totalHp > 0 ? 1 - double(boss.totalHurt) / double(boss.totalHp) : 0;
    // The clamp covers damage above the total. The cast rounds down: 1 damage out of 1000 leaves a
    // share of 0.999, shown as 99%.
    int percent = int(100 * std::clamp(share, 0.0, 1.0));
    hpBar->setPercent(percent);
    txtHp->setString(std::to_string(percent) + "%");
}

// The link's wording follows the player's own camp, so it is redrawn when the camp changes and not
// with the news about the boss.
void GuildWarBattleUI::refreshGoto() {
    constexpr int textAttack = 100291, textDefend = 100292;
    bool attacks = master().attributes().camp == GuildWarDefine::CAMP_ATTACK;
    txtGoto->setString("<font color='#00ff00' touch='true' u='2'>" + lang(attacks ? textAttack : textDefend) +
                       "</font>");
}

// The holder is redrawn at once, but the banner goes through the queue of pop-ups and may come
// later.
void GuildWarBattleUI::onWarUpdate(const Event::GuildWarInfoUpdate& news) {
    refreshBoss();
    // While the player lies dead, the news waits.
    if (news.hasChangedHands)
        popUps().add({.kind = "guildWarBoss", .turn = Turn::gain, .inFights = true, .show = [self = WeakRef(this)] {
            // The panel may be gone by the time the queue gets here; the weak reference then turns
            // the banner into nothing.
            if (self) self->showBanner();
        }});
}

// The camp is read when the banner appears, not when it was queued, so a change of sides in
// between is respected.
void GuildWarBattleUI::showBanner() {
    using namespace engine;
    constexpr float belowTheTop = 118, size = 0.5f, largest = 1, seconds = 8;
    bool defends = master().attributes().camp == GuildWarDefine::CAMP_DEFENSE;
    bannerDefend->setVisible(defends);
    bannerAttack->setVisible(!defends);
    // A banner still on screen has a pending call that hides it. Left running, that call would cut
    // the new banner short.
    banner->stopAllActions();
    // The place is reckoned on the stage, centred and 118 below the top edge, then converted,
    // because setPosition() works in the parent's coordinates.
    banner->setPosition(
        banner->parentNode()->convertToNodeSpace({stage().width() / 2, stage().height() - belowTheTop}));
    banner->setScale(largest);
    banner->setVisible(true);
    // Shrinks from 1 to 0.4 and springs back to 0.5, then stays for 8 seconds before it hides
    // itself.
    banner->runAction(sequence(scaleTo(0.2f, 0.8f * size), scaleTo(0.1f, size), delay(seconds),
                               call([this] { banner->setVisible(false); })));
}

// The order matters: the flight to the bag needs the cells of the former award, so it comes before
// showIn(), and the gain needs the former score, so lastScore_ is written last.
void GuildWarBattleUI::refreshCurAward() {
    constexpr int textGradeAt = 100290;
    constexpr float cellScale = 0.77f;
    const SC_GUILD_WAR_MY_INFO& own = guildWarInfo().my_info;
    const std::vector<HegemonyAwardRow>& rows = conf::gang_hegemony_award().rows();
    const HegemonyAwardRow* tier = conf::gang_hegemony_award().find(own.reward);
    // Relies on a table that isn't empty and whose last row has the highest score.
    std::int64_t top = rows.back().score;
    // Stores the new award and compares it with the former one in a single step. Going from 2 to 3
    // starts the flight; on the first run the fallback equals the new value, so nothing flies.
    if (std::exchange(lastReward_, own.reward).value_or(own.reward) < own.reward)
        flyToBag(cells());  // from the cells of the former award
    // Once the highest score is reached the target stays there: with a top of 1000 and 1200 points
    // it reads 1000. Without a row for the current award it reads 0.
    txtTarget->setString(lang(textGradeAt, own.score >= top ? top : tier ? tier->score : 0));
    txtScore->setString(own.score);
    imgGot->setVisible(own.score >= top);
    // Without a row the cells keep the award they already show.
    if (tier) {
        Awards awards = doubled(tier->award_items, OperateActivity::bHadDoubleInfo(AreaDefine::GUILD_WAR));
        showIn(cells(), awards, cellScale);
    }
    // Going from 120 to 150 points reports a gain of 30.
    gains_.add(*txtScore, own.score - lastScore_.value_or(own.score));
    lastScore_ = own.score;
}

void GuildWarBattleUI::refreshRank() {
    constexpr std::size_t shown = 3;
    const GuildWarRanking& ranking = guildWarInfo().boss_rank;
    std::vector<GuildWarRank> best = ranking.allRanks;
    // Works on a copy, so the shared ranking keeps its full length. The minimum lets resize() only
    // shorten the list; with two guilds it stays at two instead of gaining a blank third.
    best.resize(std::min(best.size(), shown));
    fill(*rankList, best, [](GuildScoreLine& line, const GuildWarRank& guild, int place) {
        line.show(place, guild.guildName, guild.score);
    });
    // The own guild has a line of its own, filled from the ranking's separate fields, so it shows
    // even when the guild isn't among the first three.
    rowOf<GuildScoreLine>(*ownLine).show(ranking.rank, master().attributes().guildName, ranking.score);
}

void GuildWarBattleUI::refreshTime() {
    std::optional<ServerTime> end = guildWarInfo().getActivityEndTime();
    // An unknown or past end gives 0. Whole hours are dropped: 3725 seconds left become 125, which
    // the lines below write as "2:05".
    std::int64_t left = end ? std::max<std::int64_t>(0, *end - gameClock().getServerTime()) % 3600 : 0;
    std::string seconds = std::to_string(left % 60);
    txtTime->setString(std::to_string(left / 60) + ":" + (left % 60 < 10 ? "0" : "") + seconds);
}

// Only the confirm button sends the request to leave. The panel isn't closed here.
void GuildWarBattleUI::askToLeave() {
    constexpr int textQuestion = 86705;
    showTips(scope(),
             {.text = lang(textQuestion), .title = lang(texts::hint), .key = "ExitGuildWarBattleUI", .confirm = [] {
        network().sendMsg(CS_GUILD_WAR_LEAVE{});
    }, .yes = lang(texts::confirm), .no = lang(texts::cancel), .tag = leaveQuestion});
}
