#pragma once
// A growth line's attributes as its screens word them.

#include "protocol/MountProtocol.h"

#include <optional>

// A line of a list. `add` is empty where nothing is gained.
struct AttributeLine {
    std::string name, value, add;
};

namespace MountAttributes {

bool isSpecial(int type);                                         // not one of the seven that every line has
std::string getPropertyStrByType(int type);                       // a text; of a special one the name of a picture
std::string valueText(int type, std::int64_t value);              // 12.5% for most of the special ones
const LineAttribute* find(const LineAttributes& list, int type);  // the first; nullptr: none
const LineAttribute* lastSpecial(const LineAttributes& list);

// The seven, without the attack that a blessing lends. With a target they tell how much more it has; without one the
// attack tells of that loan.
std::vector<AttributeLine> baseLines(const LineAttributes& current, const LineAttributes* target, std::int64_t lent);

}
