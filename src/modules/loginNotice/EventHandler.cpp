/*
 * Requests the operators' notice, keeps the latest one and decides whether it opens by itself. An
 * event starts the request, and reqCallBack() stores the reply before it checks whether the player
 * asked for it, has started, or has had this version. A tap on the button opens the stored text or
 * sends the same event.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Helpers.h"
#include "modules/loginNotice/LoginNotice.h"
#include "modules/loginNotice/ui/LoginNoticeUI.h"
#include "modules/master/Master.h"
#include "modules/sdk/WebCall.h"
#include "modules/sdk/WebLogic.h"
#include "platform/engine/Store.h"

static constexpr const char* LOGINNOTICE_VERSION = "LoginNoticeVersion";  // of the last notice that opened on arrival
static constexpr const char* waitingForNotice = "notice";

struct LoginNoticeInfo {  // kept after a lost connection
    std::string title, content;
    bool isEnterGame = false;
    bool isAskedFor = false;  // the player has tapped the title's button
};
static LoginNoticeInfo& info() { return kept<LoginNoticeInfo>(); }

// If no notice comes, the player is told.
static void askAgain() {
    constexpr int textNoNotice = 130461;
    constexpr double patience = 5;
    info().isAskedFor = true;
    // The wait is registered before the event goes out, so that a quick reply finds it to remove.
    waitting().add(waitingForNotice, {.timeout = patience, .onTimeout = [] {
        // A reply after the timeout counts as unasked and must pass the version check again.
        info().isAskedFor = false;
        say(textNoNotice);
    }});
    eventBus().dispatch(Event::LoginNotice{});
}

void LoginNotice::openLoginNoticeUI() {
    if (info().content.empty()) askAgain();
    else uiManager().openUI(Screen::LoginNoticeUI, info().content);
}

void LoginNotice::setIsEnterGame(bool on) { info().isEnterGame = on; }

static void reqCallBack(const Value& reply) {
    const Value& data = reply["data"];
    // A bad reply leaves the stored notice and the wait untouched.
    if (reply["status"].whole() != 1 || !data["content"].isText()) return;
    info().title = data["title"].text();
    info().content = data["content"].text();
    if (info().content.empty()) return;  // a player who waits for it is told after the timeout
    waitting().remove(waitingForNotice);
    bool isAskedFor = std::exchange(info().isAskedFor, false);
    int version = int(numberOf(data["version"]).whole());
    // Returns without storing the version, so a notice held back by the start can still open
    // later. If 7 is stored and 7 arrives unasked, only the text is refreshed.
    if (info().isEnterGame || (!isAskedFor && store().getInteger(LOGINNOTICE_VERSION) == version)) return;
    LoginNotice::openLoginNoticeUI();
    store().setInteger(LOGINNOTICE_VERSION, version);
    store().flush();
}

static void onRequireNotice(const Event::LoginNotice&) { webLogic().requestLoginNotice(reqCallBack); }

static const Feature loginNotice("loginNotice", [](Client& client) {
    client.uiManager.add<LoginNoticeUI>(Screen::LoginNoticeUI, {},
                                        "欢迎来到%3Cfont color='#a8480e'%3E仙境%3C/font%3E！");
    client.hear(onRequireNotice);
});
