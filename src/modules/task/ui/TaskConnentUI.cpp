/*
 * Lists the quests in folding groups beside the details of the selected one. groups_ is built anew
 * on opening, at each quest update and at a new level, and the table fills its cells from it
 * through showHeader and showRow. The selection is only a pair of numbers into groups_, so it has
 * to be looked up again whenever the list is replaced. It may point at no row: then a text stands
 * where the details were.
 */
#include "modules/task/ui/TaskConnentUI.h"

#include "modules/guide/GuideArrow.h"
#include "modules/guide/GuideInfo.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/Portrait.h"

static constexpr int mainGroup = 1;  // empty after the story, and after each hand-in until the next list arrives

struct TaskConnentUI::Header : Bound {
    Child<Label> lblName{this, "lblName"};
    Child<DisplayObject> sprSign{this, "sprSign"}, imgDown{this, "imgDown"}, imgNormal{this, "imgNormal"};
};

struct TaskConnentUI::Row : Bound {
    Child<Label> lblName{this, "lblName"}, lblTips{this, "lblTips"};
    Child<DisplayObject> sprSelected{this, "sprSelected"};
};

void TaskConnentUI::build() {
    constexpr int textFinishAtOnce = 130812;
    showPicture(*bg, "ui/qk/qkjpg/qk.jpg.taskdetails.jpg");
    bg->getChild("picture")->setOpacity(150);
    rowOf<TaskDetails>(*mid).btnLeft->setString(lang(textFinishAtOnce));
    // Groups and rows count from 1, so a sub of 0 means the header of the group.
    tbList->setCallBack([this](DisplayObject& cell, RowPlace place) {
        if (place.sub == 0) showHeader(cell, place.group);
        else showRow(cell, place);
    });
    tbList->setTouchCallBack([this](DisplayObject&, RowPlace place, bool) { onTouchItem(place); });
    btnDaily->onClick = [] { uiManager().openUI(Screen::DailyTaskWindowUI); };
}

void TaskConnentUI::onShow(int taskId) {
    constexpr int textTapToTake = 100183;
    groups_ = combinationTaskConnentUIData();
    select(conf::task().find(taskId));
    showList(curSelectId1_);
    listen(&TaskConnentUI::updateUIInfo);
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        if (update.changed(&PlayerData::level)) updateUIInfo({});  // a new level opens some daily quests
    });
    if (guideInfo().takePoolGuide()) {
        GuideInterface::createGuideArrow(*rowOf<TaskDetails>(*mid).btnRight, lang(textTapToTake));
    }
}

static std::vector<int> sizesOf(const std::vector<TaskListGroup>& groups) {
    std::vector<int> sizes;
    for (const TaskListGroup& group : groups) sizes.push_back(int(group.sub.size()));
    return sizes;
}

// Keeps the selected quest, even if its row has moved. If it is done, selects the one in its place, or else the first.
// After a main quest nothing is selected until the list with the next one arrives.
void TaskConnentUI::updateUIInfo(const Event::TaskUpdate& update) {
    std::vector<int> sizesBefore = sizesOf(groups_);
    // selected() points into groups_ and is void once that is replaced, so the quest's config row
    // is remembered instead.
    const TaskRow* chosen = selected() ? selected()->config : nullptr;
    groups_ = combinationTaskConnentUIData();
    if (chosen) selectIfListed(chosen);
    // With equal sizes no row comes or goes, and refilling the cells is enough. Handing in or
    // accepting rebuilds the table in any case, because one quest can take another's place without
    // changing a size.
    if (!update.isSubmit && !update.isAccept && sizesOf(groups_) == sizesBefore) {
        tbList->refreshAllItems();
        return showDetails();
    }
    bool mainQuestFollows = update.isSubmit && curSelectId1_ == mainGroup;
    // Of the rows A, B, C, suppose B was selected and is gone: row 2 is now C, which becomes the
    // selection. Had it been C, row 3 would no longer exist, and the first quest is taken.
    if (!selected() && !mainQuestFollows) selectFirst();
    // An index of 0 means that all groups are folded, and they stay so. Otherwise the group of the
    // selection is opened, which may be a different one than before.
    showList(tbList->getSelectIndex() == 0 ? 0 : curSelectId1_);
}

// ---- choosing

// After the end of the story, the first quest isn't in the main group.
void TaskConnentUI::selectFirst() {
    auto first = std::ranges::find_if(groups_, [](const TaskListGroup& group) { return !group.sub.empty(); });
    // If all groups are empty, this gives row 1 of the main group, which doesn't exist, so
    // selected() returns null.
    curSelectId1_ = first == groups_.end() ? mainGroup : int(first - groups_.begin()) + 1;
    curSelectId2_ = 1;
}

