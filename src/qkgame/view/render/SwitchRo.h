#pragma once
// Holds render objects by number, from 1, and shows at most one of them.

#include "qkgame/view/render/BaseRo.h"

#include <map>

class SwitchRo : public BaseRo {
public:
    void setChildRo(int index, Ref<BaseRo> child);
    BaseRo* getChildRo(int index) const;
    void switchTo(int index);  // 0, or a number without a child: none

protected:
    void onClear() override;

private:
    std::map<int, Ref<BaseRo>> children_;
};
