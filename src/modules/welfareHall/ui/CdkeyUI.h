#pragma once

#include "core/ui/EditBox.h"

class CdkeyUI : public Panel {
public:
    using Panel::Panel;
    void onShow() { edit_->setText(""); }

private:
    void build() override;
    void exchange();
    Ref<EditBox> edit_;
    Child<Label> input{this, "input"}, txttitle1{this, "txttitle1"}, txttitle2{this, "txttitle2"};
    Child<Button> ok{this, "ok"};
};
