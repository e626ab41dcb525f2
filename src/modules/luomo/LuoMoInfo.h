#pragma once
// The player's inner arts: luoMoInfo()

#include "config/LuoMoRow.h"
#include "core/Kept.h"
#include "modules/luomo/LuoMo.h"
#include "protocol/LuoMoProtocol.h"

#include <map>

class LuoMoInfo : public NewAtLogin {
public:
    void reset();

    // ---- packets
    void initInfo(const SC_NEIGONG_INFO& info);
    void setActiveList(std::int64_t taken);
    void updateAttrInfo(const SC_NEIGONG_ATT& attributes);
    void updateStepAttrInfo(const SC_NEIKUNG_PRACTICE_ATT& gained);
    void setPracticeInfoList(const std::vector<PracticeCount>& list);
    void setPracticeInfoListItem(int art, int times);
    void setPracticeSpritNum(std::int64_t spirit);

    // ---- one art, by its number
    LuoMoStatus getStatus(int art) const;
    bool checkLuomoCanGet(int art) const;
    std::string getItemConditionStr(int art) const;  // what is needed to learn it
    int getPracticeInfoByStep(int art) const;        // how many of its levels are practised
    const PracticeRow* nextLevel(int art) const;     // nullptr: none
    int getCurStepLevel(int art) const;              // the next level's stage; each has six levels
    bool checkMaterialEnough(int art) const;         // for the next level
    bool checkCanPractice(int art) const;
    bool hasWork(int art) const { return checkLuomoCanGet(art) || checkCanPractice(art); }

    static constexpr int criticalDamage = 36;  // a type of attribute

    struct Attributes {
        std::int64_t power = 0;
        LineAttributes rows;
    };
    // includes the bonus from practice; nullopt: not received yet, and requested now
    std::optional<Attributes> getRoleAttributeData(int art) const;

    // ---- all arts
    std::int64_t getPracticeSpritNum() const { return practiceSpritNum_; }
    int getFirstCanGetIndex() const;              // 0: none
    static int getLuoMoUsingIndex();              // the art that the player wears; 0: none
    static int getLuoMoIDBySkillID(int skillId);  // 0: none
    static bool checkIsOpenZhuling();             // is practice open?

private:
    std::int64_t taken_ = 0;  // a bit per learnt art
    std::map<int, SC_NEIGONG_ATT> artAttributes_;
    std::map<int, int> practice_;
    std::int64_t practiceSpritNum_ = 0;
};
inline LuoMoInfo& luoMoInfo() { return kept<LuoMoInfo>(); }
