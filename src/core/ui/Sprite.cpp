/*
 * Wraps pictures, frame animations and skeletons as named UI nodes. Each create function of Sprite
 * ends in the first one, which starts a background load if there is a path and reports through
 * Event::TextureLoadEnd, sent by textureShown(). FrameAnimation and Spine each own one engine
 * node, added as a child in the constructor, and pass their calls on to it.
 */
#include "core/ui/Sprite.h"

#include "core/Platform.h"
#include "core/base/WidgetFactory.h"
#include "platform/engine/Files.h"
#include "platform/engine/Image.h"

static const WidgetKind spriteKind = widgetKind<Sprite>("Sprite");

Ref<Sprite> Sprite::create(std::string name, const std::string& path, int priority, Call<void()> onLoaded) {
    auto made = ::create<Sprite>();
    made->setName(std::move(name));
    made->priority_ = priority;
    if (path.empty()) return made;
    made->setTextureAsync(path);
    if (!onLoaded) return made;
    // If the texture is there at once, the callback still waits for a short delay, so that the
    // caller has the returned sprite before it runs.
    if (made->getTexture()) {
        made->delayCall(std::move(onLoaded), 0.01f);
        return made;
    }
    made->on<Event::TextureLoadEnd>([path, onLoaded](const Event::TextureLoadEnd& end) mutable {
        // The first load event uses up the callback, whether or not its path matches.
        Call<void()> once = std::exchange(onLoaded, {});
        if (end.textureUrl == path) once();  // not if another file was set meanwhile
    });
    return made;
}

Ref<Sprite> Sprite::create(std::string name, const std::string& path, bool sync, int priority, Call<void()> onLoaded) {
    // This reference lasts until the return, so the loaded texture stays alive while the other
    // create() asks for the same path.
    Ref<engine::Texture> held = sync && !path.empty() ? ResourceLoader::loadImageSync(path) : nullptr;
    return create(std::move(name), path, priority, sync ? Call<void()>() : onLoaded);
}

Ref<Sprite> Sprite::createWithSpriteFrameName(std::string_view frame, std::string name) {
    auto made = create(name.empty() ? std::string(frame) : std::move(name));
    made->setSpriteFrameByName(frame);
    return made;
}

Ref<Sprite> Sprite::createWithTexture(std::string name, Ref<engine::Texture> texture, std::optional<Rect> part) {
    if (!texture) fail("### spr._node is nil! sprite name: " + name);
    auto made = create(std::move(name));
    made->setTexture(std::move(texture), part);
    return made;
}

void Sprite::textureShown() { dispatch(Event::TextureLoadEnd{textureUrl()}); }

FrameAnimation::FrameAnimation(std::string name, Ref<zr::FrameAnimationData> data)
    : sprite_(make<zr::FrameAnimationSprite>()) {
    setName(std::move(name));
    addNode(sprite_);
    switchTo(std::move(data));
}

void FrameAnimation::switchTo(Ref<zr::FrameAnimationData> data) {
    data_ = std::move(data);
    sprite_->switchTo(data_);
}

void FrameAnimation::playAnimation(Loop loop, Call<void()> onEnd) { sprite_->playAnimation(loop, std::move(onEnd)); }

Rect FrameAnimation::getBoundingBox() const {
    const engine::Frame& frame = sprite_->picture().frame();
    if (!frame) return Control::getBoundingBox();
    Rect inked = frame.inked();
    // Flipping mirrors the inked part within the frame: in a frame 100 wide, ink from 10 to 40
    // then starts at 100 - 40 = 60.
    if (sprite_->isFlipX()) inked.x = frame.size().width - inked.maxX();
    return (toParent() * sprite_->toParent()).box(inked);
}

Spine::Spine(std::string name, const std::string& dataFile, const std::string& atlasFile)
    : skeleton_(make<engine::Skeleton>(files(), frames(), dataFile, atlasFile)) {
    setName(std::move(name));
    addNode(skeleton_);
}

void Spine::setAnimation(int track, const std::string& animation, Loop loop) {
    skeleton_->setAnimation(track, animation, loop);
}

void Spine::setSkin(const std::string& skin) { skeleton_->setSkin(skin); }

bool Spine::isComplete() const {
    auto* state = skeleton_->getState();
    // Without a state the answer is false, so it doesn't tell "still playing" from "nothing
    // plays".
    return state && state->isComplete();
}
