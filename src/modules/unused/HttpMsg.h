#pragma once
// Signed requests to a web service whose operations have numbers.

#include "core/utils/Url.h"
#include "platform/base/Call.h"
#include "platform/base/Find.h"
#include "platform/base/Scope.h"
#include "platform/base/Secret.h"
#include "platform/base/Value.h"

enum class HttpAPI : int {
    authToken = 101,
    userLogin = 201,
    userInfo,
    userSetPlayerName,
    userCheckOnline,
    rankGetRank = 301,
    shopGetProductList = 401,
    shopBuyProduct,
    mailSend = 601,
    mailGet,
    mailDeleteAllMail,
    mailSetAllIsRead,
    mailGetNotReadNum,
    notifyHeartBeat = 801,
    gmAsk = 901,
    traceGet = 1001,
};
std::string_view httpPath(HttpAPI);  // "/api/user/login"

enum HttpCode : int {
    HTTP_CODE_NO_PING = -1,
    HTTP_CODE_NO_RESOURSE = 404,
    HTTP_CODE_SERVER_ERROR = 500,
    HTTP_CODE_NETWORK_OVERTIME = 504,
    HTTP_CODE_NO_HP = 701,
    HTTP_CODE_NO_ITEM = 702,
};
int httpCodeText(int code);  // the text that explains a result; 0: none

class HttpMsg {
public:
    enum class Method { get, post };
    static HttpMsg& getInstance();
    static constexpr int DefaultTimeout = 5000;  // milliseconds

    using Params = std::map<std::string, Value>;  // numbers, texts, or lists and objects, which travel as JSON
    using Callback = Call<void(bool ok, const Value& reply)>;  // after a failure, `reply` is {"code": the status}

    void setHost(std::string host) { host_ = std::move(host); }  // may contain a port
    void setToken(Secret<std::string> token) { token_ = std::move(token); }
    void setTimeout(int milliseconds) { timeout_ = milliseconds; }

    // Shows a waiting sign if `waits`, and tells the player of a failure.
    void get(HttpAPI api, Params params, Callback done, bool waits = true) {
        send(api, std::move(params), std::move(done), Method::get, waits);
    }
    void post(HttpAPI api, Params params, Callback done, bool waits = true) {
        send(api, std::move(params), std::move(done), Method::post, waits);
    }

    // Signs the values in the order of their names. Texts in `params` become lower case, and must be sent so.
    static std::string signature(HttpAPI, Params& params, Method, const Secret<std::string>& key);
    static std::string encodeCallParam(const Params&);  // "a=2&b=abc&"
    void send(HttpAPI, Params, Callback, Method, bool waits);

    // Only kept for callbackOf().
    void RegisterCallback(int code, Call<void()> run) { callbacks_[code] = std::move(run); }
    Call<void()> callbackOf(int code) const { return valueIn(callbacks_, code); }

private:
    std::map<int, Call<void()>> callbacks_;
    std::string host_;
    Secret<std::string> token_;
    int timeout_ = DefaultTimeout;
    int sent_ = 0;
    Scope running_;
};
