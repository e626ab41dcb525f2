#pragma once
void goToPoolEvent(int eventId);  // leads to the event, or says why it can't
