#include "platform/base/Ref.h"

#include <vector>

class Graveyard {
public:
    void add(Counted* object) { gone_.push_back(object); }

    void empty() {
        while (!gone_.empty()) {        // a destructor may send more
            std::vector<Counted*> batch;
            batch.swap(gone_);
            for (Counted* object : batch) {
                if (object->refs_ > 0) object->buried_ = false;     // somebody took it up again
                else delete object;
            }
        }
    }

private:
    std::vector<Counted*> gone_;
};

static Graveyard& graveyard() {
    static auto* yard = new Graveyard;  // never destroyed: the last objects go after main()
    return *yard;
}

void endFrame() { graveyard().empty(); }

void Counted::clear() {
    if (!std::exchange(dead_, true)) onClear();
}

Counted::~Counted() {
    if (!link_) return;
    link_->object = nullptr;
    if (--link_->users == 0) delete link_;
}

void CountedPtr::release(Counted* object) {
    if (--object->refs_ > 0 || object->buried_) return;
    object->buried_ = true;
    object->clear();
    graveyard().add(object);
}

WeakPtr::WeakPtr(Counted* object) {
    if (!object) return;
    if (!object->link_) object->link_ = new Counted::Link{object, 1};
    link_ = object->link_;
    ++link_->users;
}

WeakPtr::~WeakPtr() {
    if (link_ && --link_->users == 0) delete link_;
}
