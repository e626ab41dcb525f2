#pragma once
// The calls that led to an error. Recording them is cheap; the names are looked up only in text().

#include <string>
#include <vector>

class CallStack {
public:
    static CallStack here();  // without the function that calls this
    // A line for each function, the innermost first, without functions that only pass a call on. Empty if the system
    // doesn't support it, or the program has no symbols.
    std::string text() const;

private:
    std::vector<void*> returnAddresses_;
};

// Inside an error listener: where fail() was called. Empty for the standard library's errors.
CallStack callStackOfError();
