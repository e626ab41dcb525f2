#pragma once

#include "core/base/Panel.h"
#include "core/ui/FightNumber.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/mount/MountDefine.h"
#include "protocol/OtherPlayerProtocol.h"

// One growth line of the inspected player; blank until its data have arrived. The tabs of all lines share this page.
class CheckMountUI : public Panel {
public:
    using Panel::Panel;
    void onShow(MountType line);

private:
    void build() override;
    void onHide() override;
    void showParts(bool on);
    void RefreshView();
    void showModel(int step);
    void showSkills(const OtherModuleData& data);
    void showEquip(const OtherModuleData& data);

    Child<Control> bodynode{this, "bodyshow/bodynode"}, baseatt{this, "right/baseatt"}, operate{this, "right/operate"};
    Child<Image> mountname{this, "leftPanel/mountname"}, mountstep{this, "leftPanel/mountstep"};
    Child<Label> fightlabel{this, "right/fight/fightlabel"};
    Child<Control> skillNode{this, "right/skillNode"}, equipNode{this, "bottom/equipNode"};

    const MountKind* line_ = nullptr;
    int shownStep_ = -1;  // -1: no model
    FightEffect fight_;
};
