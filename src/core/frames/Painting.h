#pragma once
// The picture behind a frame's pages, in the middle of the node that holds it.

#include "core/ui/Image.h"

class Painting : public Image {
public:
    static Ref<Painting> createIn(Control& holder, int zOrder = 0);

    // A frame of the package, at its own size; or, with a slash in it, a picture file, which covers the holder.
    void showPicture(const std::string& frameOrPath);
    void fit();  // again, after the holder has grown

private:
    void textureShown() override { setFrameSize(), fit(); }
};
