#pragma once

#include "core/base/Motion.h"
#include "modules/dup/trace/RunPanel.h"
#include "modules/dup/trace/TraceCounter.h"
#include "modules/dup/trace/TraceNotes.h"

// The trace panel of dungeons for one player or a couple. In an advance dungeon, the box in the corner shows how
// to earn the stars.
class DupTraceUI : public RunPanel {
public:
    explicit DupTraceUI(Skin skin);
    void onShow();
    int dupId() const { return row_ ? row_->id : 0; }

private:
    void build() override;
    void onSlide(Motion how) override;
    void onHide() override;
    void onExitTapped() override;

    void initAwardType();
    void onUpdateInfo(const Event::DupTrace& trace);
    void onUpdateUI();
    void showWave();
    void showPassCondition();
    void refreshDupEndTrace();
    void onDupAdvanceStarRefreshTime(const Event::DupAdvanceStarRefreshTime& stars);

    void onNextWave(const Event::DupExpNextWave& next);
    void onGiftTaken();
    void showGift();

    TraceCounter& counter() { return rowOf<TraceCounter>(*expadd); }
    WaveNotes& notes() { return rowOf<WaveNotes>(*tracePanelExt); }

    Child<Control> expadd{this, "tracePanel/expadd"}, tracePanelExt{this, "tracePanelExt"},
        funcnotice{this, "funcnotice"};
    Child<Button> showAward{this, "tracePanel/showAward"};

    const DupRow* row_ = nullptr;  // null outside dungeons
    DupType kind_{};
    std::optional<Event::DupTrace> trace_;
    int wave_ = 0;  // the wave that the title shows
    bool isEnd_ = false;
};
