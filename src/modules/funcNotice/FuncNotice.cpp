#include "modules/funcNotice/FuncNotice.h"

#include "core/managers/UIManager.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

void FuncNoticeInfo::updateFuncNotice(int funcId) {
    if (funcId != functionId) eventBus().dispatch(Event::FuncNoticeUpdate{std::exchange(functionId, funcId), funcId});
}

const FunctionNoticeRow* FuncNoticeInfo::getResInfo(OptionalFunctionId funcId) const {
    return conf::function_notice().find(funcId.value_or(functionId));
}

std::string FuncNoticeInfo::getFuncOpenCond(OptionalFunctionId funcId) const {
    constexpr int textFromLevel = 13503, textByQuest = 50130012, textNotOpen = 100214;
    const FunctionNoticeRow* row = getResInfo(funcId);
    if (!row) return lang(textNotOpen);
    bool isLevelReached = master().attributes().level >= row->end_level;
    return isLevelReached ? lang(textByQuest) : lang(textFromLevel, row->end_level);
}

const FunctionNoticeTipRow* FuncNoticeInfo::getTipInfo(OptionalFunctionId funcId) const {
    return conf::function_notice_tip().find(funcId.value_or(functionId));
}

bool FuncNoticeDefine::isFuncNoticeLvEnough() {
    constexpr int firstLevel = 3;
    return master().attributes().level >= firstLevel;
}

void FuncNotice::openFunctionNoticeFinishUI(const FunctionShow& show) {
    uiManager().openUI(Screen::FunctionNoticeFinishUI, show);
}
