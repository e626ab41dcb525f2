#pragma once
// What can be composed, and how much of it the bag allows. Tabs are EquipDefine::ComposeItem; all places count from 1.

#include "modules/equip/EquipDefine.h"

struct ComposeTab {
    std::string title;
    EquipDefine::ComposeItemType type;
    std::vector<int> sub;  // its products
};
using ComposeList = std::vector<ComposeTab>;

struct ComposePlace {
    int tab = 1, index = 1;
    bool operator==(const ComposePlace&) const = default;
};

// What one stone or one thing of the table is made of.
struct ComposeRecipe {
    int sourceTId = 0;
    std::int64_t need = 1;
};

namespace Compose {

ComposeList getComposeInfo(bool onlyAvailable);  // always all six tabs
ComposeRecipe recipeOf(EquipDefine::ComposeItemType type, int product);
std::int64_t maxComposable(EquipDefine::ComposeItemType type,
                           int product);  // that the bag would make, and that he needs
bool checkAnyItemCanCompose(const ComposeTab& tab);
// The first product that can be made, of that tab only unless it is 0; else that tab's first.
ComposePlace getFirstCanComposeIndex(const ComposeList& list, int tab = 0);
int tabWith(const ComposeList& list, int itemTId);  // where it is made, or made use of; 0: nowhere

}
