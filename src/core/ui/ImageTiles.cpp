/*
 * Fills a node with copies of one picture, row by row from the top, and cuts the last column and
 * row to fit.
 */
#include "core/base/WidgetFactory.h"
#include "core/ui/Image.h"

namespace {

// A pattern that is repeated from the upper left corner to fill the node: `image NAME tiled` in a layout.
class ImageTiles : public Image {
public:
    using Image::Image;

private:
    void draw(engine::Renderer& renderer, const engine::Paint& paint) override {
        Size tile = picture_.size(), all = getContentSize();
        // Tiles smaller than 1 would make the loops very long, or endless at 0.
        if (picture_.empty() || !picture_.ready() || tile.width < 1 || tile.height < 1) {
            return Image::draw(renderer, paint);
        }
        Rect uv = picture_.uv();
        // With height 250 and tiles of 100, the rows are 100, 100 and 50 high.
        for (float top = all.height; top > 0; top -= tile.height) {
            for (float left = 0; left < all.width; left += tile.width) {
                float width = std::min(tile.width, all.width - left);
                float height = std::min(tile.height, top);
                // A tile cut to 30 of 100 shows 0.3 of the picture's width, unscaled.
                Rect part{uv.x, uv.y, uv.width * width / tile.width, uv.height * height / tile.height};
                renderer.picture(picture_.texture(), paint, {left, top - height, width, height}, part);
            }
        }
    }
};

const WidgetKind imageTiles = widgetKind<ImageTiles>("ImageTiles");

}
