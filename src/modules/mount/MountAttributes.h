#pragma once
// Texts for the attributes of a growth line.

#include "protocol/MountProtocol.h"

#include <optional>

// A row of a list. `add` is empty if nothing is added.
struct AttributeLine {
    std::string name, value, add;
};

namespace MountAttributes {

bool isSpecial(int type);                             // neither a base attribute nor the speed
std::string getPropertyStrByType(int type);           // the name as text; for a special attribute the name of a picture
std::string valueText(int type, std::int64_t value);  // as "12.5%" for most special attributes
const LineAttribute* find(const LineAttributes& list, int type);  // the first of this type; nullptr: none
const LineAttribute* lastSpecial(const LineAttributes& list);

// The base attributes, without the temporary attack from a blessing (tempAttack). `add` is the difference to `target`.
// Without a target, `add` shows that temporary attack.
std::vector<AttributeLine> baseLines(const LineAttributes& current, const LineAttributes* target,
                                     std::int64_t tempAttack);

}
