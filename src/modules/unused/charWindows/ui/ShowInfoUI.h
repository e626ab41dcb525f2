#pragma once

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "modules/unused/charWindows/ui/CharSheet.h"
#include "modules/unused/charWindows/ui/LineSheet.h"

// The older window about another player: a tab for his character, and one for each of the first six growth lines, if he
// has it. Each tab requests its data anew.
class ShowInfoUI : public Panel {
public:
    using Panel::Panel;
    void onShow(PlayerId playerId);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_SNAPSHOT; }

private:
    void build() override;
    void checkModuleOpen(const std::vector<int>& moduleIds);
    void updateLabelInfo(const MountKind* line);  // opens the line's tab; nullptr: the character's
    void onPlayerMoudleOpen();
    void onPlayerCheckInfo();
    void onMountCheckInfo();

    Child<RadioButtonGroup> left{this, "left"};
    Child<RadioButton> charLabel{this, "left/char"};
    Child<Image> title{this, "showInfoBg/com.character"};
    Child<Control> character{this, "char"}, mount{this, "mount"};
    Child<DisplayObject> waiting{this, "waiting"};

    PlayerId playerId_{};
    const MountKind* line_ = nullptr;
    CharSheet charSheet_;
    LineSheet lineSheet_;
};
