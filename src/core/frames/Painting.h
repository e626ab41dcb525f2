#pragma once
// The picture behind a frame's pages, centred in its parent node.

#include "core/ui/Image.h"

class Painting : public Image {
public:
    static Ref<Painting> createIn(Control& holder, int zOrder = 0);

    // Shows a picture of the package by its name, in its own size. With a slash in the name it is a file, which is
    // scaled to cover the parent.
    void showPicture(const std::string& frameOrPath);
    void fit();  // call it again when the parent has grown

private:
    void textureShown() override { setFrameSize(), fit(); }
};
