/*
 * Runs the three screens around a duel: the countdown before it, the bar with both fighters, and
 * the result. The bar finds the opponent by polling the scene: updateHP calls meet for the first
 * other actor, and meet settles the sides. fightBegin starts the clock, and a death or the end of
 * the time stops both the clock and the polling. The countdown and the result each tell the server
 * when they end, then close.
 */
#include "modules/CrossServerArena/ui/DuelScreens.h"

#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/ui/Pieces.h"
#include "core/utils/SharedTexts.h"
#include "modules/CrossServerArena/CrossServerArenaInfo.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/settings/Settings.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/FigurePortrait.h"

void CrossServerArenaCountDownUI::onShow(int seconds) {
    auto digit = [](double left) { return std::to_string(int(left)); };
    countdown(*this, *countNum, gameClock().getServerTime() + seconds, {.text = digit, .onEnd = [this] {
        network().sendMsg(CS_CROSS_1V1_COUNTDOWN_END{});
        closeUI();
    }});
}

void CrossServerFightTraceUI::build() {
    isClickThrough = top->isClickThrough = attack->isClickThrough = defense->isClickThrough = true;
    rowOf<VersusHead>(*attack).build(false);
    rowOf<VersusHead>(*defense).build(true);
}

void CrossServerFightTraceUI::initLayout() {
    Panel::initLayout();
    // The panel's height is read after the base layout has run. With a height of 720 and a bar of
    // 100, y becomes 620, which puts the bar at the upper edge.
    top->setPosition(top->getPosition().x, getContentSize().height - top->getContentSize().height);
}

void CrossServerFightTraceUI::onShow() {
    onHook().stopOnHook();
    isOnLeft_ = true;
    hasMet_ = isDecided_ = false;
    cd_ = CrossServerArenaDefine::FightTime;
    // Shows the full time, but the clock stands until fightBegin is called.
    time->setString(Time::getMSByTime(cd_));
    updateInfo();
    clock_.end();
    refresh_.end();
    timers().every(refresh_, 0.03, [this] { updateHP(); });
}

void CrossServerFightTraceUI::onHide() {
    clock_.end();
    refresh_.end();
}

void CrossServerFightTraceUI::updateInfo() {
    const PlayerData& me = master().attributes();
    const SC_CROSS_1V1_ENTER_MAP& enemy = duelInfo().enemy;
    own().show(Settings::getSmallAvatarTextureUrl(me.avatar, me.sex), me.playerName, me.fight);
    own().setHp(me.hp, me.maxHp);
    other().show(Settings::getSmallAvatarTextureUrl(enemy.enemyAvater), enemy.enemyName, enemy.enemyPower);
    // A full bar until updateHP has the opponent's real values.
    other().setHp(1, 1);
}

void CrossServerFightTraceUI::meet(const ActorVo& opponent) {
    std::optional<Vec2> place = sceneProxy().getPlayerPosition();
    // hasMet_ stays false here, so updateHP tries again at its next run.
    if (!place) return;
    hasMet_ = true;
    // With the player at x 300 and the opponent at 500, the player is on the left and own() is the
    // attack head. An equal x counts as left too.
    isOnLeft_ = opponent.getPosition().x >= place->x;
    sceneProxy().playerUpdateDirection(opponent.getPosition());
    // After a new login the opponent's data is missing.
    auto* player = dynamic_cast<const PlayerVo*>(&opponent);
    if (player && duelInfo().enemy.enemyName.empty())
        duelInfo().enemy = {player->getPlayerName(), player->getFight(), player->getAvatar()};
    // Both heads are filled again, because the sides and the opponent's data may have changed
    // above.
    updateInfo();
}

void CrossServerFightTraceUI::updateHP() {
    if (isDecided_) return;
    const PlayerData& me = master().attributes();
    std::vector<ActorVo*> others = sceneProxy().getOthers();
    if (!hasMet_ && !others.empty()) meet(*others.front());
    // Comes after meet, which can swap the heads that own() and other() return.
    own().setHp(me.hp, me.maxHp);
    isDecided_ = me.hp <= 0;
    for (const ActorVo* opponent : others) {
        other().setHp(opponent->getHp(), opponent->getMaxHp());
        if (opponent->isDead()) isDecided_ = true;
    }
    if (!isDecided_) return;
    clock_.end();
    refresh_.end();
}

