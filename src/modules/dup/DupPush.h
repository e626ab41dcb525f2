#pragma once
// The card at the main screen's right edge that suggests a dungeon (modules/dupPages/push).

namespace Dup {

void dupPush();  // shows it, if this is a good moment and there is something to suggest

}
