/*
 * Sends the client's web calls and judges their replies. send starts one attempt, onReply hands a
 * good answer to the call's done or passes the call to failed, and failed sends it again until its
 * attempts are used up, then reports the error and tells the player as givingUp says. The WebCall
 * is shared by all attempts and carries their count. post stands apart: it ignores its reply and
 * never repeats.
 */
#include "modules/master/WebLogic.h"

#include "core/Client.h"
#include "core/Config.h"
#include "core/utils/Lang.h"
#include "modules/master/WebCall.h"
#include "platform/base/Json.h"
#include "platform/engine/Http.h"
#include "platform/zr/Digest.h"

constexpr int mostAttempts = 3;

Url::Params WebLogic::signedData(const Url::Params& fields) const {
    std::string data = Url::makeData(fields);
    std::string time = std::to_string(gameClock().time());
    // The signature covers the fields already encoded. send encodes the three results once more,
    // so a signed field's value is encoded twice on its way.
    return {{"data", data}, {"time", time}, {"sign", zr::MD5(data + time + config().WebKey.reveal())}};
}

void WebLogic::send(std::shared_ptr<WebCall> call) {
    if (call->waits) hooks.waiting(true);
    // Apart from plain-text calls, each attempt is signed anew, so a repeated call carries the
    // current time and a signature that fits it.
    std::string body = Url::makeData(call->reply == WebCall::PlainText ? call->fields : signedData(call->fields));
    running_.add(http().send({.url = call->url, .body = std::move(body), .timeout = call->timeout},
                              [this, call](const engine::HttpReply& reply) { onReply(call, reply); }));
}

void WebLogic::onReply(std::shared_ptr<WebCall> call, const engine::HttpReply& reply) {
    std::string code = call->code;
    if (call->waits) hooks.waiting(false);
    // The digit added to the call's code names the stage: 1 for a failed request, 2 for an
    // unreadable reply, 3 for JSON that done could not use.
    if (!reply.ok()) return failed(call, code + "1", true, true);
    std::string damage;
    Value answer = call->reply == WebCall::PlainText ? Value(reply.body) : parseJson(reply.body, &damage);
    if (call->reply != WebCall::PlainText && !answer.isObject()) return failed(call, code + "2", false, false);

    const Value& status = answer["status"];
    if (call->reply == WebCall::Data && !(status.isNumber() && status.number() == 1)) {
        // Runs before failed, and again for each repeated refusal.
        call->refused(*call, int(status.whole()));
        const Value& error = answer["errorcode"];
        code = error.isNumber() ? std::to_string(error.whole()) : error.text();
        return failed(call, code, call->repeatsRefusals, true);
    }
    try {
        call->done(call->reply == WebCall::Data ? answer["data"] : answer);
    } catch (const Error& wrong) {
        std::fprintf(stderr, "%s: the reply's %s\n", call->name, wrong.what());
        bool isText = call->reply == WebCall::PlainText;
        failed(call, code + (isText ? "2" : "3"), isText, false);
    }
}

void WebLogic::failed(std::shared_ptr<WebCall> call, const std::string& code, bool mayRepeat, bool tellWhatWasSent) {
    // The count isn't reset when the player agrees to send the call again, so each yes makes one
    // request and a failure asks at once.
    if (mayRepeat && call->attempt < mostAttempts) {
        ++call->attempt;
        return send(call);
    }
    std::string report = std::string("WebLogic ") + call->name + " error " + code;
    if (tellWhatWasSent && call->givingUp == WebCall::Ask) {
        Url::Params told = call->fields;                // without what logs in
        std::erase_if(told, [](const auto& field) { return field.first == "sid" || field.first == "login_code"; });
        report += " url:" + call->url + " data:" + Url::makeData(told);
    }
    uploadError(report);
    if (call->givingUp == WebCall::BeSilent) return;
    std::string message = lang(68010) + (code.empty() ? "" : "\n(" + code + ")");
    if (call->givingUp == WebCall::Tell) hooks.showCenterMsg(message);
    else if (call->again) hooks.showTopTipsOnlyConfirm(message, call->again);
    else hooks.showTopTipsOnlyConfirm(message, [this, call] { send(call); });
}

void WebLogic::post(const std::string& url, const Url::Params& fields) {
    running_.add(http().send({.url = url, .body = Url::makeData(signedData(fields))}, [](const engine::HttpReply&) {}));
}
