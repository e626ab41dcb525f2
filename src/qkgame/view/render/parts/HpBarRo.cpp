/*
 * Makes the two pictures of the bar with the first usable update; later updates only change how
 * much of the front one shows.
 */
#include "qkgame/view/render/parts/HpBarRo.h"

#include "qkgame/define/LabelDefine.h"

void HpBarRo::updateHpBar(std::int64_t hp, std::int64_t maxHp, std::string_view picture) {
    if (maxHp <= 0 || dead()) return;
    if (!fill_) {
        background_ = make<PictureNode>(BattleDefine::HP_BAR_IMG_BG);
        fill_ = make<PictureNode>(picture.empty() ? BattleDefine::HP_BAR_IMG_RED : picture);
        float middle = getContentHeight() / 2;
        for (const Ref<PictureNode>& node : {background_, fill_}) {
            node->setPosition(0, middle);
            getNode()->addNode(node);
        }
    }
    if (!picture.empty()) fill_->show(picture);
    // Clamped: 150 of 100 gives a full bar, negative hit points an empty one.
    fill_->picture.shown.width = float(std::clamp(double(hp) / double(maxHp), 0.0, 1.0));
}
