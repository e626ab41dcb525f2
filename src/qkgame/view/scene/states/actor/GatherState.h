#pragma once
// Standing at a thing for as long as it takes to gather it. For the main player, the main screen shows a bar.

#include "qkgame/view/scene/states/ActorState.h"

#include <string>

struct GatherInfo {
    int gatherTime = 0;  // whole seconds
    std::string gatherDescribe;
};

class GatherState : public ActorState {
public:
    using ActorState::ActorState;
    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double seconds) override;
    void onCreateRo() override;
    const GatherInfo& getGatherInfo() const { return info_; }

private:
    GatherInfo info_;
    double currentTime_ = 0;
};
