#pragma once
// The player's inner arts, as the server has told them: moduleInfo<LuoMoInfo>()

#include "config/LuoMoRow.h"
#include "modules/luomo/LuoMo.h"
#include "protocol/LuoMoProtocol.h"

#include <map>

class LuoMoInfo {
public:
    void reset();

    // ---- what the server tells
    void initInfo(const SC_NEIGONG_INFO& info);
    void setActiveList(std::int64_t taken);
    void updateAttrInfo(const SC_NEIGONG_ATT& attributes);
    void updateStepAttrInfo(const SC_NEIKUNG_PRACTICE_ATT& gained);
    void setPracticeInfoList(const std::vector<PracticeCount>& list);
    void setPracticeInfoListItem(int art, int times);
    void setPracticeSpritNum(std::int64_t spirit);

    // ---- an art, by its number
    LuoMoStatus getStatus(int art) const;
    bool checkLuomoCanGet(int art) const;
    std::string getItemConditionStr(int art) const;  // what it takes to get it
    int getPracticeInfoByStep(int art) const;        // levels practised
    const PracticeRow* nextLevel(int art) const;     // nullptr: there is none
    int getCurStepLevel(int art) const;              // the stage that it is at
    bool checkMaterialEnough(int art) const;         // for its next level
    bool checkCanPractice(int art) const;
    bool hasWork(int art) const { return checkLuomoCanGet(art) || checkCanPractice(art); }

    static constexpr int criticalDamage = 36;  // a type of attribute

    // Its attributes with what practice adds, in the order in which they are listed. The server is asked for them while
    // they aren't known.
    struct Attributes {
        std::int64_t power = 0;
        LineAttributes rows;
    };
    std::optional<Attributes> getRoleAttributeData(int art) const;

    // ---- all arts
    std::int64_t getPracticeSpritNum() const { return practiceSpritNum_; }
    int getFirstCanGetIndex() const;              // 0: none
    static int getLuoMoUsingIndex();              // the one that the player wears; 0: none
    static int getLuoMoIDBySkillID(int skillId);  // 0: none has it
    static bool checkIsOpenZhuling();             // whether practice is

private:
    std::int64_t taken_ = 0;  // a bit each
    std::map<int, SC_NEIGONG_ATT> stepAttr_;
    std::map<int, int> practice_;
    std::int64_t practiceSpritNum_ = 0;
};
