#pragma once
// The screens that celebrate a step: of a growth line, of a piece of its equipment, and of the sword pool.

#include "config/FuncOpenDefine.h"
#include "core/managers/UIManager.h"
#include "modules/item/AwardList.h"
#include "modules/mount/MountEvents.h"

// A model on a stage. Its feet stand in the middle of the stage's floor, moved by its offsets.
struct ResultEffect {
    int id = 0;
    int id2 = 0;    // plays once before it
    int addid = 0;  // stands in front of it, as wings have
    Vec2 addOffset = {}, offset = {}, offset2 = {};
    float scale = 1;
};

struct ResultAttribute {
    std::string attType, attValue;
};

struct ResultShowParams {
    std::string titleNameRes, modelNameRes;  // pictures; without the second there is no name
    ResultEffect effect = {};
    std::int64_t curPower = 0, upPower = 0;
    Awards rewards = {};                       // the first two show
    std::optional<SYSFUNCDEFINE> funcId = {};  // SWORD_POOL: the power pop-up waits, and the server is asked to add up
    std::optional<std::vector<ResultAttribute>> attList = {};  // in place of the rewards
    std::string heading = {};                                  // over that list
};

struct EquipResult {
    BagUnit unit = {};                          // a new piece, whose worth is looked up
    std::optional<EquipDetail> steppedUp = {};  // or what a step up has made
};

SCREEN(MountStepUpResultUI, Event::MountUIStepChange);
SCREEN(MountUpResultUI, ResultShowParams);
SCREEN(EquipStepUPResultUI, EquipResult);

namespace MountLogic {
// For MountUpResultUI: a line at a step, with what leaving the one before has brought.
ResultShowParams resultOf(MountType type, int step, std::int64_t curPower, std::int64_t upPower);
}
