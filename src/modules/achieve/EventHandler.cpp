#include "core/Client.h"
#include "core/Feature.h"
#include "modules/achieve/Achieve.h"

static AchieveInfo& info() { return moduleInfo<AchieveInfo>(); }

static void onSCAchieveData(const SC_ACHIEVE_DATA& overview) {
    info().overview = overview;
    eventBus().dispatch(Event::AchieveData{});
    eventBus().dispatch(Event::AchieveDataChange{});
}

static void onSCAchieveAdd(const SC_ACHIEVE_ADD& reached) {
    auto& list = info().overview.statusList;
    std::erase_if(list, [&](const AchieveStatus& one) { return one.achieveId == reached.achieveId; });
    list.push_back({reached.achieveId, ACHIEVE_STATE_CANREWARD});
    eventBus().dispatch(Event::AddAchieve{reached.achieveId, reached.value});
    eventBus().dispatch(Event::AchieveDataChange{});
}

static void onSCAchieveTypeData(const SC_ACHIEVE_TYPE_DATA& type) {
    for (AchieveProgress one : type.list) {
        one.progress = std::min(one.progress, 100);
        info().progress[one.achieveId] = one;
    }
    eventBus().dispatch(Event::AchieveTypeData{});
}

static void onSCAchieveAward(const SC_ACHIEVE_AWARD& award) {
    eventBus().dispatch(Event::AchieveAward{award.achieveId, award.result});
    eventBus().dispatch(Event::AchieveDataChange{});
}

static const Feature achieve("achieve", [](Client& client) {
    client.on(onSCAchieveData);
    client.on(onSCAchieveAdd);
    client.on(onSCAchieveTypeData);
    client.on(onSCAchieveAward);
});
