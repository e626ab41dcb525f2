#pragma once
// What can be composed, and how many the bag has material for. Tabs are EquipDefine::ComposeItem. All places count from
// 1.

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

// The material for one product.
struct ComposeRecipe {
    int sourceTId = 0;
    std::int64_t need = 1;
};

namespace Compose {

ComposeList getComposeInfo(bool onlyAvailable);  // always all six tabs
ComposeRecipe recipeOf(EquipDefine::ComposeItemType type, int product);
std::int64_t maxComposable(EquipDefine::ComposeItemType type,
                           int product);  // as the bag's material allows and he needs
bool checkAnyItemCanCompose(const ComposeTab& tab);
// The first product that can be made, in any tab (0) or in that one. Without one, that tab's first product.
ComposePlace getFirstCanComposeIndex(const ComposeList& list, int tab = 0);
int tabWith(const ComposeList& list, int itemTId);  // the tab that makes it or uses it as material; 0: none

}
