/*
 * Sends signed requests to a web service and passes the parsed reply to a callback. send() adds
 * the token and the time to the parameters, signs them, writes them as form fields and puts these
 * into the URL for get or the body for post. signature() changes the parameters, so it has to run
 * before encodeCallParam(), or the fields sent would differ from those signed.
 */
#include "modules/unused/HttpMsg.h"

#include "core/Config.h"
#include "core/Kept.h"
#include "core/Platform.h"
#include "core/dialogs/TipsUI.h"
#include "core/dialogs/WaittingUI.h"
#include "core/utils/Clock.h"
#include "core/utils/Lang.h"
#include "platform/base/Json.h"
#include "platform/engine/Http.h"
#include "platform/zr/Digest.h"

std::string_view httpPath(HttpAPI api) {
    switch (api) {
    case HttpAPI::authToken: return "/api/auth/token";
    case HttpAPI::userLogin: return "/api/user/login";
    case HttpAPI::userInfo: return "/api/user/info";
    case HttpAPI::userSetPlayerName: return "/api/user/setPlayerName";
    case HttpAPI::userCheckOnline: return "/api/user/checkOnline";
    case HttpAPI::rankGetRank: return "/api/rank/getRank";
    case HttpAPI::shopGetProductList: return "/api/shop/getProductList";
    case HttpAPI::shopBuyProduct: return "/api/shop/buyProduct";
    case HttpAPI::mailSend: return "/api/mail/send";
    case HttpAPI::mailGet: return "/api/mail/get";
    case HttpAPI::mailDeleteAllMail: return "/api/mail/deleteAllMail";
    case HttpAPI::mailSetAllIsRead: return "/api/mail/setAllIsRead";
    case HttpAPI::mailGetNotReadNum: return "/api/mail/getNotReadNum";
    case HttpAPI::notifyHeartBeat: return "/api/notify/heartBeat";
    case HttpAPI::gmAsk: return "/api/gm/ask";
    case HttpAPI::traceGet: return "/api/trace/get";
    }
    // Reached only by a number cast to HttpAPI that has no case above.
    fail("no web operation " + std::to_string(int(api)));
}

int httpCodeText(int code) {
    if (code == HTTP_CODE_NO_RESOURSE) return 100020;
    // 600 to 633 give 100023 to 100056, and 635 to 639 go on with 100057 to 100061. 634 has no
    // text.
    if (code >= 600 && code <= 633) return code - 600 + 100023;
    if (code >= 635 && code <= 639) return code - 635 + 100057;
    return 0;
}

static std::string lower(std::string text) {
    for (char& letter : text)
        if (letter >= 'A' && letter <= 'Z') letter = char(letter + 32);
    return text;
}

std::string HttpMsg::signature(HttpAPI api, Params& params, Method method, const Secret<std::string>& key) {
    std::string text = (method == Method::post ? "post&" : "get&") + lower(std::string(httpPath(api))) + "&";
    // The map is sorted by name, which fixes the order of the values in the signed text.
    for (auto& [name, value] : params) {
        // Lists and objects become JSON text in the next branch and keep their case. Numbers stay
        // numbers and are only written as JSON for the signed text.
        if (value.isText()) value = lower(value.text());
        else if (value.isList() || value.isObject()) value = toJson(value);
        text += value.isText() ? value.text() : toJson(value);
    }
    return zr::MD5(text + key.reveal());
}

std::string HttpMsg::encodeCallParam(const Params& params) {
    std::string text;
    for (const auto& [name, value] : params) {
        // Each pair ends with "&", so that send() can append "sig=" directly.
        text += Url::makeData({{name, value.isText() ? value.text() : toJson(value)}}) + "&";
    }
    return text;
}

HttpMsg& HttpMsg::getInstance() { return kept<HttpMsg>(); }

void HttpMsg::send(HttpAPI api, Params params, Callback done, Method method, bool waits) {
    // Replaces a "token" or "time" that the caller passed. `params` is a copy, so the caller's
    // values don't change.
    params["token"] = token_.reveal();
    params["time"] = gameClock().time();
    std::string sign = signature(api, params, method, config().HttpKey);
    std::string fields = encodeCallParam(params) + "sig=" + sign;

    // Without a port, find() gives npos and substr() takes the whole host.
    std::string machine = host_.substr(0, host_.find(':'));  // only the client's own machine gets the token unencrypted
    std::string url = (machine == "127.0.0.1" ? "http://" : "https://") + host_ + std::string(httpPath(api));
    bool isPost = method == Method::post;
    // timeout_ is in milliseconds, the request wants seconds: 5000 becomes 5.
    engine::HttpRequest request{.url = isPost ? url : url + "?" + fields, .timeout = timeout_ / 1000.0};
    if (isPost) request.body = fields;
    // Each request has its own number, so the end of one doesn't remove the waiting sign of
    // another.
    std::string waiting = "HttpMsg" + std::to_string(++sent_);
    if (waits) waitting().add(waiting, {.timeout = 0});
    running_.add(http().send(std::move(request), [done, waiting](const engine::HttpReply& reply) {
        waitting().remove(waiting);
        std::string parseError;
        Value answer = reply.ok() ? parseJson(reply.body, &parseError) : Value();
        // A body that isn't JSON counts as a failure even if the status is a success, and the
        // callback then gets a code such as 200.
        if (reply.ok() && parseError.empty()) return done(true, answer);
        constexpr int textFailed = 100062;
        showTipsOnlyConfirm(lang(textFailed, reply.status));
        Value failure;
        failure.set("code", reply.status);
        done(false, failure);
    }));
}
