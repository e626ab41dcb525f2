#include "modules/welfareHall/ui/CdkeyUI.h"

#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/Gate.h"
#include "modules/welfareHall/WelfareHallInfo.h"
#include "platform/base/Utf8.h"

static constexpr int minCodeLength = 5, maxCodeLength = 40;

void CdkeyUI::build() {
    edit_ = commonUI().createEditBox(*input, maxCodeLength);
    txttitle1->setString(lang(25116));
    txttitle2->setString(lang(25117));
    ok->setString(lang(texts::claim));
    ok->onClick = [this] { exchange(); };
}

void CdkeyUI::exchange() {
    constexpr int textTooShort = 25118;
    if (!Gate().entry(ENTRY_WELFARE_CDKEY).checkOrSay()) return;
    if (utf8::count(edit_->getText()) < minCodeLength) return say(textTooShort);
    network().sendMsg(CS_GET_CDKEY{edit_->getText()});
}
