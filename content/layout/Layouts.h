#pragma once
// The layout language's door: a source file becomes the screens it describes. docs/layouts.md tells how to write one.

#include "content/layout/Nodes.h"

#include <deque>

namespace content::layout {

struct Tools {
    const Vocabulary& shared;                   // of content/layout/common.layout
    const Pictures& pictures;
    const Lettering& lettering;
    Vocabulary::Read read;                      // for included files
};

Vocabulary sharedVocabulary(const std::string& file, const Vocabulary::Read& read, Complaints& complaints);
std::deque<Screen> readScreens(const std::string& file, const Tools& tools, Complaints& complaints);

}
