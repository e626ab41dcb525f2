#pragma once
// Texts and pictures of the story over the running game. They take no touches and close automatically. A new one
// replaces an earlier one of its kind. Times are in seconds.

struct MonsterRow;

namespace GuideInterface {

// A speaker's portrait and text. npcAvatar 0: the player's own; direction 1: on the left.
void showNpcWordUI(float duration, int languageId, int npcAvatar, int direction);
bool isSomebodySpeaking();
void endNpcWordUI();  // call it when a conversation starts, because the speaker may be the same NPC
void showBossTalkUI(const MonsterRow& cfg, int langId);

void showWordTips(float duration, float delay, int languageId);  // a line on the main screen
void showTaskwordImg(float showTime, float delay, int imageId);  // a line of the story as a picture
// Shows a poem in columns from right to left. The verses are texts with consecutive numbers. Returns the seconds until
// the poem has disappeared.
float showSong(float startDelay, float timePer30px, float gap, float tailTime, int firstVerse, int count);
bool isPoemShown();

// Shows how a newly worn piece flies to its slot. oldItemTId 0: the slot was empty.
void showEquipGet(int pos, int itemTId, int oldItemTId);

}
