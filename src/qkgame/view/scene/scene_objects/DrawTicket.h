#pragma once
// One of a limited number of places for objects that are drawn. Destroying the ticket frees the place.

#include <memory>

class DrawTicket {
public:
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
