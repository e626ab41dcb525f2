/*
 * Delays the deletion of counted objects to the end of the frame. When the last reference goes,
 * release() clears the object and hands it to the graveyard; endFrame() deletes it unless it is
 * referenced again. Weak pointers share a small link that outlives the object.
 */
#include "platform/base/Ref.h"

#include <vector>

class Graveyard {
public:
    void add(Counted* object) { gone_.push_back(object); }

    void freeAll() {
        for (std::size_t i = 0; i < gone_.size(); ++i) {         // a destructor may add more
            if (gone_[i]->refs_ > 0) gone_[i]->buried_ = false;  // it is referenced again
            else delete gone_[i];
        }
        gone_.clear();
    }

private:
    std::vector<Counted*> gone_;
};

static Graveyard& graveyard() {
    static auto* yard = new Graveyard;  // never destroyed: the last objects go after main()
    return *yard;
}

void endFrame() { graveyard().freeAll(); }

void Counted::clear() {
    if (!std::exchange(dead_, true)) onClear();
}

Counted::~Counted() {
    if (!link_) return;
    // Weak pointers that remain now find null; the last of them deletes the link.
    link_->object = nullptr;
    if (--link_->users == 0) delete link_;
}

void CountedPtr::release(Counted* object) {
    if (--object->refs_ > 0 || object->buried_) return;
    // Set before clear(), which may take and drop references to this object: it must not be added
    // twice.
    object->buried_ = true;
    object->clear();
    graveyard().add(object);
}

WeakPtr::WeakPtr(Counted* object) {
    if (!object) return;
    // The first user is the object itself.
    if (!object->link_) object->link_ = new Counted::Link{object, 1};
    link_ = object->link_;
    ++link_->users;
}

WeakPtr::~WeakPtr() {
    if (link_ && --link_->users == 0) delete link_;
}
