/*
 * Hangs a title on its actor or, while a layer of names is set, on a plate in that layer, which
 * has to be told each new position of the feet through moveTo().
 */
#include "qkgame/earlier/actors/HeadTitle.h"

namespace earlier {

void HeadTitle::create(ActorOwner& owner, engine::Node& figure, int type, const TitlePlaces& places) {
    remove();
    owner_ = &owner;
    figure_ = &figure;
    title_ = make<TitleRo>(type, places);
    title_->setOwner(&owner);
    place();
}

void HeadTitle::remove() {
    if (title_) std::exchange(title_, nullptr)->destroy();
    if (plate_) std::exchange(plate_, nullptr)->clear();
}

void HeadTitle::standAmong(NamePlates* names) {
    names_ = names;
    if (title_) place();
}

// Takes the title off its old place first, so it can run again whenever the layer changes.
void HeadTitle::place() {
    title_->setParent(nullptr);
    if (plate_) std::exchange(plate_, nullptr)->clear();
    if (!names_) return title_->setParent(figure_);
    plate_ = make<NamePlate>(*owner_, *figure_);
    plate_->setPosition(figure_->getPosition());
    title_->setParent(plate_.get());
    plate_->setTitle(title_.get());
    names_->addNode(plate_);
}

void HeadTitle::moveTo(Vec2 feet) {
    if (plate_) plate_->setPosition(feet);
}

}
