/*
 * Shows the picture that a layout record gives for each state. setState() takes states and touch
 * phases and leads to setImageState(), which finds an entry and hands it to show(). shown_ is the
 * entry shown last, and moves are computed from it. Image9 extends show() with slices and a size,
 * which come from the entry or from the frame's name.
 */
#include "core/ui/Image.h"

#include "core/base/WidgetFactory.h"
#include "platform/base/Change.h"

#include <charconv>

static const WidgetKind image = widgetKind<Image>("Image");
static const WidgetKind image9 = widgetKind<Image9>("Image9");

static constexpr float growth = 0.05f;

void PictureBase::init() {
    const StateSkin* first = getStateSkin("normal");
    if (!first) first = getStateSkinByIndex(1);
    if (!first) return;
    shown_ = *first;
    // A stretched picture isn't moved here: its later entries move it only by their difference
    // from this first one.
    if (!stretched()) setPositionDelta(shown_.x, shown_.y);
    setSpriteFrameByName(shown_.img);
}

const StateSkin* PictureBase::getStateSkin(std::string_view status) const {
    return getSkin() ? getSkin()->state(status) : nullptr;
}

const StateSkin* PictureBase::getStateSkinByIndex(int place) const {
    if (!getSkin() || place < 1 || place > std::ssize(getSkin()->states)) return nullptr;
    return &getSkin()->states[std::size_t(place - 1)];
}

// If no entry is named after the state, its entry is found by its position in `places`.
const StateSkin* PictureBase::entry(std::string_view state) const {
    if (const StateSkin* found = getStateSkin(state)) return found;
    // For example, "disable" takes the third entry if none has that name. A state that isn't
    // listed here gives null.
    static constexpr std::string_view places[] = {"normal", "down", "disable", "over"};
    int place = placeIn(places, state);
    return place > 0 ? getStateSkinByIndex(place) : nullptr;
}

bool PictureBase::setImageState(const std::string& state, const ImageStateOptions& options) {
    // state_ starts as "normal", so asking for "normal" first does nothing unless forced.
    if (state == state_ && !options.force) return true;
    const StateSkin* found = entry(state);
    StateSkin empty{.name = "non", .status = state};
    if (!found && options.allowEmpty) found = &empty;
    const StateSkin* usual = stretched() ? getStateSkin("normal") : getStateSkinByIndex(1);
    // `allowEmpty` wins over `fallback`, because found is already set by then.
    if (!found && options.fallback.value_or(!stretched())) found = usual;
    if (!found) return false;
    state_ = state;
    show(*found);
    return true;
}

void PictureBase::setState(const std::string& state) {
    if (getStateSkin(state)) {
        // Forced, so an entry named after the state is shown again even if it is the current one.
        setImageState(state, {.allowEmpty = true, .force = true});
    } else if (entry("normal") && entry("down")) {
        // Phases count only if both entries can be found, by name or by position. Other names
        // change nothing here.
        if (state == "began") setImageState("down", {.allowEmpty = true});
        else if (state == "ended" || state == "out") setImageState("normal", {.allowEmpty = true});
    } else {
        state_ = state;
    }
}

void PictureBase::show(const StateSkin& entry) {
    if (!entry.img.empty()) setSpriteFrameByName(entry.img);
    else if (entry.status != "down") showNothing();
    // Only the difference is applied: going from an entry with x 3 to one with x 5 moves the
    // picture by 2, and going back moves it by -2.
    setPositionDelta(entry.x - shown_.x, entry.y - shown_.y);
    shown_ = entry;
}

void PictureBase::setGrown(bool grown) {
    // Repeated calls stop here, so the factor never piles up: 1.05 when growing, 1 / 1.05 when
    // shrinking back.
    if (!changeTo(grown_, grown)) return;
    float by = grown ? 1 + growth : 1 / (1 + growth);
    Vec2 way = innerPoint(growth / 2, growth / 2);
    setPosition(grown ? getPosition() - way : getPosition() + way);
    setScale(getScaleX() * by, getScaleY() * by);
}

Ref<Image> Image::createWithFrame(std::string name, std::string_view frame) {
    auto made = create<Image>();
    made->setName(std::move(name));
    made->setSpriteFrameByName(frame);
    return made;
}

Ref<Image> Image::createWithFile(std::string name, const std::string& path) {
    auto made = create<Image>();
    made->setName(std::move(name));
    made->setTextureAsync(path);
    return made;
}

Ref<Image9> Image9::createWithFrame(std::string name, std::string_view frame, Size size) {
    auto made = create<Image9>();
    made->setName(std::move(name));
    made->setContentSize(size);
    made->setSpriteFrameByName(frame);
    return made;
}

std::optional<std::array<int, 6>> Image9::getImage9Argument(std::string_view name) {
    std::size_t start = name.rfind('_');
    if (start == name.npos) return std::nullopt;
    std::array<int, 6> numbers{};
    const char *at = name.data() + start, *end = name.data() + name.size();
    for (int& number : numbers) {
        // The first number must follow the last '_' and the others a comma. "box_30,30" ends
        // before the third number and gives nothing; text after the sixth is refused below.
        if (at == end || *at != (&number == &numbers.front() ? '_' : ',')) return std::nullopt;
        auto [next, error] = std::from_chars(at + 1, end, number);
        if (error != std::errc() || number < 0) return std::nullopt;
        at = next;
    }
    return at == end ? std::optional(numbers) : std::nullopt;
}

std::optional<engine::Slices> Image9::slicesOf(std::string_view name) {
    auto numbers = getImage9Argument(name);
    if (!numbers) return std::nullopt;
    auto [top, right, bottom, left, width, height] = *numbers;
    // Top and right aren't used. "_10,20,30,40,1,2" gives left 40, bottom 30, middle width 1 and
    // height 2.
    return engine::Slices{float(left), float(bottom), float(width), float(height)};
}

void Image9::init() {
    PictureBase::init();
    if (!getStateSkinByIndex(1)) return;
    // The base has shown the picture already; this call adds the slices, and its move is 0. The
    // record's size is set afterwards, so it wins over the entry's.
    show(shown_);
    setContentSize({getSkin()->width, getSkin()->height});
}

void Image9::frameShown() {
    if (shown_.img.empty()) picture_.slices = slicesOf(spriteFrameName());
}

void Image9::show(const StateSkin& entry) {
    PictureBase::show(entry);
    if (!entry.img.empty()) {
        engine::Slices named = slicesOf(entry.img).value_or(engine::Slices{});
        // Each inset is chosen by itself, so an entry may set only left and take the rest from the
        // name.
        picture_.slices = {entry.left.value_or(named.left), entry.bottom.value_or(named.bottom),
                           entry.midWidth.value_or(named.midWidth), entry.midHeight.value_or(named.midHeight)};
        if (entry.width > 0 && entry.height > 0) setContentSize({entry.width, entry.height});
    }
    // A "down" entry without a picture keeps the old one and enlarges it; any other entry brings
    // back the usual size.
    setGrown(entry.img.empty() && entry.status == "down");
}
