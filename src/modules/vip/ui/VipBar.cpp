/*
 * Draws the progress towards the next VIP level: the figures, the bar with a light at its tip, and
 * a line saying how much is missing. Everything is computed afresh from vipInfo() and the VIP
 * table, so refresh() can be called after any change. At the highest level the bar is full and a
 * fixed tip replaces the line.
 */
#include "modules/vip/ui/VipBar.h"

#include "config/VipRow.h"
#include "core/utils/Lang.h"
#include "modules/vip/Vip.h"

static constexpr int textMissing = 100352, textPrivileges = 100353;
static constexpr float wordGap = 8;

static void keepGlowing(DisplayObject& light) {
    // The centred anchor also marks a light that already pulses, so repeated refreshes don't stack
    // animations.
    if (light.getAnchorPoint().x == 0.5f) return;
    using namespace engine;
    light.setAnchorPointInplace(0.5f, 0.5f);
    light.runAction(repeatForever(sequence(scaleTo(0.7f, 1.25f), scaleTo(0.7f, 0.9f))));
}

void VipBar::refresh() {
    const VipInfo& vip = vipInfo();
    // The number of rows serves as the highest level, which requires levels numbered from 1
    // without gaps.
    int level = vip.getVipLv(), highest = int(conf::vip_data().rows().size());
    bool isFull = level >= highest;
    int target = isFull ? highest : level + 1;
    const VipRow* row = conf::vip_data().find(target);
    std::int64_t need = row ? row->exp : 0, have = isFull ? need : vip.getVipExp();
    // With 150 of 600 the ratio is 0.25, so the bar stands at 25 and the light a quarter along it.
    // A need of 0 counts as full and avoids a division by zero.
    double ratio = need > 0 ? std::min(double(have) / double(need), 1.0) : 1;

    vipTxt->setString(std::to_string(level));
    valTxt->setString(std::to_string(have) + "/" + std::to_string(need));
    // Rounded down, so that 99.9 percent doesn't look complete.
    progress->setPercent(std::floor(ratio * 100));
    keepGlowing(*lightImg);
    lightImg->setPositionX(pbBg->getPositionX() + pbBg->getContentSize().width * float(ratio));
    lightImg->setVisible(have > 0);

    fullLvTip->setVisible(isFull);
    tips1Txt->setString(lang(textMissing, need - have));
    nextVipTxt->setString(std::to_string(target));
    tips2Txt->setString(lang(textPrivileges));
    DisplayObject* words[] = {tips1Txt.get(), littleVipImg.get(), nextVipTxt.get(), tips2Txt.get()};
    // Lines the words up by their current widths, after the texts are set. The first word keeps
    // its place, so repeated calls don't shift the line.
    float x = tips1Txt->getPositionX();
    for (DisplayObject* word : words) {
        word->setVisible(!isFull);
        word->setPositionX(x);
        x += word->getContentSize().width + wordGap;
    }
}
