/*
 * Collects messages by file and line and turns them into sorted lines of text. Mistakes and advice
 * take the same path, but only mistakes are thrown.
 */
#include "content/shared/Mistakes.h"

#include <algorithm>

namespace content {

void Mistakes::add(Texts& texts, const std::string& file, int line, const std::string& text) {
    std::vector<std::string>& here = texts[{file, line}];
    // The same sentence is kept once per line; different ones stay in the order of their arrival.
    if (!contains(here, text)) here.push_back(text);
}

std::vector<std::string> Mistakes::lines(const Texts& texts) {
    std::vector<std::string> lines;
    // SourceError puts the place before the text, so collected and thrown messages look alike.
    for (const auto& [place, here] : texts)
        for (const std::string& text : here) lines.push_back(SourceError(place.first, place.second, text).what());
    return lines;
}

std::vector<std::string> Mistakes::all() const {
    std::vector<std::string> all = lines(mistakes_);
    for (std::string& line : lines(advice_)) all.push_back(std::move(line));
    return all;
}

void Mistakes::throwAny() const {
    std::string all;
    for (const std::string& line : lines(mistakes_)) all += (all.empty() ? "" : "\n") + line;
    if (!all.empty()) throw SourceError(all);
}

}
