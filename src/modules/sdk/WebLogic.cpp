// Signs web calls, retries them and gives them up. WebCalls.cpp has the calls.

#include "modules/sdk/WebLogic.h"

#include "core/Client.h"
#include "core/utils/ColorText.h"
#include "core/utils/Lang.h"
#include "modules/sdk/WebCall.h"
#include "platform/base/Json.h"
#include "platform/base/Log.h"
#include "platform/engine/Http.h"
#include "platform/zr/Digest.h"

// Counts the first attempt too, so a call is sent at most three times before givingUp decides.
constexpr int maxAttempts = 3;
constexpr int LANG_FAILED = 68010;
constexpr double reopenDelay = 0.01;  // by then the dialog has closed, and can open again

WebLogic& webLogic() { return kept<WebLogic>(); }

std::string WebLogic::makeUrlData(const Url::Params& fields) const {
    std::string data = Url::makeData(fields);
    std::string time = std::to_string(gameClock().time());
    // The signature covers the encoded data, the time and the key, in this order. `data` is then
    // encoded once more as a field, so it must be signed as it stands before that.
    return Url::makeData({{"data", data}, {"time", time}, {"sign", zr::MD5(data + time + config().WebKey.reveal())}});
}

// The answer is only logged. Since uploadError sends through here and not through send(), a failed
// report can't cause another report.
void WebLogic::post(const std::string& url, const Url::Params& fields) {
    running_.add(http().send(
        {.url = url, .body = makeUrlData(fields), .timeout = WebCall().timeout},
        [url](const engine::HttpReply& reply) { Log::detail(url + " answers " + std::to_string(reply.status)); }));
}

void WebLogic::send(WebCall call) {
    if (call.showsWaiting) hooks.showWaiting(true);
    engine::HttpRequest request{.url = call.url, .timeout = call.timeout};
    // Built anew for each attempt, so a retry carries a fresh time and signature. Plain text calls
    // send their fields without either.
    request.body = call.reply == WebCall::PlainText ? Url::makeData(call.fields) : makeUrlData(call.fields);
    running_.add(
        http().send(std::move(request), [this, call](const engine::HttpReply& reply) { onReply(call, reply); }));
}

void WebLogic::onReply(WebCall call, const engine::HttpReply& reply) {
    // Comes before the early returns, because send() has switched the display on for each attempt;
    // an abandoned order would otherwise leave it on.
    if (call.showsWaiting) hooks.showWaiting(false);
    if (call.order && call.order->dead()) return;
    if (!reply.ok()) return onFailure(std::move(call), WebStage::HttpFailed);
    std::string parseError;
    Value answer = call.reply == WebCall::PlainText ? Value(reply.body) : parseJson(reply.body, &parseError);
    if (call.reply != WebCall::PlainText && !answer.isObject()) return onFailure(std::move(call), WebStage::Nonsense);

    const Value& status = answer["status"];
    if (call.reply == WebCall::Data && status.number() != 1) {
        // Runs on each refused attempt, and may change the call, as the login does with `again`,
        // before onFailure reads it.
        call.onRefused(call, int(status.whole()));
        const Value& error = answer["errorcode"];
        return onFailure(std::move(call), WebStage::Refused, error.isNumber() ? toJson(error) : error.text());
    }
    try {
        call.done(call.reply == WebCall::Data ? answer["data"] : answer);
    } catch (const BadReply& bad) {
        Log::detail(std::string(call.name) + ": the reply's " + bad.what());
        onFailure(std::move(call), bad.stage);
    }
}

// ---- failure

static bool mayRetry(const WebCall& call, WebStage stage) {
    if (call.attempt >= maxAttempts) return false;
    if (stage == WebStage::Refused) return call.repeatsRefusals;
    // An unreadable reply or a missing field isn't repeated automatically, except in plain text
    // calls, where any wrong answer is.
    return stage == WebStage::HttpFailed || call.reply == WebCall::PlainText;
}

static std::string reportOf(const WebCall& call, WebStage stage, const std::string& code) {
    Url::Params reported = call.fields;
    for (auto& [name, value] : reported) {
        // Only the copy is changed: the report keeps the names of secret fields, and a retry still
        // sends their values.
        if (contains(call.secretFields, name)) value.clear();
    }
    std::string report = std::string("WebLogic ") + call.name + " error", data = Url::makeData(reported);
    if (call.givingUp == WebCall::Tell) return report;
    if (call.givingUp == WebCall::ReportOnly) return report + "  url:" + call.url + " data:" + data;
    report += " " + code;
    if (stage == WebStage::Refused) return report + " url:" + call.url + " data:" + data;
    return stage == WebStage::HttpFailed && call.reportsRequest ? report + "==>>" + call.url + data : report;
}

static std::string inBrackets(const std::string& code) { return code.empty() ? "" : "(" + escapeMarkup(code) + ")"; }

void WebLogic::onFailure(WebCall call, WebStage stage, const std::string& errorcode) {
    // A failure of stage HttpFailed turns the call's code "WS" into "WS1"; a refusal shows the
    // server's code, which may be empty.
    std::string code = stage == WebStage::Refused ? errorcode : call.code + std::to_string(int(stage));
    bool again = mayRetry(call, stage);
    // Reports the last attempt, but ReportOnly calls report each one. A refused requestUpdate is
    // thus sent three times and reported once.
    if ((!again || call.givingUp == WebCall::ReportOnly) && (stage != WebStage::Refused || call.reportsRefusals)) {
        std::string report = reportOf(call, stage, code);
        Log::detail(report);
        uploadError(report);
    }
    if (again) {
        ++call.attempt;
        send(std::move(call));
    } else if (call.givingUp == WebCall::Tell) {
        hooks.showCenterMsg(lang(LANG_FAILED) + inBrackets(code));
    } else if (call.givingUp == WebCall::CallAgain) {
        call.again();
    } else if (call.givingUp == WebCall::Ask) {
        // The copy keeps its attempt count, so after three failures each tap on the button gives
        // one more attempt.
        showRetryUI(call.again ? call.again : [this, call] { send(call); }, code);
    }
}

void WebLogic::showRetryUI(Call<void()> again, const std::string& code) {
    std::string text = lang(LANG_FAILED) + (code.empty() ? "" : "\n" + inBrackets(code));
    hooks.showTopTipsOnlyConfirm(text, [this, again] { timers().after(running_, reopenDelay, again); });
}
