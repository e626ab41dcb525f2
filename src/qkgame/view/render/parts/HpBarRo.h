#pragma once
// The bar of hit points under a name. Its position is the middle of its lower edge.

#include "qkgame/view/render/BaseRo.h"
#include "qkgame/view/render/PictureNode.h"

class HpBarRo : public BaseRo {
public:
    // `picture` fills the bar; without it, the old one stays. A `maxHp` of 0 changes nothing.
    void updateHpBar(std::int64_t hp, std::int64_t maxHp, std::string_view picture = {});
    Size getContentSize() const { return background_ ? background_->getContentSize() : Size{}; }
    float getContentHeight() const { return fill_ ? fill_->getContentSize().height : 0; }
    float getPercentage() const { return fill_ ? fill_->picture.shown.width * 100 : 0; }

private:
    Ref<PictureNode> background_, fill_;
};
