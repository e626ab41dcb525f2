/*
 * Takes a typed code and sends it to the server, provided the entry gate and the length check let
 * it through.
 */
#include "modules/welfareHall/ui/CdkeyUI.h"

#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/Gate.h"
#include "modules/welfareHall/WelfareHallInfo.h"
#include "platform/base/Utf8.h"

static constexpr int minCodeLength = 5, maxCodeLength = 40;

void CdkeyUI::build() {
    constexpr int textTypeCode = 25116, textOnceOnly = 25117;
    edit_ = commonUI().createEditBox(*input, maxCodeLength);
    txttitle1->setString(lang(textTypeCode));
    txttitle2->setString(lang(textOnceOnly));
    ok->setString(lang(texts::claim));
    ok->onClick = [this] { exchange(); };
}

void CdkeyUI::exchange() {
    constexpr int textTooShort = 25118;
    if (!Gate().entry(ENTRY_WELFARE_CDKEY).checkOrSay()) return;
    // Four characters are refused and five pass. The upper limit needs no check here, as the edit
    // box is created with it.
    if (utf8::count(edit_->getText()) < minCodeLength) return refuse(textTooShort);
    network().sendMsg(CS_GET_CDKEY{edit_->getText()});
}