void CrossServerFightTraceUI::fightBegin() {
    // the server repeats the start after a lost connection
    if (isDecided_ || cd_ < CrossServerArenaDefine::FightTime) return;
    cd_ = CrossServerArenaDefine::FightTime - 1;  // shown for two seconds, on purpose
    // With a FightTime of 60, this shows 59; runClock shows 59 again after one second and 58 after
    // two.
    time->setString(Time::getMSByTime(cd_));
    timers().every(clock_, 1, [this] { runClock(); });
}

void CrossServerFightTraceUI::runClock() {
    time->setString(Time::getMSByTime(cd_));
    // Once the clock has shown zero, cd_ drops to -1 and both timers end, so the hit points are no
    // longer refreshed either.
    if (--cd_ >= 0) return;
    clock_.end();
    refresh_.end();
}

void CrossServerArenaResultUI::build() {
    Exit->setString(lang(texts::confirm));
    Exit->onClick = [this] { leave(); };
    rtduptitle->setHorizontalAlignment(engine::HAlign::centre);
}

static DuelistLooks looksOfOpponent() {
    if (!MapTypeUtil::isInSyn1v1()) return {};  // the player has already left the duel's map
    for (const ActorVo* opponent : sceneProxy().getOthers()) {
        if (auto* player = dynamic_cast<const PlayerVo*>(opponent))
            return {player->getDressId(), player->getArms(), player->getWing()};
    }
    return {};
}

// 5 gives +5, while -3 and 0 get no sign added.
static std::string signedNumber(int number) { return (number > 0 ? "+" : "") + std::to_string(number); }

void CrossServerArenaResultUI::onShow(const DuelResult& result) {
    constexpr int textWon = 13082, textLost = 13083, textScore = 13084, textFeats = 13085, textNone = 13904;
    constexpr int textLeavesIn = 71020;
    bool isWon = result.resultType == ResultType::Win;
    successBG->setVisible(isWon);
    failedBg->setVisible(!isWon);
    rtduptitle->setString(richLang(isWon ? textWon : textLost, result.EnemyName));
    rankScore->setString(lang(textScore, signedNumber(result.scoreAdd)));
    std::string feats = result.feats ? signedNumber(result.feats) : lang(textNone);
    float width = fitText(*featRewardText, lang(textFeats, feats), featRewardText->getContentSize().width).width;
    featIcon->setVisible(result.feats != 0);
    // The icon follows the fitted text at a distance of 8: text at x 100 with a width of 60 puts
    // it at 168.
    featIcon->setPositionX(featRewardText->getPosition().x + width + 8);

    // At home, the panel with the new score comes after the result.
    if (MapTypeUtil::isInSyn1v1()) duelInfo().updateScore(result);
    else listen<Event::CrossServerArenaUIRefreshPanel>([this, result](auto&) { showStage(result.currRank); });
    // Reads the score from duelInfo(), so it has to come after updateScore. Away from the duel's
    // map, the listener repeats it when the panel is refreshed.
    showStage(result.currRank);

    const PlayerData& me = master().attributes();
    showDuelists(*own, {me.dressId, me.armsFigure, me.wingFigure}, *rival, looksOfOpponent(), isWon);

    auto seconds = [](double left) { return std::to_string(int(left)); };
    countdown(*this, *txtcountdown, CrossServerArenaDefine::ExitTime,
              {.text = seconds, .onEnd = [this] { leave(); }, .textWithTime = textLeavesIn});
}

void CrossServerArenaResultUI::showStage(int index) {
    DuelStage stage(index);
    DuelStage::Progress progress = stage.progress(duelInfo().score);
    rankName->setString(stage.name);
    rankIcon->setSpriteFrameByName(stage.icon);
    rankExp->setString(progress.text);
    currExpPro->setPercent(progress.percent);
}

void CrossServerArenaResultUI::leave() {
    // Stops the countdown first, so that it can't call leave a second time after a tap on the
    // button.
    stopCountdown(*txtcountdown);
    network().sendMsg(CS_CROSS_1V1_LEAVE{});
    closeUI();
}
