/*
 * Shows an atlas picture at once in its own size, while a file is fitted to the parent when
 * textureShown() is called.
 */
#include "core/frames/Painting.h"

#include "core/base/Control.h"

Ref<Painting> Painting::createIn(Control& holder, int zOrder) {
    auto made = create<Painting>();
    made->setName("picture");
    made->setAnchorPoint(0.5f, 0.5f);
    holder.addChild(made, zOrder);
    return made;
}

void Painting::showPicture(const std::string& frameOrPath) {
    if (frameOrPath.find('/') != frameOrPath.npos) return setTexture(frameOrPath);
    setSpriteFrameByName(frameOrPath);
    setFrameSize();
    fit();
}

void Painting::fit() {
    Size own = getContentSize(), room = getParent()->getContentSize();
    bool covers = !textureUrl().empty() && own.width > 0 && own.height > 0;
    // The larger ratio covers both sides: 200x100 in a 400x400 parent gives 4, not 2.
    setScale(covers ? std::max(room.width / own.width, room.height / own.height) : 1);
    moveToCenter();
}
