/*
 * Fills the panel that stands in the guild home, switching between an invitation to call a beast
 * and a live fight view with life, shield and damage ranking. refresh() picks the view from the
 * shared guildInfo().boss record, which the drawing code reads afresh instead of keeping copies.
 * Ranking and shield updates only leave a mark in the object, and a half-second timer turns the
 * marks into drawing. A second, smaller panel shows the name, description and join award of the
 * beast whose id it is opened with.
 */
#include "modules/guild/ui/GuildBossFight.h"

#include "config/ActivityRow.h"
#include "config/MonsterRow.h"
#include "core/Client.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Helpers.h"
#include "core/utils/Math.h"
#include "core/utils/SharedTexts.h"
#include "core/utils/Time.h"
#include "core/utils/TimeWindows.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/guild/Guild.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/Pursuits.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/vo/ActorVo.h"

#include <fmt/format.h>

static const GuildBossPanel& panelData() { return guildInfo().boss.panel; }

static const GuildBossRow* currentBeast() {
    const GuildBossVo& boss = guildInfo().boss;
    // The ranked beast counts only while a beast is present, so an id left from an earlier ranking
    // doesn't pick the row. Otherwise curBossTid is looked up, and the result may be null.
    bool isFought = panelData().bossNotEmpty != 0 && boss.rankedBoss != 0;
    return conf::guild_boss_config().find(isFought ? boss.rankedBoss : panelData().curBossTid);
}

static std::string sharePercentText(double percent) { return fmt::format("{:.2f}%", percent); }

void GuildBossFightUI::build() {
    constexpr int textRules = 70710, textAwards = 100621;
    TracePanel::build();
    rankList->setItemInterval(0);
    rankList->setTopInterval(0);
    rankList->setBottomInterval(0);
    shieldBox_.bind(*shield, "shield");
    fightOnTap(*bossInfo, *head);
    btnHelp->onClick = [this] { showHelp(lang(texts::rules), lang(textRules), btnHelp.get()); };
    btnCallboss->onClick = [] { GuildInterface::openGuildUIByType(GuildDefine::TabBar::GUILDBoss); };
    btnGif->onClick = [] {
        if (const GuildBossRow* beast = currentBeast()) {
            uiManager().openUI(Screen::ItemAwardUI, {.units = beast->join_award, .title = lang(textAwards)});
        }
    };
    btnClose->onClick = [] {
        // The effect is set before the leave message goes out, so it is in place when the map
        // changes.
        sceneProxy().setChangeMapEffect(BattleDefine::MAP_CHANGE_EFFECT_TYPE_FLY_OUT_GUIDE);
        network().sendMsg(CS_GUILD_LEAVEMAP{});
    };
}

void GuildBossFightUI::onShow() {
    listen<Event::RefreshGuildBossUI>(&GuildBossFightUI::refresh);
    listen<Event::ActivityDataRefresh>([this](auto&) {
        if (normal->isVisible()) showCalling();
    });
    every(0.5, [this] { drawNews(); });
    every(30, [this] { leaveForAbsentPlayer(); });
    refresh();
}

static bool isBeastOverForToday() {
    const ActivityRow* beast = conf::activity_all().find(ACTIVITY_ID::GUILD_BOSS);
    ServerTime now = gameClock().getServerTime();
    // With windows at 12:00 and 21:00, at 15:00 the next start is still today and the beast isn't
    // over. After the last start of the day only checkInOpenTime() decides, which keeps the player
    // here until that window closes.
    bool comesLaterToday = beast && Time::IsSameDate(nextStart(parseWindows(beast->open_week), now), now);
    return !comesLaterToday && !GuildInterface::checkInOpenTime();
}

// After the beast's hours there is nothing to do here: if the player has left, the hero returns to what he did before.
void GuildBossFightUI::leaveForAbsentPlayer() {
    if (normal->isVisible() && isBeastOverForToday() && Pursuits::hasPlayerLeft()) btnClose->onClick();
}

void GuildBossFightUI::refresh() {
    bool isFight = panelData().bossNotEmpty && (panelData().curBossState || panelData().nextBossState);
    // rank still has the visibility of the previous refresh here, so the HUD is switched only when
    // the view changes. Setting rank's visibility earlier would lose that.
    if (isFight && !rank->isVisible()) {
        BattleUIInterface::switchButton(HudCorner::skills, Motion::animated);
        BattleUIInterface::hideRightBtns();
    }
    if (!isFight && rank->isVisible()) BattleUIInterface::showRightBtns();
    normal->setVisible(!isFight);
    rank->setVisible(isFight);
    if (!isFight) return showCalling();
    showFight();
    onHook().startUnlessStopped(1);
}

