#pragma once
// The state of the player's growth lines, and the tables about them: mountInfo()

#include "config/FigureRow.h"
#include "core/Kept.h"
#include "modules/mount/MountEvents.h"

#include <array>

struct LineAdvertisementRow;

struct LineState {
    int step = 1;   // 0: no SC_ADVANCED_INFO has come since the login
    int lucky = 0;  // the blessing at this step
    // When the blessing expires, in server time, and the seconds left at the last check; 0: never.
    std::int64_t expiresAt = 0, checkTime = 0;
    int figure = 0;                        // 0: the line isn't active yet
    int usezz_times = 0, usecz_times = 0;  // aptitude and growth pills
    std::int64_t curPower = 0, nextPower = 0;
    LineAttributes curPro, tempPro, drugPro;  // curPro includes the other two
    std::vector<StepPreview> nextPro;
    bool isShowFigure = true;     // false: hidden, on this client only
    bool showNotice = true;       // false for some minutes after a notice about the line
    bool hasNewBlessing = false;  // the blessing has grown since the player last left the window

    int bigStep() const { return MountDefine::getBigStepByStep(step); }
    int star() const { return MountDefine::getStarByStep(step); }
    int pillsUsed(Mount::Pill pill) const { return pill == Mount::USE_PILL_TYPE_ZZ ? usezz_times : usecz_times; }
    const StepPreview* previewOf(int step) const;  // nullptr: the server has sent none
    LineAttributes getCurProWithoutTempPro() const;
};

struct PillLimit {
    int itemTId = 0;
    int max = 0;  // the total up to this step; 0: none yet
};

// Something new that a big step gives.
struct StepUpOpen {
    enum Kind { skill, zz, cz, award, title } kind;  // zz: the aptitude pill; cz: the growth pill
    int id;                                          // id of the skill, item or title
    int step = 0, streng_lv = 0;                     // for an award: the item's step and strength
};

// The offsets of a model in windows, and of its intro animation.
struct ModelOffsets {
    Vec2 stand, intro;
};

class MountInfo : public NewAtLogin {
public:
    void reset() {}    // hidden figures stay hidden after a reconnect
    void clearData();  // for a new login

    LineState& operator[](MountType type) { return lines_.at(std::size_t(type - 1)); }
    const LineState& operator[](MountType type) const { return lines_.at(std::size_t(type - 1)); }
    std::optional<MountType> funType;  // the line that the open window shows
    // The last line that is requested after a login. When its data arrive, a notice may open.
    std::optional<MountType> LastRequestInfo;
    bool isLevelUpgrading = false;  // would block attempts, but is never set

    // ---- packets; unknown lines are ignored
    void initDataAtGameStar(const std::vector<StepData>& list);  // at the login
    void setMountTypeInfo(const SC_ADVANCED_INFO& info);
    void updateStepData(const SC_ADVANCED_STEP& data);
    void setMountTypeAttr(const SC_ADVANCED_ATTR& attr);
    void setMountFigureID(int kind, int figure);
    void updateAptiTimes(int kind, int times);
    void updateNedianTimes(int kind, int times);

    // ---- tables; nullptr: there is no such row
    static const StepRow* getMountConfig(MountType type, int step);
    static const FigureRow* getModelData(MountType type, int step);  // for the player's sex
    static const FigureRow* getModelData(MountType type, int step, std::int64_t sex);
    static int getModelIDByStep(MountType type, int step);  // 0 without a row
    // the first step with that figure; 0: none, or men and women have different figures there
    static int getStepByModelID(MountType type, int figure);
    static ModelOffsets getModelShowOffeset(int showId);
    static std::vector<int> getShowSkillsByType(MountType type);  // all skills that the line can learn
    static std::optional<int> getSkillOpenBigStepByFunStr(int skillId, MountType type);  // when it is learnt
    static bool isStepSkill(int skillId);  // its level follows the line's big step and can't be raised otherwise
    static PillLimit pillOf(const StepRow& row, Mount::Pill pill);
    static int getPillOpenStep(MountType type, Mount::Pill pill);  // 999: never
    static bool checkJinjieRecommend(MountType type);              // is the line recommended today?
    static std::optional<StepUpOpen> getStepUpOpen(MountType type, int step);

    // ---- tables, for a line's current state
    const StepRow* currentRow(MountType type) const { return getMountConfig(type, (*this)[type].step); }
    static int getCurFunTypeFigure(MountType type);  // the figure that the player shows
    int getFigureShowIndex(MountType type) const;    // the big step of that figure, or the line's own if there is none
    const LineAdvertisementRow* getAdvertisement(MountType type) const;

    // The step-up material in the bag, counted in plain items. Finer ones are used after the plain ones.
    static std::int64_t ownedMaterial(MountType type);

    // ---- red dots
    bool checkPageNotice(MountType type) const;  // the page's red dot
    bool checkSkillCanUp(MountType type) const;
    // the bag has one, and the limit allows more
    bool canTakePill(MountType type, Mount::Pill pill) const;
    static int skillLevelOf(int skillId);         // 0: not learnt
    static bool canAffordNextLevel(int skillId);  // for a skill that the player has

private:
    LineState* find(int kind);
    void checkUseLeveupDrup(MountType type, int step) const;  // offers the pills for a new step

    std::array<LineState, MountDefine::MAX_SERVER_TYPE> lines_;
};
inline MountInfo& mountInfo() { return kept<MountInfo>(); }
