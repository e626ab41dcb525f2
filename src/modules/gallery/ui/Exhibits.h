#pragma once
// The gallery's samples. Each function fills an empty node.

#include "core/base/Control.h"

class FigureShow;
class Label;
class Spine;

namespace Exhibits {

void pictures(Control& place);                   // an image mirrored, turned and scaled
Ref<Label> letters(Control& place);              // returns the largest line
Ref<FigureShow> fight(Control& place);           // frame animations in front of a painting; returns the hero
void copies(Control& place, Control& original);  // copies of a node, made with a render texture
Ref<Spine> bones(Control& place);
void shaders(Control& place);
void curves(Control& place);
void clips(Control& place);
void tints(Control& place);
void actionSamples(Control& place);  // nodes that run actions, and one raised above the others

}
