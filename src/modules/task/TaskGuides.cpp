// The events of main quests, from the table guide: texts, poems, speeches and new functions.

#include "config/FunctionOpenRow.h"
#include "modules/funcNotice/FuncNotice.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/task/Task.h"

namespace TaskLogic {

bool isMomentOf(GuideMoment mode, GuideMoment now) { return mode == GuideMoment::always || mode == now; }

GuideMoment momentOf(bool isFinished) { return isFinished ? GuideMoment::finished : GuideMoment::inProgress; }

// Whether the quest's state has changed while its speech waited for a window to close.
static bool isOutdated(int taskId, GuideMoment now) {
    const TaskAccept* accepted = taskInfo().getAccept(taskId);
    return now != GuideMoment::submitted && (!accepted || momentOf(accepted->isFinish) != now);
}

struct Announced : NewAtLogin {  // forgotten at a login from the title screen
    int function = 0;
    void reset() {
        if (!master().login().isReconnecting()) function = 0;
    }
};

static void note(int function) {
    kept<Announced>().function = function;
    GuideInterface::setGuideLog(GUIDE_NEW_FUNCTION, function);
}

// Stores the announcement, because the program may be killed before it is shown.
void noteAnnouncement(int taskId, GuideMoment now) {
    const TaskGuideRow* row = conf::guide().find(taskId);
    const auto* news = row && row->function_open ? &*row->function_open : nullptr;
    if (news && isMomentOf(news->mode, now)) note(news->value);
}

static void announce(int function) {
    note(function);
    guideInfo().setGuide(true);
    FuncNotice::onFuncOpenNotify(SYSFUNCDEFINE(function));
}

static float runGuide(const TaskGuideRow& row, GuideMoment now) {
    auto isDue = [&](const auto& entry) { return entry && isMomentOf(entry->mode, now); };
    auto seconds = [](int milliseconds) { return float(milliseconds) / 1000; };
    float songSeconds = 0;
    if (const auto& word = row.taskword; isDue(word)) {
        GuideInterface::showTaskwordImg(seconds(word->showTime), seconds(word->delay), word->imageId);
    }
    if (const auto& song = row.taskword3; isDue(song)) {
        songSeconds =
            GuideInterface::showSong(seconds(song->startDelay), seconds(song->timePer30px), seconds(song->gap),
                                     seconds(song->tailTime), song->firstVerse, song->count);
    }
    if (const auto& speech = row.taskword2; isDue(speech) && !isOutdated(row.id, now)) {
        GuideInterface::showNpcWordUI(seconds(speech->duration), speech->languageId, speech->npcAvatar,
                                      speech->direction);
    }
    if (isDue(row.function_open)) announce(row.function_open->value);
    return songSeconds;
}

float checkGuide(int taskId, GuideMoment now) {
    const TaskGuideRow* row = conf::guide().find(taskId);
    return row ? runGuide(*row, now) : 0;
}

// Whether the quest asks for something that the player does in the guide's window. Such a guide continues after a
// login. Other guides only introduce a window; their announcement may be repeated.
static bool isGoalInGuidedWindow(const TaskAccept& quest, int guideId) {
    using namespace GUIDE_ID;
    constexpr struct {
        TaskGoal goal;
        int guide;
    } guided[] = {{EVENT_STRENGTHEN_N, FORGE_GUIDE},
                  {EVENT_DUP_ADVANCE, DUP_ADVANCE_GUIDE},
                  {EVENT_DUP_EXP, DUP_EXP_GUIDE},
                  {EVENT_DUP_STRESS, DUP_STRESS_GUIDE},
                  {EVENT_GUILD, GUILD_GUIDE}};
    return std::ranges::any_of(guided, [&](auto& one) { return one.guide == guideId && quest.asksFor(one.goal); });
}

bool isGuidedToItsGoal(const TaskAccept& quest) {
    const TaskGuideRow* row = conf::guide().find(quest.taskId);
    const FunctionOpenRow* function =
        row && row->function_open ? conf::function_open().find(row->function_open->value) : nullptr;
    return function && isGoalInGuidedWindow(quest, function->guide_id);
}

// Repeats an announcement that was interrupted when the program was killed. After a lost connection it continues by
// itself.
void repeatAnnouncement() {
    const TaskAccept* main = taskInfo().getMainTask();
    const TaskGuideRow* row = main ? conf::guide().find(main->taskId) : nullptr;
    int function = GuideInterface::getGuideLog(GUIDE_NEW_FUNCTION);
    const FunctionOpenRow* known = conf::function_open().find(function);
    bool isOfThisQuest = row && row->function_open && row->function_open->value == function;
    if (kept<Announced>().function == function) return;
    if (isOfThisQuest && known && !isGoalInGuidedWindow(*main, known->guide_id)) announce(function);
}

void resumeGuide() {
    const TaskAccept* main = taskInfo().getMainTask();
    const TaskGuideRow* row = main ? conf::guide().find(main->taskId) : nullptr;
    if (!row || !row->function_open || !isMomentOf(row->function_open->mode, momentOf(main->isFinish))) return;
    const FunctionOpenRow* function = conf::function_open().find(row->function_open->value);
    if (!function || !isGoalInGuidedWindow(*main, function->guide_id)) return;
    int hits = main->asksFor(EVENT_STRENGTHEN_N) ? int(main->goal()->num) : 0;  // each hit at the forge is a step
    guideInfo().setCurGuideStep(function->guide_id, 1 + hits);
}

}
