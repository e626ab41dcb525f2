#pragma once

#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/RichText.h"

class ChatUI;

// The content of a tab in the chat window: some lists and an input bar. Paths of nodes start in the window.
class ChatPage : public Bound {
public:
    explicit ChatPage(ChatUI& window) : window(window) {}
    virtual ~ChatPage() = default;

    virtual void build() {}   // called once, when the page's nodes are bound
    virtual void show() = 0;  // shows the page's first view
    void open();              // shows the page; its requests are repeated after a lost connection
    void leave() { shown_.end(); }

protected:
    // Listens until the player leaves the page.
    template <class... Events, class Page> requires(sizeof...(Events) > 0) void listen(void (Page::*method)()) {
        (eventBus().listen<Events>(shown_, static_cast<Page*>(this), method), ...);
    }
    template <class Page, class E> void listen(void (Page::*method)(const E&)) {
        eventBus().listen(shown_, static_cast<Page*>(this), method);
    }

    ChatUI& window;

private:
    Scope shown_;
};

// A red badge with a number, "99+" beyond 99; hidden for 0.
void showCountBadge(Control& badge, std::int64_t count);
void changeHead(Image& picture, int headId, int sex);
void placeRightOf(DisplayObject& mark, Label& name, float gap = 10);
