#pragma once

#include "modules/item/ui/ItemGrid.h"
#include "modules/task/ui/PaperScrollUI.h"

// The end of a chapter, with a text and its award.
class TaskChapterUI : public PaperScrollUI {
public:
    using PaperScrollUI::PaperScrollUI;
    void onShow(int chapterId);

private:
    void build() override;

    Child<Label> titletxt{this, "scissor/inner/titletxt"}, contenttxt{this, "scissor/inner/contenttxt"};
    Child<ItemGrid> award{this, "scissor/inner/award"};
};
