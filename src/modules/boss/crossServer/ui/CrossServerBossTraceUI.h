#pragma once

#include "modules/boss/world/ui/BossFightPanel.h"

// The panel of a fight against a cross-server boss.
class CrossServerBossTraceUI : public BossFightPanel {
public:
    using BossFightPanel::BossFightPanel;
    void onShow(int bossId);
    void onClose() override;
};
