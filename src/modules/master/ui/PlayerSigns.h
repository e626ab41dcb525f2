#pragma once
// What has happened to the main player, told over all screens.

void showSkillUnlock(int skillId);           // its icon and name, for a moment
void AddRevieBuff(int buffId, int seconds);  // how long until he may rise again; 0 takes it away
