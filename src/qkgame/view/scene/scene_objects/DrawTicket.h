#pragma once
// One of a limited number of places for objects that are drawn. The place becomes free when the ticket is destroyed.

#include <memory>

class DrawTicket {
public:
    // The ticket is empty if all places are taken.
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
