#pragma once

#include "content/shared/Source.h"

#include <map>
#include <memory>

namespace content {

struct Place {  // in a source
    std::shared_ptr<const std::string> file;
    int line = 0;
};

// What is wrong in the sources. Reading goes on after a mistake, so that an author sees all of them at once, sorted by
// file and line.
class Mistakes {
public:
    void add(const Place& place, const std::string& text) { add(mistakes_, *place.file, place.line, text); }
    // Reports something that works, but looks wrong.
    void advise(const Place& place, const std::string& text) { add(advice_, *place.file, place.line, text); }
    template <class F> void attempt(F&& run) {
        try {
            run();
        } catch (const SourceError& error) {
            add(mistakes_, error.file, error.line, error.text);
        }
    }

    std::vector<std::string> all() const;  // mistakes, then advice, each "file:line: sentence"
    std::vector<std::string> allAdvice() const { return lines(advice_); }
    void throwAny() const;  // all mistakes in one error

private:
    using Texts = std::map<std::pair<std::string, int>, std::vector<std::string>>;
    static void add(Texts& texts, const std::string& file, int line, const std::string& text);
    static std::vector<std::string> lines(const Texts& texts);

    Texts mistakes_, advice_;
};

}
