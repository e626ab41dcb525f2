#pragma once

#include "core/ui/ListView.h"
#include "modules/chat/ChatVo.h"

// Keeps a list view in step with the messages of a channel or a conversation. It shows the newest ones, a little more
// than fills it, and older ones when the player scrolls up to them. Rows are made one a step, so that no frame is long.
class MessageList {
public:
    using Source = Call<const ChatMessages&()>;
    void build(ListView& view, Source source);
    ListView& view() const { return *view_; }

    void refreshNoReadChannel();                   // catches up with what came while it wasn't shown
    void add(const ChatVo& message, bool follow);  // `follow`: it scrolls to the new row; else what is in sight stays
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
