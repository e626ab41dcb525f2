#pragma once
// The web services beside the game server: update address, web login, server list, payment, notice, logs. Calls are
// signed. One that fails repeats itself, three times in all; then the player is asked whether to try again, or told.

#include "core/utils/Url.h"
#include "modules/master/LoginState.h"
#include "platform/base/Call.h"
#include "platform/base/Scope.h"
#include "platform/base/Value.h"

#include <set>

namespace engine {
struct HttpReply;
}
struct WebCall;
enum class WebStage;

struct PayOrder {
    std::string orderId;
    std::string notifyUrl;
    std::string ext;
    Value goods;          // as the goods list holds it
    bool isGold = false;  // gold by amount
};

// What the dialogs, the login and the phone's platform do for web calls.
struct WebHooks {
    Call<void(const std::string& text, Call<void()> again)> showTopTipsOnlyConfirm;
    Call<void(const std::string& text)> showCenterMsg;
    Call<void(bool)> waiting;     // the indicator "http"
    Call<void()> startLogin;      // the platform's login begins anew
    Call<void()> backLogin;       // to the title screen, unless it is open
    Call<void()> onRequestLogin;  // the web login went well
    Call<void(const std::string& uid, const Secret<std::string>& accessToken)> loginRsp;
    Call<void(const PayOrder&)> pay;
    Call<void(const Ref<Counted>& order)> own;  // it ends with the window in which he has ordered
    Call<void()> dirtyRechargeGoods;
    Call<std::string()> packageVersion;  // of the installed content
};

class WebLogic {
public:
    WebHooks hooks;

    void requestUpdate(Call<void(bool sameProgram)> done);  // false: a new installation package is needed
    void openPackUrl();                                     // the page that has it
    void requestLogin();
    void reloginCheckFCM(Call<void()> done);  // the same, before a reconnect
    void requestServerList(Call<void()> done);
    void requestLoginNotice(Call<void(const Value& reply)> done);

    void requestPayGoods(const Value& goods);  // {item_id, price, moneyType, ...}
    void requestPayGold(const Value& goods);
    void googlePayCallback(const std::string& purchase);  // a JSON text; kept until it is verified
    void verifyPurchases();                               // at once, those that were not yet

    void uploadVoice(const std::string& file, const std::string& name, Call<void(bool)> done);
    void uploadLoginStep(LoginStep);            // in debug builds
    void uploadError(const std::string& text);  // the first of a run, from phones

    std::string makeUrlData(const Url::Params& fields) const;  // the signed body: data, time and sign
    void showRetryUI(Call<void()> again, const std::string& code = {});

private:
    void send(WebCall);
    void onReply(WebCall, const engine::HttpReply&);
    void failed(WebCall, WebStage, const std::string& errorcode = {});
    WebCall login(const char* name, Call<void()> done);
    void order(const char* name, const char* code, const Value& goods, bool isGold);
    bool isPaymentOnItsWay() const;
    void verify(const std::string& purchase, double pause = firstPause);  // seconds until the next attempt, if it fails
    void post(const std::string& url, const Url::Params& fields);         // nobody waits for the answer

    static constexpr double firstPause = 20;
    Ref<Counted> order_;  // the last one; he has given up those before it
    Scope running_, verifying_;
    std::set<std::string> asked_, refused_;  // purchases: the service is being asked about them; doesn't accept them
    bool errorSent_ = false;
};

WebLogic& webLogic();
