#pragma once

#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"

// Presents a new skill. After two seconds or a touch, its icon flies to its button on the main screen, and the main
// quest continues.
class GuideSkillUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int skillId);
    bool isContinueRunTask() const { return hasContinuedQuest_; }  // the main quest no longer waits

private:
    void build() override;
    void onPanelOpen() override;
    void onHide() override;
    void showSkill(int skillId);
    void fly();
    void arrive();
    void handOver();

    Child<Control> panel{this, "panel"}, flyIcon{this, "flyIcon"}, light{this, "panel/light"};
    Child<Image> icon{this, "flyIcon/icon"};
    Child<Label> skillnametxt{this, "panel/skillnametxt"}, descTxt{this, "panel/descTxt"};
    Child<Label> contexttxt{this, "panel/contexttxt"};

    Ref<Control> bgLayer_;
    int skillId_ = 0, skillPos_ = 0;
    double waited_ = 0;  // seconds, for the main screen to come back
    bool isFlying_ = false, hasContinuedQuest_ = false, hasArrived_ = false;
};
