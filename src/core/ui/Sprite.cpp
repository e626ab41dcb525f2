#include "core/ui/Sprite.h"

#include "core/Platform.h"
#include "platform/engine/Skeleton.h"

Ref<Sprite> Sprite::createWithSpriteFrameName(std::string_view frame, std::string name) {
    auto made = ::create<Sprite>();
    made->setName(name.empty() ? std::string(frame) : std::move(name));
    made->setSpriteFrameByName(frame);
    made->setFrameSize();
    return made;
}

Ref<Sprite> Sprite::create(std::string name, const std::string& path, int priority, Call<void()> onLoaded) {
    auto made = ::create<Sprite>();
    made->setName(std::move(name));
    auto texture = textures().load(path, priority);
    made->setTexture(path);
    if (!onLoaded) return made;
    Sprite* sprite = made.get();
    if (texture->ended()) performWithDelay(*sprite, std::move(onLoaded), 0.01f);
    else texture->whenLoaded(sprite->lifetime(), [onLoaded](engine::Texture&) { onLoaded(); });
    return made;
}

Ref<Sprite> Sprite::clone() const {
    auto copy = ::create<Sprite>();
    copy->setName(getName());
    copy->picture_ = picture_;
    copy->setContentSize(getContentSize());
    return copy;
}

// ---- frame animations

FrameAnimation::FrameAnimation(std::string name, Ref<zr::FrameAnimationData> data)
    : sprite_(make<zr::FrameAnimationSprite>()) {
    setName(std::move(name));
    addNode(sprite_);
    switchTo(std::move(data));
}

void FrameAnimation::switchTo(Ref<zr::FrameAnimationData> data) {
    data_ = std::move(data);
    delay_ = data_->getDelayPerUnit();
    sprite_->switchTo(data_);
}

void FrameAnimation::setTouchBox(Size size) {
    setContentSize(size);
    touchEnabled = true;
    touchParent = false;
}

Rect FrameAnimation::getBoundingBox() const {
    const engine::Frame& frame = sprite_->picture().frame();
    Rect box = Control::getBoundingBox();
    if (!frame) return box;
    Rect inside = frame.inside();
    Size whole = frame.size();
    return {box.x + box.width / 2 - whole.width / 2 + inside.x, box.y + box.height / 2 - whole.height / 2 + inside.y,
            inside.width, inside.height};
}

// ---- skeletal animations

Spine::Spine(std::string name, const std::string& dataFile, const std::string& atlasFile)
    : skeleton_(make<engine::Skeleton>(files(), frames(), dataFile, atlasFile)) {
    setName(std::move(name));
    addNode(skeleton_);
}

void Spine::setAnimation(int track, const std::string& animation, bool loop) {
    skeleton_->setAnimation(track, animation, loop);
    loop_ = loop;
    playEnd_ = false;
    frame_ = 0;
}
void Spine::addAnimation(int track, const std::string& animation, bool loop, float delay) { skeleton_->addAnimation(track, animation, loop, delay); }
void Spine::setSkin(const std::string& skin) { skeleton_->setSkin(skin); }

bool Spine::isComplete() const {
    auto* state = skeleton_->getState();
    return state && state->isComplete();
}

void Spine::update(float seconds) {
    Control::update(seconds);
    auto* state = skeleton_->getState();
    if (!state || playEnd_ || dead()) return;
    double time = std::floor(double(state->time) * 100) / 100;
    int shown = frame_;
    if (time != std::exchange(lastTime_, time)) ++frame_;
    dispatch(Event::PlayFrame{time, shown});
    if (!isComplete() || dead()) return;
    dispatch(Event::PlayEnd{time, shown});
    playEnd_ = !loop_;
    frame_ = 0;
}
