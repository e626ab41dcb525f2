#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "core/ui/PopUps.h"
#include "modules/achieve/AchieveInfo.h"
#include "modules/achieve/ui/AchieveGetUI.h"
#include "modules/achieve/ui/AchieveUI.h"
#include "modules/battleScene/Hud.h"
#include "modules/master/Master.h"

static AchieveInfo& info() { return moduleInfo<AchieveInfo>(); }

bool AchieveInterface::checkRedDot() { return info().checkRedDot(); }

static void onSCAchieveData(const SC_ACHIEVE_DATA& overview) {
    info().setOverview(overview);
    eventBus().dispatch(Event::AchieveData{});
    eventBus().dispatch(Event::AchieveDataChange{});
}

static void onSCAchieveAdd(const SC_ACHIEVE_ADD& reached) {
    info().dataState = AchieveInfo::DATA_RQUEST_STATE_UNDONE;
    auto& list = info().overview.statusList;
    std::erase_if(list, [&](const AchieveStatus& one) { return one.achieveId == reached.achieveId; });
    list.push_back({reached.achieveId, ACHIEVE_STATE_CANREWARD});
    eventBus().dispatch(Event::AddAchieve{reached.achieveId, reached.value});
    eventBus().dispatch(Event::AchieveDataChange{});
}

static void onSCAchieveTypeData(const SC_ACHIEVE_TYPE_DATA& type) {
    for (AchieveProgress one : type.list) {
        one.progress = std::clamp(one.progress, 0, 100);
        info().progress[one.achieveId] = one;
    }
    eventBus().dispatch(Event::AchieveTypeData{});
}

static void onSCAchieveAward(const SC_ACHIEVE_AWARD& award) {
    info().dataState = AchieveInfo::DATA_RQUEST_STATE_UNDONE;
    if (award.result == ACHIEVE_CLAIMED) info().gotAchieveReward(award.achieveId);
    eventBus().dispatch(Event::AchieveAward{award.achieveId, award.result});
    eventBus().dispatch(Event::AchieveDataChange{});
}

static const Feature achieve("achieve", [](Client& client) {
    client.uiManager.add<AchieveWindowUI>(Screen::AchieveWindowUI, {.layout = WindowUI::layout, .isFullScreen = true});
    client.uiManager.add<AchieveGetUI>(
        Screen::AchieveGetUI, {.layout = "char/CharAchieveGetUISkin", .isCard = true, .isPlayAudio = false}, 2011, {});
    popUps().add(Screen::AchieveGetUI, Comes::asCard);
    badges().add<Event::AchieveDataChange, Event::EnterGameEnd>("achieve", AchieveInterface::checkRedDot);
    hud().addBadge(FUNCBTNDEFINE::ROLE, "achieve");
    client.on(onSCAchieveData);
    client.on(onSCAchieveAdd);
    client.on(onSCAchieveTypeData);
    client.on(onSCAchieveAward);
});
