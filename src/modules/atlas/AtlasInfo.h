#pragma once
// A card that the server hasn't sent counts as level 0 without copies.

#include "config/AtlasRow.h"
#include "core/Kept.h"
#include "modules/atlas/Atlas.h"
#include "modules/atlas/AtlasDefine.h"
#include "modules/master/KeptOnReconnect.h"
#include "protocol/AtlasProtocol.h"

#include <map>

namespace Event {
struct AtlasUIRefresh {};            // cards have arrived
struct AtlasUIUpdateNum {};          // copies have changed, or the player's level
struct AtlasUIUpdateProAndPower {};  // the sum of all attributes has changed
struct AtlasUpdateRedIcon {};        // getCanLevelupList() may have changed
struct AtlasRefreshPlaceList {       // the player has chosen a place
    int index;
    std::string name;
};
}

struct AtlasChoice {
    int page = 0;  // 0: no page of the tab is open to the player
    int slot = 1;
    bool isFound = false;  // false: no card can be upgraded
};

struct AtlasCounts {
    int activated = 0, completed = 0, total = 0;  // of the cards that the server has sent
};

class AtlasInfo : public KeptOnReconnect<AtlasInfo> {
public:
    // ---- packets
    void updateData(const std::vector<AtlasCard>& cards);
    void updateAtlasNum(const std::vector<AtlasCount>& counts);
    void updateProAndPower(const SC_ATLAS_ATTRI& sum);

    // ---- pages: on each, cards of weaker monsters come first
    using Page = std::vector<const AtlasRow*>;
    const std::vector<Page>& getPageData(int tab);
    const Page* getPageData(int tab, int page);

    // ---- cards
    const AtlasCard& getCard(int cardId) const;
    const std::vector<int>& getCanLevelupList() const { return upList_; }
    // Whether the latest packet changed getCanLevelupList(). Also true if it was empty before.
    bool isUpListChange() const { return isUpChange_; }
    bool canLevelUpIn(int tab) const;
    AtlasChoice getNextCanLevelUpCardInfo(int tab, int page = 0);  // page 0: on any page
    AtlasCounts getCardHadAndFinishedCnt() const;

    // ---- the sum of all cards
    std::int64_t getPower() const { return power_; }
    // the atlas's five attributes; empty until the server has sent them
    const std::vector<AtlasAttribute>& getProList() const { return proList_; }

private:
    void updateStepupData();

    std::map<int, AtlasCard> dataList_;
    std::map<int, std::vector<Page>> pageData_;
    std::vector<AtlasAttribute> proList_;
    std::int64_t power_ = 0;
    std::vector<int> upList_;
    bool isUpChange_ = false;
};

inline AtlasInfo& atlasInfo() { return kept<AtlasInfo>(); }

// ---- a card, for the screens
ATLAS_INFO_STATE getCardStateById(const AtlasRow& row);
std::int64_t copiesNeeded(const AtlasRow& row);         // for the next level; at the highest level, for that level
std::string getCardAttrInfoById(const AtlasRow& row);   // 攻击 +12
std::string getCardAddAttrById(const AtlasRow& row);    // +4: what the next level adds
std::string getCardPlaceNameById(const AtlasRow& row);  // with the level
std::string shortPlaceNameOf(const AtlasRow& row);
std::string getAttrSignUrlById(const AtlasRow& row);
bool huntCard(const AtlasRow& row);  // sends the hero to the card's monster, or opens the dungeon window
