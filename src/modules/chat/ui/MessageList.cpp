#include "modules/chat/ui/MessageList.h"

#include "modules/chat/ui/MessageRows.h"

static constexpr int CHANNEL_REMOVE_MAX_NUM = 10;  // up to this many rows, add() removes none
// a list scrolled up by less than this still counts as being at its end
static constexpr float CHANNEL_DOWM_OFFSET_HEIGHT = 15;
static constexpr int maxRows = ChatDefine::MAX_CHAT_ITEM_NUM, maxCaughtUp = 7;
static constexpr float olderPageHeight = 500;
static constexpr double catchUpStep = 0.05, olderPageStep = 0.03;

static float keptHeight() { return stage().width(); }  // about twice the height of the list

// The message that a row shows, or belongs to.
struct RowOfMessage {
    std::int64_t number = 0;
};

void MessageList::build(ListView& view, Source source) {
    view_ = &view;
    source_ = std::move(source);
    view.setItemInterval(5, Refresh::later);
    view.setHideInvisible(true);
    view.on<Event::ScrollEvent>([this](const Event::ScrollEvent& event) {
        if (event.etype == ScrollKind::top) showUpPageChannel();
    });
}

std::int64_t MessageList::numberAt(int position) const {
    DisplayObject* row = view_->getItem(position);
    return row ? row->ext<RowOfMessage>().number : 0;
}

// Inserts a message in its place, below its time line if it has one. Returns the added height.
float MessageList::insert(const ChatVo& message) {
    int position = view_->getItemNum() + 1;
    while (numberAt(position - 1) > message.number) --position;
    std::vector rows{makeMessageRow(*view_, message)};
    if (message.hasTimeLine) rows.push_back(makeNoteRow(*view_, timeLineText(message.utfTime)));
    float height = 0;
    for (const Ref<DisplayObject>& row : rows) {
        row->ext<RowOfMessage>().number = message.number;
        view_->insertItem(row, Refresh::later, position);
        height += row->getContentSize().height + ListView::ITEM_INTERVAL;
    }
    dropRowsAbove(view_->getItemNum() - maxRows + 1);
    return height;
}

void MessageList::dropRowsAbove(int position) {
    for (; position > 1; --position) view_->removeItem(Refresh::later, 1);
}

void MessageList::removeNoNeedItems() {
    float height = 0;
    for (int position = view_->getItemNum(); position > 1; --position) {
        height += view_->getItem(position)->getContentSize().height + ListView::ITEM_INTERVAL;
        if (height > keptHeight()) return dropRowsAbove(position);
    }
}

void MessageList::add(const ChatVo& message, bool follow) {
    float before = scrolledUp();
    if (before < CHANNEL_DOWM_OFFSET_HEIGHT && view_->getItemNum() > CHANNEL_REMOVE_MAX_NUM) removeNoNeedItems();
    float added = insert(message);
    view_->refresh();
    view_->setInnerPositionY(follow ? 0 : -(before + added));
}

void MessageList::addNote(const std::string& text) {
    Ref<DisplayObject> row = makeNoteRow(*view_, text);
    row->ext<RowOfMessage>().number = numberAt(view_->getItemNum());
    view_->insertItem(row);
    view_->jumpToBottom();
}

void MessageList::showNewest() {
    removeNoNeedItems();
    view_->refresh();
    view_->jumpToBottom();
}

void MessageList::clear() {
    view_->delTimer(filling_);
    view_->clearAllItems();
}

// Adds messages older than `number`, until one is shown already or `height` is filled.
void MessageList::fillUpwardsFrom(std::int64_t number, float height, double step) {
    filling_ = view_->addTimer([=, this](TimerRecord& timer) mutable {
        const ChatMessages& messages = source_();
        auto later = std::ranges::lower_bound(messages, number, {}, &ChatVo::number);
        auto isShown = [&](auto& row) { return row->template ext<RowOfMessage>().number == std::prev(later)->number; };
        if (later == messages.begin() || std::ranges::any_of(view_->getItems(), isShown)) return timer.clear();
        float before = scrolledUp();
        number = std::prev(later)->number;
        height -= insert(*std::prev(later));
        bool isFull = height < 0 || view_->getItemNum() >= maxRows;
        // removes the older rows: messages between them and the new row would be missing
        while (isFull && numberAt(1) < number && view_->getItemNum() > 0) view_->removeItem(Refresh::later, 1);
        view_->refresh();
        view_->setInnerPositionY(-before);
        if (isFull) timer.clear();
    }, step);
}

void MessageList::refreshNoReadChannel() {
    const ChatMessages& messages = source_();
    std::int64_t newestShown = numberAt(view_->getItemNum());
    auto unread = messages.end() - std::ranges::upper_bound(messages, newestShown, {}, &ChatVo::number);
    bool isOutdated = unread == std::ssize(messages);  // the player has left the guild whose messages are shown
    if (unread > maxCaughtUp || isOutdated || isFilling()) clear();
    showNewest();
    if (!messages.empty()) fillUpwardsFrom(messages.back().number + 1, keptHeight(), catchUpStep);
}

void MessageList::showUpPageChannel() {
    if (isFilling() || view_->getItemNum() == 0 || view_->getItemNum() >= maxRows) return;
    fillUpwardsFrom(numberAt(1), olderPageHeight, olderPageStep);
}
