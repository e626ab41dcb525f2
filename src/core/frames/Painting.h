#pragma once
// The picture behind a frame's pages, centred in its parent node.

#include "core/ui/Image.h"

class Painting : public Image {
public:
    static Ref<Painting> createIn(Control& holder, int zOrder = 0);

    // `frameOrPath`: a picture of an atlas, shown in its own size; or, with a slash, a file, which covers the parent.
    void showPicture(const std::string& frameOrPath);
    void fit();  // call it again when the parent has grown

private:
    void textureShown() override {
        setFrameSize();
        fit();
    }
};
