#pragma once
// Finds the models of the figures that somebody wears. Figure 0 is none, and gives 0. An unknown figure is logged once,
// and drawn as the first of its table.

#include "config/FigureRow.h"

namespace FigureLookup {

const FigureRow* row(const char* table, int figure);
int modelOf(const char* table, int figure);
int standModelOf(int ride);  // the model that carries a standing rider; 0: none

// While a mount's extension pack is missing, these answer for the mount that replaces it.
float rideUpHeight(int ride);     // how far a seated rider is raised
float rideStandHeight(int ride);  // the same for a standing rider
// `byStandModel`: the mount is replaced if its stand model's pack is missing, not its usual model's
int drawnStandModelOf(int ride, bool byStandModel = false);

int plainDressOf(int sex);
int swimModelOf(int sex);
int shadowModelOf(int sex);
float hurtOffsetOf(int model);  // where hits are shown, counted upwards from the model's middle

}

// The costume, mount, wings and weapon of whoever is drawn as a human: players, robots and statues.
class HumanFigure {
public:
    virtual int getSex() const = 0;
    virtual int getDressId() const = 0;
    virtual int getRide() const = 0;
    virtual int getWing() const = 0;
    virtual int getArms() const = 0;

    int getBodyModelId() const;  // the plain one for that sex if the costume is unknown
    int getShadowBodyModelID() const { return FigureLookup::shadowModelOf(getSex()); }
    int getWingModelId() const { return FigureLookup::modelOf("wing_model", getWing()); }

    int getArmsModelId() const { return FigureLookup::modelOf("arms_model", getArms()); }
    int getArmsDefaultModelId() const { return FigureLookup::modelOf("arms_model", 1); }
    float getArmsKnifeLightScale() const;

    int getRideModelId() const { return FigureLookup::modelOf("mount_model", getRide()); }
    int getRideStandModelId() const { return FigureLookup::standModelOf(getRide()); }
    float getRideUpHeight() const { return FigureLookup::rideUpHeight(getRide()); }
    float getRideStandHeight() const { return FigureLookup::rideStandHeight(getRide()); }

protected:
    ~HumanFigure() = default;
};
