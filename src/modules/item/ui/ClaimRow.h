#pragma once
// A row for an award that can be claimed once: cells, the button to claim it, and the stamp for claimed ones. The page
// describes each award and its state. The row does the rest, and the claimed items fly to the bag.
//     struct Goal : ClaimRow { Child<Label> desc{this, "desc"}; };
//     std::vector<ClaimOffer> offers;
//     for (const GoalRow& goal : conf::goal_data().rows()) offers.push_back({.id = goal.id, .claim = claimOf(goal),
//         .awards = toAwards(goal.award), .take = [id = goal.id] { takeGoal(id); }, .whyNot = [] { refuse(13313); }});
//     fillClaims<Goal>(*list, readyFirst(std::move(offers)), [](Goal& row, const ClaimOffer& offer) { ... });
// For a single award outside a list: bind() it to its panel, and call show(offer).

#include "core/ui/Button.h"
#include "core/ui/ListView.h"
#include "modules/item/ui/ItemGrid.h"
#include "protocol/RewardState.h"

enum class Claim { notYet, ready, taken };  // each packet has its own numbers for these states
inline Claim claimOf(RewardState state) {
    return state == REWARD_STATE_GET ? Claim::ready : state == REWARD_STATE_GOT ? Claim::taken : Claim::notYet;
}

struct ClaimOffer {
    int id = 0;  // of the award, so that its row is found again after sorting
    Claim claim = Claim::notYet;
    Awards awards = {};
    Call<void()> take = {};
    Call<void()> whyNot = {};  // for a tap on the grey button
    Call<void()> go = {};      // while it isn't ready: the button `goTo` leads to where it can be earned
};

// The node names in the layout; the cells are good1, good2 ... Only the button is required.
struct ClaimLook {
    const char *cell = "good", *button = "get", *stamp = "got", *goTo = "goto";
    int glow = 0;       // the effect around an active button; 0: a red dot instead
    bool flies = true;  // claimed items fly to the bag
};

class ClaimRow : public Bound {
public:
    explicit ClaimRow(ClaimLook look = {}) : look_(look) {}
    void show(const ClaimOffer& offer);
    int id() const { return id_; }
    ItemCells cells() const;  // the cells that show an award

private:
    template <class Row> friend void fillClaims(ListView&, std::vector<ClaimOffer>,
                                                Call<void(Row&, const ClaimOffer&)>);
    bool isAskedFor() const { return asked_; }
    void flyIfTaken(const ClaimOffer& now);
    void showButton(const ClaimOffer& offer);

    Child<Control> wholeRow{this, "."};
    ClaimLook look_;
    int id_ = 0;
    bool asked_ = false;  // the player has claimed it, and the server hasn't answered yet
};

// Claimable offers first, then those that aren't ready, then claimed ones.
std::vector<ClaimOffer> readyFirst(std::vector<ClaimOffer> offers);
std::vector<ClaimOffer> takenLast(std::vector<ClaimOffer> offers);  // the others keep their order

// Shows a row for each offer, in the given order. `more` fills in the row's other parts.
template <class Row>
void fillClaims(ListView& list, std::vector<ClaimOffer> offers, Call<void(Row&, const ClaimOffer&)> more) {
    std::vector<int> asked;
    for (const auto& item : list.getItems()) {
        Row& row = rowOf<Row>(*item);
        auto* now = findIn(offers, row.id(), &ClaimOffer::id);
        if (!row.isAskedFor() || !now) continue;
        row.flyIfTaken(*now);
        if (row.isAskedFor()) asked.push_back(row.id());
    }
    fill<Row>(list, std::move(offers), [asked, more = std::move(more)](Row& row, const ClaimOffer& offer, int) {
        row.show(offer);
        row.asked_ = contains(asked, offer.id);
        more(row, offer);
    }, {.jumpToTop = false});
}
