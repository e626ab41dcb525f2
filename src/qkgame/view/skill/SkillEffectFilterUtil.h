#pragma once
// Limits how many skill effects and blade lights of other players are drawn at once: each takes a place. In addition,
// one player of the other sex is exempt for as long as he keeps fighting.

class ActorSo;

namespace SkillEffectFilterUtil {

bool isFilterSkill(int skillId);  // the skills of buttons 1 to 4
bool checkShowEffect(const ActorSo& caster,
                     int skillId);       // true: the effect takes a place, unless the caster is exempt
void removeOneEffectCount(int skillId);  // an effect that was shown has ended
bool checkShowKnifelight(const ActorSo& player);
void removeOneKnifeCount();
void reset();  // on entering a map

}