// Goes from the general to the particular: the first quest, then group 2 for a branch quest even
// if it isn't listed, then the quest's own row if there is one. Null leaves the first quest
// selected.
void TaskConnentUI::select(const TaskRow* wanted) {
    selectFirst();
    if (wanted && wanted->type == TaskType::TYPE_BRANCH) curSelectId1_ = 2;
    selectIfListed(wanted);
}

void TaskConnentUI::selectIfListed(const TaskRow* wanted) {
    for (std::size_t group = 0; group < groups_.size(); ++group) {
        int row = placeIn(groups_[group].sub, wanted, &TaskListRow::config);
        // placeIn also counts from 1 and gives 0 if the quest isn't in this group. If no group has
        // it, the old numbers stay.
        if (row == 0) continue;
        curSelectId1_ = int(group) + 1;
        curSelectId2_ = row;
    }
}

// Null if the row number is past the end of its group, as for an empty group. The group number
// itself isn't checked and must be valid.
const TaskListRow* TaskConnentUI::selected() const {
    const std::vector<TaskListRow>& rows = groups_[std::size_t(curSelectId1_ - 1)].sub;
    return curSelectId2_ >= 1 && curSelectId2_ <= std::ssize(rows) ? &rows[std::size_t(curSelectId2_ - 1)] : nullptr;
}

// Folding a group and unfolding it again keeps the selection.
void TaskConnentUI::onTouchItem(RowPlace place) {
    if (place.sub == 0 && place.group == curSelectId1_) return;
    curSelectId1_ = place.group;
    // A tap on another group's header has sub 0 and selects that group's first row.
    curSelectId2_ = std::max(place.sub, 1);
    tbList->refreshAllItems();
    showDetails();
}

// ---- showing

void TaskConnentUI::showList(int openGroup) {
    tbList->setData(sizesOf(groups_), openGroup);
    if (openGroup != 0 && selected()) tbList->scrollIntoView(curSelectId1_ + curSelectId2_);
    showDetails();
}

void TaskConnentUI::showDetails() {
    constexpr int textNone = 50157052, textStoryIsTold = 50157053;
    const TaskListRow* row = selected();
    mid->setVisible(row);
    lblNone->setVisible(!row);
    lblNone->setString(lang(curSelectId1_ == mainGroup ? textStoryIsTold : textNone));
    if (row) rowOf<TaskDetails>(*mid).refreshTaskUIInfo(*row);
}

void TaskConnentUI::showHeader(DisplayObject& cell, int number) {
    const TaskListGroup& group = groups_[std::size_t(number - 1)];
    bool isChosen = number == curSelectId1_;
    Color color = isChosen ? Color{255, 255, 255} : Color{199, 179, 158};
    Header& header = rowOf<Header>(cell);
    header.lblName->setString(lang(group.title));
    header.lblName->setFontColor(color);
    header.imgDown->setVisible(isChosen);
    header.imgNormal->setVisible(!isChosen);
    header.sprSign->setVisible(!group.sub.empty());
    header.sprSign->setColor(color);
    // The colour follows the selection but the arrow follows the folding, since the selected group
    // can be folded.
    header.sprSign->setRotation(number == tbList->getSelectIndex() ? 180 : 0);
    bool awardWaits = contains(group.sub, TASK_STATE_FINISH_HAD_AWARD, &TaskListRow::taskState);
    commonUI().setRedDot(static_cast<Control&>(cell), awardWaits, -6, -6);
}

static std::string tipFor(TaskState state) {
    constexpr int textFinished = 100529, textCanAccept = 100530, textClosed = 100071;
    switch (state) {
    case TASK_STATE_FINISH:
    case TASK_STATE_FINISH_HAD_AWARD: return lang(textFinished);  // 已完成
    case TASK_STATE_NOT_ACCEPT: return lang(textCanAccept);       // 可接取
    case TASK_STATE_NOT_OPEN: return lang(textClosed);            // 未开启
    default: return "";
    }
}

void TaskConnentUI::showRow(DisplayObject& cell, RowPlace place) {
    const TaskListRow& task = groups_[std::size_t(place.group - 1)].sub.at(std::size_t(place.sub - 1));
    Row& row = rowOf<Row>(cell);
    row.lblName->setString(task.name);
    row.lblTips->setString(tipFor(task.taskState));
    row.sprSelected->setVisible(place.group == curSelectId1_ && place.sub == curSelectId2_);
    commonUI().setRedDot(static_cast<Control&>(cell), task.taskState == TASK_STATE_FINISH_HAD_AWARD, -6, -6);
}
