#pragma once

class Client;

// The gift's best thing in a small frame beside the first recharge's icon, as long as there is a gift. A tap on it
// opens the gift.
void addFirstChargeShowcase(Client& client);
