#include "core/ui/PageView.h"

#include "core/Platform.h"
#include "core/ui/WidgetFactory.h"
#include "platform/base/Errors.h"
#include "platform/engine/Input.h"

static const WidgetKind pageView = widgetKind<PageView>("PageView");

static constexpr float swipeDistance = 50, flickDistance = 5, speedFactor = 20, settleSeconds = 0.3f;
static constexpr std::size_t pointsKept = 4;

PageView::PageView(Skin skin) : Control(std::move(skin)) { clipToBounds(); }

void PageView::init() {
    layer_ = create<Control>();
    layer_->setName("movenode");
    for (std::size_t i = 0; getSkin() && i < getSkin()->children.size(); ++i) {
        const LayoutNode& child = getSkin()->children[i];
        Skin skin(getSkin(), &child);
        if (child.type == "Image" || child.type == "Image9") addChild(makeWidget(skin), -1);
        else if (child.type == "Container") model_ = skin;
    }
    addChild(layer_);
    if (model_) addUnit();
}

void PageView::onClear() {
    pages_.clear();
    layer_ = nullptr;
    following_ = nullptr;
    Control::onClear();
}

Control* PageView::unit(int page) const { return page >= 1 && page <= unitNum() ? pages_[std::size_t(page - 1)].get() : nullptr; }

Vec2 PageView::placeOf(int page) const {
    Size size = getContentSize();
    return vertical_ ? Vec2{0, float(page - 1) * size.height} : Vec2{float(1 - page) * size.width, 0};
}

int PageView::nearest() const {
    Size size = getContentSize();
    Vec2 at = layer_->getPosition();
    float pages = vertical_ ? at.y / size.height : -at.x / size.width;
    return std::clamp(int(std::floor(pages + 0.5f)) + 1, 1, std::max(1, unitNum()));
}

Control& PageView::addUnit(Skin record) {
    auto page = create<Control>();
    page->setName("unit" + std::to_string(unitNum() + 1));
    page->setContentSize(getContentSize());
    page->setPosition(-placeOf(unitNum() + 1));
    if (!record) record = model_;
    if (record) page->addChild(makeWidget(record));
    layer_->addChild(page);
    pages_.push_back(page);
    Size size = getContentSize();
    layer_->setContentSize(vertical_ ? size : Size{size.width * float(unitNum()), size.height});
    if (current_ == 0) current_ = 1;
    return *page;
}

void PageView::removeUnit() {
    if (unitNum() <= 1) return;
    layer_->removeChild(*pages_.back());
    pages_.pop_back();
    if (current_ > unitNum()) moveTo(unitNum(), 0.2f);
}

void PageView::setUnitNum(int count) {
    while (unitNum() < count) addUnit();
    while (unitNum() > std::max(1, count)) removeUnit();
}

void PageView::setVertical(bool vertical) {
    vertical_ = vertical;
    for (int i = 1; i <= unitNum(); ++i) unit(i)->setPosition(-placeOf(i));
}

// ---- turning

void PageView::moveTo(int page, float seconds) {
    layer_->stopAllActions();
    using namespace engine;
    layer_->runAction(sequence(engine::moveTo(seconds, placeOf(page)), call([this] {
        current_ = nearest();
        dispatch(Event::FlipUnitEvent{current_});
    })));
}

void PageView::selectUnit(int page, float seconds) {
    if (unit(page)) moveTo(page, seconds);
}

// Half as fast beyond the first and the last page.
void PageView::drag(Vec2 point) {
    Vec2 way = point - start_;
    if (std::abs(way.x) > swipeDistance || std::abs(way.y) > swipeDistance) swiped_ = true;
    recent_.push_back(point);
    if (recent_.size() > pointsKept) recent_.erase(recent_.begin());
    float by = vertical_ ? way.y : -way.x;              // towards later pages
    bool outside = (current_ <= 1 && by < -swipeDistance) || (current_ >= unitNum() && by > swipeDistance);
    if (outside) by = std::copysign(swipeDistance + (std::abs(by) - swipeDistance) / 2, by);
    layer_->setPosition(layerStart_ + (vertical_ ? Vec2{0, by} : Vec2{-by, 0}));
}

void PageView::follow() {
    auto now = finger_ ? input().at(*finger_) : std::nullopt;
    if (now && (recent_.empty() || !(*now == recent_.back()))) drag(*now);
}

void PageView::settle(Vec2 point) {
    finger_.reset();
    stopAction(std::exchange(following_, nullptr));
    if (recent_.empty() || pages_.empty()) return;
    auto along = [&](Vec2 way) { return vertical_ ? way.y : -way.x; };
    float all = along(point - start_), last = along(point - recent_.front());
    recent_.clear();
    if (std::abs(all) > swipeDistance && std::abs(last) > flickDistance) {
        int page = std::clamp(current_ + (all > 0 ? 1 : -1), 1, unitNum());
        moveTo(page, speedFactor / (std::abs(last) + 2.5f * speedFactor));
    } else {
        moveTo(nearest(), settleSeconds);
    }
}

bool PageView::touch(TouchRecord& touch) {
    Ref<PageView> self = this;
    if (enabled && touch.etype == TouchPhase::began) {
        layer_->stopAllActions();
        start_ = touch.p;
        layerStart_ = layer_->getPosition();
        current_ = pages_.empty() ? 0 : nearest();
        swiped_ = false;
        recent_.clear();
        finger_ = touch.id;
        stopAction(following_);
        following_ = runAction(engine::repeatForever(engine::call([this] { follow(); })));
    } else if (enabled && finger_ && touch.etype == TouchPhase::moved) {
        drag(touch.p);
    } else if (finger_ && (touch.etype == TouchPhase::ended || touch.etype == TouchPhase::out)) {
        settle(touch.p);
    }
    // A swipe is no tap: the page's buttons, and whoever is above, hear that the finger has left.
    if (touch.etype == TouchPhase::ended && swiped_) touch.etype = TouchPhase::out;
    return dead() ? touchParent : Control::touch(touch);
}
