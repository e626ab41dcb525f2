#pragma once

class Client;

// The gift's best thing on a small disc at the first recharge's icon, as long as there is a gift.
void addFirstChargeShowcase(Client& client);
