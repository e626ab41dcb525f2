/*
 * Keeps the actor standing, turned to the gathered object if it is in the scene, until the skill's
 * time is over. The main player also gets a progress bar.
 */
#include "qkgame/view/scene/states/actor/GatherState.h"

#include "config/SkillRow.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"

void GatherState::onEnter(const ActorEnter& enter) {
    begin(enter.onComplete);
    currentTime_ = 0;
    onCreateRo();
    if (BaseSo* gathered = sceneView()->getObject(so.getGatherId())) so.setDirToTarget(*gathered);

    const SkillRow* skill = conf::skill().find(enter.skillId);
    // A sing_time of 3000 gives 3 seconds here, the unit in which onUpdate counts.
    info_ = skill ? GatherInfo{skill->sing_time / 1000, skill->sing_describe} : GatherInfo{};
    if (so.isMainPlayerType())
        eventBus().dispatch(Event::MainUIShowCollectBar{double(info_.gatherTime), info_.gatherDescribe});
}

void GatherState::onCreateRo() {
    // In a swimming area the current animation is left as it is.
    if (!so.getIsInSwimArea())
        so.playStateAnimation(so.getActionByMount(StateConsts::Actions::Stand, StateConsts::Actions::RideStand),
                              Loop::yes);
}

void GatherState::onUpdate(double seconds) {
    currentTime_ += seconds;
    if (currentTime_ >= info_.gatherTime) complete();
}
