/*
 * Turns quests and offers into rows of the quest panel and carries out a tap on them. traceEntries
 * decides which entries there are and in what order, TraceRow::show draws one of them and keeps it
 * in the row, and followTraceEntry later acts on that kept entry. An entry holds either a quest id
 * or an offer, so drawing and tapping both branch on which of the two it is. ChapterCard stands
 * apart from the rows and fills its own nodes from the chapter and quest tables.
 */
#include "modules/task/trace/TaskRows.h"

#include "core/base/TapMeaning.h"
#include "core/ui/Badges.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/dropItemCheck/DropItemCheck.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/task/PoolScreen.h"
#include "modules/task/Task.h"

static constexpr int textFirstChargeDeed = 69019, textFirstChargeGift = 84717, textFirstChargeGoal = 84718;
static constexpr int textNowhereToFight = 86305;
static constexpr int textAutoFight = 84501, textAutoFightGoal = 84502, textDrops = 84601, textDropsGoal = 84602;
static constexpr int mainQuestEffect = 71049;

// The order here is the order on screen. With three quests, the first charge offered and a hook
// configuration present, the quests take rows 1 to 3, the first charge row 4 and the two other
// offers rows 5 and 6.
std::vector<TraceEntry> traceEntries() {
    std::vector<TraceEntry> entries;
    for (int taskId : TaskLogic::getList()) entries.emplace_back(taskId);
    if (FirstCharge::isOfferedAmongTasks()) entries.emplace_back(TraceOffer::firstCharge);
    if (taskInfo().hasMonsterOnHookConfig()) {
        entries.emplace_back(TraceOffer::monsterOnHook);
        entries.emplace_back(TraceOffer::dropItemCheck);
    }
    return entries;
}

static void followQuest(int taskId) {
    if (TaskLogic::checkIsMainTask(taskId)) {
        // Checked before both ways of following a main quest, so an escort blocks the sword pool
        // screen as well as the walk. Other quests skip this check.
        if (EscortState::inConvoyOrGuard()) return refuse(texts::notWhileEscorting);
        // A quest that waits for a level has its answer in the sword pool, so that screen opens
        // instead of gotoTask.
        if (TaskLogic::isLevelMainTask(taskId)) return void(uiManager().openUI(Screen::SwordPoolUI));
        return TaskLogic::gotoTask(taskId);
    }
    const TaskAccept* accepted = taskInfo().getAccept(taskId);
    const TaskRow* row = conf::task().find(taskId);
    bool isDayDone = accepted && accepted->isFinish && row && TaskLogic::isDaily(row->type);
    // The quest window opens when the quest isn't accepted yet, when a daily one is finished, or
    // when an award is ready. A quest without a table row can't count as a finished daily one.
    if (!accepted || isDayDone || TaskLogic::getContent(taskId).canGetAward) Task::openTaskUI(taskId);
    else TaskLogic::gotoTask(taskId);
}

void followTraceEntry(TraceEntry entry) {
    if (const int* taskId = std::get_if<int>(&entry)) return followQuest(*taskId);
    switch (std::get<TraceOffer>(entry)) {
    case TraceOffer::firstCharge: return FirstCharge::openFirstChargeUI();
    case TraceOffer::dropItemCheck: return void(uiManager().openUI(Screen::DropItemCheckUI));
    // This is the only offer that an escort blocks. A false result from gotoMonsterOnHook is shown
    // to the player as a refusal.
    case TraceOffer::monsterOnHook:
        if (EscortState::inConvoyOrGuard()) refuse(texts::notWhileEscorting);
        else if (!TaskLogic::gotoMonsterOnHook()) refuse(textNowhereToFight);
    }
}

bool TraceRow::waitsForLevel() const {
    const int* taskId = std::get_if<int>(&entry);
    return taskId && TaskLogic::isLevelMainTask(*taskId);
}

