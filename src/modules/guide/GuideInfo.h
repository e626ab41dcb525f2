#pragma once

#include "core/Kept.h"
#include "modules/guide/GuideDefine.h"

struct GuidePosition {
    int guideId = GUIDE_ID::OVER_GUIDE, stepIdx = -1;
    bool operator==(const GuidePosition&) const = default;
};

// The state of the guide for new players: guideInfo()
class GuideInfo : public NewAtLogin {
public:
    // By default, ends the guide.
    void setCurGuideStep(int guideId = GUIDE_ID::OVER_GUIDE, int stepIdx = -1) { step_ = {guideId, stepIdx}; }
    GuidePosition getCurGuideStep() const { return step_; }
    bool checkInGuide(int guideId, int stepIdx) const {
        return isDuringNewGuide() && step_ == GuidePosition{guideId, stepIdx};
    }
    bool isDuringNewGuide() const;  // the main quest is in the first chapters

    // Whether a guide makes the main quest line wait.
    bool isGuide() const { return isGuide_; }
    void setGuide(bool holds) { isGuide_ = holds; }

    // Whether the arrow at the main quest leads to the sword pool. Nothing reads it.
    void setSwordTaskInGuide(bool leads) { swordTaskInGuide_ = leads; }

    // The sword pool sends the player to an activity: the window that opens next points at its start button.
    void beginPoolGuide() { poolGuiding_ = true; }
    bool takePoolGuide() { return std::exchange(poolGuiding_, false); }  // true: the caller has to point

private:
    GuidePosition step_;
    bool isGuide_ = false, swordTaskInGuide_ = false, poolGuiding_ = false;
};
inline GuideInfo& guideInfo() { return kept<GuideInfo>(); }
