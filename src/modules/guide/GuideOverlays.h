#pragma once
// What the story lays over the running game. None of it takes touches, each goes by itself, and a new one takes the
// place of an earlier one of its kind. Times are seconds.

struct MonsterRow;

namespace GuideInterface {

// Somebody speaks. Portrait 0 is the player's own; with direction 1 the speaker stands on the left.
void showNpcWordUI(float duration, int languageId, int npcAvatar, int direction);
bool isSomebodySpeaking();
void endNpcWordUI();  // when a talk begins: the speaker may be the one who is talked to
void showBossTalkUI(const MonsterRow& cfg, int langId);

void showWordTips(float duration, float delay, int languageId);  // a line on the main screen
void showTaskwordImg(float showTime, float delay, int imageId);  // a painted one
// Verses, which are texts with consecutive numbers, come down in columns from right to left.
// Gives the seconds until they have gone.
float showSong(float startDelay, float timePer30px, float gap, float tailTime, int firstVerse, int count);
bool isPoemShown();

// A piece that the player has just put on flies to its place among the eight. oldItemTId 0: that was empty.
void showEquipGet(int pos, int itemTId, int oldItemTId);

}
