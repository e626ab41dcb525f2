/*
 * Tracks a running siege: the player's score and next awards, the time left, and the current
 * tower, which also steers auto-fight. onShow first draws from the messages cached in
 * attackCityInfo(), then a timer refreshes the time and looks for a new target every second. A new
 * target passes through showTarget, which either starts auto-fight, restarts it or just moves its
 * point. The cached result marks the end of the battle: it stops the clock and target updates, and
 * lets the player leave without a question.
 */
#include "modules/attackCity/ui/AttackCityBattleUI.h"

#include "config/MonsterRow.h"
#include "core/dialogs/LeaveQuestion.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/attackCity/AttackCity.h"
#include "modules/attackCity/AttackCityInfo.h"
#include "modules/attackCity/SiegeScreens.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "platform/base/Value.h"
#include "platform/engine/Action.h"
#include "qkgame/Pursuits.h"
#include "qkgame/define/MapDefine.h"

void AttackCityBattleUI::build() {
    TracePanel::build();
    exit->onClick = [this] { askToLeave(); };
    help->onClick = [] { uiManager().openUI(Screen::AttackCityDescUI); };
    btnHead->onClick = [this] { onHeadClicked(true); };
    btnExchange->onClick = [this] { goToMerchant(); };
}

void AttackCityBattleUI::onShow() {
    const AttackCityInfo& info = attackCityInfo();
    // Both groups stay hidden until their data is there, so no placeholder texts show.
    setOwnLinesVisible(false);
    setTargetLinesVisible(false);
    panel->setVisible(false);
    // Without a previous grade, the first score fills the award cells but plays no gain.
    grade_.reset();
    if (info.traceMyInfoCache) refreshMyTraceInfo(*info.traceMyInfoCache);
    if (info.traceMonsterInfoCache) showTarget(*info.traceMonsterInfoCache);
    showTime();
    every(1, [this] {
        updateMonsterTraceInfo();
        showTime();
    });
}

void AttackCityBattleUI::setOwnLinesVisible(bool on) {
    DisplayObject* lines[] = {txtTime.get(), txtScoreGoal.get(), txtMySource.get(), txtCurScore.get()};
    for (DisplayObject* line : lines) line->setVisible(on);
    // Only hidden here: refreshMyTraceInfo shows the flag again once the highest grade is reached.
    if (!on) imgFinalAwardFlag->setVisible(false);
}

void AttackCityBattleUI::setTargetLinesVisible(bool on) {
    DisplayObject* lines[] = {btnHead.get(), txtProgressNum.get(), hpPercent.get(), pbBg.get(), txtObjName.get()};
    for (DisplayObject* line : lines) line->setVisible(on);
}

// ---- the player's own score

void AttackCityBattleUI::refreshMyTraceInfo(const SiegeTrace& trace) {
    constexpr int textSource = 6143, textGoal = 6144, textScore = 6145;
    const std::vector<std::int64_t>& scores = AttackCityDefine::monRow().score_list;
    // The grade is the number of goals reached, from 0 to highest. With 5 goals, grade 2 shows
    // goal 3 at index 2, and grade 5 keeps showing goal 5. The score list must not be empty, since
    // at() would throw.
    int highest = int(scores.size()), grade = std::clamp(trace.getScoreGrade, 0, highest);
    int next = std::min(grade + 1, highest);
    panel->setVisible(isSlidIn());
    setOwnLinesVisible(true);
    txtMySource->setString(lang(textSource, trace.sourceVal));
    txtScoreGoal->setString(lang(textGoal, scores.at(std::size_t(next - 1))));
    txtCurScore->setString(lang(textScore, trace.score));
    imgFinalAwardFlag->setVisible(grade >= highest);
    // Must come before showAwards, because the cells still hold the awards just earned and those
    // are what fly to the bag. Going from 2 to 3 of 5 flies the awards of grade 3, then shows
    // those of grade 4.
    if (grade_ && *grade_ < grade) playGain(grade >= highest);
    // On reaching the last grade the cells are not refilled, as no further awards follow.
    if (!grade_ || (*grade_ < grade && grade < highest)) showAwards(next);
    grade_ = grade;
}

void AttackCityBattleUI::showAwards(int grade) {
    constexpr float scale = 0.8f;
    const auto& all = AttackCityDefine::monRow().score_grade_list;
    Awards awards = all.at(std::size_t(grade - 1));
    showIn(cells(), awards, scale);
}

void AttackCityBattleUI::playGain(bool isLast) {
    constexpr float stampScale = 3, stampSeconds = 0.3f;
    flyToBag(cells());
    if (!isLast) return;
    // The flag starts invisible at three times its size. Both actions run together, so it fades in
    // while shrinking to normal, like a stamp.
    imgFinalAwardFlag->setOpacity(0);
    imgFinalAwardFlag->setScale(stampScale);
    imgFinalAwardFlag->runAction(engine::fadeIn(stampSeconds));
    imgFinalAwardFlag->runAction(engine::scaleTo(stampSeconds, 1));
}

