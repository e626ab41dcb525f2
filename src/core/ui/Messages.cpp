#include "core/ui/Messages.h"

#include "core/Kept.h"
#include "core/base/Stage.h"
#include "core/scene/MainScene.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/Motions.h"
#include "core/ui/RichText.h"

using namespace engine;

static constexpr float lineHeight = 44, lineGap = 4, softEnds = 64;
static constexpr Color dark{36, 18, 31, 255}, light{248, 236, 212, 255}, jade{143, 227, 181, 255};

void showLine(Control& layer, std::vector<WeakRef<Control>>& shown, Ref<DisplayObject> text, std::string name,
              const MessageLines& lines) {
    std::erase_if(shown, [](auto& line) { return !line; });
    if (shown.size() >= lines.most) {
        shown.front()->clear();
        shown.erase(shown.begin());
    }
    for (auto& line : shown) line->runAction(eased(Ease::sineOut, moveBy(0.15f, {0, lineHeight + lineGap})));

    auto line = create<Control>();
    line->setName(std::move(name));
    line->touchEnabled = false;
    line->setContentSize({text->getContentSize().width + softEnds * 2, lineHeight});
    line->setAnchorPoint(0.5f, 0.5f);
    line->addChild(Image9::createWithFrame("bg", "sb_veil.message_0,56,0,56,48,44", line->getContentSize()));
    line->addChild(text);
    text->setAnchorPoint(0.5f, 0.5f);
    text->moveToCenter();
    layer.addChild(line, 100);
    float half = std::min(line->getContentSize().width, stage().width()) / 2;
    float fits = half * 2 / line->getContentSize().width;  // a line longer than the window is made smaller
    line->setPosition(std::clamp(lines.at.x, half, stage().width() - half), lines.at.y);
    shown.push_back(line.get());

    line->setScale(0.8f * fits);
    line->runAction(eased(Ease::backOut, scaleTo(0.15f, fits)));
    line->runAction(sequence(delay(lines.seconds), fadeOut(0.3f), removeSelf()));
}

struct GainLines {
    std::vector<WeakRef<Control>> shown;
    int number = 0;
};

void showMsg(const std::string& markup) {
    if (markup.empty()) return;
    auto text = create<RichText>();
    text->setName("text");
    text->setDefaultFontSize(20);
    text->enableStroke(dark, 2);
    text->ignoreContentAdaptWithSize(true);
    text->setString(markup);
    auto& lines = kept().get<GainLines>(typeNumber<GainLines>(), [] { return GainLines(); });
    showLine(mainScene().messageLayer(), lines.shown, text, "msg" + std::to_string(++lines.number),
             {.at = {stage().width() / 2 + 330, stage().height() / 2 - 60}, .seconds = 2.5f, .most = 6});
}

// ---- beside a node

static void rise(DisplayObject& node, const std::string& text, Color color, Vec2 place) {
    auto label = Label::createWithText("rise", text, 24, color);
    label->enableStroke(dark, 2);
    label->setAnchorPoint(0.5f, 0.5f);
    addPassing(mainScene().messageLayer(), label, node.convertToWorldSpace(place));
    label->setScale(0.6f);
    label->runAction(eased(Ease::backOut, scaleTo(0.2f, 1)));
    label->runAction(eased(Ease::sineOut, moveBy(1.2f, {0, 56})));
    label->runAction(sequence(delay(0.9f), fadeOut(0.3f), removeSelf()));
}

void showMsgOnNode(const std::string& text, DisplayObject& node) {
    rise(node, text, light, node.innerPoint(0.5f, 0.5f));
}

void showPowerUp(DisplayObject& node, std::int64_t by) {
    rise(node, "+" + std::to_string(by), jade, node.innerPoint(1, 0.5f) + Vec2{30, 0});
}

void createFlyAddNumAction(Label& label, std::int64_t number) {
    rise(label, "+" + std::to_string(number), jade, label.innerPoint(0.5f, 1));
}

void artWordScaleInEffect(DisplayObject& node, std::string_view word) {
    auto picture = Image::createWithFrame("artWord", word);
    picture->setAnchorPoint(0.5f, 0.5f);
    addPassing(mainScene().messageLayer(), picture, node.convertToWorldSpace(node.innerPoint(0.5f, 0.5f)));
    picture->setScale(2.2f);
    picture->setOpacity(0);
    picture->runAction(fadeIn(0.12f));
    picture->runAction(sequence(eased(Ease::backOut, scaleTo(0.25f, 1)), delay(0.7f),
                                together({fadeOut(0.25f), moveBy(0.25f, {0, 30})}), removeSelf()));
}
