#pragma once

class Control;
class EffectAnimation;

// A model whose pictures have come in stands on the showcase's lower edge, no larger than that box.
void fitInto(const Control& showcase, EffectAnimation& model, float largest = 1);
