/*
 * Shows the friend window through PanelManager. The table entry tells how to make and show the
 * panel; the event handler takes the cached panel or creates one, opens it and turns to the
 * requested tab. Events arrive only after addGlobalEventsListener.
 */
#include "modules/unused/framework/FriendController.h"

#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/friend/ui/FriendUI.h"
#include "modules/unused/framework/PanelManager.h"

class FrameworkFriendUI : public FriendUI {
public:
    using FriendUI::FriendUI;
    unsigned uiEffect() override { return PanelDefine::UI_EFFECT_MASK; }

private:
    void build() override {
        FriendUI::build();
        // Set after the base class has built, so this handler is the one that stays. Closing has
        // to go through PanelManager, which keeps the list of open panels and removes the mask.
        close->onClick = [this] { panelManager().close(this); };
    }
};

std::map<int, PanelDefine::Entry> PanelDefine::UI_LIST() {
    Entry friends{.url = "friend/FriendUI", .make = [](Skin skin) {
        return Ref<Panel>(make<FrameworkFriendUI>(std::move(skin)));
    }, .show = [](Panel& panel, const std::any&) {
        static_cast<FriendUI&>(panel).onShow(FriendDefine::FRIEND);
    }, .isFullScreen = true, .needCache = true};
    return {{UI_FRIEND, friends}};
}

void FriendController::gameStartCallback() {
    model.reqFriendList();
    model.reqBlackList();
}

void FriendController::addGlobalEventsListener() {
    eventBus().listen(listening_, this, &FriendController::onPanelOpenHandler);
}

void FriendController::onPanelOpenHandler(const Event::OpenFriendPanel& request) {
    if (model.isServerClose()) return refuse(texts::functionNotOpen);
    Panel* window = panelManager().getCachedUI(PanelDefine::UI_FRIEND);
    if (!window) window = &panelManager().createUI(PanelDefine::UI_FRIEND);
    // An already open window isn't opened twice, but its page still changes.
    panelManager().open(window);
    static_cast<FriendUI*>(window)->forceChangePage(request.tabIndex);
}
