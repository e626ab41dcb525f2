#pragma once
void goToPoolEvent(int eventId);  // or says why it can't
