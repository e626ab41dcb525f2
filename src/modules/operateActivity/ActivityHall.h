#pragma once
// The hall of activities that come and go. Whoever runs some adds a function that lists those of the moment:
//     activityHall().add<Event::AdvanceAwardUpdate>([] { return std::vector<TabInfo>{...}; });
// The events are those after which the list or its red dots may be others.
// An activity that the server describes names the template of its page: addTemplate() says what that is.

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
    static constexpr const char* badge = "operateactivity";  // of its button on the main screen

    template <class... Events> void add(List list) {
        lists_.push_back(std::move(list));
        (badges().refreshOn<Events>(badge), ...);
        (eventBus().listen<Events>(*listening_, Call<void(const Events&)>([](const Events&) {
            eventBus().dispatch(Event::OperateActivityListChange{});
        })),
         ...);
    }
    void addTemplate(int number, ActivityTemplate look) { templates_.emplace(std::to_string(number), std::move(look)); }
    const ActivityTemplate* findTemplate(const std::string& number) const;  // nullptr: no page is made so

    std::vector<TabInfo> activities() const;
    bool hasAward() const;

private:
    std::vector<List> lists_;
    std::map<std::string, ActivityTemplate> templates_;
    std::unique_ptr<Scope> listening_ = std::make_unique<Scope>();
};
ActivityHall& activityHall();

namespace OperateActivity {
void openOperateActivityHall();  // or says why not
}

SCREEN(OperateActivityHallUI, std::string key);
