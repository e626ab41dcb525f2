#pragma once
// Small things that any screen may show: messages, badges, the currency bar. docs/common.md lists the others.

#include "core/Current.h"
#include "core/ui/CoinBarUI.h"

class EditBox;
class Label;

class CommonUI : public Current<CommonUI> {
public:
    void setLayer(Control* layer) { layer_ = layer; }

    // A line in the middle that goes away by itself; later ones push the earlier ones up. It is markup: names of
    // players are to be escaped. `at`: another place in the window.
    void showCenterMsg(const std::string& text, Color color = {248, 236, 212}, std::optional<Vec2> at = {});

    // Marks on a node, shifted from their usual place at its upper edge.
    void setRedDot(Control& node, bool on, float dx = 0, float dy = 0, float scale = 1);
    bool isRed(const Control& node) const;
    void showDoubleAwardIcon(Control& node, bool on, float dx = 0, float dy = 0);

    // The currency bar of a screen: made with the first call, and shown with these kinds.
    CoinBarUI& refreshCoinBarUI(Panel& screen, const CoinKinds& kinds);
    void removeCoinBarUI(Panel& screen);

    // A line to type into, over the node and as large as it. A label gives way to it and lends it its look. `shownIn`:
    // a label that shows the text in the box's place, perhaps on several lines.
    Ref<EditBox> createEditBox(DisplayObject& node, int maxLength, Call<void()> onChange = {},
                               Label* shownIn = nullptr);

private:
    WeakRef<Control> layer_;
    int messageNumber_ = 0;
};

inline CommonUI& commonUI() { return CommonUI::current(); }
