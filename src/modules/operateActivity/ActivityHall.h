#pragma once
// The hall of temporary activities. A feature adds a function that lists its current ones:
//     activityHall().add<Event::AdvanceAwardUpdate>([] { return std::vector<TabInfo>{...}; });
// The events are those after which the list or its red dots may change.
// Activities from the server name a template for their page: see addTemplate().

#include "core/frames/FrameOfOpenActivity.h"
#include "core/managers/UIManager.h"
#include "core/ui/Badges.h"

namespace Event {
struct OperateActivityListChange {};
}

struct ActivityTemplate {
    PageKind page;  // shown with the activity's id, an int
    Call<bool(int id)> hasAward = [](int) { return false; };
};

class ActivityHall {
public:
    using List = Call<std::vector<TabInfo>()>;
    static constexpr const char* badge = "operateactivity";  // the badge of the hall's button on the main screen

    template <class... Events> void add(List list) {
        lists_.push_back(std::move(list));
        (badges().refreshOn<Events>(badge), ...);
        (eventBus().listen<Events>(*listening_, Call<void(const Events&)>([](const Events&) {
            eventBus().dispatch(Event::OperateActivityListChange{});
        })),
         ...);
    }
    void addTemplate(int number, ActivityTemplate look) { templates_.emplace(std::to_string(number), std::move(look)); }
    const ActivityTemplate* findTemplate(const std::string& number) const;  // nullptr: none

    std::vector<TabInfo> activities() const;
    bool hasAward() const;

private:
    std::vector<List> lists_;
    std::map<std::string, ActivityTemplate> templates_;
    std::unique_ptr<Scope> listening_ = std::make_unique<Scope>();
};
ActivityHall& activityHall();

namespace OperateActivity {
bool openOperateActivityHall();  // false: it can't open, and the player was told why
}

SCREEN(OperateActivityHallUI, std::string key);
