/*
 * Keeps the id of the function that opens next and describes it from the config tables. The
 * getters share one rule: without an argument they use the kept id. An id without a row gives
 * nullptr, a fallback text or an empty list, so callers must check the rows they get.
 */
#include "modules/funcNotice/FuncNotice.h"

#include "core/managers/UIManager.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "modules/public/Public.h"
#include "modules/public/PublicDefine.h"
#include "protocol/PlayerProtocol.h"

void FuncNoticeInfo::updateFuncNotice(int funcId) {
    // std::exchange stores the new id before the event goes out, so listeners that read functionId
    // already see it. A change from 5 to 8 sends {5, 8}.
    if (funcId != functionId) eventBus().dispatch(Event::FuncNoticeUpdate{std::exchange(functionId, funcId), funcId});
}

const FunctionNoticeRow* FuncNoticeInfo::getResInfo(OptionalFunctionId funcId) const {
    return conf::function_notice().find(funcId.value_or(functionId));
}

std::string FuncNoticeInfo::getFuncOpenCond(OptionalFunctionId funcId) const {
    constexpr int textFromLevel = 13503, textByQuest = 50130012, textNotOpen = 100214;
    const FunctionNoticeRow* row = getResInfo(funcId);
    if (!row) return lang(textNotOpen);
    // Once the level is reached, the text names the quest instead. With end_level 30, a player of
    // level 29 reads the text with 30, one of level 30 the other.
    bool isLevelReached = master().attributes().level >= row->end_level;
    return isLevelReached ? lang(textByQuest) : lang(textFromLevel, row->end_level);
}

const FunctionNoticeTipRow* FuncNoticeInfo::getTipInfo(OptionalFunctionId funcId) const {
    return conf::function_notice_tip().find(funcId.value_or(functionId));
}

std::vector<FuncNoticeInfo::Attribute> FuncNoticeInfo::getFuncIncreaseAtt(OptionalFunctionId funcId) const {
    std::vector<Attribute> attributes;
    const FunctionNoticeTipRow* tip = getTipInfo(funcId);
    for (auto [id, value] : tip ? tip->attlist : std::vector<NoticeAttribute>()) {
        attributes.push_back({id, Public::getAttName(id), value, attOrder(id)});
    }
    // Attributes of equal order keep their sequence from the config.
    std::ranges::stable_sort(attributes, {}, &Attribute::order);
    return attributes;
}

bool FuncNoticeDefine::isFuncNoticeLvEnough() {
    constexpr int firstLevel = 3;
    return master().attributes().level >= firstLevel;
}

void FuncNotice::openFunctionNoticeFinishUI(const FunctionShow& show) {
    uiManager().openUI(Screen::FunctionNoticeFinishUI, show);
}
