/*
 * Drives the side panel of a boss fight. The setters park the newest server updates, and a
 * one-second timer started by showBoss takes them out, draws them and then decides whether the
 * player leaves by himself. That decision rests on two flags that drawing the ranking updates:
 * whether the exit is lit, and whether the boss was met alive. The panel for world and elite
 * bosses builds on this and must call showBoss before it may show the boss as away.
 */
#include "modules/boss/world/ui/BossFightPanel.h"

#include "config/BossRow.h"
#include "config/MonsterRow.h"
#include "core/Client.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/boss/world/WorldBossInfo.h"
#include "modules/guide/GuideInfo.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "platform/base/Change.h"
#include "qkgame/Pursuits.h"

static constexpr int textEliteRules = 50109005;
static constexpr int textEliteBoss = 46045, textWorldBoss = 70522, textBoxes = 50109006;
static constexpr Color rankColor{237, 201, 163};

namespace {

struct RankLine : Bound {
    Child<Label> txtrank{this, "txtrank"}, txtname{this, "txtname"}, txtdamage{this, "txtdamage"};
};

}

// 1234 is 12.3%, 1200 is 12%.
static std::string percentText(int share) {
    // Rounds to the nearest tenth: 1236 becomes 124 tenths, so 12.4%. Negative shares count as 0,
    // and 5LL keeps the sum from overflowing an int.
    std::int64_t tenths = (std::max(0, share) + 5LL) / 10;
    return std::to_string(tenths / 10) + (tenths % 10 ? "." + std::to_string(tenths % 10) : "") + "%";
}

void BossFightPanel::build() {
    constexpr int textBossRules = 12515;
    TracePanel::build();
    ranklist->setItemInterval(0);
    close->onClick = [this] { onClose(); };
    box->onClick = [] { WorldBoss::askAwardPool(); };
    help->onClick = [this] {
        // The rules are picked at the tap, because onShow decides later whether txtElite is
        // visible.
        showHelp(lang(texts::rules), lang(txtElite->isVisible() ? textEliteRules : textBossRules), help.get());
    };
    fightOnTap(*panicon, *bossicon);
    shieldBox_.bind(*shield, "shield");
}

void BossFightPanel::showBoss(int title, int bossId, int level) {
    constexpr int textNameAndLevel = 100567;
    const MonsterRow& monster = conf::monster().at(bossId);
    lblTitle->setString(lang(title));
    txtbossname->setString(lang(textNameAndLevel, monster.name, level));
    bossicon->setTexture("ui/avatar/" + std::to_string(monster.headid) + ".png");
    ranking_.reset();
    hasMetBoss_ = false;
    closesAt_ = 0;
    drawRanking({{}, 0});
    // The empty ranking above has no life left, so drawing it marks the boss as killed and lights
    // the exit. This takes both back and must come after it.
    showFallen(false);
    txtdamage->setString("");  // until the server sends the boss's life
    txtmyhurt->setString("0.0%");
    shieldBox_.show(0, 0);
    every(1, [this] { drawNews(); });
    onHook().startUnlessStopped(1);
}

void BossFightPanel::drawNews() {
    // Taking an update out empties its slot, so it is drawn once. The ranking goes first, as it
    // may also write the player's own damage, which a separate update then replaces. leaveWhenDone
    // comes last to see the new flags.
    if (auto ranking = std::exchange(ranking_, {})) drawRanking(*ranking);
    if (auto share = std::exchange(myDamage_, {})) txtmyhurt->setString(*share == 0 ? "0.0%" : percentText(*share));
    if (auto news = std::exchange(shield_, {})) shieldBox_.show(news->max, news->left);
    leaveWhenDone();
}

// The exit is lit while the boss is dead or away, as nothing else is left to do.
void BossFightPanel::lightExit(bool isLit) {
    isExitLit_ = isLit;
    showBtnEffect(*close, effects::claimLight, isLit);
}

