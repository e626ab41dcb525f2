#pragma once
// A web call until it has gone well or was given up. It goes out with a new time and signature each time.

#include "core/utils/Url.h"
#include "platform/base/Call.h"
#include "platform/base/Value.h"

struct WebCall {
    enum Reply { Data, WholeReply, PlainText };         // what `done` gets; only Data has its status checked
    enum GivingUp { Ask, Tell, BeSilent };

    const char* name = "";                              // for reports
    const char* code = "";                              // for players, with the stage behind it
    std::string url;
    Url::Params fields;
    Call<void(const Value&)> done;                      // throws where the reply lacks something
    Reply reply = Data;
    GivingUp givingUp = Ask;
    bool repeatsRefusals = false;                       // else only requests that failed
    bool waits = true;                                  // shows the indicator
    double timeout = 0;                                 // seconds; 0: none
    Call<void(WebCall&, int status)> refused;           // what a status means beside the failure
    Call<void()> again;                                 // the dialog's button, where it is not this call once more
    int attempt = 1;
};
