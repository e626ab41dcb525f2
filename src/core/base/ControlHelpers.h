#pragma once
// Less common things to do with display objects, and aids for whoever looks for a fault on a screen.

#include "core/base/Control.h"

#include <map>

std::vector<Ref<DisplayObject>> getChildrenByType(const Control& parent, std::string_view type);
int getChildIndex(const Control& parent, const DisplayObject& child);      // from 1, back-most first; 0: not its child
std::string getValidName(const Control& parent, const std::string& name);  // or name_2, name_3..., whichever is free
Ref<DisplayObject> addChildAtCenter(Control& parent, Ref<DisplayObject> child, float dx = 0, float dy = 0, int z = 0);

// As wide (or high) as the parent has become, with the layout's distances to its edges; the children spread with it.
void extendH(DisplayObject& object);
void extendV(DisplayObject& object);

// The object holds a picture file in memory until it is cleared, or lets go of all that it holds so.
void addTexture(DisplayObject& holder, const std::string& path);
void releaseTexture(DisplayObject& holder);

void showBoundingBox(DisplayObject& object, bool recursive = false, float lineWidth = 1, Color color = {255, 0, 0});
void unShowBoundingBox(DisplayObject& object);
void showTouchBox(DisplayObject& object, bool recursive = false, float lineWidth = 1, Color color = {255, 0, 0});
void unShowTouchBox(DisplayObject& object);
void showPoint(DisplayObject& object, float size = 10);  // where its anchor point lies
void showOrigin(DisplayObject& object, float size = 4);  // its lower left corner

// Components that wait for their next use under a hidden parent, by name.
class ComponentCache {
public:
    explicit ComponentCache(Control& scene);
    ~ComponentCache();

    void addComponent(Ref<DisplayObject> component);  // the first of a name stays
    DisplayObject* getComponentByName(std::string_view name) const;
    bool checkComponentByName(std::string_view name) const { return getComponentByName(name); }
    void removeComponentByName(std::string_view name);  // forgets it; whoever shows it keeps it
    void removeAllComponents();

private:
    Ref<Control> hidden_;
    std::map<std::string, Ref<DisplayObject>, std::less<>> components_;
};
