/*
 * Shows the daily kinds of quests as cards and carries out what their buttons ask. chooseKinds()
 * fills kinds_, shownKindCount() says how many of them the player sees, and the table's callback
 * fetches fresh state for a cell and hands it to Card::show(). Cards keep no quest state except
 * their kind, so redrawing the cells brings them up to date. kinds_ must be filled before the
 * table gets its count, since the callback reads it.
 */
#include "modules/task/ui/TaskUI.h"

#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/dup/Dup.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guild/Guild.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/Portrait.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/Task.h"
#include "modules/task/ui/TaskDetails.h"

static void setOutFor(int taskId) {
    // Checked before the windows close, so a refused player stays on the page.
    if (sceneProxy().getPlayerIsConvoying()) {
        return refuse(lang(texts::notWhileEscorting), Color::RED);
    }
    closeQuestWindows();
    eventBus().dispatch(Event::CloseSwordPoolUI{});
    TaskLogic::gotoTask(taskId);
}

// If the player can't accept this kind of quest yet, opens the window where he can change that.
static void acceptKind(TaskType kind, bool isOpen) {
    if (isOpen) {
        network().sendMsg(CS_TASK_ACCEPT{TaskLogic::getDailyId(kind)});
        return;
    }
    // A guild quest leads to the guild panel and a stamina quest to the MATCH runs; for another
    // kind, the windows just close.
    closeQuestWindows();
    if (kind == TaskType::TYPE_GUILD) eventBus().dispatch(Event::GuildPanelOpen{});
    if (kind == TaskType::TYPE_POWER) Dup::ShowDupByType(DupType::MATCH);
}

// ---- a card

struct TaskUI::Card : Bound {
    Child<Label> lblTitle{this, "lblTitle"}, descTxt{this, "descTxt"}, awardTips{this, "awardCon/awardTips"};
    Child<Control> itemBg{this, "itemBg"}, awardCon{this, "awardCon"}, progress{this, "progress"}, award{this, "award"};
    Child<RichText> rtContenttxt{this, "rtContenttxt"};
    Child<Label> lblExp{this, "award/lblExp"}, lblCnt{this, "award/lblCnt"}, lblGonghuiTips{this, "lblGonghuiTips"};
    Child<Image> imgExp{this, "award/imgExp"}, sprItem{this, "award/sprItem"};
    Child<DisplayObject> sprGotAll{this, "sprGotAll"};
    Child<Button> btnShoes{this, "btnShoes"}, btnAccept{this, "btnAccept"}, btnSubmit{this, "btnSubmit"};
    Child<Button> btnFinish{this, "btnFinish"};
    // The kind whose title and picture the card has now. It is empty at first, so the first show()
    // draws them.
    std::optional<TaskType> kind;

    void show(const DailyTaskState& state);
    void showKind(TaskType newKind);
    void showCycleAward(const DailyTaskState& state);
    void showTip(const DailyTaskState& state);
    void showButtons(const DailyTaskState& state);
};

void TaskUI::Card::show(const DailyTaskState& state) {
    constexpr int textAboutStamina = 89347, textForAllCycles = 100531;
    // The first card can change from daily to bounty, so the kind is compared each time, and the
    // picture is loaded only for a new one.
    if (kind != state.taskType) showKind(state.taskType);
    bool isStamina = TaskLogic::isPowerTask(state.taskType);
    awardCon->setVisible(!isStamina);
    descTxt->setString(isStamina ? lang(textAboutStamina) : "");
    showIn(cellsOf(*awardCon, "good"), state.extAwardList);
    awardTips->setString(lang(textForAllCycles, state.total));

    AwardProgress::showAll(*progress, state);
    rtContenttxt->setString(state.isShowShoe ? state.content : "");
    rtContenttxt->setHorizontalAlignment(engine::HAlign::centre);
    showCycleAward(state);
    showTip(state);
    showButtons(state);
}

void TaskUI::Card::showKind(TaskType newKind) {
    using enum TaskType;
    kind = newKind;
    // The guild quest gets 2, and so the picture that ends in tast02.jpg. A kind not named here
    // gets 4.
    int picture = newKind == TYPE_DAILY ? 1 : newKind == TYPE_GUILD ? 2 : newKind == TYPE_BOUNTIY ? 3 : 4;
    lblTitle->setString(titleOfDailyKind(newKind));
    showPicture(*itemBg, "ui/qk/qkjpg/qk.jpg.tast0" + std::to_string(picture) + ".jpg");
}

void TaskUI::Card::showCycleAward(const DailyTaskState& state) {
    const Awards& awards = TaskLogic::getDailyAwardConfig(state.taskType).award_list_1;
    // Both places are set even if the award list is shorter: with one award, the second picture is
    // hidden and its count emptied. The size is checked before each access by index.
    auto showOne = [&](std::size_t place, Image& picture, Label& count) {
        picture.setVisible(place < awards.size());
        count.setString(place < awards.size() ? "×" + TaskLogic::numToStr(awards[place].cnt) : "");
        if (place < awards.size()) picture.setSpriteFrameByName(TaskLogic::getAwardPicture(awards[place].itemTId));
    };
    showOne(0, *imgExp, *lblExp);
    showOne(1, *sprItem, *lblCnt);

    bool cannotBeBought = state.taskType == TaskType::TYPE_BOUNTIY || state.taskType == TaskType::TYPE_POWER;
    // With isShowSubmit, 3 of 10 cycles count as under way, but 10 of 10 don't by that test. A
    // bounty or stamina quest also counts as soon as it has an accept record.
    bool isUnderWay = state.isShowFinish || (cannotBeBought && taskInfo().getAccept(state.taskId)) ||
                      (state.isShowSubmit && state.finishCycle != state.total);
    award->setVisible(isUnderWay || (state.isShowAccept && !state.isDisableAccept));
}