void GuildBossFightUI::showCalling() {
    constexpr int textBothFought = 100622, textNormalSleeps = 100623, textSuperIsLeft = 100624;
    constexpr int textJoinAward = 100618, textCallAward = 70702, textCall = 100616, textCallSuper = 70705,
                  textHours = 100625;
    bool isEmpty = panelData().bossNotEmpty == 0;
    // An empty home with curBossState unset offers the normal beast. Empty with it set and
    // nextBossState unset offers the super one, and with both set neither is offered.
    bool offersNormal = isEmpty && !panelData().curBossState;
    bool offersSuper = isEmpty && panelData().curBossState && !panelData().nextBossState;
    rtBossInfo->setString(lang(offersNormal ? textNormalSleeps : offersSuper ? textSuperIsLeft : textBothFought));
    lblCallAwardTitle->setString(lang(offersSuper ? textCallAward : textJoinAward));
    btnCallboss->setString(lang(offersSuper ? textCallSuper : textCall));

    int level = guildInfo().getLvl();  // 0: not received yet
    // Level 0 counts as high enough, so that lblCallInfo doesn't appear before the real level has
    // arrived.
    bool mayCall = level == 0 || level >= GuildDefine::LEVEL_OF_BEASTS;
    btnCallboss->setVisible((offersNormal || offersSuper) && mayCall);
    lblCallInfo->setVisible((offersNormal || offersSuper) && !mayCall);
    if (GuildInterface::checkInOpenTime()) enable(*btnCallboss);
    else disable(*btnCallboss, [] { refuse(textHours); });

    const GuildBossRow* beast =
        conf::guild_boss_config().find(offersSuper ? panelData().nextBossTid : panelData().curBossTid);
    Awards awards = !beast ? Awards() : offersSuper ? beast->summon_award : beast->join_award;
    showIn(cellsOf(*awardList, "item"), awards);
}

// Until the server sends the damage ranking, the beast's life is taken from the target bar.
void GuildBossFightUI::showFight() {
    shieldBox_.show(0, 0);
    const ActorVo* target = BattleUIInterface::getTargetRole();
    // The check on getMaxHp() prevents a division by zero, and the casts keep the fraction: 1 of 3
    // gives 33.33%, not 33%.
    if (target && target->getMaxHp() > 0) {
        showLife(100 * double(target->getHp()) / double(target->getMaxHp()));
    } else {
        pgHp->setPercent(100);
        lblHpValue->setString("?????"  // in two pieces, as the whole would contain a trigraph
                              "/?????");
    }
    // Comes last, because a ranking that has entries replaces the life just shown.
    drawRanking();
}

void GuildBossFightUI::showLife(double percent) {
    pgHp->setPercent(Math::round(percent));
    lblHpValue->setString(sharePercentText(percent));
}

void GuildBossFightUI::drawNews() {
    // Marks set while the fight view is hidden are kept, and get drawn on the first tick after it
    // appears.
    if (!rank->isVisible()) return;
    if (std::exchange(hasNewRanking_, false)) drawRanking();
    if (auto news = std::exchange(newShield_, {})) shieldBox_.show(news->max, news->left);
}

namespace {

struct HurtLine : Bound {
    Child<Label> lblRankNum{this, "lblRankNum"}, lblPlayerName{this, "lblPlayerName"};
    Child<Label> lblDamageValue{this, "lblDamageValue"};
};

}

void GuildBossFightUI::drawRanking() {
    constexpr int textOwnHurt = 100620;
    static constexpr Color first{255, 126, 40}, second{255, 206, 56}, others{248, 236, 212};
    const GuildBossVo& boss = guildInfo().boss;
    const std::vector<GuildBossDamage>& all = boss.damageRank;
    int own = 0;
    double left = 100;
    for (const GuildBossDamage& one : all) {
        // damagePercent is in hundredths of a percent, and the beast's life is what the shares
        // leave of 100. Entries of 4000 and 2550 mean 40.00% and 25.50%, so 34.50% is left.
        left -= one.damagePercent / 100.0;
        if (one.playerId == master().attributes().playerId) own = one.damagePercent;
    }
    fill(*rankList, all, [](HurtLine& line, const GuildBossDamage& one, int number) {
        line.lblRankNum->setString(one.rankIndex);
        showShortened(*line.lblPlayerName, GuildUtil::delNameS(one.playername));
        line.lblDamageValue->setString(one.damageNum ? sharePercentText(one.damagePercent / 100.0) : "");
        for (Label* label : {line.lblRankNum.get(), line.lblPlayerName.get(), line.lblDamageValue.get()}) {
            // The colour follows the line's place in the list, not rankIndex.
            label->setFontColor(number == 1 ? first : number == 2 ? second : others);
        }
    }, {.jumpToTop = false});
    rtHurtValue->setString(lang(textOwnHurt) + " " + sharePercentText(own / 100.0));
    // Shares that add up to more than 100 would give a negative life, so it stops at 0. An empty
    // ranking leaves the life from showFight() alone.
    if (!all.empty()) showLife(std::max(left, 0.0));

    const MonsterRow* monster = conf::monster().find(boss.rankedBoss);
    const GuildBossRow* beast = conf::guild_boss_config().find(boss.rankedBoss);
    if (!monster || !beast) return;
    head->setTexture("ui/avatar/" + std::to_string(monster->headid) + ".png");
    lblBossname->setString(beast->name);
}

void GuildBossAwardTips::build() {
    awardTips->on<Event::TouchEvent>([this](const Event::TouchEvent& event) {
        if (event.touch.etype == TouchPhase::ended) closeUI();
    });
}

void GuildBossAwardTips::onShow(int bossId) {
    const GuildBossRow* beast = conf::guild_boss_config().find(bossId);
    // An unknown id leaves the texts and award cells untouched.
    if (!beast) return;
    bossName->setString(beast->name);
    bossDesc->setString(lang(beast->boss_description));
    centre(showIn(cellsOf(*killAwardIcon, "award"), beast->join_award));
}