// In the first chapters, the exit presses itself after the fight, and the story goes on. It also does so if the player has
// left the game. But he stays while he can still win a prize: dice are thrown, or an elite boss will bring another box.
// Nor does he leave before the fight, as he has come to wait for the boss.
void BossFightPanel::leaveWhenDone() {
    constexpr int secondsToLeave = 10;
    bool isElite = txtElite->isVisible();
    bool canWinMore = uiManager().isUIOpened(Screen::WorldBossDiceUI) ||
                      (isElite && WorldBoss::getBossNum() < WorldBoss::getBoxesPerDay());
    bool mustGoOn = guideInfo().isDuringNewGuide() || (isElite && Pursuits::hasPlayerLeft());
    // This runs every second, so it goes on only when the answer changes. Otherwise the countdown
    // would start again at 10 each time.
    if (!changeTo(isLeaving_, isExitLit_ && hasMetBoss_ && mustGoOn && !canWinMore)) return;
    stopCountdown(*close);
    showClosing();
    if (!isLeaving_) return;
    // showClosing may just have started a countdown on the same label. It must stop before the
    // exit's own countdown writes there.
    stopCountdown(*txtExit);
    setCountdown(*close, secondsToLeave, [this](int left) {
        txtExit->setString(Time::getMSByTime(left));
        if (left == 0) onClose();
    });
}

void BossFightPanel::setClosing(std::int64_t closesAt) {
    // While the exit's own countdown uses the label, the new time is just kept. showClosing draws
    // it if that countdown is called off.
    if (changeTo(closesAt_, closesAt) && !isLeaving_) showClosing();
}

void BossFightPanel::showClosing() {
    stopCountdown(*txtExit);
    txtExit->setString("");
    if (closesAt_ > 0) countdown(*this, *txtExit, ServerTime{closesAt_}, {.text = Time::getMSByTime});
}

void BossFightPanel::showFallen(bool isFallen) {
    sprKill->setVisible(isFallen);
    lightExit(isFallen);
}

void BossFightPanel::showAway() {
    constexpr int textNotThere = 50109004;
    // Waiting updates are dropped, or the next drawNews would draw them over this and could put
    // out the exit's light.
    ranking_.reset();
    shield_.reset();
    sprKill->setVisible(false);
    damageprogress->setPercent(0);
    txtdamage->setString(lang(textNotThere));
    shieldBox_.show(0, 0);
    lightExit(true);
}

void BossFightPanel::drawRanking(const Ranking& ranking) {
    // Once the boss has been seen with life left, this stays true until the next showBoss. It lets
    // leaveWhenDone tell a finished fight from waiting for the boss.
    hasMetBoss_ = hasMetBoss_ || ranking.remainHP > 0;
    showFallen(ranking.remainHP == 0);
    // 7550 of 10000 fills the bar to 75.5.
    damageprogress->setPercent(ranking.remainHP / 100.0);
    txtdamage->setString(percentText(ranking.remainHP));
    fill(*ranklist, ranking.list, [](RankLine& line, const BossHurt& one, int number) {
        line.txtrank->setString(one.rank);
        line.txtname->setString(one.playerName);
        line.txtdamage->setString(percentText(one.hurt));
        for (Label* label : {line.txtrank.get(), line.txtname.get(), line.txtdamage.get()}) {
            label->setFontColor(number == 1 ? Color::ORANGE : rankColor);
        }
    }, {.jumpToTop = false});
    // If the player isn't in the ranking, his damage text stays as it is.
    auto* own = findIn(ranking.list, PlayerId(master().attributes().playerId), &BossHurt::playerId);
    if (own) txtmyhurt->setString(percentText(own->hurt));
}

void WorldBossDamageRankUI::onShow(int bossId) {
    const BossRow& row = conf::worldboss().at(bossId);
    bool isElite = row.type == BossType::ELITE;
    showBoss(isElite ? textEliteBoss : textWorldBoss, bossId, row.lev);
    box->setVisible(!isElite);
    txtElite->setVisible(isElite);
    setEliteBossData({.bossTId = bossId, .killed = WORLD_BOSS_STATE_ALIVE, .killer = {}});
    // Called at once as well as on each refresh, since the boss may already be known to be away.
    // It doesn't undo showAway; the next ranking drawn does that.
    auto look = [this, bossId] {
        if (kept<WorldBossInfo>().isKnownAway(bossId)) showAway();
    };
    listen<Event::WorldBossUIRefresh>([look](auto&) { look(); });
    look();
}

void WorldBossDamageRankUI::setEliteBossData(const SC_ELITE_BOSS_INFO& info) {
    constexpr int textBackIn = 50109001;
    if (info.killed != WORLD_BOSS_STATE_ALIVE) {
        return countdown(*this, *txtElite, ServerTime{info.refTime}, {.textWithTime = textBackIn});
    }
    // A countdown still running would write over the boxes.
    stopCountdown(*txtElite);
    txtElite->setString(lang(textBoxes, WorldBoss::getBossNum(), WorldBoss::getBoxesPerDay()));
}

void WorldBossDamageRankUI::onClose() { network().sendMsg(CS_WORLD_BOSS_LEAVE{}); }
