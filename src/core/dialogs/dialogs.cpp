#include "core/Client.h"
#include "core/Feature.h"
#include "core/Platform.h"
#include "core/SystemEvents.h"
#include "core/dialogs/HeardTap.h"
#include "core/dialogs/TipsUI.h"
#include "core/dialogs/WaittingUI.h"
#include "core/ui/PopUps.h"
#include "protocol/SystemProtocol.h"

void addTipsUI(UIManager&);
void addInfoTipsUI(UIManager&);
void addPlayerMenuUI(UIManager&);
void addCurrencyGetWayUI(UIManager&);
void forgetConfirmed(const Event::BackLogin&);

// Many packets have no answer of their own. So "please wait" appears if the server sends nothing at all for longer than
// the time between two heartbeats.
static constexpr double silence = HEART_INTERVAL + 1;
static constexpr const char* anyPacket = "packet";

static const Feature common("common", [](Client& client) {
    addTipsUI(client.uiManager);
    addInfoTipsUI(client.uiManager);
    popUps().addToFights(Screen::reloginUI);
    addPlayerMenuUI(client.uiManager);
    addCurrencyGetWayUI(client.uiManager);
    client.uiManager.turns = {
        .queueUnlessTapped = [](const std::string& name,
                                Call<void()> open) { return popUps().queueUnlessTapped(name, std::move(open)); },
        .withdraw = [](std::string_view name) { popUps().withdraw(name); },
        .outlastsFights = [](std::string_view name) { return popUps().outlastsFights(name); },
    };

    client.hear(forgetConfirmed);  // another player may log in

    auto heardTap = make<HeardTap>();
    input().listen(heardTap);
    client.network.addMsgWaitting = [heardTap](const PacketType& type) {
        if (!network().isEnterGame) return;  // the login shows its own waiting sign
        heardTap->sent(type);
        if (!waitting().isWaiting(anyPacket)) waitting().add(anyPacket, {.delay = silence, .timeout = HEART_TIMEOUT});
    };
    client.network.removeMsgWaitting = [](PacketId id) {
        waitting().remove(anyPacket);
        if (id == 0) return waitting().removePackets();  // the connection has ended
        waitting().remove(std::to_string(id));           // added by waitFor<SC_...>()
    };
});
