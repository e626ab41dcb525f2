#pragma once

class Client;

// Shows the gift's best item on a small disc at the first recharge's icon, while the gift is offered.
void addFirstChargeShowcase(Client& client);
