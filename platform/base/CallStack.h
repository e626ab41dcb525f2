#pragma once
// Who had called whom when something failed. To note it is cheap; the names are looked up when they are asked for.

#include <string>
#include <vector>

class CallStack {
public:
    static CallStack here();  // of the caller's caller and further out
    // A line for each function, the innermost first, without those that only pass a call on. Empty on systems that
    // don't tell, and in a program without its symbols.
    std::string text() const;

private:
    std::vector<void*> returns_;
};

// Inside an error listener: where fail() was called. Empty for the standard library's errors.
CallStack callStackOfError();
