/*
 * Turns a run's goals into a row of monster heads. An update goes through GoalList::show, which
 * rebuilds the items when the number of goals differs and otherwise refreshes them in place, so
 * stamps and pulses carry over. GoalItem keeps the head, done and sex state from that update, and
 * the pulse and touch handling read it later. Pulsing follows the player's target separately,
 * through markTarget and removeMarks.
 */
#include "modules/dup/trace/GoalList.h"

#include "config/MonsterRow.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "modules/master/Master.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "platform/base/Change.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textForWomenOnly = 132442, textForMenOnly = 132443;

namespace {

struct GoalItem : Bound {
    Child<Control> iconNode{this, "iconNode"};
    Child<Image> monsterIcon{this, "iconNode/monsterIcon"};
    Child<DisplayObject> light{this, "light"}, alreadyKill{this, "alreadyKill"}, numbg{this, "numbg"},
        arror{this, "arror"};
    Child<Label> num{this, "num"};
    int headId = 0;
    bool isDone = false, isForOtherSex = false;

    void show(const DupGoal& goal, bool isEnd, bool bySex) {
        const MonsterRow* monster = conf::monster().find(goal.bossId);
        // The picture is requested again only when the head changes. An unknown boss id leaves the
        // former head in place.
        if (monster && changeTo(headId, monster->headid)) {
            monsterIcon->setTextureAsync("ui/avatar/" + std::to_string(headId) + ".png");
        }
        bool isCounted = goal.demandNum > 0;
        // A goal with a number is done by kills alone, whatever isEnd says; one without a number
        // needs state 1 or the end of the run. With demandNum 5 and killedNum 3, the label shows
        // ×2.
        isDone = isCounted ? goal.killedNum >= goal.demandNum : goal.state == 1 || isEnd;
        isForOtherSex = bySex && monster && !monster->isFor(master().attributes().sex);
        num->setString("×" + std::to_string(isCounted ? std::int64_t(goal.demandNum) - goal.killedNum : 1));
        num->setVisible(!isDone);
        numbg->setVisible(!isDone);
        // Must come before the stamp's visibility is set: a stamp still hidden here means that the
        // goal has just been completed, so the animation plays once and not with each update.
        if (isDone && !alreadyKill->isVisible()) stamp();
        alreadyKill->setVisible(isDone);
        showColours();
    }

    void stamp() {
        alreadyKill->setScale(1.5f);
        alreadyKill->runAction(engine::scaleTo(0.5f, 1));
        pulse(false);
    }

    void showColours() {
        monsterIcon->setEffect(isDone || isForOtherSex ? Shader::SHADER_EFFECT_TYPE_GRAY
                                                       : Shader::SHADER_EFFECT_TYPE_NONE);
    }

    void pulse(bool on) {
        using namespace engine;
        // The light's visibility serves as the state. Without this return, repeated marking of the
        // same target would restart the fade each time.
        if (on == light->isVisible()) return;
        light->setVisible(on);
        light->stopAllActions();
        // The fade may have been stopped halfway, so the next pulse starts from full opacity.
        light->setOpacity(255);
        if (on) light->runAction(repeatForever(sequence(fadeTo(1, 0), fadeTo(1, 255))));
    }

    void touched(TouchPhase phase, bool bySex) {
        if (phase == TouchPhase::began && !bySex) monsterIcon->setEffect(Shader::SHADER_EFFECT_TYPE_HIGHLIGHT);
        if (phase != TouchPhase::ended && phase != TouchPhase::out) return;
        // Takes the highlight off again, but keeps a done goal or one for the other sex grey.
        showColours();
        if (!isDone && isForOtherSex) refuse(master().attributes().sex == SEX_MAN ? textForWomenOnly : textForMenOnly);
    }
};

}

// One goal is centred, two are side by side, more scroll.
void GoalList::layOut(ListView& list, int count) {
    float room = list.getContentSize().width, each = list.model()->width;
    // Two items and three equal gaps fill the width: room 300 and items of 90 give gaps of 40. A
    // single item gets a top interval of 105 instead, which centres it.
    float gap = (room - 2 * each) / 3;
    list.clearAllItems();
    list.setDirection(ScrollDirection::horizontal, Refresh::later);
    list.setItemInterval(gap, Refresh::later);
    list.setTopInterval(count == 1 ? (room - each) / 2 : gap, Refresh::later);
    list.setBottomInterval(gap, Refresh::later);
    list.setItemNum(count);
    list.setScrollEnabled(count > 2);
    // show() computes targets from 1 up, so 0 makes its next comparison count as a change and the
    // new row is scrolled.
    scrolledTo_ = 0;
    for (int number = 1; number <= count; ++number) {
        GoalItem& item = rowOf<GoalItem>(*list.getItem(number));
        // For a couple, one arrow stands before the last goal, as those before it are fought
        // together. With three goals that is the second item; otherwise the first and second have
        // arrows. Arrows are set only here, so isForCouple has to be right before the row is
        // built.
        item.arror->setVisible(isForCouple ? number == count - 1 : number < count);
        item.arror->setPositionX(each + (gap - item.arror->getContentSize().width) / 2);
        item.iconNode->on<Event::TouchEvent>(
            [&item, this](auto& event) { item.touched(event.touch.etype, isForCouple); });
    }
}

void GoalList::show(ListView& list, const std::vector<DupGoal>& goals, bool isEnd) {
    int count = int(goals.size()), lastDone = 1, done = 0;
    if (count != list.getItemNum()) layOut(list, count);
    for (int number = 1; number <= count; ++number) {
        GoalItem& item = rowOf<GoalItem>(*list.getItem(number));
        item.show(goals[std::size_t(number - 1)], isEnd, isForCouple && number < count);
        if (item.isDone) lastDone = number;
        done += item.isDone;
    }
    // A couple's row moves to the last goal once two goals are done, and stays at the first until
    // then.
    if (isForCouple) lastDone = done >= 2 ? count : 1;
    // Jumps only when the position changes, so an update without progress doesn't undo the
    // player's own scrolling.
    if (count > 2 && changeTo(scrolledTo_, lastDone)) list.jumpToItemOffsetTop(lastDone);
}

void GoalList::markTarget(ListView& list) {
    const MonsterRow* target = sceneProxy().getMonsterConfig(sceneProxy().getPlayerTargetId());
    for (const Ref<DisplayObject>& node : list.getItems()) {
        GoalItem& item = rowOf<GoalItem>(*node);
        // Compares heads, not monster ids, so goals that share a head pulse together. Without a
        // target, all pulses stop.
        item.pulse(target && item.headId == target->headid && !item.isDone);
    }
}

void GoalList::removeMarks(ListView& list) {
    for (const Ref<DisplayObject>& node : list.getItems()) rowOf<GoalItem>(*node).pulse(false);
}
