#pragma once
// The web services beside the game server. Most calls are signed, and sent up to three times if no reply arrives.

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
    Value goods;  // as in the goods list
    bool isCustomAmount = false;
};

// Web calls need these from the dialogs, the login and the phone.
struct WebHooks {
    Call<void(const std::string& text, Call<void()> again)> showTopTipsOnlyConfirm;
    Call<void(const std::string& text)> showCenterMsg;
    Call<void(bool)> showWaiting;
    Call<void()> startLogin;      // restarts the platform's login
    Call<void()> backLogin;       // returns to the title screen, unless it is open
    Call<void()> onRequestLogin;  // the web login has succeeded
    Call<void(const std::string& uid, const Secret<std::string>& accessToken)> loginRsp;
    Call<void(const PayOrder&)> pay;
    Call<void(const Ref<Counted>& order)> own;  // ends the order when its window closes
    Call<void()> dirtyRechargeGoods;            // reloads the list of goods
    Call<std::string()> packageVersion;         // the version of the installed content
};

class WebLogic {
public:
    WebHooks hooks;

    void requestUpdate(Call<void(bool sameProgram)> done);  // false: a new installation package is needed
    void openPackUrl();                                     // opens the page with the new package
    void requestLogin();
    void reloginCheckFCM(Call<void()> done);  // repeats the web login before a reconnect
    void requestServerList(Call<void()> done);
    void requestLoginNotice(Call<void(const Value& reply)> done);

    void requestPayGoods(const Value& goods);  // {item_id, price, moneyType, ...}
    void requestPayGold(const Value& goods);
    void googlePayCallback(const std::string& purchase);  // a JSON text; kept until it is verified
    void verifyPurchases();                               // retries the unverified purchases at once

    void uploadVoice(const std::string& file, const std::string& name, Call<void(bool)> done);
    void uploadLoginStep(LoginStep);            // does nothing unless config().Debug
    void uploadError(const std::string& text);  // phones report only the first error of a run

    std::string makeUrlData(const Url::Params& fields) const;  // the signed body: data, time and sign
    void showRetryUI(Call<void()> again, const std::string& code = {});

private:
    void send(WebCall);
    void onReply(WebCall, const engine::HttpReply&);
    void onFailure(WebCall, WebStage, const std::string& errorcode = {});
    WebCall login(const char* name, Call<void()> done);
    enum class Amount { listed, custom };
    void order(const char* name, const char* code, const Value& goods, Amount amount);
    bool isPaymentOnItsWay() const;
    void verify(const std::string& purchase, double pause = firstPause);  // `pause`: seconds until the next attempt
    void post(const std::string& url, const Url::Params& fields);         // ignores the answer

    static constexpr double firstPause = 20;
    Ref<Counted> order_;  // the latest order; earlier ones are given up
    Scope running_, verifying_;
    std::set<std::string> asked_, refused_;  // purchases that are being verified; those that the service has refused
    bool errorSent_ = false;
};

WebLogic& webLogic();
