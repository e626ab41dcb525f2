#pragma once
// The products of composing. Tabs are EquipDefine::ComposeItem. Places in the lists count from 1.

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

struct ComposeRecipe {
    int sourceTId = 0;
    std::int64_t need = 1;
};

namespace Compose {

ComposeList getComposeInfo(bool onlyAvailable);  // always six tabs; some may be empty
ComposeRecipe recipeOf(EquipDefine::ComposeItemType type, int product);
// How many can be made now. Except for fragments (CLIP), no more than the player still needs.
std::int64_t maxComposable(EquipDefine::ComposeItemType type, int product);
bool checkAnyItemCanCompose(const ComposeTab& tab);
// The first product of the tab (0: of any) that can be made. If there is none, the tab's first product.
ComposePlace getFirstCanComposeIndex(const ComposeList& list, int tab = 0);
int tabWith(const ComposeList& list, int itemTId);  // the tab that makes it or uses it as material; 0: none

}
