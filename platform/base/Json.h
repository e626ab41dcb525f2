#pragma once
// Values as JSON text. Text from outside is limited in size and depth. An error is one line that tells where, not what:
// the text may hold a secret.

#include "platform/base/Value.h"

struct JsonLimits {
    std::size_t bytes = 32 << 20;
    int depth = 64;
};

// Damaged text throws. With `error`, the message is put there instead, and the value is null.
Value parseJson(std::string_view text, std::string* error = nullptr, const JsonLimits& = {});

std::string toJson(const Value&);
std::string toIndentedJson(const Value&);
