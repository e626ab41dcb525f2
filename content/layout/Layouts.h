#pragma once
// The layout language's door: a source file becomes the screens it describes. docs/layouts.md tells how to write one.

#include "content/layout/Nodes.h"

#include <deque>

namespace content::layout {

struct Tools {
    const Vocabulary& shared;  // commonVocabulary
    const Pictures& pictures;
    const Lettering& lettering;
    Vocabulary::Read read;  // for included files
};

inline constexpr const char* commonVocabulary = "content/layout/common.layout";

Vocabulary sharedVocabulary(const Vocabulary::Read& read, Complaints& complaints);
std::deque<Screen> readScreens(const std::string& file, const Tools& tools, Complaints& complaints);

}
