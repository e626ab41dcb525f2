/*
 * Opens the chat window or switches an open one to the requested channel, partner or friend
 * applications. openChatView must first pass a cooldown and the entry check; turnTo skips both
 * when a window is open and otherwise falls back to openChatView.
 */
#include "modules/chat/ChatWindow.h"

#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/chat/ui/ChatUI.h"
#include "modules/funcOpen/Gate.h"

struct OpenGuard : NewAtLogin {
    Cooldown cooldown{0.7};
};

static void showPage(ChatUI& window, const Event::OpenChatUI& request) {
    window.forceChangeChannel(request.channel, request.data);
    if (request.isFriendApply) window.showFriendApplyListView();
}

void ChatWindow::openChatView(const Event::OpenChatUI& request) {
    if (!kept<OpenGuard>().cooldown.take() || !Gate().entry(ENTRY_CHAT, texts::functionNotOpen).checkOrSay()) return;
    eventBus().dispatch(Event::ChatUIOpened{});
    if (auto* window = uiManager().opened<ChatUI>()) {
        if (request.channel != ChannelType::WORLD) showPage(*window, request);
        return;
    }
    uiManager().openUI(Screen::ChatUI, request.channel);
    // openUI receives just the channel, so a partner or the friend applications need showPage
    // afterwards, provided that the window did open.
    bool wantsMore = request.data.id != PlayerId::None || request.isFriendApply;
    if (auto* window = uiManager().opened<ChatUI>(); window && wantsMore) showPage(*window, request);
}

void ChatWindow::turnTo(const Event::OpenChatUI& request) {
    auto* window = uiManager().opened<ChatUI>();
    if (!window) return openChatView(request);
    window->setTop();
    showPage(*window, request);
}
