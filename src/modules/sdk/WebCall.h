#pragma once
// A web call until it has gone well or was given up. It goes out with a new time and signature each time.

#include "core/utils/Url.h"
#include "platform/base/Call.h"
#include "platform/base/Errors.h"
#include "platform/base/Value.h"

// How far a call came. The number stands behind the call's code: "WS1".
enum class WebStage { Refused, NoReply, Nonsense, FieldMissing, VersionNoNumber };

// What a call's `done` throws for a reply that it can't use. Any other error is the client's own, and no failed call.
struct BadReply : Error {
    BadReply(const std::string& what, WebStage stage = WebStage::FieldMissing) : Error(what), stage(stage) {}
    WebStage stage;
};

// Services write numbers as numbers or as texts. Null: it is neither.
Value numberOf(const Value& value);

struct WebCall {
    enum Reply { Data, WholeReply, PlainText };   // what `done` gets; only Data has its status checked
    enum GivingUp { Ask, Tell, BeSilent, GoOn };  // the last one: `again` knows when

    const char* name = "";  // for reports
    const char* code = "";  // for players, with the stage behind it
    std::string url;
    Url::Params fields;
    std::vector<std::string> secretFields;  // whose values no report holds
    Reply reply = Data;
    GivingUp givingUp = Ask;
    bool waits = true;             // shows the indicator
    double timeout = 5;            // seconds for each of its attempts
    bool repeatsRefusals = false;  // else only requests that failed
    bool reportsRefusals = true;
    bool reportsRequest = true;                // that got no reply
    Call<void(WebCall&, int status)> refused;  // what a status means beside the failure
    Call<void(const Value&)> done;

    Ref<Counted> order;  // which of the player's purchases this is about; of one that he has given up he hears nothing
    Call<void()> again;  // after a failure, where it is not this call once more at the dialog's button
    int attempt = 1;
};
