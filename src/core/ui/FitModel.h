#pragma once

class Control;
class EffectAnimation;

// Places a model on the showcase's lower edge, scaled to fit. The model's pictures must be loaded.
void fitInto(const Control& showcase, EffectAnimation& model, float maxScale = 1);
