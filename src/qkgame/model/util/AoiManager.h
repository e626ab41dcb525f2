#pragma once
// The area of interest: knows where each object on the map is, and answers who is near. Watchers are rectangles
// that report who enters and leaves them. Results are in the order in which the objects were added.

#include "platform/base/Call.h"
#include "platform/base/Geometry.h"
#include "qkgame/define/ObjectConsts.h"

#include <optional>
#include <span>
#include <vector>

class AoiManager {
public:
    using Ids = std::vector<AoiId>;
    using Report = Call<void(std::span<const AoiId>)>;

    // Call these at a map's start and at its end.
    void initialize() { isInitialized_ = true; }
    void finalize();

    // Unknown ids are ignored.
    AoiId addObj(Vec2 at, ObjectType type);  // 0: there is no map
    void updateObj(AoiId id, Vec2 at);
    void setObjVolume(AoiId id, float volume);
    void removeObj(AoiId id);  // watchers aren't told

    // Reports are made during the call that causes them. Objects that are inside already are reported at once.
    int addWatcher(Vec2 centre, float halfWidth, float halfHeight, ObjectType mask, Report onEnter, Report onLeave);
    void updateWatcher(int watcherId, Vec2 centre);
    void removeWatcher(int watcherId);

    // The objects whose body reaches into the shape; at a sector's sides only the centre counts. `width` and `degrees`
    // measure the whole shape, not half of it.
    Ids queryObjByCircle(Vec2 centre, float radius, ObjectType mask) const;
    Ids queryObjBySkewRect(Vec2 from, Vec2 to, float width, ObjectType mask) const;
    Ids queryObjBySector(Vec2 apex, Vec2 to, float degrees, ObjectType mask) const;

    std::size_t objectCount() const { return objects_.size(); }

private:
    struct Object {
        AoiId id;
        Vec2 at;
        ObjectType type;
        float volume = 0;
    };
    struct Area {
        Vec2 centre, half;
        ObjectType mask;
        bool holds(ObjectType type, Vec2 at) const;
    };
    struct Watcher {
        int id;
        Area area;
        Report onEnter, onLeave;
    };

    Object* findObject(AoiId id);
    Watcher* findWatcher(int watcherId);
    void tellWatchers(Object object, std::optional<Vec2> before);
    void reportDifference(const Area& inside, const Area& outside, const Report& report);
    template <class Test> Ids select(ObjectType mask, Test reaches) const;

    // A map has a few hundred objects at most: one pass over them is faster than sorting them into cells.
    std::vector<Object> objects_;  // both lists are in the order of the ids
    std::vector<Watcher> watchers_;
    Ids spareIds_;  // reused, so that a report takes no new memory
    int lastId_ = 0;
    bool isInitialized_ = false;
};

AoiManager& aoiManager();
