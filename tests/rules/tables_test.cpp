#include "config/ActivityRow.h"
#include "config/AtlasRow.h"
#include "config/AwardRow.h"
#include "config/BossRow.h"
#include "config/DressTipRow.h"
#include "config/DupRow.h"
#include "config/ExtRow.h"
#include "config/ItemRow.h"
#include "config/ShopRow.h"
#include "core/utils/Common.h"
#include "core/utils/Lang.h"
#include "core/utils/TableLoader.h"
#include "core/utils/Tables.h"
#include "modules/shop/Shop.h"
#include "modules/shop/ShopDefine.h"
#include "platform/base/PackageFile.h"
#include "platform/zr/Update.h"
#include "tests/TestClient.h"

#include <gmock/gmock.h>

TEST(Content, TablesFitTheirRows) {
    TestClient game;
    tables().loadAll();
}

// A column with a wrong name would be ignored, and each row would keep its default.
TEST(Content, EachColumnIsAField) {
    TestClient game;
    std::vector<std::string> unread;
    for (const TableKind* kind = TableKind::first; kind; kind = kind->next) {
        if (kind->isFamily) continue;
        std::string path = std::string("config/") + kind->name + ".table",
                    fields = std::string(", ") + kind->fields + ",";
        for (const std::string& column : unpacked<TableRecord>(tables().read(path), path).columns) {
            if (fields.find(", " + column + ",") == std::string::npos) unread.push_back(path + ": " + column);
        }
    }
    EXPECT_THAT(unread, testing::ElementsAre());
}

// A shop's rows have the items' names. If an item's tip names a shop, that shop sells it.
TEST(Content, ShopsAndTipsAgree) {
    TestClient game;
    std::set<std::pair<std::string, int>> sold;  // pairs of a shop's name, such as "元宝商城", and an item
    for (const ShopRow& row : conf::shop_data().rows()) {
        EXPECT_EQ(row.name, conf::item_data().at(row.item_id).name) << "row " << row.id;
        if (const ShopPage* page = shopPage(row.category_id)) sold.emplace(lang(page->tabName) + "商城", row.item_id);
    }
    for (const ItemRow& item : conf::item_data().rows()) {
        // costumes with a version for each sex are sold as the man's
        const DressTipRow* costume = conf::dress_tip().find(item.id);
        int number = costume && costume->woman_award == item.id ? costume->man_award : item.id;
        for (const std::string& way : Common::split(item.getdes, ",")) {
            if (way.ends_with("商城"))
                EXPECT_TRUE(sold.contains({way, number})) << way << " doesn't sell " << item.name;
        }
    }
}

// Gold pays where bound gold is missing, so it mustn't pay more than on the gold tab.
TEST(Content, ThingsCostTheSameInGoldAndInBoundGold) {
    TestClient game;
    for (const ShopRow& row : conf::shop_data().rows()) {
        std::optional<std::int64_t> inGold = Shop::getPriceByTabid(row.item_id, ShopTab::gold).price;
        if (row.category_id == ShopTab::bindGold && inGold) EXPECT_EQ(row.price, *inGold) << row.name;
    }
}

// A bargain's sign shows the discount. The old price is the item's price in the gold tab.
TEST(Content, BargainsAreAsCheapAsTheirSignsSay) {
    TestClient game;
    std::map<int, std::int64_t> usual;
    for (const ShopRow& row : conf::shop_data().rows()) {
        if (row.category_id == ShopTab::gold) usual[row.item_id] = row.price;
    }
    for (const ShopRow& row : conf::shop_data().rows()) {
        if (row.category_id != ShopTab::timeLimit) continue;
        const int tenths = row.state - DISCOUNT_STATE;
        EXPECT_LE(row.price * 10, row.orig * tenths) << row.name;
        if (usual.contains(row.item_id)) EXPECT_EQ(row.orig, usual[row.item_id]) << row.name;
    }
}

