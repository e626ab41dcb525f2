#pragma once

class Client;

// The gift's best item on a small disc at the first recharge's icon, while there is a gift.
void addFirstChargeShowcase(Client& client);
