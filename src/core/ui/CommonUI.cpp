/*
 * Adds shared parts to other nodes: corner marks, the currency bar, and text fields in place of a
 * label or inside a control. Marks and the bar are found again by their child names, so a repeated
 * call updates the same child. createEditBox() makes a new box on each call.
 */
#include "core/ui/CommonUI.h"

#include "core/Layouts.h"
#include "core/base/Stage.h"
#include "core/ui/EditBox.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"

static constexpr const char* redDot = "redDot";

// `at`: the mark's middle, from the node's upper right corner.
static void setMark(Control& node, const char* name, const char* frame, bool on, Vec2 at, float scale) {
    if (!on) return node.removeChildByName(name);
    if (!node.getChild(name)) node.addChild(Image::createWithFrame(name, frame), 100);
    DisplayObject& mark = *node.getChild(name);
    mark.setAnchorPoint(0.5f, 0.5f);
    // Computed again on each call, so the mark also fits a node whose size has changed since.
    mark.setPosition(node.innerPoint(1, 1) + at);
    mark.setScale(scale);
}

void CommonUI::setRedDot(Control& node, bool on, float dx, float dy, float scale) {
    setMark(node, redDot, "dot", on, {dx - 6, dy - 6}, scale);
}

bool CommonUI::isRed(const Control& node) const { return node.getChild(redDot); }

// At the left edge, as the red dot is at the right.
void CommonUI::showDoubleAwardIcon(Control& node, bool on, float dx, float dy) {
    // Offsets count from the right edge, so the width is taken off: on a node 100 wide, dx = 0
    // gives -74, which is 26 from the left edge.
    setMark(node, "doubleAward", "sign.double", on, {dx + 26 - node.getContentSize().width, dy - 15}, 0.8f);
}

static constexpr const char* coinBar = "coinBar";

CoinBarUI& CommonUI::refreshCoinBarUI(Panel& screen, const CoinKinds& kinds) {
    CoinBarUI* bar = screen.getChild<CoinBarUI>(coinBar);
    if (!bar) {
        auto made = make<CoinBarUI>(loadLayout("ui/coinBar/CoinBarUISkin"));
        made->setName(coinBar);
        screen.addChild(made, 50);
        bar = made.get();
    }
    bar->refreshCoinBar(kinds);
    return *bar;
}

void CommonUI::removeCoinBarUI(Panel& screen) { screen.removeChildByName(coinBar); }

Ref<EditBox> CommonUI::createEditBox(DisplayObject& node, int maxLength, Call<void()> onChange, Label* shownIn) {
    auto* within = dynamic_cast<Control*>(&node);
    // A control holds the box itself. For any other node, the box becomes its sibling.
    Control* parent = within ? within : node.getParent();
    require(parent, "an edit box needs a place: " + node.getName());
    Rect place = node.getBoundingBox();
    // Inside the control, positions count from its own corner, not from its parent's.
    if (within) place = {0, 0, node.getContentSize().width, node.getContentSize().height};

    auto edit = create<EditBox>();
    edit->setName(within ? "editBox" : node.getName() + "EditBox");
    if (auto* label = dynamic_cast<Label*>(&node)) {
        // The layout's record gives the field its planned size, whatever text the label has now.
        if (const Skin& record = node.getSkin()) place = {record->x, record->y, record->width, record->height};
        edit->setStyle(label->getStyle());
        label->setVisible(false);
    }
    edit->setPosition(place.x, place.y);
    edit->setContentSize({place.width, place.height});
    edit->setMaxLength(maxLength);
    edit->onChange = std::move(onChange);
    if (shownIn) edit->showIn(*shownIn);
    parent->touchEnabled = true;
    parent->addChild(edit, node.getZOrder());
    return edit;
}
