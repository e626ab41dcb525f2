#pragma once

#include "core/ui/ScrollNumLabel.h"

// A number that rolls, with digits of one size, 20 x 35, which begin at (115, 5).
class LabelScrollNumUI : public ScrollNumLabel {
public:
    LabelScrollNumUI() : ScrollNumLabel(font) {}

private:
    static constexpr Font font{"", 20, 35, 0, 0, 0, 115, 5, 1.5f, 50};
};
