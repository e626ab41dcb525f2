#pragma once
// A monster's speech, in a bubble that hides itself after three seconds.

#include "qkgame/view/render/BaseRo.h"

struct ChatLabel;

class BubbleRo : public BaseRo {
public:
    BubbleRo();
    void updateContent(const std::string& markup);
    bool notFlip() const override { return true; }

private:
    Ref<ChatLabel> label_;
};
