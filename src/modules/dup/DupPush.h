#pragma once
// The card at the main screen's right edge that suggests a dungeon (modules/dupPages/push).

namespace Dup {

void dupPush();  // shows the card, if the moment is right and there is something to suggest

}
