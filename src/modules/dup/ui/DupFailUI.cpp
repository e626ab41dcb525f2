/*
 * Fills the defeat panel with one item for each prompt id and ends the run in one of two ways. The
 * button and the end of the countdown both go through leave, while a tap on an item goes through
 * follow with that item's id. Both close the panel first and then hand over to Dup.
 */
#include "modules/dup/ui/DupFailUI.h"

#include "core/managers/AudioEngineManager.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/utils/SharedTexts.h"
#include "modules/dup/DupLogic.h"
#include "modules/dup/ui/AwardCells.h"
#include "modules/onHook/OnHook.h"

#include <fmt/format.h>

static constexpr int textLeaveDungeon = 130200;
static constexpr int secondsOfDefeat = 10;

namespace {
struct AdviceItem : Bound {
    Child<Image> icon{this, "icom"};
    Child<Label> name{this, "name"};
};
}

void DupFailUI::build() {
    exit->setString(lang(textLeaveDungeon));
    exit->onClick = [this] { leave(); };
}

void DupFailUI::onShow(const std::vector<int>& promptIds) {
    onHook().stopOnHook();
    audioEngineManager().stopAllEffects();
    audioEngineManager().playEffect(Sound::LOSE);
    setCountdown(*this, secondsOfDefeat, [this](int left) {
        exitTxt->setString(lang(texts::closesIn, left));
        if (left == 0) leave();
    });

    // The list needs its items before the loop reads getItems by the same index.
    spreadItems(*itemList, int(promptIds.size()));
    for (std::size_t i = 0; i < promptIds.size(); ++i) {
        int promptId = promptIds[i];
        const DupDefine::DupAdvice* advice = DupDefine::DupRecommend(promptId);
        DisplayObject& node = *itemList->getItems()[i];
        AdviceItem& item = rowOf<AdviceItem>(node);
        // An id without advice still takes its place, with an empty name and its icon left as it
        // was.
        if (advice) item.icon->setSpriteFrameByName(fmt::format("dup.advice{}", promptId));
        item.name->setString(advice ? lang(advice->name) : "");
        onTap(node, [this, promptId] { follow(promptId); });
    }
}

void DupFailUI::leave() {
    closeUI();
    Dup::dupExit();
}

void DupFailUI::follow(int promptId) {
    closeUI();
    Dup::leaveForAdvice(promptId);
}
