#include "core/ui/Image.h"

#include "core/Platform.h"
#include "core/managers/ResourceLoader.h"
#include "core/ui/WidgetFactory.h"
#include "platform/base/Errors.h"

#include <charconv>

static const WidgetKind image = widgetKind<Image>("Image");
static const WidgetKind image9 = widgetKind<Image9>("Image9");

// ---- both

void PictureBase::init() {
    if (!getSkin() || getSkin()->states.empty()) return;
    const StateSkin* first = getSkin()->state("normal");
    shown_ = first ? *first : getSkin()->states.front();
    if (!stretched()) setPositionDelta(shown_.x, shown_.y);
    if (!shown_.img.empty()) setSpriteFrameByName(shown_.img);
}

const StateSkin* PictureBase::entry(const std::string& state) const {
    if (!getSkin()) return nullptr;
    if (const StateSkin* found = getSkin()->state(state)) return found;
    static constexpr std::string_view places[] = {"normal", "down", "disable", "over"};
    std::size_t place = std::size_t(std::ranges::find(places, state) - std::begin(places));
    return place < getSkin()->states.size() && place < std::size(places) ? &getSkin()->states[place] : nullptr;
}

bool PictureBase::setImageState(const std::string& state, bool allowEmpty, bool fallback, bool force) {
    if (state == state_ && !force) return true;
    const StateSkin* found = entry(state);
    StateSkin empty{.status = state, .width = 2, .height = 2};
    if (!found && allowEmpty) found = &empty;
    if (!found && fallback && getSkin() && !getSkin()->states.empty()) found = &getSkin()->states.front();
    if (!found) return false;
    state_ = state;
    show(StateSkin(*found));
    return true;
}

void PictureBase::setState(const std::string& state) {
    if (getSkin() && getSkin()->state(state)) {
        setImageState(state, true, false, true);
    } else if (entry("normal") && entry("down")) {
        if (state == "began") setImageState("down", true, false);
        else if (state == "ended" || state == "out") setImageState("normal", true, false);
    } else {
        state_ = state;
    }
}

void PictureBase::show(const StateSkin& entry) {
    if (!entry.img.empty()) {
        setSpriteFrameByName(entry.img);
    } else if (entry.status != "down") {
        picture_.clear();
        name_.clear();
        path_.clear();
    }
    setPositionDelta(entry.x - shown_.x, entry.y - shown_.y);
    shown_ = entry;
}

void PictureBase::setSpriteFrameByName(std::string_view name) {
    if (name == name_) return;
    name_ = name;
    path_.clear();
    if (name_ == "com.blanklocation") picture_.clear();
    else picture_.show(frames().frame(name_), ResourceLoader::PRIORITY_UI_FRONT);
}

void PictureBase::draw(engine::Renderer& renderer, const engine::Paint& paint) {
    if (!picture_.empty()) picture_.draw(renderer, paint, getContentSize());
}

// ---- Image

Ref<Image> Image::createWithFrame(std::string name, std::string_view frame) {
    auto made = create<Image>();
    made->setName(std::move(name));
    made->setSpriteFrameByName(frame);
    made->setFrameSize();
    return made;
}

Ref<Image> Image::createWithFile(std::string name, const std::string& path) {
    auto made = create<Image>();
    made->setName(std::move(name));
    made->setTexture(path);
    return made;
}

void Image::setSpriteFrame(const engine::Frame& frame) {
    require(bool(frame), "invalid frame. " + getName());
    name_.clear();
    path_.clear();
    picture_.show(frame, ResourceLoader::PRIORITY_UI);
}

void Image::setTexture(const std::string& path) {
    if (path == path_) return;
    path_ = path;
    name_.clear();
    coming_ = textures().load(path, ResourceLoader::PRIORITY_UI);
    coming_->whenLoaded(lifetime(), [this, path](engine::Texture& texture) {
        if (path_ != path) return;
        engine::Frame indexed = frames().find(path);    // tells its size in design units
        if (indexed) picture_.show(indexed, ResourceLoader::PRIORITY_UI);
        else picture_.show(&texture);
        if (getContentSize().width == 0) setFrameSize();
        textureShown();
    });
}

void Image::setTexture(Ref<engine::Texture> texture) {
    name_.clear();
    path_.clear();
    picture_.show(std::move(texture));
}

void Image::setFrameSize() { setContentSize(picture_.size()); }

// ---- Image9

Ref<Image9> Image9::createWithFrame(std::string name, std::string_view frame, Size size) {
    auto made = create<Image9>();
    made->setName(std::move(name));
    made->setSpriteFrameByName(frame);
    made->picture_.slices = slicesOf(frame);
    made->setContentSize(size);
    return made;
}

std::optional<engine::Slices> Image9::slicesOf(std::string_view name) {
    std::size_t start = name.rfind('_');
    if (start == std::string_view::npos) return std::nullopt;
    int numbers[6]{};
    const char* at = name.data() + start + 1;
    const char* end = name.data() + name.size();
    for (int i = 0; i < 6; ++i) {
        auto [next, error] = std::from_chars(at, end, numbers[i]);
        if (error != std::errc() || numbers[i] < 0 || (i < 5 ? next == end || *next != ',' : next != end)) return std::nullopt;
        at = next + 1;
    }
    auto [top, right, bottom, left, width, height] = numbers;
    return engine::Slices{float(left), float(bottom), float(width), float(height)};
}

void Image9::init() {
    PictureBase::init();
    if (getSkin() && !getSkin()->states.empty()) show(StateSkin(shown_));
    if (getSkin()) setContentSize({getSkin()->width, getSkin()->height});
}

void Image9::show(const StateSkin& entry) {
    PictureBase::show(entry);
    if (!entry.img.empty()) {
        auto named = slicesOf(entry.img);
        engine::Slices slices = named.value_or(engine::Slices{});
        if (entry.left) slices.left = *entry.left;
        if (entry.bottom) slices.bottom = *entry.bottom;
        if (entry.midWidth) slices.midWidth = *entry.midWidth;
        if (entry.midHeight) slices.midHeight = *entry.midHeight;
        picture_.slices = slices;
        if (entry.width > 0 && entry.height > 0) setContentSize({entry.width, entry.height});
    }
    setGrown(entry.img.empty() && entry.status == "down");
}

void Image9::setGrown(bool grown) {
    if (grown == std::exchange(grown_, grown)) return;
    float by = grown ? 1.05f : 1 / 1.05f, way = grown ? -0.025f : 0.025f;
    setPositionDelta(way * getSkin()->width, way * getSkin()->height);
    setScale(getScaleX() * by, getScaleY() * by);
}
