#pragma once
// Turns the use of a skill into what the player sees and hears: the skill's own effects, one on each target, its sound,
// and the targets' reactions.

#include "platform/base/Call.h"
#include "platform/base/Scope.h"
#include "platform/engine/Node.h"
#include "protocol/BattleProtocol.h"

#include <map>

class ActorSo;
class SkillEffect;
class SkillTP_Shake;
struct SkillCast;
struct SkillRow;

class SkillView {
public:
    SkillView();
    ~SkillView();

    void setNode(engine::Node* backLayer, engine::Node* frontLayer);  // behind and in front of the scene's objects
    engine::Node& backLayer() const { return *back_; }
    engine::Node& frontLayer() const { return *front_; }

    // Unknown skills do nothing. Only traps have an aim point.
    void playSkill(int skillId, ActorSo& caster, const std::vector<ActorId>& targets = {},
                   std::optional<Vec2> aim = {});
    // Shows how the targets react.
    void playHurtSkill(int skillId, ActorId attacker, const std::vector<SkillResult>& targets);
    void playTargetEffect(const std::vector<ActorId>& targets, int effectId, float (*heightOn)(const ActorSo&));
    // Ignored while another shake runs.
    void shakeScreen(int times, float timePerShake, int range1, int range2, Call<void()> onEnd = {});

    static bool checkCanShield(int effectType);  // can the setting that hides others' effects hide this type?
    void clearPool();                            // also ends all effects that play
    int playingCount() const { return int(playing_.size()); }
    int idleCount(int skillId) const { return idle_.contains(skillId) ? int(idle_.at(skillId).size()) : 0; }

private:
    void playEffect(const SkillRow& skill, const SkillCast& cast);
    Ref<SkillEffect> allocSkillFromPool(const SkillRow& skill);
    void freeSkillToPool(int skillId, SkillEffect& effect);

    Ref<engine::Node> back_, front_;
    Ref<SkillTP_Shake> shake_;
    std::vector<Ref<SkillEffect>> playing_;
    std::map<int, std::vector<Ref<SkillEffect>>> idle_;  // by skill
};
