#pragma once
// docs/common.md lists more helpers.

#include "core/Current.h"
#include "core/ui/CoinBarUI.h"

class EditBox;
class Label;

class CommonUI : public Current<CommonUI> {
public:
    void setLayer(Control* layer) { layer_ = layer; }  // for messages

    static constexpr Color messageColor{248, 236, 212};
    // A message in the middle; later ones push it up. The text is markup: escape players' names. `at`: another place in
    // the window.
    void showCenterMsg(const std::string& text, Color color = messageColor, std::optional<Vec2> at = {});

    // Marks on a node. dx and dy shift them from their usual place at its upper edge.
    void setRedDot(Control& node, bool on, float dx = 0, float dy = 0, float scale = 1);
    bool isRed(const Control& node) const;
    void showDoubleAwardIcon(Control& node, bool on, float dx = 0, float dy = 0);

    // The first call creates it.
    CoinBarUI& refreshCoinBarUI(Panel& screen, const CoinKinds& kinds);
    void removeCoinBarUI(Panel& screen);

    // Adds a text field over the node, in its size. If the node is a label, it is hidden, and gives the field its
    // style. `shownIn`: a label that shows the typed text instead of the field, perhaps on several lines.
    Ref<EditBox> createEditBox(DisplayObject& node, int maxLength, Call<void()> onChange = {},
                               Label* shownIn = nullptr);

private:
    WeakRef<Control> layer_;
    int messageNumber_ = 0;
};

inline CommonUI& commonUI() { return CommonUI::current(); }
