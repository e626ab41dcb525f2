#pragma once

#include "core/ui/RichText.h"
#include "modules/item/ui/ClaimRow.h"
#include "protocol/OpenActivityProtocol.h"

// A row of the opening week's pages: a condition, its awards, and one button.
struct RewardRow : ClaimRow {
    Child<RichText> desc{this, "desc"};
    Child<Button> goTo{this, "goto"};
};
