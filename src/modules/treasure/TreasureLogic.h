#pragma once
// What the parts of digging share.

#include "platform/base/Call.h"

class Client;

void hearOfDigging(Client&);  // the events that end it, or let it begin anew
void goOnHunting();           // auto-fight, if it was interrupted to dig

bool isTreasureTime();                     // awards are doubled now
void askWhetherAnyway(Call<void()> goOn);  // outside of that time
