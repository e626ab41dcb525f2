#include "core/Client.h"
#include "core/Feature.h"
#include "modules/mount/MountInfo.h"

static void onSCStepData(const SC_STEP_DATA& packet) {
    for (const StepData& line : packet.list) moduleInfo<MountInfo>().steps[line.stepType] = line;
    eventBus().dispatch(Event::MountRedNotice{});
}

static const Feature mount("mount", [](Client& client) { client.on(onSCStepData); });
