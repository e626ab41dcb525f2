#pragma once
// Turns a source file into its screens. docs/layouts.md describes the language.

#include "content/layout/Nodes.h"

#include <deque>

namespace content::layout {

struct Tools {
    const Vocabulary& shared;  // from the file commonVocabulary
    const Pictures& pictures;
    const Lettering& lettering;
    Vocabulary::Read read;
};

inline constexpr const char* commonVocabulary = "content/layout/common.layout";

Vocabulary sharedVocabulary(const Vocabulary::Read& read, Mistakes& mistakes);
std::deque<Screen> readScreens(const std::string& file, const Tools& tools, Mistakes& mistakes);

}
