/*
 * Holds one rich-text label, and hides the whole bubble some time after its latest text.
 */
#include "qkgame/view/render/parts/BubbleRo.h"

#include "core/Platform.h"
#include "core/ui/Pieces.h"
#include "core/ui/RichText.h"
#include "qkgame/define/LabelDefine.h"
#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/view/render/parts/HeadLabels.h"

static constexpr float bubbleSeconds = 3;

BubbleRo::BubbleRo()
    : label_(createChatLabelWithRichText("", HeadLabels::NPC_CHAT_FONT_SIZE, HeadLabels::SPEECH_COLOR,
                                         BattleDefine::NPC_CHAT_SINGLE_TEXT_COUNT)) {
    label_->setName("dialogLabel");
    getNode()->setZOrder(RenderObjectConsts::ZOrders::Bubble);
    getNode()->addNode(label_);
}

void BubbleRo::updateContent(const std::string& markup) {
    if (dead()) return;
    label_->setString(markup);
    scope_.end();  // the timer of an earlier speech must not end this one
    // Counts from the latest text: with speeches at seconds 0 and 2, the bubble hides at second 5,
    // not at 3.
    timers().after(scope_, bubbleSeconds, [this] { setVisible(false); });
}
