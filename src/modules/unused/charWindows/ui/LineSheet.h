/*
 * Declares the part of a window that shows one growth line at a time. Its owner calls build once,
 * passes each reply to updateShow and updateMasterAttr, and calls removeModel on leaving a line so
 * that the model doesn't linger.
 */
#pragma once
// Another player's growth line.

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/FightNumber.h"
#include "core/ui/Image.h"
#include "modules/mount/MountDefine.h"
#include "protocol/OtherPlayerProtocol.h"

class LineSheet : public Bound {
public:
    void build(Control& root);
    void updateShow(const MountKind& line, const OtherModuleData& data);
    void updateMasterAttr(const OtherModuleData& data);  // what the line adds to the other player
    void removeModel();

private:
    void showModel(const MountKind& line, int step);
    void updateZZCZShow(const MountKind& line, const OtherModuleData& data);  // the pills
    void updateSkillShow(const MountKind& line, const OtherModuleData& data);
    void updateEquipShow(const MountKind& line, const OtherModuleData& data);

    Child<Control> body{this, "bodyshow/body"};
    Child<Image> mountname{this, "bodyshow/mountname"}, mountstep{this, "bodyshow/mountstep"};
    Child<Button> zzcontent{this, "zzcontent"}, czcontent{this, "czcontent"};
    Child<Control> skillcon{this, "skillcon"}, equipcon{this, "equipcon"}, reward{this, "reward"};
    Child<Label> power{this, "powercon/fightlabel"};

    // Filled by build; until then updateMasterAttr has no number to write to.
    FightEffect power_;
};
