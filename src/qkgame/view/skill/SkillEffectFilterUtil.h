#pragma once
// Limits how many skill effects and blade lights of other players are drawn at once: each takes a place. In addition,
// everything of one player of the other sex is drawn for as long as he keeps fighting. It takes no place, but gives one
// back at its end.

class ActorSo;

namespace SkillEffectFilterUtil {

bool isFilterSkill(int skillId);  // the skills of buttons 1 to 4
// True: the effect may be drawn, and takes a place.
bool checkShowEffect(const ActorSo& caster, int skillId);
bool checkShowKnifelight(const ActorSo& player);
// Call it when something that was drawn has ended, even if it took no place.
void removeOneEffectCount(int skillId);
void removeOneKnifeCount();
void reset();  // on entering a map

}
