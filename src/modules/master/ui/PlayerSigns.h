#pragma once
// Messages about the main player, above all screens.

void showSkillUnlock(int skillId);           // shows the icon and name for a moment
void AddRevieBuff(int buffId, int seconds);  // shows the time until the player can revive; 0 removes it