// Can be called again on the same row with another entry, so what depends on the entry is set anew
// each time.
void TraceRow::show(Control& row, TraceEntry shown) {
    using namespace engine;
    // Runs on the first call only. The two actions repeat forever, so starting them on each call
    // would pile them up; later code just shows or hides their nodes.
    if (!node) {
        node = &row;
        row.touchChildren = false;
        gift->runAction(
            repeatForever(sequence(eased(Ease::backOut, scaleTo(0.8f, 1.2f)), eased(Ease::backOut, scaleTo(0.8f, 1)))));
        mainTaskEffect->runAction(repeatForever(sequence(fadeOut(1), fadeIn(1))));
        badges().bind(*pool, {"pool"});
    }
    // Must be stored before waitsForLevel is called below, as that reads the member and not the
    // parameter.
    entry = shown;
    const int* taskId = std::get_if<int>(&entry);
    bool isMain = taskId && TaskLogic::checkIsMainTask(*taskId);
    // All main quests count as the same target for hurried taps.
    setTapTarget(row, isMain ? -1 : taskId ? *taskId : int(std::get<TraceOffer>(entry)));
    if (taskId) showQuest(*taskId);
    else showOffer(std::get<TraceOffer>(entry));

    // The effect is looked up by name, so a row that stays on a main quest keeps its running
    // effect, and one that changes to something else loses it.
    if (!isMain) row.removeChildByName("taskeffect");
    else if (!row.getChild("taskeffect")) createEffect(row, mainQuestEffect, "taskeffect", Loop::yes);

    // While the main quest waits for a level, the row shows the sword pool, which gives levels.
    int nextPrize = waitsForLevel() ? master().state().nextPoolPrize : 0;
    pool->setVisible(waitsForLevel());
    grid->setVisible(nextPrize != 0);
    // The icon is set only when the prize differs from the one the grid already holds.
    if (nextPrize != grid->getTid()) grid->setIcon(nextPrize);
}

static Color colorOfType(TaskType type) {
    if (type == TaskType::TYPE_MAIN) return {241, 207, 134};
    return type == TaskType::TYPE_BRANCH ? Color{169, 220, 245} : Color{143, 227, 181};
}

void TraceRow::showQuest(int taskId) {
    const TaskRow* row = conf::task().find(taskId);
    TaskGoalText goal = TaskLogic::getContent(taskId);
    lblSign->setString(row ? TaskLogic::getTypeName(row->type) : "");
    // Without a table row the sign is empty, so its old colour doesn't matter.
    if (row) lblSign->setFontColor(colorOfType(row->type));
    gift->setVisible(goal.canGetAward);
    showTexts(TaskLogic::getName(taskId), goal.text);
}

void TraceRow::showOffer(TraceOffer offer) {
    constexpr int textTitle = 69009;
    // Clears what an earlier quest may have left in this row. It has to come before showTexts,
    // which places the name according to whether the sign is empty.
    lblSign->setString("");
    gift->setVisible(false);
    switch (offer) {
    case TraceOffer::firstCharge:
        return showTexts(lang(textTitle, lang(textFirstChargeDeed), lang(textFirstChargeGift)),
                         lang(textFirstChargeGoal));
    case TraceOffer::monsterOnHook: return showTexts(lang(textAutoFight), lang(textAutoFightGoal));
    case TraceOffer::dropItemCheck: return showTexts(lang(textDrops), lang(textDropsGoal));
    }
}

// If there is no quest type before the name, it moves to the left edge.
void TraceRow::showTexts(const std::string& name, const std::string& goal) {
    for (auto [label, text] : {std::pair(namelabel.get(), &name), std::pair(contentlabel.get(), &goal)}) {
        label->ignoreContentAdaptWithSize(true);
        label->setString(*text);
        // Shrinks a text that is too wide but never enlarges one: with a skin 200 wide, a text of
        // 250 gets scale 0.8, and one of 100 stays at 1. The lower bound of 1 keeps an empty text
        // from dividing by zero.
        label->setScale(std::min(1.0f, label->getSkin()->width / std::max(1.0f, label->getContentSize().width)));
    }
    namelabel->setPositionX(lblSign->getString().empty() ? contentlabel->getPositionX() : namelabel->home().x);
}

void TraceRow::showPressed(bool pressed) {
    tasklistbgnormal->setVisible(!pressed);
    tasklistbgdown->setVisible(pressed);
}

void ChapterCard::show(int taskId) {
    const ChapterRow* chapter = conf::chapter().find(taskId);
    const TaskRow* quest = conf::task().find(taskId);
    // If either table lacks the quest, the card keeps what it showed before.
    if (!chapter || !quest) return;
    // The table counts in hundredths of a percent, so 2550 means 25.5 percent.
    pgtxt->setString(numberText(chapter->percent / 100.0) + "%");
    taskchapter->setPercent(chapter->percent / 100.0);
    rtDesctxt->setString(lang(chapter->chapterdes));
    rtDesctxt->adjustY();
    contenttxt->setString(TaskLogic::getContent(taskId).text);
    contenttxt->adjustY();

    std::size_t place = 0;
    for (ItemGrid* cell : {good1.get(), good2.get()}) {
        // The index moves on only when an award is found. With one award, good1 shows it and good2
        // is hidden; awards after the second are not shown.
        const Award* award = place < quest->award.size() ? &quest->award[place++] : nullptr;
        cell->setVisible(award);
        if (!award) continue;
        cell->setIcon(award->itemTId, 1, award->step, award->strength);
        cell->setCnt(award->cnt);
    }
}
