#pragma once

class Client;

// The gift's best thing on a disc beside the first recharge's icon, as long as there is a gift. A tap on it opens the
// gift.
void addFirstChargeShowcase(Client& client);
