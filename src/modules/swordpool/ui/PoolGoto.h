#pragma once
void goToPoolEvent(int eventId);  // where that is done; or tells why not
