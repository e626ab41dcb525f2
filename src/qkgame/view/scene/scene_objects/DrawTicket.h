#pragma once
// One of a limited number of places among those who are drawn. It is given back when the ticket goes.

#include <memory>

class DrawTicket {
public:
    // An empty ticket where all places are taken.
    static DrawTicket take(int& taken, int limit) {
        DrawTicket ticket;
        if (taken < limit) ticket.taken_.reset(&++taken);
        return ticket;
    }
    explicit operator bool() const { return bool(taken_); }

private:
    struct GiveBack {
        void operator()(int* taken) const { --*taken; }
    };
    std::unique_ptr<int, GiveBack> taken_;
};
