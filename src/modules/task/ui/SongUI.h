#pragma once

#include "modules/task/ui/PaperScrollUI.h"

// A song of the main quests. Its two verses are written while they are sung.
class SongUI : public PaperScrollUI {
public:
    using PaperScrollUI::PaperScrollUI;
    void onShow(int songId);

private:
    void build() override;
    void onHide() override;
    void write(Control& verse, float delay, float seconds);

    Child<Label> titletxt{this, "scissor/inner/titletxt"}, name{this, "scissor/inner/name"};
    Child<Control> verse1{this, "scissor/inner/verse1"}, verse2{this, "scissor/inner/verse2"};
    int melody_ = 0;
};
