#pragma once

#include "core/frames/TracePanel.h"
#include "modules/dupPages/PageParts.h"

// The panel at the left edge while the player is in the guild's dungeon. A tap on it starts auto-fight.
class GuildDupTraceUI : public TracePanel {
public:
    explicit GuildDupTraceUI(Skin skin);
    void onShow();
    void onUpdateTrace(const SC_GUILDEXP_TRACE& trace);

private:
    void build() override;
    void onHide() override;
    std::int64_t showTimeLeft();  // returns the seconds
    void tick();

    Child<Button> exit{this, "passcondition/exit"}, showAward{this, "passcondition/showAward"};
    Child<Label> conditionTitle{this, "passcondition/conditionTitle"}, resTImeTitle{this, "passcondition/resTImeTitle"};
    Child<Label> passTime{this, "passcondition/passTime"}, waveNum{this, "passcondition/waveNum"};
    Child<Label> buffText{this, "passcondition/buffText"}, todayPassNumText{this, "passcondition/todayPassNumText"};
    Child<Label> passConditionText{this, "passcondition/passConditionText"};

    std::optional<ServerTime> endTime_;  // when the wave ends; none: there is no wave
    int wave_ = 0;
};
