#include "modules/guide/ui/GuideArrowUI.h"

#include "core/ui/Pieces.h"
#include "qkgame/define/MapDefine.h"

static constexpr float GUIDE_ARROWS_LABEL_FONT_SIZE = 20, countingFontSize = 18;
static constexpr Color GUIDE_ARROWS_LABEL_COLOR{254, 239, 195};
static constexpr float GUIDE_ARROWS_LABEL_LENGTH = 55;                        // from the tip to the text
static constexpr float GUIDE_ARROWS_LENGTH1 = -5, GUIDE_ARROWS_LENGTH2 = 10;  // from the widget's edge to the tip
static constexpr float GUIDE_ARROWS_TIME1 = 1, GUIDE_ARROWS_TIME2 = 1;        // out, and back
static constexpr float plateMargin = 20, plateThickness = 56;  // with the shadow around it

std::string writtenDownwards(std::string_view text) {
    std::string lines;
    for (char byte : text) {
        bool beginsCharacter = (byte & 0xc0) != 0x80;
        if (beginsCharacter && !lines.empty()) lines += '\n';
        lines += byte;
    }
    return lines;
}

GuideArrowUI::GuideArrowUI(std::string text, GUIDE_ARROW_DIR side, Call<void()> action)
    : text_(std::move(text)), side_(side), action_(std::move(action)) {}

Vec2 GuideArrowUI::away() const {
    switch (side_) {
    case GUIDE_ARROW_DIR::RIGHT: return {1, 0};
    case GUIDE_ARROW_DIR::TOP: return {0, 1};
    case GUIDE_ARROW_DIR::BOTTOM: return {0, -1};
    default: return {-1, 0};
    }
}

// Its own origin is the tip.
void GuideArrowUI::init() {
    setName(childName);
    touchEnabled = false;
    plate_ = add(Image9::createWithFrame("bg", "sb_guide.plate_20,24,20,24,16,4", {}));
    plate_->setAnchorPoint(0.5f, 0.5f);
    plate_->setVisible(!text_.empty());

    auto tip = add(Image::createWithFrame("tip", "guide.arrow"));  // painted pointing down
    tip->setAnchorPoint(0.5f, 0);
    tip->setRotation(away().y < 0 ? 180 : 90 * away().x);

    label_ = add(Label::createWithText("text", "", GUIDE_ARROWS_LABEL_FONT_SIZE, GUIDE_ARROWS_LABEL_COLOR));
    label_->setHorizontalAlignment(engine::HAlign::centre);
    label_->setAnchorPoint(0.5f, 0.5f);
    showText();
}

void GuideArrowUI::showText(std::optional<int> secondsLeft) {
    std::string shown = isUpright() ? writtenDownwards(text_) : text_;
    if (secondsLeft) shown += (isUpright() ? "\n(" : "(") + std::to_string(*secondsLeft) + ")";
    label_->setString(shown);

    float length = isUpright() ? label_->getContentSize().height : label_->getContentSize().width;
    float plateLength = length + 2 * plateMargin;
    plate_->setContentSize(isUpright() ? Size{plateThickness + 4, plateLength} : Size{plateLength, plateThickness});
    Vec2 middle = away() * (GUIDE_ARROWS_LABEL_LENGTH + length / 2);
    label_->setPosition(middle);
    plate_->setPosition(middle);
}

void GuideArrowUI::attach(Control& view, const GuideOptions& options, const Control* lastView) {
    constexpr Vec2 fromLastView{-200, 50};
    constexpr int overNeighbours = 1000;
    view.addChild(this, BattleDefine::MAP_ZORDER_MAX);
    view.events().listen<Event::TouchEvent>(lifetime(), [this](const auto& event) { onTouchCallBack(event); });
    if (options.waitTime > 0) createTimer(int(options.waitTime));

    std::optional<Vec2> from;
    if (options.isShowAni && lastView && lastView->getParent() && view.getParent()) {
        from = view.convertToNodeSpace(lastView->convertToWorldSpace({0, 0})) + fromLastView;
        view.getParent()->setZOrder(overNeighbours);
    }
    Vec2 edge = view.innerPoint(0.5f + away().x / 2, 0.5f + away().y / 2);
    swing(edge + away() * GUIDE_ARROWS_LENGTH1 + options.offsetData, from);
}

void GuideArrowUI::swing(Vec2 start, std::optional<Vec2> from) {
    using namespace engine;
    constexpr float flightSeconds = 0.7f;
    Vec2 end = start + away() * (GUIDE_ARROWS_LENGTH2 - GUIDE_ARROWS_LENGTH1);
    auto pulse = repeatForever(sequence(moveTo(GUIDE_ARROWS_TIME1, end), moveTo(GUIDE_ARROWS_TIME2, start)));
    setPosition(from.value_or(start));
    runAction(from ? sequence(moveTo(flightSeconds, start), pulse) : pulse);
}

static void pressAsAFingerWould(Ref<Control> view) {
    for (TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
        TouchRecord touch{.etype = phase};
        if (!view->dead()) view->touch(touch);
    }
}

void GuideArrowUI::createTimer(int seconds) {
    isCountingDown_ = true;
    label_->setFontSize(countingFontSize);
    setCountdown(*this, seconds, [this](int left) {
        showText(left);
        if (left == 0) delayCall([this] { pressAsAFingerWould(getParent()); }, 0.1f);
    });
}

void GuideArrowUI::onTouchCallBack(const Event::TouchEvent& event) {
    if (event.touch.etype == TouchPhase::began) takeStep();
}

// It goes before its action runs, which may put the next arrow on the same widget.
void GuideArrowUI::takeStep() {
    Call<void()> action = action_;
    removeFromParent();
    action();
}
