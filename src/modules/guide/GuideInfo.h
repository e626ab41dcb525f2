#pragma once

#include "core/Kept.h"
#include "modules/guide/GuideDefine.h"

struct GuidePosition {
    int guideId = GUIDE_ID::OVER_GUIDE, stepIdx = -1;
    bool operator==(const GuidePosition&) const = default;
};

// Where the guide of new players stands: moduleInfo<GuideInfo>()
class GuideInfo {
public:
    void setCurGuideStep(int guideId = GUIDE_ID::OVER_GUIDE, int stepIdx = -1) { step_ = {guideId, stepIdx}; }
    GuidePosition getCurGuideStep() const { return step_; }
    bool checkInGuide(int guideId, int stepIdx) const {
        return isDuringNewGuide() && step_ == GuidePosition{guideId, stepIdx};
    }
    bool isDuringNewGuide() const;  // his main quest is one of the first chapters

    // Whether a guide holds up the main quest line.
    bool isGuide() const { return isGuide_; }
    void setGuide(bool holds) { isGuide_ = holds; }

    // Whether the arrow at the main quest leads to the sword pool.
    void setSwordTaskInGuide(bool leads) { swordTaskInGuide_ = leads; }

    // The sword pool has sent him to a play, whose screen is to point at its button.
    bool poolGuiding = false;

private:
    GuidePosition step_;
    bool isGuide_ = false, swordTaskInGuide_ = false;
};