// The download window counts up to these sizes.
TEST(Content, PacksHaveAboutTheSizesOfTheirRows) {
    TestClient game;
    for (const auto& [pack, files] : update::packsOf(contentFolder())) {
        double bytes = 0;
        for (const auto& [path, entry] : files) bytes += double(entry.size);
        const ExtRow& row = conf::ext_cfg().at(pack);
        for (std::int64_t size : {row.size, row.isize}) EXPECT_NEAR(double(size), bytes, bytes / 10) << pack;
    }
}

static std::string placeOf(BossType type) {
    return type == BossType::WORLD ? "世界首领" : type == BossType::ELITE ? "精英首领" : "跨服首领";
}

static std::string placeOf(DupType type) {
    if (isAdvanceKind(type)) return "进阶副本";
    switch (type) {
    case DupType::STRESS: return "镇妖塔";
    case DupType::STORY: return "剧情副本";
    case DupType::VIP: return "VIP首领";
    case DupType::MATCH: return "组队副本";
    default: return "";
    }
}

// If an item's tip names bosses or dungeons, one of them drops it. For an atlas card, its monster's place is enough.
TEST(Content, BossesAndDungeonsDropWhatTipsPromise) {
    TestClient game;
    std::map<std::string, std::set<int>> drops;  // by the name in tips, such as "世界首领": the items that drop there
    auto add = [&drops](const std::string& place, std::initializer_list<int> awards) {
        for (int award : awards)
            for (const Award& thing : conf::awardsOf(award)) drops[place].insert(thing.itemTId);
    };
    for (const Table<BossRow>* bosses : {&conf::worldboss(), &conf::kuafu_boss_config()}) {
        for (const BossRow& boss : bosses->rows()) add(placeOf(boss.type), {boss.award, boss.dice_award});
    }
    for (const DupRow& dup : conf::duplicate().rows()) {
        add(placeOf(dup.type), {dup.first_award, dup.pass_award, dup.drop_award});
        drops[placeOf(dup.type)].insert(dup.star3_show.begin(), dup.star3_show.end());
    }
    for (const AtlasRow& card : conf::atlas_data().rows()) {
        if (const BossRow* boss = conf::worldboss().find(card.model_id)) drops[placeOf(boss->type)].insert(card.id);
        for (int dup : card.dup_id) drops[placeOf(conf::duplicate().at(dup).type)].insert(card.id);
    }
    drops.erase("");  // "": other kinds of dungeons
    for (const ItemRow& item : conf::item_data().rows()) {
        for (const std::string& way : Common::split(item.getdes, ",")) {
            if (drops.contains(way)) EXPECT_TRUE(drops[way].contains(item.id)) << way << " doesn't leave " << item.name;
        }
    }
}

// Texts have no corner brackets (「」) as quotation marks, and no doubled Chinese punctuation.
TEST(Content, TextsHaveCorrectPunctuation) {
    TestClient game;
    std::vector<std::string> wrong;
    std::string path = "config/language.table";
    for (const std::vector<std::string>& row : unpacked<TableRecord>(tables().read(path), path).rows) {
        const std::string& text = row.at(1);
        bool isWrong = false;
        for (std::string_view signs : {"「", "」", "...", "，，", "。。", "，。", "。，", "！。", "？。", "、，"}) {
            if (text.find(signs) != std::string::npos) isWrong = true;
        }
        for (std::size_t at = 1; at < text.size(); ++at) {
            bool isAfterChinese = static_cast<unsigned char>(text[at - 1]) >= 0x80;
            if (isAfterChinese && std::string_view(",;!?").find(text[at]) != std::string_view::npos) isWrong = true;
        }
        if (isWrong) wrong.push_back(row.at(0) + " " + text);
    }
    EXPECT_THAT(wrong, testing::ElementsAre());
}

TEST(Content, RulesNameTheHoursOfTheTimetable) {
    TestClient game;
    for (auto [rule, activity] : {std::pair{44027, 301}, {70710, 315}, {100625, 315}, {13707, 310}, {13734, 310}}) {
        const std::string& hours = conf::activity_all().at(activity).open_notetime;  // "00:20-02:00 10:00-14:00"
        for (std::size_t colon = 0; (colon = hours.find(':', colon)) != std::string::npos; ++colon) {
            EXPECT_THAT(lang(rule), testing::HasSubstr(hours.substr(colon - 2, 5)));
        }
    }
}
