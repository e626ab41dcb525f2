#pragma once
// The pages of a window with tabs. A page is built when it is first chosen, and then kept; only one is shown at a time.
// A page is a Panel with its own layout, with onShow() or onShow(argument), and onHide():
//     TabCnf{.pageName = "honor", .tabName = lang(100116), .page = pageKind<HonorPage>("shop/ShopUISkin")}
// A page that is shown without an argument gets the type's default value. One of another type is an error.
// A page isn't a screen: it can't be opened by name.

#include "core/Layouts.h"
#include "core/base/Panel.h"

#include <map>

struct PageKind {
    std::string layout;
    Ref<Panel> (*make)(Skin) = nullptr;  // null: a tab without a page
    void (*show)(Panel&, const std::any& argument) = nullptr;
    explicit operator bool() const { return make; }
};

template <class Page, class Owner, class Argument>
void showPage(Page& page, void (Owner::*onShow)(Argument), const std::any& given) {
    using Value = std::decay_t<Argument>;
    if (!given.has_value()) return (page.*onShow)(Value());
    auto* argument = std::any_cast<Value>(&given);
    require(argument, std::string(page.getName()) + " is shown with an argument of another type");
    (page.*onShow)(*argument);
}
template <class Page, class Owner> void showPage(Page& page, void (Owner::*onShow)(), const std::any&) {
    (page.*onShow)();
}

template <class Page> PageKind pageKind(std::string layout) {
    return {std::move(layout), [](Skin skin) {
        return Ref<Panel>(make<Page>(std::move(skin)));
    }, [](Panel& panel, const std::any& argument) { showPage(static_cast<Page&>(panel), &Page::onShow, argument); }};
}

class PageHost {
public:
    PageHost(Control& parent, int zOrder) : parent_(parent), zOrder_(zOrder) {}

    Panel* show(const std::string& key, const PageKind& kind,
                const std::any& argument = {});                    // hides the previous page
    Panel* prepare(const std::string& key, const PageKind& kind);  // builds the page without showing it
    void hide();
    Panel* shown() const { return shown_.get(); }
    Panel* find(const std::string& key) const;
    void clear() {
        shown_ = {};
        pages_.clear();
    }

private:
    Control& parent_;
    int zOrder_;
    std::map<std::string, Ref<Panel>> pages_;
    WeakRef<Panel> shown_;
};
