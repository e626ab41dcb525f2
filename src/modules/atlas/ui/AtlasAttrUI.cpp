/*
 * Shows two progress lines and a list of attribute sums, read anew from atlasInfo() when the panel
 * opens and on either of two atlas events. The panel stores none of these figures, so refresh()
 * can run at any moment while it is shown.
 */
#include "modules/atlas/ui/AtlasAttrUI.h"

#include "core/utils/Lang.h"
#include "modules/atlas/AtlasInfo.h"

void AtlasAttrUI::onShow() {
    listen<Event::AtlasUIRefresh, Event::AtlasUIUpdateProAndPower>(&AtlasAttrUI::refresh);
    refresh();
}

void AtlasAttrUI::refresh() {
    constexpr int textTitle = 130020, textActivated = 100067, textCompleted = 100068;
    struct Attribute : Bound {
        Child<Label> lblAttrType{this, "lblAttrType"}, lblAttrValue{this, "lblAttrValue"};
        Child<DisplayObject> bg{this, "bg"};
    };
    AtlasCounts counts = atlasInfo().getCardHadAndFinishedCnt();
    lblTitle->setString(lang(textTitle));
    lblHadInfo->setString(lang(textActivated, counts.activated, counts.total));
    lblFinishedInfo->setString(lang(textCompleted, counts.completed, counts.total));
    fill(*tbList, atlasInfo().getProList(), [](Attribute& row, const AtlasAttribute& sum, int number) {
        row.lblAttrType->setString(AtlasDefine::attributeName(sum.type));
        row.lblAttrValue->setString("+" + std::to_string(sum.value));
        // Every second row shows its bg, which gives the list stripes.
        row.bg->setVisible(number % 2 == 0);
    }, {.fade = 0.2f, .step = 0.05f, .slide = 60});
}
