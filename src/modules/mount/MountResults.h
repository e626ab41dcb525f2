#pragma once
// The result screens for a new step: of a growth line, of its equipment, and of the sword pool.

#include "config/FuncOpenDefine.h"
#include "core/managers/UIManager.h"
#include "modules/item/AwardList.h"
#include "modules/mount/MountEvents.h"

// A model on a stage. Offsets move its feet from the middle of the stage's floor.
struct ResultEffect {
    int id = 0;
    int id2 = 0;    // the effect that plays once before `id`
    int addid = 0;  // a second effect in front of it, for wings
    Vec2 addOffset = {}, offset = {}, offset2 = {};
    float scale = 1;
};

struct ResultAttribute {
    std::string attType, attValue;
};

struct ResultShowParams {
    std::string titleNameRes, modelNameRes;  // pictures; modelNameRes "": no name
    ResultEffect effect = {};
    std::int64_t curPower = 0, upPower = 0;
    Awards rewards = {};  // the first two are shown
    // SWORD_POOL: the name has no plate, and the button requests the new power; others change nothing
    std::optional<SYSFUNCDEFINE> funcId = {};
    std::optional<std::vector<ResultAttribute>> attList = {};  // a list that is shown instead of the rewards
    std::string heading = {};                                  // title of that list
};

struct EquipResult {
    BagUnit unit = {};                          // a new piece; its details are looked up
    std::optional<EquipDetail> steppedUp = {};  // a piece whose step was raised, instead of `unit`
};

SCREEN(MountStepUpResultUI, Event::MountUIStepChange);
SCREEN(MountUpResultUI, ResultShowParams);  // a new level of the sword pool
SCREEN(EquipStepUPResultUI, EquipResult);

namespace MountLogic {
// The content of MountStepUpResultUI for a line at a new step, with the awards of the previous step.
ResultShowParams resultOf(MountType type, int step, std::int64_t curPower, std::int64_t upPower);
}
