#pragma once
// "Please wait", over everything. Each caller waits under a name. Quick answers show no sign.
//     waitting().add("login", {.timeout = 30, .onTimeout = [] { ... }});
//     waitting().remove("login");

#include "core/Current.h"
#include "core/base/Panel.h"

#include <map>

struct Waiting {
    double delay = 0.5;   // seconds before the sign shows
    double timeout = 10;  // seconds; 0: none
    Call<void()> onTimeout = {};
    bool isForPacket = false;  // ends if the connection is lost, as no answer can come any more
};

class WaittingUI : public Current<WaittingUI> {
public:
    void setLayer(Control* layer) { layer_ = layer; }

    void add(const std::string& who, Waiting waiting = {});  // a second call with the same name restarts the time
    void remove(const std::string& who);
    void removePackets();  // all that wait for a packet
    void clear();
    bool isWaiting(const std::string& who) const { return waiting_.contains(who); }
    bool isShown() const { return bool(sign_); }

private:
    void refresh();
    struct Entry {
        Waiting waiting;
        std::unique_ptr<Scope> timers;
        bool due = false;
    };
    std::map<std::string, Entry> waiting_;
    WeakRef<Control> layer_;
    WeakRef<Panel> sign_;
};

inline WaittingUI& waitting() { return WaittingUI::current(); }
