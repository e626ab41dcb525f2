#pragma once
// The pictures of layouts. They look different in each state ("normal", "down", "disable", "over"), by the entries in
// the layout. They take no touches by default. If a picture needs children, use a Sprite.

#include "core/ui/WithPicture.h"

struct ImageStateOptions {
    bool allowEmpty = false;
    std::optional<bool> fallback = {};
    bool force = false;  // also if the state is the same
};

// The common part of Image and Image9: the entries of their layout record, by state.
class PictureBase : public WithPicture<DisplayObject> {
public:
    using WithPicture::WithPicture;

    const StateSkin* getStateSkin(std::string_view status) const;  // null: no such entry
    const StateSkin* getStateSkinByIndex(int place) const;         // `place` counts from 1; null: no such entry

    // Shows the entry of a state. If there is none, `allowEmpty` removes the picture, except for "down". Without
    // `allowEmpty`, `fallback` shows the usual entry; the default is true for Image, false for Image9. Without both,
    // nothing changes, and this returns false.
    bool setImageState(const std::string& state, const ImageStateOptions& options = {});
    void setState(const std::string& state);  // called by the button around it, with a state or a touch phase
    virtual void show(const StateSkin& entry);

protected:
    void init() override;
    virtual bool stretched() const { return false; }
    void setGrown(bool grown);  // 5 % larger, around its middle

    StateSkin shown_;

private:
    const StateSkin* entry(std::string_view state) const;

    std::string state_ = "normal";
    bool grown_ = false;
};

class Image : public PictureBase {
public:
    explicit Image(Skin skin = nullptr) : PictureBase(std::move(skin)) {}
    std::string_view uiType() const override { return "Image"; }
    static Ref<Image> createWithFrame(std::string name, std::string_view frame);
    static Ref<Image> createWithFile(std::string name, const std::string& path);
};

// A picture whose borders keep their size while its middle stretches. The insets are at the end of the frame's name:
// "sb_qk.list6_30,30,30,30,1,1" means top, right, bottom, left, middle width and height. The insets of a layout
// record (its fields, or else its frame's name) stay when another frame is shown.
class Image9 : public PictureBase {
public:
    explicit Image9(Skin skin = nullptr) : PictureBase(std::move(skin)) {}
    std::string_view uiType() const override { return "Image9"; }
    static Ref<Image9> createWithFrame(std::string name, std::string_view frame, Size size);

    void show(const StateSkin& entry) override;
    static std::optional<std::array<int, 6>> getImage9Argument(std::string_view name);
    static std::optional<engine::Slices> slicesOf(std::string_view name);

protected:
    void init() override;
    bool stretched() const override { return true; }
    void frameShown() override;
};
