#pragma once
// The gallery's samples. Each function fills an empty node.

#include "core/base/Control.h"

class FigureShow;
class Label;
class Spine;

namespace Exhibits {

void pictures(Control& place);                   // turned, mirrored, and in nine slices
Ref<Label> letters(Control& place);              // gives the largest line
Ref<FigureShow> fight(Control& place);           // frame animations before a painting; gives the hero
void copies(Control& place, Control& original);  // of a node, through a render texture
Ref<Spine> bones(Control& place);
void shaders(Control& place);
void curves(Control& place);
void clips(Control& place);
void tints(Control& place);
void actors(Control& place);

}
