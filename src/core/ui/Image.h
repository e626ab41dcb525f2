#pragma once
// One picture: a frame of the package by name ("qk.img.money01"), or a picture file. Looks differ by state ("normal",
// "down", "disable", "over"), as the layout's entries tell. Takes no touches unless told to.

#include "core/base/DisplayObject.h"
#include "platform/engine/Picture.h"

// What pictures of both kinds share: the entries of their layout record, by state.
class PictureBase : public DisplayObject {
public:
    using DisplayObject::DisplayObject;

    const std::string& getState() const { return state_; }
    // Shows the entry of a state. With `allowEmpty`, a state that has none shows nothing; with `fallback`, the first one.
    bool setImageState(const std::string& state, bool allowEmpty, bool fallback, bool force = false);
    void setState(const std::string& state);            // from the button it belongs to: states, and touch phases
    virtual void show(const StateSkin& entry);

    void setSpriteFrameByName(std::string_view name);   // shown as large as the record says
    const std::string& spriteFrameName() const { return name_; }
    void setFlipX(bool on) { picture_.flipX = on; }
    void setFlipY(bool on) { picture_.flipY = on; }
    engine::Picture& picture() { return picture_; }

    bool picturesReady() const override { return picture_.ready(); }

protected:
    void init() override;
    const StateSkin* entry(const std::string& state) const;
    virtual bool stretched() const { return false; }
    void draw(engine::Renderer&, const engine::Paint&) override;

    engine::Picture picture_;
    std::string name_, path_;
    StateSkin shown_;

private:
    std::string state_ = "normal";
};

class Image : public PictureBase {
public:
    explicit Image(Skin skin = nullptr) : PictureBase(std::move(skin)) {}
    std::string_view uiType() const override { return "Image"; }
    static Ref<Image> createWithFrame(std::string name, std::string_view frame);    // at the frame's own size
    static Ref<Image> createWithFile(std::string name, const std::string& path);

    void setSpriteFrame(const engine::Frame& frame);
    // A picture file. It comes in by itself; whatever is shown in the meantime stays, and a later wish wins.
    void setTexture(const std::string& path);
    void setTexture(Ref<engine::Texture> texture);
    const std::string& textureUrl() const { return path_; }

    void setFrameSize();                                // from now on as large as its picture

protected:
    virtual void textureShown() {}                      // a picture file has come in

private:
    Ref<engine::Texture> coming_;                       // a load whose picture nobody holds is dropped
};

// A picture whose borders keep their size while its middle stretches. The insets stand at the end of the frame's name,
// "sb_qk.list6_30,30,30,30,1,1": top, right, bottom, left, middle width and height. A record's own insets win over them.
class Image9 : public PictureBase {
public:
    explicit Image9(Skin skin = nullptr) : PictureBase(std::move(skin)) {}
    std::string_view uiType() const override { return "Image9"; }
    static Ref<Image9> createWithFrame(std::string name, std::string_view frame, Size size);

    void show(const StateSkin& entry) override;
    static std::optional<engine::Slices> slicesOf(std::string_view name);

protected:
    void init() override;
    bool stretched() const override { return true; }

private:
    void setGrown(bool grown);
    bool grown_ = false;                                // 5 % larger, while a "down" entry without a picture is shown
};
