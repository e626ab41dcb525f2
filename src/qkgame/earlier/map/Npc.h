#pragma once
// An NPC of a map: name, quest mark and speech. After a tap the player walks to him and they talk.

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
    void updateTaskStatus();  // the quest mark over the head
    void say();               // shows the NPC's own sentence for two seconds
    void say(const std::string& markup, float seconds);
    void playNpcAudioEffect();  // the NPC then stays silent for a while

protected:
    void init() override;
    void onClear() override;

private:
    const SceneNpc& row_;
    Ref<EffectBodyRo> figure_;
    HeadTitle title_;
    double silentUntil_ = 0;  // in Clock::seconds()
};

}
