#pragma once

#include "modules/illusion/IllusionInfo.h"
#include "modules/mount/results/CelebrationUI.h"

enum IllusionOperate { ILLUSION_OPERATE_TYPE_ACTIVATE = 1, ILLUSION_OPERATE_TYPE_UPSTAR };

struct IllusionNews {
    int id = 0;
    // the values before the new star; none: only the title and a power of 0 show
    std::optional<IllusionDetail> detail = {};
    IllusionOperate kind = ILLUSION_OPERATE_TYPE_ACTIVATE;
};
SCREEN(IllusionActiveOrStepUpResultUI, IllusionNews);

class IllusionActiveOrStepUpResultUI : public CelebrationUI {
public:
    using CelebrationUI::CelebrationUI;
    void onShow(const IllusionNews& news);

private:
    struct Row;
    void showAttributes(const IllusionDetail& detail);

    Child<Control> attrGroup{this, "result/attrGroup"};
};
