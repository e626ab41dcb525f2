#include "modules/mount/MountDefine.h"

#include "config/ItemRow.h"
#include "config/SystemParamRow.h"
#include "core/utils/Lang.h"
#include "modules/funcOpen/Gate.h"
#include "modules/mount/MountInfo.h"

int MountKind::order() const { return int(&MountDefine::kindOf(sType) - MountDefine::TAB_LIST) + 1; }
int MountKind::maxStep() const { return conf::systemParam(maxStepParam); }
int MountKind::lastStep() const { return maxStep() * MountDefine::STEPS_OF_BIG_STEP; }
std::int64_t MountKind::worthOfFiner() const { return conf::gift_data().at(finerTId()).fix_award.front().cnt; }
bool MountKind::isOpen() const { return Gate().func(function).entry(entry).ok(); }

const MountKind* MountDefine::findKind(std::string_view funStr) {
    auto found = std::ranges::find(TAB_LIST, funStr, &MountKind::funStr);
    return found == std::end(TAB_LIST) ? nullptr : found;
}

const MountKind& MountDefine::kindOf(MountType type) {
    const MountKind* kind = findKind(type);
    if (!kind) fail("no growth line " + std::to_string(type));
    return *kind;
}

std::string MountDefine::bigStepName(int bigStep) {
    constexpr int textFirst = 14033, textEleventh = 133270;  // 一阶, 十一阶
    return lang(bigStep <= 10 ? textFirst + std::max(bigStep, 1) - 1 : textEleventh + bigStep - 11);
}

std::vector<MountDefine::StepOffer> MountDefine::DrupCommandDefine() {
    std::vector<StepOffer> offers;
    for (const MountKind& kind : TAB_LIST) {
        for (Mount::Pill pill : {Mount::USE_PILL_TYPE_ZZ, Mount::USE_PILL_TYPE_CZ}) {
            int step = MountInfo::getPillOpenStep(kind.sType, pill);
            if (const StepRow* row = MountInfo::getMountConfig(kind.sType, step)) {
                offers.push_back({MountInfo::pillOf(*row, pill).itemTId, kind.sType, step});
            }
        }
    }
    return offers;
}
