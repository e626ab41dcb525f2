#pragma once
// For tests of items: a game with its main screen.

#include "core/scene/MainScene.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Bag.h"

#include <gmock/gmock.h>

namespace sample {
constexpr int potion = 18020001, expPill = 5020001, stone = 7170001, saddle = 11010001, bridle = 11020001;
constexpr int weekGift = 19010004, goldCard = 1020001, rune = 32010001, card = 26511001, sword = 9011002;
}

struct ItemGame : TestHud {
    using TestHud::TestHud;

    void give(const Awards& things, BagSource source = BagSource::OTHER, std::vector<std::int64_t> paramList = {}) {
        // giveItems() returns what found no room, and that result is dropped here: a test with a
        // nearly full bag has to check for itself what arrived.
        server::giveItems(player, things, source, std::move(paramList));
        run(0.1);
    }
    void emptyBag() {
        server::emptyBag(player);
        run(0.1);
    }

    // All visible widgets of a kind below the path, in reading order.
    template <class Widget> std::vector<Widget*> shown(std::string_view path) const {
        std::vector<Widget*> found;
        gather(hand.find(path), found);
        // Rows come from the top down, and x decides within a row. Heights are rounded to steps of
        // 8, so that small differences don't split a row: 400 and 403 both give 50, while 392
        // gives 49 and comes later.
        std::ranges::stable_sort(found, {}, [](Widget* one) {
            Vec2 at = one->convertToWorldSpace(one->leftInner());
            return std::pair(-std::lround(at.y / 8), at.x);
        });
        return found;
    }
    // The items in the cells at the path, without empty cells at the end; 0: a gap.
    std::vector<int> itemsIn(std::string_view path) const {
        std::vector<int> items;
        // Only the zeros at the end are cut, so gaps keep their place: cells with 5, 0, 7, 0, 0
        // give 5, 0, 7.
        for (ItemGrid* cell : shown<ItemGrid>(path)) items.push_back(cell->getTid());
        while (!items.empty() && items.back() == 0) items.pop_back();
        return items;
    }
    ItemGrid& cellOf(std::string_view path, int itemTId) const {
        for (ItemGrid* cell : shown<ItemGrid>(path)) {
            if (cell->getTid() == itemTId) return *cell;
        }
        fail("no cell shows " + std::to_string(itemTId));
    }
    void tapItem(std::string_view path, int itemTId) {
        ItemGrid& cell = cellOf(path, itemTId);
        Vec2 at = cell.convertToWorldSpace(cell.centerInner());
        // The hand gets the point as a text of two whole numbers; fractions are cut off, so 120.7
        // becomes 120.
        hand.tap(std::to_string(int(at.x)) + "," + std::to_string(int(at.y)));
    }
    // All rich texts at the path without their markup, separated by bars.
    std::string textsIn(std::string_view path) const {
        std::string all;
        for (RichText* text : shown<RichText>(path)) {
            if (text->getString().empty()) continue;
            // The added bar goes through the loop like any other letter and ends the text. A space
            // after a space is dropped, even if a tag stood between them, so tests needn't know
            // how the markup is spaced.
            for (bool inTag = false; char letter : text->getString() + "|") {
                if (letter == '<' || letter == '>') inTag = letter == '<';
                else if (!inTag && !(letter == ' ' && all.ends_with(' '))) all += letter;
            }
        }
        return all;
    }

    static bool isOpen(std::string_view screen) { return uiManager().isUIOpened(screen); }
    static int countFlyingIcons() {
        int count = 0;
        mainScene().uiEffectLayer().eachChild(
            [&](DisplayObject& one) { count += dynamic_cast<Image*>(&one) != nullptr; });
        return count;
    }

private:
    template <class Widget> static void gather(DisplayObject& node, std::vector<Widget*>& found) {
        // A hidden node ends the search for its whole branch, so a visible child of a hidden panel
        // isn't found.
        if (!node.isVisible()) return;
        // The search doesn't go into a widget that matches: one of the same kind inside it isn't
        // listed separately.
        if (auto* widget = dynamic_cast<Widget*>(&node)) return found.push_back(widget);
        if (auto* parent = dynamic_cast<Control*>(&node))
            parent->eachChild([&](DisplayObject& child) { gather(child, found); });
    }
};
