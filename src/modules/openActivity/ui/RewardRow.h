/*
 * A claim row with a rich-text description and a goto button.
 */
#pragma once

#include "core/ui/RichText.h"
#include "modules/item/ui/ClaimRow.h"
#include "protocol/OpenActivityProtocol.h"

struct RewardRow : ClaimRow {
    Child<RichText> desc{this, "desc"};
    Child<Button> goTo{this, "goto"};
};
