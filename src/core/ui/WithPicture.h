#pragma once
// The common part of images, sprites and bars: one picture. It is a frame of the package by name ("qk.img.money01"), a
// picture file, or a texture, and stays in memory while it is shown.
//
// It is drawn in the size of the layout or of setContentSize(); without either, in the picture's own size.

#include "core/ResourceLoader.h"
#include "core/base/Control.h"
#include "platform/engine/Picture.h"

template <class Base> class WithPicture : public Base {
public:
    explicit WithPicture(Skin skin = nullptr);

    void setSpriteFrameByName(std::string_view name);
    const std::string& spriteFrameName() const { return name_; }

    // Both load a file in the background, and show the old picture until then. If the package's index lacks it, only
    // setTexture() sets the size at once.
    void setTexture(const std::string& path);
    void setTextureAsync(const std::string& path);
    // `part`: in pixels, from the upper left
    void setTexture(Ref<engine::Texture> texture, std::optional<Rect> part = {});
    const Ref<engine::Texture>& getTexture() const { return picture_.texture(); }
    const std::string& textureUrl() const { return path_; }

    void setContentSize(Size size) override;
    void setFrameSize();  // uses the picture's own size from now on
    void setFlipX(bool on) { picture_.flipX = on; }
    engine::Picture& picture() { return picture_; }

    bool picturesReady() const override;

protected:
    virtual void frameShown() {}    // a frame was set by its name
    virtual void textureShown() {}  // a picture file is loaded
    void showNothing();
    void draw(engine::Renderer&, const engine::Paint&) override;
    void onClear() override;

    engine::Picture picture_;
    int priority_ = ResourceLoader::PRIORITY_UI;  // for loading its files

private:
    void forgetLoading();
    void fit(Size size);

    std::string name_, path_;
    Ref<engine::Texture> coming_;
    Scope loading_;
    bool isSizeFixed_;
};

extern template class WithPicture<DisplayObject>;
extern template class WithPicture<Control>;
