#pragma once
// The player's cards, as the server has told them: moduleInfo<AtlasInfo>(). Cards that it hasn't told of count as ones
// at level 0 without copies.

#include "config/AtlasRow.h"
#include "modules/atlas/Atlas.h"
#include "modules/atlas/AtlasDefine.h"
#include "modules/master/OutlastsLoss.h"
#include "protocol/AtlasProtocol.h"

#include <map>

namespace Event {
struct AtlasUIRefresh {};            // cards have come
struct AtlasUIUpdateNum {};          // only how many copies there are has changed
struct AtlasUIUpdateProAndPower {};  // what all cards give together
struct AtlasUpdateRedIcon {};        // which cards can be raised
struct AtlasRefreshPlaceList {       // the player has chosen a page by its place
    int index;
    std::string name;
};
}

struct AtlasChoice {
    int page = 0;  // 0: the tab has no page that is open
    int slot = 1;
    bool isFound = false;  // it can be raised
};

struct AtlasCounts {
    int activated = 0, completed = 0, total = 0;
};

class AtlasInfo : public OutlastsLoss<AtlasInfo> {
public:
    // ---- what the server tells
    void updateData(const std::vector<AtlasCard>& cards);
    void updateAtlasNum(const std::vector<AtlasCount>& counts);
    void updateProAndPower(const SC_ATLAS_ATTRI& sum);

    // ---- the atlas's pages, each with its cards: those of weaker monsters first
    using Page = std::vector<const AtlasRow*>;
    const std::vector<Page>& getPageData(int tab);
    const Page* getPageData(int tab, int page);  // nullptr: there is no such page

    // ---- cards
    const AtlasCard& getDataList(int cardId) const;
    const std::vector<int>& getCanLevelupList() const { return upList_; }
    bool isUpListChange() const {
        return isUpChange_;
    }  // by the latest news; true also where none could be raised before
    bool canLevelUpIn(int tab) const;
    AtlasChoice getNextCanLevelUpCardInfo(int tab, int page = 0);  // page 0: on any
    AtlasCounts getCardHadAndFinishedCnt() const;

    // ---- all of them together
    std::int64_t getPower() const { return power_; }
    const std::vector<AtlasAttribute>& getProList() const { return proList_; }  // five, or none before they are told

private:
    void updateStepupData();

    std::map<int, AtlasCard> dataList_;
    std::map<int, std::vector<Page>> pageData_;
    std::vector<AtlasAttribute> proList_;
    std::int64_t power_ = 0;
    std::vector<int> upList_;
    bool isUpChange_ = false;
};

inline AtlasInfo& atlasInfo() { return moduleInfo<AtlasInfo>(); }

// ---- a card, as the screens tell of it
ATLAS_INFO_STATE getCardStateById(const AtlasRow& row);
std::int64_t copiesNeeded(const AtlasRow& row);        // for its next level; at the last one: what that took
std::string getCardAttrInfoById(const AtlasRow& row);  // 攻击 +12
std::string getCardAddAttrById(const AtlasRow& row);   // +4: what the next level adds
std::string getCardPlaceNameById(const AtlasRow& row, bool isShort);
std::string getAttrSignUrlById(const AtlasRow& row);
void huntCard(const AtlasRow& row);  // the player sets out for its monster
