#pragma once
void goToPoolEvent(int eventId);  // or says why the player can't go
