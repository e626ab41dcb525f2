#include "modules/mount/MountInfo.h"

const StepRow* MountInfo::getMountConfig(MountType type, int step) {
    return conf::steps(MountDefine::kindOf(type).stepTable).find(step);
}

const FigureRow* MountInfo::getModelData(MountType type, int step) {
    const StepRow* row = getMountConfig(type, step);
    return row ? conf::figure(MountDefine::kindOf(type).modelTable).find(row->figure) : nullptr;
}

std::vector<int> MountInfo::getShowSkillsByType(MountType type) {
    const std::vector<StepRow>& rows = conf::steps(MountDefine::kindOf(type).stepTable).rows();
    return rows.empty() ? std::vector<int>() : rows.back().skill;
}
