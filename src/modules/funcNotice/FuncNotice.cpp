#include "modules/funcNotice/FuncNotice.h"

#include "core/managers/UIManager.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "modules/public/Public.h"
#include "modules/public/PublicDefine.h"
#include "protocol/PlayerProtocol.h"

void FuncNoticeInfo::updateFuncNotice(int funcId) {
    if (funcId != functionId) eventBus().dispatch(Event::FuncNoticeUpdate{std::exchange(functionId, funcId), funcId});
}

const FunctionNoticeRow* FuncNoticeInfo::getResInfo(Function funcId) const {
    return conf::function_notice().find(funcId.value_or(functionId));
}

std::string FuncNoticeInfo::getFuncOpenCond(Function funcId) const {
    constexpr int textAtLevel = 13503, textNotOpen = 100214;
    const FunctionNoticeRow* row = getResInfo(funcId);
    return row ? lang(textAtLevel, row->end_level) : lang(textNotOpen);
}

const FunctionNoticeTipRow* FuncNoticeInfo::getTipInfo(Function funcId) const {
    return conf::function_notice_tip().find(funcId.value_or(functionId));
}

int FuncNoticeInfo::getFuncModelGrade(Function funcId) const {
    return getTipInfo(funcId) ? getTipInfo(funcId)->step : 1;
}

std::int64_t FuncNoticeInfo::getFuncIncreaseFight(Function funcId) const {
    return getTipInfo(funcId) ? getTipInfo(funcId)->fight : 0;
}

std::vector<FuncNoticeInfo::Attribute> FuncNoticeInfo::getFuncIncreaseAtt(Function funcId) const {
    std::vector<Attribute> attributes;
    if (!getTipInfo(funcId)) return attributes;
    for (auto [id, value] : getTipInfo(funcId)->attlist) {
        attributes.push_back({id, Public::getAttName(id), value, attOrder(id)});
    }
    std::ranges::stable_sort(attributes, {}, &Attribute::order);
    return attributes;
}

bool FuncNoticeDefine::isFuncNoticeLvEnough() {
    constexpr int firstLevel = 3;
    return master().attributes().level >= firstLevel;
}

void FuncNotice::openFunctionNoticeFinishUI(const FunctionShow& show) {
    uiManager().closeUI(Screen::FunctionNoticeFinishUI, true);
    uiManager().openUI(Screen::FunctionNoticeFinishUI, show);
}
