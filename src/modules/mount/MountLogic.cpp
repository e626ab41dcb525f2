#include "modules/mount/MountLogic.h"

#include "config/ItemRow.h"
#include "core/Kept.h"
#include "core/ui/Helpers.h"
#include "modules/mount/MountInfo.h"

static constexpr int stepsOfBigStep = 6, bigSteps = 6;

bool MountLogic::openMountUI(MountType, int) {
    say(LANG_FUNC_NOT_OPEN);
    return false;
}

void MountLogic::openEquipRefineUI(const RefineWish&) { say(LANG_FUNC_NOT_OPEN); }

std::optional<MountType> MountLogic::getFunTypeToEquipType(int itemType) {
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        if (kind.equipType == itemType) return kind.sType;
    }
    return {};
}

int MountLogic::getStepToEquipType(int itemType) {
    std::optional<MountType> line = getFunTypeToEquipType(itemType);
    const auto& steps = moduleInfo<MountInfo>().steps;
    return line && steps.contains(*line) ? steps.at(*line).step : 0;
}

int MountLogic::getMaxStepToEquipType(int) { return bigSteps; }

bool MountLogic::checkCanWear(const BagUnit& unit) {
    const ItemRow* item = conf::item_data().find(unit.itemTId);
    return item && (unit.step - 1LL) * stepsOfBigStep < getStepToEquipType(item->type);
}

MountLogic::PillCheck MountLogic::checkItemDanCanUse(int itemTId, std::int64_t, Mount::Pill) {
    const ItemLimit* limit = ItemLimitCnf(itemTId);
    std::optional<MountType> line = limit ? getFunTypeToEquipType(limit->moduleType) : std::nullopt;
    if (!line) return {};
    return {.reason = PILL_STEP_TOO_LOW, .lineName = lang(MountDefine::kindOf(*line).name)};
}
