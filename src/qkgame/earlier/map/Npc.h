#pragma once
// One of the folk of a map: name, quest mark, and what he says. Who taps him walks up to him and talks.

#include "config/SceneRow.h"
#include "core/base/Control.h"
#include "core/utils/Clock.h"
#include "qkgame/earlier/actors/HeadTitle.h"

class EffectBodyRo;

namespace earlier {

class Npc : public Control, public ActorOwner {
public:
    explicit Npc(const SceneNpc& row);
    std::string_view uiType() const override { return "Npc"; }
    bool isNpcType() const override { return true; }

    int getNpcId() const { return row_.id; }
    void standAt(Vec2 at, NamePlates& names);
    void updateTaskStatus();  // the mark of a quest over his head
    void say();               // his own line, for two seconds
    void say(const std::string& markup, float seconds);
    void playNpcAudioEffect();  // not again at once

protected:
    void init() override;
    void onClear() override;

private:
    const SceneNpc& row_;
    Ref<EffectBodyRo> figure_;
    HeadTitle title_;
    double playerAudioTime_ = 0;  // the NPC is silent until then, by Clock::seconds()
};

}
