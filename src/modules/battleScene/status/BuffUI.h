#pragma once

#include "config/BuffRow.h"
#include "core/ui/ListView.h"
#include "modules/battleScene/BattleScene.h"
#include "protocol/SkillProtocol.h"

// All that works on the player at present, each with what it does and how long it still lasts.
// A tap anywhere closes it.
class BuffUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    struct Item;
    void build() override;
    void refreshPanel();
    void updateBuffTime();

    Child<ListView> buflist{this, "buflist"};
    Child<DisplayObject> none{this, "none"};
};

const BuffRow& getBuffConfig(int buffId);  // of an unknown one: a row that says so
void showBuffIcon(Control& holder, const BuffRow& row);
std::string getBuffDesc(const BuffData& buff);  // with its values, and the time that it has left
