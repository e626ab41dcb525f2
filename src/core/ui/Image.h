#pragma once
// The pictures of layouts. Their looks differ by state ("normal", "down", "disable", "over"), as the layout's entries
// tell. They take no touches unless told to, and no children: a Sprite does.

#include "core/ui/WithPicture.h"

// What pictures of both kinds share: the entries of their layout record, by state.
class PictureBase : public WithPicture<DisplayObject> {
public:
    using WithPicture::WithPicture;

    const StateSkin* getStateSkin(std::string_view status) const;  // these three: null where there is none
    const StateSkin* getStateSkinByIndex(int place) const;         // from 1

    // Shows the entry of a state. One that has none shows nothing with `allowEmpty`, and the usual entry with
    // `fallback`, which an Image has unless told otherwise. False: nothing has changed.
    bool setImageState(const std::string& state, bool allowEmpty = false, std::optional<bool> fallback = {},
                       bool force = false);
    void setState(const std::string& state);  // from the button it belongs to: states, and touch phases
    virtual void show(const StateSkin& entry);

protected:
    void init() override;
    virtual bool stretched() const { return false; }
    void setGrown(bool grown);  // 5 % larger, about its middle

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

// A picture whose borders keep their size while its middle stretches. The insets stand at the end of the frame's name,
// "sb_qk.list6_30,30,30,30,1,1": top, right, bottom, left, middle width and height. A record's own insets win over
// them, and stay when another frame is shown by name.
class Image9 : public PictureBase {
public:
    explicit Image9(Skin skin = nullptr) : PictureBase(std::move(skin)) {}
    std::string_view uiType() const override { return "Image9"; }
    static Ref<Image9> createWithFrame(std::string name, std::string_view frame, Size size);

    void show(const StateSkin& entry) override;
    static std::optional<std::array<int, 6>> getImage9Argument(std::string_view name);  // the six numbers
    static std::optional<engine::Slices> slicesOf(std::string_view name);

protected:
    void init() override;
    bool stretched() const override { return true; }
    void frameShown() override;
};
