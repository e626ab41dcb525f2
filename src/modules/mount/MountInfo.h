#pragma once
// How far the player's growth lines are, and what the tables say of them: moduleInfo<MountInfo>()

#include "config/FigureRow.h"
#include "core/Kept.h"
#include "modules/mount/MountEvents.h"

#include <array>

struct LineAdvertisementRow;

// A line as the server has last told it.
struct LineState {
    int step = 1;   // 0: nothing was told since the login
    int lucky = 0;  // the blessing gathered at this step
    // Seconds until the server clears it, as they were told and as they are counted down; 0: it stays.
    std::int64_t time = 0, checkTime = 0;
    int figure = 0;                        // 0: the line isn't active yet
    int usezz_times = 0, usecz_times = 0;  // pills of aptitude and of growth
    std::int64_t curPower = 0, nextPower = 0;
    LineAttributes curPro, tempPro, drugPro;  // the first includes the other two
    std::vector<StepPreview> nextPro;
    bool isShowFigure = true;     // on the player in the world
    bool showNotice = true;       // false while its notice cools down
    bool hasNewBlessing = false;  // gathered since he was last asked whether to leave it to expire

    int bigStep() const { return MountDefine::getBigStepByStep(step); }
    int star() const { return MountDefine::getStarByStep(step); }
    int pillsUsed(Mount::Pill pill) const { return pill == Mount::USE_PILL_TYPE_ZZ ? usezz_times : usecz_times; }
    const StepPreview* previewOf(int step) const;  // nullptr: the server has sent none
    LineAttributes getCurProWithoutTempPro() const;
};

// A kind of pill at a step.
struct PillLimit {
    int itemTId = 0;
    int max = 0;  // that the line may have taken in all; 0: none yet
};

// What a big step newly brings.
struct StepUpOpen {
    enum Kind { skill, zz, cz, award, title } kind;
    int id;                       // of the skill, the item or the title
    int step = 0, streng_lv = 0;  // of an award
};

// Where windows put a model, and the animation that introduces it.
struct ModelOffsets {
    Vec2 stand, intro;
};

class MountInfo {
public:
    void reset() {}    // a new connection changes nothing: what he has hidden stays hidden in the world, too
    void clearData();  // a fresh login forgets all

    LineState& operator[](MountType type) { return lines_.at(std::size_t(type - 1)); }
    const LineState& operator[](MountType type) const { return lines_.at(std::size_t(type - 1)); }
    std::optional<MountType> funType;          // the line that the window shows
    std::optional<MountType> LastRequestInfo;  // whose answer, the last of the login's, may bring a notice
    bool isLevelUpgrading = false;             // somebody has barred tries at a step for the moment
    bool isRefineGuide = false;                // the refining window was opened for a guide

    // ---- what the server tells; a line that there isn't is passed over
    void initDataAtGameStar(const std::vector<StepData>& list);
    void setMountTypeInfo(const SC_ADVANCED_INFO& info);
    void updateStepData(const SC_ADVANCED_STEP& data);
    void setMountTypeAttr(const SC_ADVANCED_ATTR& attr);
    void setMountFigureID(int kind, int figure);
    void updateAptiTimes(int kind, int times);
    void updateNedianTimes(int kind, int times);

    // ---- the tables alone; nullptr: there is no such row
    static const StepRow* getMountConfig(MountType type, int step);
    static const FigureRow* getModelData(MountType type, int step);  // for the player's sex
    static const FigureRow* getModelData(MountType type, int step, std::int64_t sex);
    static int getModelIDByStep(MountType type, int step);    // 0 without a row
    static int getStepByModelID(MountType type, int figure);  // the first that shows it; 0: none, or it has two
    static ModelOffsets getModelShowOffeset(int showId);
    static std::vector<int> getShowSkillsByType(MountType type);  // all that it will ever learn
    static std::optional<int> getSkillOpenBigStepByFunStr(int skillId, MountType type);
    static bool isStepSkill(int skillId);  // it rises with the line's big step, and can't be raised otherwise
    static PillLimit pillOf(const StepRow& row, Mount::Pill pill);
    static int getPillOpenStep(MountType type, Mount::Pill pill);  // 999: never
    static bool checkJinjieRecommend(MountType type);              // today
    static std::optional<StepUpOpen> getStepUpOpen(MountType type, int step);

    // ---- the tables, for a line as it stands
    const StepRow* currentRow(MountType type) const { return getMountConfig(type, (*this)[type].step); }
    static int getCurFunTypeFigure(MountType type);  // what the player shows of it
    int getFigureShowIndex(MountType type) const;    // the big step of that figure, or else the line's own
    const LineAdvertisementRow* getAdvertisement(MountType type) const;

    // What the bag holds for tries, in plain material: a try also takes the finer one, once the plain is used up.
    static std::int64_t ownedMaterial(MountType type);

    // ---- red dots
    bool checkPageNotice(MountType type) const;  // its page has something to do
    bool checkSkillCanUp(MountType type) const;
    bool canTakePill(MountType type, Mount::Pill pill) const;  // the bag holds one, and its step allows one more
    static int levelOf(int skillId);                           // 0: the player hasn't learnt it
    static bool canAffordNextLevel(int skillId);               // of a skill that the player has

private:
    LineState* find(int kind);
    void checkUseLeveupDrup(MountType type, int step) const;

    std::array<LineState, MountDefine::MAX_SERVER_TYPE> lines_;
};
