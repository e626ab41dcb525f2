#include "modules/chat/ChatWindow.h"

#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/chat/ui/ChatUI.h"
#include "modules/funcOpen/Gate.h"

struct OpenGuard {
    Cooldown cooldown{0.7};
};

static void showPage(ChatUI& window, const Event::OpenChatUI& wish) {
    window.forceChangeChannel(wish.channel, wish.data);
    if (wish.isFriendApply) window.showFriendApplyListView();
}

void ChatWindow::openChatView(const Event::OpenChatUI& wish) {
    if (!untilConnect<OpenGuard>().cooldown.take() || !Gate().entry(ENTRY_CHAT, texts::functionNotOpen).ask()) return;
    eventBus().dispatch(Event::ChatUIOpened{});
    if (auto* window = uiManager().opened<ChatUI>()) {
        if (wish.channel != ChannelType::WORLD) showPage(*window, wish);
        return;
    }
    uiManager().openUI(Screen::ChatUI, wish.channel);
    bool wantsMore = wish.data.id != PlayerId::None || wish.isFriendApply;
    if (auto* window = uiManager().opened<ChatUI>(); window && wantsMore) showPage(*window, wish);
}

void ChatWindow::turnTo(const Event::OpenChatUI& wish) {
    auto* window = uiManager().opened<ChatUI>();
    if (!window) return openChatView(wish);
    window->setTop();
    showPage(*window, wish);
}
