#pragma once
// What images, sprites and bars have in common: one picture, which is a frame of the package by name
// ("qk.img.money01"), a picture file or a texture, and is held for as long as it shows.
//
// It is drawn as large as the layout or setContentSize() says; without either, the object is as large as its picture.

#include "core/ResourceLoader.h"
#include "core/base/Control.h"
#include "platform/engine/Picture.h"

template <class Base> class WithPicture : public Base {
public:
    explicit WithPicture(Skin skin = nullptr);

    void setSpriteFrameByName(std::string_view name);
    const std::string& spriteFrameName() const { return name_; }

    // A picture file. It comes in by itself; whatever is shown in the meantime stays, and a later wish wins. After
    // setTexture() the object's size is true at once.
    void setTexture(const std::string& path);
    void setTextureAsync(const std::string& path);
    void setTexture(Ref<engine::Texture> texture, std::optional<Rect> part = {});  // in pixels, from the upper left
    const Ref<engine::Texture>& getTexture() const { return picture_.texture(); }
    const std::string& textureUrl() const { return path_; }

    void setContentSize(Size size) override;
    void setFrameSize();  // from now on as large as its picture
    void setFlipX(bool on) { picture_.flipX = on; }
    engine::Picture& picture() { return picture_; }

    bool picturesReady() const override;

protected:
    virtual void frameShown() {}    // one that was asked for by name
    virtual void textureShown() {}  // a picture file has come in
    void showNothing();
    void draw(engine::Renderer&, const engine::Paint&) override;
    void onClear() override;

    engine::Picture picture_;
    int priority_ = ResourceLoader::PRIORITY_UI;  // of its files

private:
    void forgetLoading();
    void fit(Size size);

    std::string name_, path_;
    Ref<engine::Texture> coming_;
    Scope loading_;
    bool ownSize_;
};

extern template class WithPicture<DisplayObject>;
extern template class WithPicture<Control>;
