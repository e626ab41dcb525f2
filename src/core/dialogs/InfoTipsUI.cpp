/*
 * Shows help texts in two forms: a window with a title, and a bubble without one. Each fits its
 * background to the text and leaves the final position to the functions of Popup.h. The bubble is
 * opened either by the UI manager or by showInfoTips(), which adds it to the message layer itself
 * and watches its owner with a timer.
 */
#include "core/dialogs/InfoTipsUI.h"

#include "core/Layouts.h"
#include "core/base/Stage.h"
#include "core/dialogs/Popup.h"
#include "core/scene/MainScene.h"
#include "core/ui/Pieces.h"
#include "core/ui/RichText.h"

static constexpr float textMargin = 28, titleSpace = 80, titleTop = 20, lineSpace = 6;
// bubbleSides, bubbleEnds: the text's margins, shadow included. bubbleWidest: its maximum width.
static constexpr float bubbleSides = 26, bubbleEnds = 20, bubbleWidest = 440;
static constexpr const char *bubbleName = "InfoTipsUI2", *bubbleLayout = "common/InfoTipsUI2Skin";

namespace {

class InfoTipsUI : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

    void onShow(const InfoTips& tips) {
        title->setString(tips.title);
        text->setString(tips.text);
        // The width is the skin's, the height follows the text: 200 of text give 200 + 80 + 28 =
        // 308.
        Size size{box->getSkin()->width, text->getContentSize().height + titleSpace + textMargin};
        for (const char* part : {"tips", "tips/tipsbg", "tips/tipsInfo"}) need(part).setContentSize(size);
        fitBackground(*find("tips/tipsbg/qk.list6"), size);
        text->setAnchorPoint(0, 0);
        text->setPosition(textMargin, textMargin);
        group->setPositionY(size.height - titleTop - group->getContentSize().height);
        placeBeside(*box, tips.anchor.get(), tips.offset);
    }

private:
    void build() override {
        text->setVerticalSpace(lineSpace);
        box->touchEnabled = false;  // a tap on the text reaches the mask, which closes the window
    }

    Child<Control> box{this, "tips"}, group{this, "tips/tipsInfo/titlegroup"};
    Child<RichText> text{this, "tips/tipsInfo/awardtxt"}, title{this, "tips/tipsInfo/titlegroup/tipTitle"};
};

class InfoTips2UI : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

    void onShow(const InfoTips2& tips) {
        Size words = fitText(*text, tips.text, bubbleWidest);
        Size size{words.width + bubbleSides * 2, words.height + bubbleEnds * 2};
        background->setContentSize(size);
        if (DisplayObject* owner = tips.owner.get()) {
            // The opposite point of the owner is taken: for (0.5, 1) the middle of its lower edge.
            // A bubble of 200 by 60 then has its lower left corner 100 to the left of that point
            // and 60 below it, before the offset.
            Vec2 point = tips.anchorPoint, at = owner->convertToWorldSpace(owner->innerPoint(1 - point.x, 1 - point.y));
            placeInWindow(*background, at + tips.offset - Vec2{size.width * point.x, size.height * point.y});
        } else {
            placeBeside(*background, nullptr);
        }
        text->setAnchorPoint(0, 0);
        // The text isn't a child of the background, so it must copy the scale, which placing may
        // have reduced; at 0.5 the margins shrink to 13 and 10.
        text->setScale(background->getScale());
        text->setPosition(background->getPosition() + Vec2{bubbleSides, bubbleEnds} * background->getScale());
    }

private:
    void build() override {
        text->setHorizontalAlignment(engine::HAlign::left);
        text->touchEnabled = false;  // as in InfoTipsUI
    }

    Child<DisplayObject> background{this, "tipsbg"};
    Child<RichText> text{this, "tipstxt"};
};

}

void showInfoTips(DisplayObject& node, const std::string& text, Vec2 anchorPoint, Vec2 offset) {
    // Comes before the check, so that an old bubble disappears even if the new one isn't shown.
    hideInfoTips();
    if (!node.isShown()) return;  // a button that was hidden while the finger held it
    auto bubble = make<InfoTips2UI>(loadLayout(std::string("ui/") + bubbleLayout));
    bubble->setName(bubbleName);
    mainScene().messageLayer().addChild(bubble, 40);
    bubble->touchEnabled = false;
    // Called directly, as the UI manager doesn't open this one. It must follow addChild(), because
    // placing converts window coordinates through the parents.
    bubble->onShow({&node, text, anchorPoint, offset});
    // The reference is weak, so the timer notices a destroyed owner instead of keeping it alive.
    bubble->addTimer([owner = WeakRef<DisplayObject>(&node)] {
        if (!owner || !owner->isShown()) hideInfoTips();
    }, 0.2);
}

void hideInfoTips() { mainScene().messageLayer().removeChildByName(bubbleName); }

void addInfoTipsUI(UIManager& manager) {
    manager.add<InfoTipsUI>(
        Screen::InfoTipsUI,
        {.foreground = Foreground::presentation, .layout = "common/InfoTipsSkin", .isAnchored = true, .zOrder = 800},
        {.title = "竞技场规则",
         .text = "1. 每日可以挑战十次，零点恢复。<br/>2. 胜利得荣誉，失败也有少许。<br/>3. 名次每晚九点结算。"});
    manager.add<InfoTips2UI>(
        Screen::InfoTips2UI,
        {.foreground = Foreground::presentation, .layout = bubbleLayout, .isPlayAudio = false, .zOrder = 800},
        {.owner = {}, .text = "免疫一切控制效果。"});
}
