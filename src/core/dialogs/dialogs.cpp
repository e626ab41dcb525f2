// The screens that come with the client itself.

#include "core/Client.h"
#include "core/Feature.h"

void addTipsUI(UIManager&);
void addInfoTipsUI(UIManager&);

static const Feature common{"common", [](Client& client) {
    addTipsUI(client.uiManager);
    addInfoTipsUI(client.uiManager);
}};
