/*
 * Holds one picture for a widget, whether it comes from a frame name, a file path or a texture. A
 * new source goes through forgetLoading(), so that a file requested earlier can't replace it
 * later. name_ and path_ remember the present source and let a repeated request return early.
 * Sizes go through fit(), which does nothing once a layout or setContentSize() has fixed the size.
 */
#include "core/ui/WithPicture.h"

#include "core/Platform.h"
#include "core/base/Stage.h"

static constexpr std::string_view placeholder = "com.blanklocation";  // a layout's name for an empty picture

template <class Base> WithPicture<Base>::WithPicture(Skin skin)
    : Base(std::move(skin)), isSizeFixed_(Base::getContentSize().width > 0) {}

template <class Base> void WithPicture<Base>::onClear() {
    showNothing();
    Base::onClear();
}

// Leaves picture_ alone, so the old picture stays visible while the next file loads.
template <class Base> void WithPicture<Base>::forgetLoading() {
    name_.clear();
    path_.clear();
    loading_.end();
    coming_ = nullptr;
}

template <class Base> void WithPicture<Base>::showNothing() {
    forgetLoading();
    picture_.clear();
}

template <class Base> void WithPicture<Base>::setSpriteFrameByName(std::string_view name) {
    if (name == name_) return;
    // Copied first, because the view may point into name_ or path_, which forgetLoading() clears.
    std::string wanted(name);
    if (name.empty() || name == placeholder) return showNothing();
    picture_.show(frames().frame(wanted), ResourceLoader::PRIORITY_UI_FRONT);
    forgetLoading();
    name_ = std::move(wanted);
    fit(picture_.size());
    frameShown();
}

// The file's entry in the package's index. It tells the size before the file is loaded.
static engine::Frame indexedFile(const std::string& path) {
    engine::Frame found = frames().find(path);
    return found && found.name() == path ? found : engine::Frame{};  // "map.png" is not the frame "map"
}

template <class Base> void WithPicture<Base>::setTexture(const std::string& path) {
    setTextureAsync(path);
    if (!isSizeFixed_ && !indexedFile(path)) fit(textures().sizeOf(path));
}

template <class Base> void WithPicture<Base>::setTextureAsync(const std::string& path) {
    if (path == path_) return;
    Ref<engine::Texture> file = textures().load(path, priority_);
    forgetLoading();
    path_ = path;
    // Set before whenLoaded(), whose callback resets it; in between, picturesReady() can see that
    // a file is on its way.
    coming_ = file;
    engine::Frame indexed = indexedFile(path);
    if (indexed) fit(indexed.size());
    file->whenLoaded(loading_, [this, indexed](engine::Texture& texture) {
        if (indexed) picture_.show(indexed, priority_);
        else picture_.show(&texture);
        coming_ = nullptr;
        fit(picture_.size());
        textureShown();
    });
}

template <class Base> void WithPicture<Base>::setTexture(Ref<engine::Texture> texture, std::optional<Rect> part) {
    forgetLoading();
    picture_.show(texture, part, priority_);
    // The size of a part is known at once, that of a whole texture after loading. A null texture
    // leaves the widget's size as it was.
    if (part) fit(picture_.size());
    else if (texture) texture->whenLoaded(loading_, [this](engine::Texture&) { fit(picture_.size()); });
}

template <class Base> bool WithPicture<Base>::picturesReady() const {
    // Only the state `loading` counts as waiting, so a file that ended in another state doesn't
    // hold up the answer.
    bool waits = coming_ && coming_->state() == engine::LoadState::loading;
    return !waits && picture_.ready() && Base::picturesReady();
}

template <class Base> void WithPicture<Base>::setContentSize(Size size) {
    isSizeFixed_ = true;
    Base::setContentSize(size);
}

template <class Base> void WithPicture<Base>::setFrameSize() {
    isSizeFixed_ = false;
    engine::Frame indexed = indexedFile(path_);
    fit(indexed ? indexed.size() : picture_.size());
}

template <class Base> void WithPicture<Base>::fit(Size size) {
    // Calls the base directly, because this class's own setContentSize() would mark the size as
    // fixed.
    if (!isSizeFixed_) Base::setContentSize(size);
}

template <class Base> void WithPicture<Base>::draw(engine::Renderer& renderer, const engine::Paint& paint) {
    picture_.draw(renderer, paint, this->getContentSize());
}

// The members are defined in this file and not in the header, so another base class needs its own
// line here.
template class WithPicture<DisplayObject>;
template class WithPicture<Control>;