void TaskUI::Card::showTip(const DailyTaskState& state) {
    constexpr int textNeedsGuild = 100541, textNeedsTeamRun = 89348, textNotTakenYet = 100542, textAllFinished = 100543;
    int tip = 0;
    bool isBarred = state.isDisableAccept;
    // The reasons for a bar come before textNotTakenYet, because a barred kind can have
    // isShowAccept too. A barred guild quest of a player with a guild falls through to the later
    // cases.
    if (isBarred && state.taskType == TaskType::TYPE_GUILD && !GuildInterface::getHasGuild()) tip = textNeedsGuild;
    else if (isBarred && state.taskType == TaskType::TYPE_POWER) tip = textNeedsTeamRun;
    else if (state.isShowAccept) tip = textNotTakenYet;
    else if (state.isShowSubmit && state.finishCycle == state.total) tip = textAllFinished;
    lblGonghuiTips->setString(tip ? lang(tip) : "");
    sprGotAll->setVisible(state.isShowDone);
}

void TaskUI::Card::showButtons(const DailyTaskState& state) {
    constexpr int textAccept = 100533;
    int taskId = state.taskId;
    btnShoes->setVisible(state.isShowShoe);
    // The handlers outlive the state, so they hold copies of its values. Each show() replaces
    // them.
    btnShoes->onClick = [taskId] { setOutFor(taskId); };
    btnFinish->setVisible(state.isShowFinish);
    btnFinish->onClick = [taskId] { TaskLogic::askToFinishAtOnce(taskId); };
    btnAccept->setVisible(state.isShowAccept);
    // Text and handler follow the same flag: if acceptance is barred, the button shows texts::go,
    // and acceptKind() sends no request.
    btnAccept->setString(lang(state.isDisableAccept ? texts::go : textAccept));
    btnAccept->onClick = [type = state.taskType, isOpen = !state.isDisableAccept] { acceptKind(type, isOpen); };

    btnSubmit->setVisible(state.isShowSubmit);
    btnSubmit->onClick = [taskId] { network().sendMsg(CS_TASK_GET_AWARD{taskId}); };
    showBtnEffect(*btnSubmit, effects::claimLight, state.isShowSubmit);
    commonUI().setRedDot(*btnSubmit, TaskLogic::isDailyTaskTotalFinish(taskId));
    // While the quest is under way, the button to its goal is in the middle. Otherwise, btnSubmit is there.
    btnSubmit->setPositionX(state.isShowShoe ? btnSubmit->home().x : btnShoes->getPositionX());
}

// ---- the page

void TaskUI::build() {
    tbList->setDirectionHorizontal();
    tbList->setScrollEnabledTemp(false);  // all cards fit
    tbList->setFrameLoad(true);
    tbList->setLoadEffectType(LoadEffect::rightLeft);
    tbList->setCallBack([this](DisplayObject& cell, int number) {
        // The table counts from 1, so cell 1 takes kinds_[0].
        rowOf<Card>(cell).show(TaskLogic::getDailyTypeTaskDataByTaskType(kinds_.at(std::size_t(number - 1))));
    });
}

// The bounty replaces the daily quest if that is finished, or if yesterday's bounty hasn't been claimed yet.
void TaskUI::chooseKinds() {
    using enum TaskType;
    const TaskAccept* bounty = taskInfo().getAccept(TaskDefine::BOUNTIY_TASK_ID);
    bool isOfYesterday = bounty && !bounty->belongsToToday();
    bool isDailyDone = TaskLogic::getDailyTypeTaskDataByTaskType(TYPE_DAILY).isShowDone;
    // The stamina quest must stay last: below its level, shownKindCount() returns 2 and this entry
    // is cut off.
    kinds_ = {isDailyDone || isOfYesterday ? TYPE_BOUNTIY : TYPE_DAILY, TYPE_GUILD, TYPE_POWER};
}

static int shownKindCount() {
    bool hasTeamRuns = master().attributes().level >= FuncOpen::getSysFuncOpenLv(DupDefine::MultiPlayerDupOpen);
    return hasTeamRuns ? 3 : 2;
}

void TaskUI::onShow() {
    chooseKinds();
    tbList->setDataCountWithEffect(shownKindCount());
    listen<Event::TaskUIRefresh>([this](auto&) {
        // A finished daily quest can bring in the bounty, so the kinds are chosen again before the
        // cells are redrawn.
        chooseKinds();
        tbList->refreshAllItems();
    });
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        if (!update.changed(&PlayerData::level)) return;
        // A new level can bring in the third card. If the count is unchanged, the cells are
        // redrawn without setting it again.
        if (tbList->getDataCount() == shownKindCount()) tbList->refreshAllItems();
        else tbList->setDataCountWithEffect(shownKindCount());
    });
}
