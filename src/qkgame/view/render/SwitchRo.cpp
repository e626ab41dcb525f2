/*
 * Keeps numbered children in a map and attaches each to this node when it is first shown; after
 * that only its visibility changes.
 */
#include "qkgame/view/render/SwitchRo.h"

void SwitchRo::setChildRo(int index, Ref<BaseRo> child) { children_[index] = std::move(child); }

BaseRo* SwitchRo::getChildRo(int index) const { return findIn(children_, index); }

// Hidden children stay attached, because attaching them again would allocate memory.
void SwitchRo::switchTo(int index) {
    for (auto& [number, child] : children_) {
        bool shown = number == index;
        if (shown && !child->getParent()) child->setParent(getNode());
        child->setVisible(shown);
    }
}

void SwitchRo::onClear() {
    // The map is emptied first, so getChildRo() finds nothing during the destruction.
    for (auto& [number, child] : std::exchange(children_, {})) child->destroy();
    BaseRo::onClear();
}
