#pragma once
// models.txt: the figure of each model number.

#include "content/builder/Kind.h"

namespace content::figures {

struct Model {
    Line line{"", 0, 0, ""};  // for error messages
    int id = 0;
    std::string figure;  // file
    bool worn = false;   // held or worn: it has its wearer's vertical offset
    std::string ext;     // the extension pack that has the figure; empty: none
    int replaceId = 0;   // the model that is shown until the pack is installed
};

std::vector<Model> readModels(std::vector<Line> lines);

}
