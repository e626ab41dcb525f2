#pragma once
// Small things that any screen may show: messages, badges, waiting signs. They live in a layer over all screens.

#include "core/base/Control.h"
#include "core/base/Current.h"

class CommonUI : public Current<CommonUI> {
public:
    void setLayer(Control* layer) { layer_ = layer; }

    // A line in the middle that goes away by itself; later ones push the earlier ones up.
    void showCenterMsg(const std::string& text, Color color = {248, 236, 212});

private:
    WeakRef<Control> layer_;
    std::vector<WeakRef<Control>> messages_;
    int messageNumber_ = 0;
};

inline CommonUI& commonUI() { return CommonUI::current(); }
