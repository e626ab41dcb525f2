/*
 * Keeps the place, type and volume of each object on the map, tells watchers who enters or leaves
 * their rectangles, and finds objects in circles, rectangles and sectors. Objects and watchers
 * draw their ids from one rising counter and are appended, so both lists stay sorted by id, which
 * the binary searches need. Reports run in the middle of a change and may call back into the
 * manager, so it works on copies. Volumes count in the queries but not for watchers.
 */
#include "qkgame/model/util/AoiManager.h"

#include "core/Kept.h"
#include "core/utils/Math.h"

AoiManager& aoiManager() { return kept<AoiManager>(); }

// The counter of ids is left alone, so ids go on rising on the next map.
void AoiManager::finalize() {
    isInitialized_ = false;
    objects_.clear();
    watchers_.clear();
}

// The pointer is void once an object is added or removed.
AoiManager::Object* AoiManager::findObject(AoiId id) {
    auto found = std::ranges::lower_bound(objects_, id, {}, &Object::id);
    return found != objects_.end() && found->id == id ? &*found : nullptr;
}

AoiId AoiManager::addObj(Vec2 at, ObjectType type) {
    if (!isInitialized_) return 0;
    Object object{++lastId_, at, type};
    objects_.push_back(object);
    // The object is already listed, so a watcher's report can look it up.
    tellWatchers(object, std::nullopt);
    return object.id;
}

void AoiManager::updateObj(AoiId id, Vec2 at) {
    Object* object = findObject(id);
    if (!object) return;
    Vec2 before = std::exchange(object->at, at);
    // Passed by value, since a report may add objects and so move the list.
    tellWatchers(*object, before);
}

void AoiManager::setObjVolume(AoiId id, float volume) {
    if (Object* object = findObject(id)) object->volume = volume;
}

// No watcher is told of a removal; onLeave is for objects that move out, or that the watcher
// leaves behind.
void AoiManager::removeObj(AoiId id) {
    if (Object* object = findObject(id)) objects_.erase(objects_.begin() + (object - objects_.data()));
}

bool AoiManager::Area::holds(ObjectType type, Vec2 at) const {
    return isIn(type, mask) && std::abs(at.x - centre.x) <= half.x && std::abs(at.y - centre.y) <= half.y;
}

AoiManager::Watcher* AoiManager::findWatcher(int watcherId) { return findIn(watchers_, watcherId, &Watcher::id); }

// A report may add and remove watchers, so the next one is looked up each time.
void AoiManager::tellWatchers(Object object, std::optional<Vec2> before) {
    // Watchers added by a report have ids above `newest` and are skipped: addWatcher has already
    // told them of this object.
    for (int last = 0, newest = lastId_;;) {
        auto watcher = std::ranges::upper_bound(watchers_, last, {}, &Watcher::id);
        if (watcher == watchers_.end() || watcher->id > newest) return;
        last = watcher->id;
        bool isInside = watcher->area.holds(object.type, object.at);
        bool wasInside = before && watcher->area.holds(object.type, *before);
        if (isInside != wasInside) (isInside ? watcher->onEnter : watcher->onLeave)({&object.id, 1});
    }
}

void AoiManager::reportDifference(const Area& inside, const Area& outside, const Report& report) {
    // The spare buffer is taken out for the time of the report, so a nested call works with a list
    // of its own. The ids are valid for the receiver during the report alone.
    Ids ids = std::move(spareIds_);
    ids.clear();
    ids.reserve(objects_.capacity());
    for (const Object& object : objects_) {
        if (inside.holds(object.type, object.at) && !outside.holds(object.type, object.at)) ids.push_back(object.id);
    }
    if (!ids.empty()) report(ids);
    spareIds_ = std::move(ids);
}

int AoiManager::addWatcher(Vec2 centre, float halfWidth, float halfHeight, ObjectType mask, Report onEnter,
                           Report onLeave) {
    if (!isInitialized_) return 0;
    int id = ++lastId_;
    Area area{centre, {halfWidth, halfHeight}, mask};
    watchers_.push_back({id, area, onEnter, std::move(onLeave)});
    // A mask of None holds nothing, so everything inside counts as new. onEnter was copied above,
    // not moved, because it's needed here.
    reportDifference(area, {.mask = ObjectType::None}, onEnter);
    return id;
}

void AoiManager::updateWatcher(int watcherId, Vec2 centre) {
    Watcher* moved = findWatcher(watcherId);
    if (!moved) return;
    Area before = moved->area;
    moved->area.centre = centre;
    Watcher watcher = *moved;
    reportDifference(before, watcher.area, watcher.onLeave);
    // onLeave may have removed the watcher, which must then hear no more.
    if (findWatcher(watcherId)) reportDifference(watcher.area, before, watcher.onEnter);
}

void AoiManager::removeWatcher(int watcherId) {
    std::erase_if(watchers_, [&](const Watcher& watcher) { return watcher.id == watcherId; });
}

template <class Test> AoiManager::Ids AoiManager::select(ObjectType mask, Test reaches) const {
    Ids ids;
    for (const Object& object : objects_) {
        if (isIn(object.type, mask) && reaches(object.at, object.volume)) ids.push_back(object.id);
    }
    return ids;
}

AoiManager::Ids AoiManager::queryObjByCircle(Vec2 centre, float radius, ObjectType mask) const {
    // An object at 120 with volume 30 is within a radius of 100, since 120 <= 130.
    return select(mask, [&](Vec2 at, float volume) { return Math::distance(centre, at) <= radius + volume; });
}

AoiManager::Ids AoiManager::queryObjBySkewRect(Vec2 from, Vec2 to, float width, ObjectType mask) const {
    return select(mask, [&](Vec2 at, float volume) { return Math::isInRectangle(from, to, at, width, volume); });
}

AoiManager::Ids AoiManager::queryObjBySector(Vec2 apex, Vec2 to, float degrees, ObjectType mask) const {
    // `to` gives both the direction of the sector and how far it reaches.
    float radius = Math::distance(apex, to);
    return select(mask, [&](Vec2 at, float volume) { return Math::isInSector(apex, to, at, radius, degrees, volume); });
}
