/*
 * A page with one edit box, emptied whenever it is shown.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/EditBox.h"
#include "core/ui/Label.h"

class CdkeyUI : public Panel {
public:
    using Panel::Panel;
    void onShow() { edit_->setText(""); }

private:
    void build() override;
    void exchange();
    /* Created in build(), which must therefore have run before onShow() clears the text. */
    Ref<EditBox> edit_;
    Child<Label> input{this, "input"}, txttitle1{this, "txttitle1"}, txttitle2{this, "txttitle2"};
    Child<Button> ok{this, "ok"};
};
