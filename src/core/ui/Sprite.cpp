#include "core/ui/Sprite.h"

#include "core/Platform.h"
#include "core/ui/WidgetFactory.h"
#include "platform/base/PackageFile.h"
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
    if (made->getTexture()) {
        made->delayCall(std::move(onLoaded), 0.01f);
        return made;
    }
    made->on<Event::TextureLoadEnd>([path, onLoaded](const Event::TextureLoadEnd& end) mutable {
        Call<void()> once = std::exchange(onLoaded, {});
        if (end.textureUrl == path) once();  // else a later wish has won
    });
    return made;
}

Ref<Sprite> Sprite::create(std::string name, const std::string& path, bool sync, int priority, Call<void()> onLoaded) {
    Ref<engine::Texture> held = sync && !path.empty() ? ResourceLoader::loadImageSync(path) : nullptr;
    return create(std::move(name), path, priority, sync ? Call<void()>() : onLoaded);
}

Ref<Sprite> Sprite::createWithSpriteFrame(std::string name, const engine::Frame& frame) {
    auto made = create(std::move(name));
    made->setSpriteFrame(frame);
    return made;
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

Ref<Sprite> Sprite::clone() const {
    auto copy = create(getName(), textureUrl(), priority_);
    if (!textureUrl().empty()) return copy;
    copy->picture_ = picture_;
    copy->setFrameSize();
    return copy;
}

void Sprite::textureShown() { dispatch(Event::TextureLoadEnd{textureUrl()}); }

// A texture's pixels lie with the graphics device, so whoever asks for them keeps a copy.
struct ReadPixels {
    std::string path;
    engine::Pixels pixels;

    const engine::Pixels& of(const std::string& wanted) {
        if (wanted == path) return pixels;
        std::string file = files().read(wanted);
        pixels = engine::readImage(file.starts_with(packageMark) ? unpacked<PackedSprite>(file, wanted).image : file);
        path = wanted;
        return pixels;
    }
};

std::optional<Color> Sprite::getPixelRGBA(float x, float y) {
    const Ref<engine::Texture>& texture = getTexture();
    Size size = getContentSize(), whole = picture_.size();
    if (!texture || !texture->ready() || texture->path().empty()) return std::nullopt;
    if (x < 0 || y < 0 || x >= size.width || y >= size.height) return std::nullopt;
    Vec2 at{(picture_.flipX ? 1 - x / size.width : x / size.width) * whole.width,
            (picture_.flipY ? 1 - y / size.height : y / size.height) * whole.height};
    Rect inked = picture_.inked(), uv = picture_.uv();
    if (!inked.contains(at)) return Color{0, 0, 0, 0};

    const engine::Pixels& pixels = ext<ReadPixels>().of(texture->path());
    auto pixel = [](float from, float length, float part, int count) {
        int first = int(std::lround(from * float(count))), many = int(std::lround(length * float(count)));
        return std::size_t(first + std::clamp(int(part * float(many)), 0, many - 1));
    };
    std::size_t column = pixel(uv.x, uv.width, (at.x - inked.x) / inked.width, pixels.width);
    std::size_t row = pixel(uv.y, uv.height, (inked.maxY() - at.y) / inked.height, pixels.height);
    const std::uint8_t* found = &pixels.bytes[(row * std::size_t(pixels.width) + column) * 4];
    auto plain = [&](int channel) { return std::uint8_t(found[3] ? found[channel] * 255 / found[3] : 0); };
    return Color{plain(0), plain(1), plain(2), found[3]};
}

// ---- frame animations

FrameAnimation::FrameAnimation(std::string name, Ref<zr::FrameAnimationData> data)
    : sprite_(make<zr::FrameAnimationSprite>()) {
    setName(std::move(name));
    addNode(sprite_);
    switchTo(std::move(data));
}

Ref<FrameAnimation> FrameAnimation::new_csprite(std::string name, const zr::Paths& files, int id, int first, int last,
                                                float delayPerUnit, int priority) {
    auto data = animations().getDataCSprite(id, first, last, files, priority);
    data->setDelayPerUnit(delayPerUnit);
    auto made = create<FrameAnimation>(std::move(name), data);
    made->cached_ = {id, first, last};
    return made;
}

void FrameAnimation::onClear() {
    releaseResource();
    Control::onClear();
}

void FrameAnimation::releaseResource() {
    if (auto key = std::exchange(cached_, {})) animations().removeData((*key)[0], (*key)[1], (*key)[2]);
}

void FrameAnimation::switchTo(Ref<zr::FrameAnimationData> data) {
    data_ = std::move(data);
    delay_ = data_->getDelayPerUnit();
    sprite_->switchTo(data_);
}

void FrameAnimation::playAnimation(bool loop, Call<void()> onEnd) { sprite_->playAnimation(loop, std::move(onEnd)); }

void FrameAnimation::setTouchBox(Size size) {
    touchSize_ = size;
    touchEnabled = true;
    touchParent = false;
}

Rect FrameAnimation::getTouchBox() const {
    if (!touchSize_) return Control::getTouchBox();
    auto [width, height] = *touchSize_;
    Vec2 middle = sprite_->getPosition();
    return toParent().box({middle.x - width / 2, middle.y - height / 2, width, height});
}

Rect FrameAnimation::getBoundingBox() const {
    const engine::Frame& frame = sprite_->picture().frame();
    if (!frame) return Control::getBoundingBox();
    Rect inked = frame.inside();
    if (sprite_->isFlipX()) inked.x = frame.size().width - inked.maxX();
    return (toParent() * sprite_->toParent()).box(inked);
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

void Spine::addAnimation(int track, const std::string& animation, bool loop, float delay) {
    skeleton_->addAnimation(track, animation, loop, delay);
}

void Spine::setSkin(const std::string& skin) { skeleton_->setSkin(skin); }

bool Spine::isComplete() const {
    auto* state = skeleton_->getState();
    return state && state->isComplete();
}

void Spine::update(float seconds) {
    Control::update(seconds);
    auto* state = skeleton_->getState();
    if (!tells_ || !state || playEnd_ || dead()) return;
    double time = std::floor(double(state->time) * 100) / 100;
    int shown = frame_;
    if (time != std::exchange(lastTime_, time)) ++frame_;
    dispatch(Event::PlayFrame{time, shown});
    if (!isComplete() || dead()) return;
    playEnd_ = !loop_;  // before a listener starts the next one
    if (loop_) getStates()->time = 0, frame_ = 0;
    dispatch(Event::PlayEnd{time, shown});
}
