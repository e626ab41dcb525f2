/*
 * Gives the advance dungeon screens their pictures, their texts and the way into a fight. Art is
 * looked up in two constant tables, by kind and by step, each with a fallback that the caller
 * names. The other functions work on the shared dungeon info, which askForListIfMissing requests
 * when the list is still empty.
 */
#include "modules/dupPages/advance/Advance.h"

#include "config/SystemParamRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/utils/SharedTexts.h"
#include "modules/task/Task.h"
#include "qkgame/define/BattleDefine.h"

namespace Advance {

static constexpr int textRules = 111270;

// Searched by kind, so the order of the rows is free. The row for ADVANCEzhanji must stay, because
// artOfKind ends its search there.
static constexpr KindArt ADVANCE_TYPE_TITLE_RES[] = {
    {DupType::ADVANCEzhanji, "qk.type.zhanqijinjie", "qk.type.zhanqinandu", "ui/icon/dup/zhanqi_6.png"},
    {DupType::ADVANCExianyu, "qk.type.xianyujinjie", "qk.type.xianyunandu", "ui/icon/dup/xianyu_7.png"},
    {DupType::ADVANCElingwu, "qk.type.lingwujinjie", "qk.type.lingwunandu", "ui/icon/dup/lingwu.png"},
    {DupType::ADVANCEshenbing, "qk.type.shenbingjinjie", "qk.type.shenbingnandu", "ui/icon/dup/shenbing_6.png"},
    {DupType::ADVANCEfaqi, "qk.type.faqijinjie", "qk.type.faqinandu", "ui/icon/dup/faqi_7.png"},
    {DupType::ADVANCElingchong, "qk.type.lingchongjinjie", "qk.type.lingchongnandu", "ui/icon/dup/lingchong_1.png"},
    {DupType::ADVANCElingqi, "qk.type.lingqijinjie", "qk.type.lingqinandu", "ui/icon/dup/lingqi.png"},
};

// Tries the kind, then the caller's fallback, then ADVANCEzhanji. For example, EXP with the
// fallback ADVANCEfaqi has no row of its own and gets the art of ADVANCEfaqi.
const KindArt& artOfKind(DupType kind, DupType otherwise) {
    auto* found = findIn(ADVANCE_TYPE_TITLE_RES, kind, &KindArt::kind);
    return found ? *found : artOfKind(otherwise, DupType::ADVANCEzhanji);
}

// The position is the step: the first row is step 1. Rows must stay in order, without gaps.
static constexpr StepArt ADVANCE_LEVEL_STEP_RES[stepsWithArt] = {
    {"qk.img.nandu01", "qk.type.jiandan", "DupAdvanceLevelUI.dupbg01", "DupAdvanceLevelUI.level1"},
    {"qk.img.nandu02", "qk.type.putong", "DupAdvanceLevelUI.dupbg02", "DupAdvanceLevelUI.level2"},
    {"qk.img.nandu03", "qk.type.kunnan", "DupAdvanceLevelUI.dupbg03", "DupAdvanceLevelUI.level3"},
    {"qk.img.nandu04", "qk.type.emeng", "DupAdvanceLevelUI.dupbg04", "DupAdvanceLevelUI.level4"},
    {"qk.img.nandu05", "qk.type.diyu", "DupAdvanceLevelUI.dupbg05", "DupAdvanceLevelUI.level5"},
    {"qk.img.nandu06", "qk.type.shishi", "DupAdvanceLevelUI.dupbg06", "DupAdvanceLevelUI.level6"},
    {"qk.img.nandu07", "qk.type.chuanshuo", "DupAdvanceLevelUI.dupbg07", "DupAdvanceLevelUI.level7"},
    {"qk.img.nandu08", "qk.type.shenhua", "DupAdvanceLevelUI.dupbg08", "DupAdvanceLevelUI.level8"},
};

// Steps count from 1, so step 3 reads index 2. Step 0, or one above stepsWithArt, uses
// `otherwise`, which isn't checked and must itself lie between 1 and stepsWithArt.
StepArt artOfStep(int step, int otherwise) {
    return ADVANCE_LEVEL_STEP_RES[(step >= 1 && step <= stepsWithArt ? step : otherwise) - 1];
}

// Returns a reference, so the dungeon must have a config row; callers get no null to test for.
const DupRow& rowOfDup(const AdvanceDup& dup) { return conf::duplicate().at(dup.dupId); }

void askForListIfMissing() {
    if (dupInfo().advanceDupInfo.empty()) eventBus().dispatch(Event::AllDupInfoRefresh{});
}

// Shows the attempts left out of the configured total: 2 of 5 gives a green 2/5, and none left a
// red 0/5.
void showAttempts(Label& label) {
    int left = dupInfo().advanceTimes;
    label.setString(std::to_string(left) + "/" + std::to_string(conf::systemParam(DupDefine::paramAdvanceAttempts)));
    label.setFontColor(left > 0 ? Color::GREEN : Color::RED);
}

void showRules(DisplayObject& anchor, Vec2 offset) { showHelp(lang(texts::rules), lang(textRules), &anchor, offset); }

// A task may replace the dungeon with one of its own. The second argument tells RequsetJoinDup
// that the id came from a task, even if it is the same id.
void join(int dupId) {
    std::optional<int> guided = Task::getGuideAdvanceDupId(dupId);
    Dup::RequsetJoinDup(guided.value_or(dupId), guided.has_value());
}

}
