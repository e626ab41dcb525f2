#include "core/dialogs/InfoTipsUI.h"

#include "core/Layouts.h"
#include "core/base/Stage.h"
#include "core/scene/MainScene.h"
#include "core/ui/Pieces.h"
#include "core/ui/RichText.h"

static constexpr float edge = 16, textMargin = 28, titleSpace = 100;
static constexpr const char* bubbleName = "InfoTipsUI2";

// Beside the anchor where there is room, and wholly in the window.
static void placeBeside(DisplayObject& box, const InfoTips& tips) {
    Size window = stage().winSize(), size = box.getContentSize();
    Vec2 corner{(window.width - size.width) / 2, (window.height - size.height) / 2};
    if (DisplayObject* anchor = tips.anchor.get()) {
        Size own = anchor->getContentSize();
        Vec2 low = anchor->convertToWorldSpace({0, 0}), high = anchor->convertToWorldSpace({own.width, own.height});
        bool right = high.x + edge + size.width <= window.width;
        corner = {right ? high.x + edge : low.x - edge - size.width, high.y - size.height};
    }
    corner += tips.offset;
    corner.x = std::clamp(corner.x, edge, std::max(edge, window.width - size.width - edge));
    corner.y = std::clamp(corner.y, edge, std::max(edge, window.height - size.height - edge));
    box.setPosition(box.parentNode()->convertToNodeSpace(corner));
}

class InfoTipsUI : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

    void onShow(const InfoTips& tips) {
        title->setString(tips.title);
        text->setString(tips.text);
        float height = text->getContentSize().height + titleSpace + textMargin, width = box->getSkin()->width;
        box->setContentSize({width, height});
        for (const char* part : {"tips/tipsbg", "tips/tipsInfo"}) find(part)->setContentSize({width, height});
        fitGround(*find("tips/tipsbg/qk.list6"), {width, height});
        text->setAnchorPoint(0, 0);
        text->setPosition(textMargin, textMargin);
        group->setPositionY(height - 36 - group->getContentSize().height);
        placeBeside(*box, tips);
    }

private:
    Child<Control> box{this, "tips"}, group{this, "tips/tipsInfo/titlegroup"};
    Child<RichText> text{this, "tips/tipsInfo/awardtxt"}, title{this, "tips/tipsInfo/titlegroup/tipTitle"};
};

void showInfoTips(DisplayObject& node, const std::string& text, Vec2 anchorPoint, Vec2 offset) {
    hideInfoTips();
    auto bubble = make<Panel>(loadLayout("ui/common/InfoTipsUI2Skin"));
    bubble->setName(bubbleName);
    bubble->touchEnabled = false;
    mainScene().messageLayer().addChild(bubble, 40);
    auto* words = dynamic_cast<RichText*>(bubble->find("tipstxt"));
    DisplayObject* ground = bubble->find("tipsbg");
    require(words && ground, "not the bubble's layout");
    words->ignoreContentAdaptWithSize(true);
    words->setString(text);
    Size size = words->getContentSize(), own = node.getContentSize();
    ground->setAnchorPoint(0, 0);
    ground->setContentSize({size.width + 36, size.height + 26});
    Vec2 at = bubble->convertToNodeSpace(node.convertToWorldSpace({own.width / 2, own.height / 2})) + offset;
    at = at - Vec2{(size.width + 36) * anchorPoint.x, (size.height + 26) * anchorPoint.y};
    ground->setPosition(at);
    words->setAnchorPoint(0, 0);
    words->setPosition(at + Vec2{18, 13});
}

void hideInfoTips() { mainScene().messageLayer().removeChildByName(bubbleName); }

void addInfoTipsUI(UIManager& manager) {
    manager.add<InfoTipsUI>(Screen::InfoTipsUI, {.layout = "common/InfoTipsSkin", .isAnchored = true, .zOrder = 800},
        {.title = "竞技场规则", .text = "1. 每日可以挑战十次，零点恢复。<br/>2. 胜利得荣誉，失败也有少许。<br/>3. 名次每晚九点结算。"});
}
