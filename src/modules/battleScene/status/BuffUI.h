#pragma once

#include "config/BuffRow.h"
#include "core/ui/ListView.h"
#include "modules/battleScene/BattleScene.h"
#include "protocol/SkillProtocol.h"

// All buffs of the player.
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

const BuffRow& getBuffConfig(int buffId);  // an unknown id gets a row that says so
void showBuffIcon(Control& holder, const BuffRow& row);
std::string getBuffDesc(const BuffData& buff);
