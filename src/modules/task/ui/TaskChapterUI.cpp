/*
 * Fills the unrolling paper with a chapter's title, text, award and picture, and closes at once if
 * the chapter is unknown.
 */
#include "modules/task/ui/TaskChapterUI.h"

#include "core/managers/AudioEngineManager.h"
#include "modules/task/Task.h"

static constexpr int AUTO_CLOSE_TIME = 10;

void TaskChapterUI::build() {
    PaperScrollUI::build();
    // A tap on the award must not count as one on the paper, which closes the window.
    award->touchParent = false;
}

void TaskChapterUI::onShow(int chapterId) {
    const ChapterAwardRow* chapter = conf::chapter_award().find(chapterId);
    if (!chapter) {
        warnOnce("no chapter " + std::to_string(chapterId));
        return closeUI();
    }
    titletxt->setString(chapter->des1);
    contenttxt->setString(chapter->des2);
    award->show(Award{chapter->award_item, chapter->item_num});
    paint(chapterId);
    audioEngineManager().playEffect(Sound::WIN);
    unroll(AUTO_CLOSE_TIME);
}
