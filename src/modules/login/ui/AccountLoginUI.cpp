/*
 * Takes an account name on top of the title screen and starts the login with it. onShow fills in
 * the remembered name and hides the title's buttons, which onHide brings back; the Enter key and
 * the button both lead to login().
 */
#include "modules/login/ui/AccountLoginUI.h"

#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "modules/login/Login.h"
#include "modules/login/ui/LoginUI.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/sdk/Servers.h"

static constexpr int maxAccountLength = 30, textTypeAccount = 68011;

static void hideTitleButtons(bool hide) {
    auto* title = static_cast<LoginUI*>(uiManager().getOpenedUI(Screen::LoginUI));
    // The title may already be closed, for example when all screens are released.
    if (title) title->hideServerAndLoginBtn(hide);
}

void AccountLoginUI::build() {
    constexpr int textLogin = 130500, textAccount = 130501, textEnter = 130502;
    titel->setString(lang(textLogin));
    accounttxt->setString(lang(textAccount));
    logintxt->setString(lang(textEnter));
    name_ = commonUI().createEditBox(*account, maxAccountLength);
    name_->setPlaceHolder(lang(textTypeAccount));
    name_->onEnter = [this] { login(); };
    loginButton->onClick = [this] { login(); };
}

void AccountLoginUI::initLayout() {
    Panel::initLayout();
    panel->anchorToRight();  // below the title's logo
}

void AccountLoginUI::onShow() {
    LoginState& state = master().login();
    if (state.account.empty()) state.account = Servers::loadHistoryAccount();
    name_->setText(state.account);
    hideTitleButtons(true);
}

void AccountLoginUI::onHide() { hideTitleButtons(false); }

void AccountLoginUI::login() {
    std::string typed = name_->getText();
    // Empty input leaves the screen open.
    if (typed.empty()) return refuse(textTypeAccount);
    closeUI();
    LoginState& state = master().login();
    // An unchanged name isn't saved again.
    if (state.account != typed) {
        state.account = typed;
        Servers::saveHistoryAccount();
    }
    // LoginState has to be complete before onRequestLogin, and a private build renews its token
    // first.
    state.loginTime = gameClock().time();
    if (config().IsPrivate) Login::updateToken();
    Login::onRequestLogin();
}