// After the battle, the end time is already that of the next one.
void AttackCityBattleUI::showTime() {
    constexpr int textLeft = 50106001;
    const AttackCityInfo& info = attackCityInfo();
    // Zero once there is a result, and never negative if the end time has passed.
    std::int64_t left = info.result ? 0 : std::max<std::int64_t>(0, info.getEndTime() - gameClock().getServerTime());
    // Two digits for each part: 125 seconds give 02 and 05.
    auto padded = [](std::int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    txtTime->setString(lang(textLeft, padded(left / 60 % 60), padded(left % 60)));
}

// ---- the tower

// After the battle the target stays the same: the winners, now defenders, would be told to guard a destroyed tower.
void AttackCityBattleUI::updateMonsterTraceInfo() {
    const AttackCityInfo& info = attackCityInfo();
    if (info.traceMonsterInfoCache && info.boDirty && !info.result) showTarget(*info.traceMonsterInfoCache);
}

void AttackCityBattleUI::showTarget(const SC_ATTACK_CITY_TRACE_MONSTER_INFO& target) {
    constexpr int textToBreak = 6141, textToGuard = 6142;
    panel->setVisible(isSlidIn());
    setTargetLinesVisible(true);
    const MonsterRow* monster = conf::monster().find(target.targetId);
    txtObjName->setString(lang(AttackCity::isDefendCamp() ? textToGuard : textToBreak, monster ? monster->name : ""));
    // The health is used as a percentage, and the clamp keeps the bar and the text within 0 to
    // 100.
    int hp = int(std::clamp<std::int64_t>(Value(target.targetHp).whole(), 0, 100));
    hpPercent->setPercent(hp);
    txtProgressNum->setString(std::to_string(hp) + "%");
    if (monster) imgHead->setSpriteFrameByName("ui/avatar/" + std::to_string(monster->headid) + ".png");

    // The previous position tells a first target from a change of tower. onShow does not clear it.
    std::optional<Vec2> before = target_;
    target_ = Vec2{float(target.posX), float(target.posY)};
    targetTid_ = target.targetId;
    // Marks the cached target as shown, so the timer skips it until the flag is set again.
    attackCityInfo().boDirty = false;
    // The first target starts auto-fight by itself, in the mode that is not limited to the tower.
    if (!before) return onHeadClicked();
    bool hasMoved = before->x != target_->x && before->y != target_->y;  // consecutive towers differ in both
    // An update for the same tower, such as a change of health, ends here and leaves auto-fight
    // alone.
    if (!hasMoved || target.targetId == 0) return;
    // A running auto-fight is restarted in the mode the player last used. Otherwise only the point
    // moves, and the fight is not started for him.
    if (isHooking_) onHeadClicked(traceOnly_);
    else pointToTarget();
}

// Called even while the player is dead, so that auto-fight goes to the new target when he respawns.
void AttackCityBattleUI::pointToTarget() {
    // Each point gets a fresh number after the previous one is removed, so this panel has at most
    // one: 1 is replaced by 2, then by 3. target_ must be set before the call.
    onHook().removeMonsterPoint(hookPoint_);
    onHook().pushMonsterPoint(++hookPoint_, {targetTid_, *target_});
}

void AttackCityBattleUI::onHeadClicked(bool traceOnly) {
    // Remembered so that showTarget can restart in the same mode at the next tower.
    traceOnly_ = traceOnly;
    if (!target_) return;
    pointToTarget();
    sceneProxy().setPlayerTargetId(ActorId::None);
    // Defenders fight players only, whatever traceOnly says. Attackers hit just the target's
    // monster id with traceOnly, and otherwise monsters as well as players.
    HookTargets targets{{ObjectType::Player}};
    if (isAttackSide(attackCityInfo().getMyCamp())) {
        if (traceOnly) targets = {{ObjectType::Monster, targetTid_}};
        else targets = {{ObjectType::Monster}, {ObjectType::Player}};
    }
    onHook().startOnHook(0, targets);
}

// ---- the panel's buttons

static void walkToMerchant() {
    // Each side has its own merchant. His radius is in grid cells, so it is multiplied by the cell
    // length, and the exchange opens on arrival.
    const SceneNpc& merchant = AttackCityDefine::merchantOf(AttackCity::isDefendCamp());
    sceneProxy().playerMoveTo({}, {merchant.posx, merchant.posy},
                              {.radius = float(merchant.radius) * BattleDefine::GRID_LENGTH,
                               .fly = false,
                               .onArrive = AttackCity::openExchangeUI});
}

void AttackCityBattleUI::goToMerchant() { pursuits().begin({.goOn = walkToMerchant, .isShort = true}); }

void AttackCityBattleUI::askToLeave() {
    constexpr int textQuestion = 6156;
    if (attackCityInfo().result) return AttackCity::exitAttackCity();  // the award is his already
    showTips(scope(), {.text = lang(textQuestion),
                       .title = lang(texts::hint),
                       .key = "ExitExitAttackCity",
                       .confirm = AttackCity::exitAttackCity,
                       .yes = lang(texts::confirm),
                       .no = lang(texts::cancel),
                       .tag = leaveQuestion});
}
