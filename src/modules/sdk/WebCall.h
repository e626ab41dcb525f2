#pragma once

#include "core/utils/Url.h"
#include "platform/base/Call.h"
#include "platform/base/Errors.h"
#include "platform/base/Value.h"

// The reason why a web call has failed. Players see its number after the call's code, as in "WS1"; for a refusal, the
// server's own error code.
enum class WebStage {
    Refused,  // an error in the reply's field `status`
    HttpFailed,
    Nonsense,  // the reply can't be read
    FieldMissing,
    VersionNoNumber
};

// `done` throws this for a reply that it can't use. Any other error is the client's own, not a failed call.
struct BadReply : Error {
    BadReply(const std::string& what, WebStage stage = WebStage::FieldMissing) : Error(what), stage(stage) {}
    WebStage stage;
};

// Services send numbers as numbers or as texts. Null: it is neither.
Value numberOf(const Value& value);

struct WebCall {
    enum Reply { Data, WholeReply, PlainText };  // what `done` gets; only Data checks the field `status`
    enum GivingUp { Ask, Tell, ReportOnly, CallAgain };

    const char* name = "";  // for reports
    const char* code = "";  // shown to players, followed by WebStage's number
    std::string url;
    Url::Params fields;
    std::vector<std::string> secretFields;  // their values are left out of reports
    Reply reply = Data;
    GivingUp givingUp = Ask;  // what happens after the last failed attempt
    bool showsWaiting = true;
    double timeout = 5;  // seconds for each attempt
    bool repeatsRefusals = false;
    bool reportsRefusals = true;
    bool reportsRequest = true;  // the report of a missing reply contains the request's address and data
    // called with a refusal's status, before the usual handling of the failure
    Call<void(WebCall&, int status)> onRefused;
    Call<void(const Value&)> done;

    Ref<Counted> order;  // the purchase that the call is for; if the player gives it up, the reply is ignored
    Call<void()> again;  // what a retry runs; null: this call
    int attempt = 1;
};
