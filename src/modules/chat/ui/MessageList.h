#pragma once

#include "core/ui/ListView.h"
#include "modules/chat/ChatVo.h"

// Fills a list view with messages: first the newest ones, about twice as many as fit, and older ones when the player
// scrolls up. Rows are created one by one.
class MessageList {
public:
    using Source = Call<const ChatMessages&()>;
    void build(ListView& view, Source source);
    ListView& view() const { return *view_; }

    void refreshNoReadChannel();  // adds messages that arrived while the list wasn't shown
    // `follow`: scrolls to the new row; else the visible rows stay in place
    void add(const ChatVo& message, bool follow);
    void addNote(const std::string& text);
    void showNewest();
    void clear();

    float scrolledUp() const { return -view_->inner().getPositionY(); }

private:
    void showUpPageChannel();
    void fillUpwardsFrom(std::int64_t number, float height, double step);
    float insert(const ChatVo& message);
    void dropRowsAbove(int position);
    void removeNoNeedItems();
    std::int64_t numberAt(int position) const;
    bool isFilling() const { return filling_ && !filling_->dead(); }

    ListView* view_ = nullptr;
    Source source_;
    Ref<TimerRecord> filling_;
};
