/*
 * The fight panel for a cross-server boss, given by its id on opening.
 */
#pragma once

#include "modules/boss/world/ui/BossFightPanel.h"

class CrossServerBossTraceUI : public BossFightPanel {
public:
    using BossFightPanel::BossFightPanel;
    void onShow(int bossId);
    void onClose() override;  // walks to the exit
};
