#pragma once
// Small things that any screen may show: messages, badges, waiting signs. They live in a layer over all screens.

#include "core/base/Current.h"
#include "core/ui/CoinBarUI.h"

class EditBox;
class Label;

class CommonUI : public Current<CommonUI> {
public:
    void setLayer(Control* layer) { layer_ = layer; }

    // A line in the middle that goes away by itself; later ones push the earlier ones up. Markup; names of players
    // are to be escaped.
    void showCenterMsg(const std::string& text, Color color = {248, 236, 212});

    // Marks on a node, shifted from their usual place at its upper right corner.
    void setRedDot(Control& node, bool on, float dx = 0, float dy = 0);
    void showDoubleAwardIcon(Control& node, bool on);

    // The currency bar of a screen: made with the first call, and shown with these kinds.
    CoinBarUI& refreshCoinBarUI(Panel& screen, const CoinKinds& kinds);
    void removeCoinBarUI(Panel& screen);

    // A line to type into, over the node and as large as it. A label gives way to it and lends it its look. `shownIn`:
    // a label that shows the text in the box's place, perhaps on several lines.
    Ref<EditBox> createEditBox(DisplayObject& node, int maxLength, Call<void()> onChange = {}, Label* shownIn = nullptr);

private:
    void setMark(Control& node, const char* name, const char* frame, bool on, Vec2 at);

    WeakRef<Control> layer_;
    std::vector<WeakRef<Control>> messages_;
    int messageNumber_ = 0;
};

inline CommonUI& commonUI() { return CommonUI::current(); }
