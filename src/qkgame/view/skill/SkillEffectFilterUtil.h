#pragma once
// Limits how many skill effects and blade lights of other players are drawn at once. One player, whose sex isn't the
// main player's, is exempt while he keeps fighting: his effects aren't counted. Yet each effect that
// ends lowers the count, even his.

class ActorSo;

namespace SkillEffectFilterUtil {

bool isFilterSkill(int skillId);  // the skills of buttons 1 to 4
// True: the effect may be drawn. If it is limited, it takes a place.
bool checkShowEffect(const ActorSo& caster, int skillId);
bool checkShowKnifelight(const ActorSo& player);
// Call it when something that was drawn has ended, even if it took no place.
void removeOneEffectCount(int skillId);
void removeOneKnifeCount();
void reset();  // on entering a map

}
