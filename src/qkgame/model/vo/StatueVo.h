/*
 * Holds its own copy of the statue's data, so the record doesn't depend on the message that
 * brought it. Sex and name are plain fields of that copy, while the worn parts are searched for in
 * one list through figure() on each call.
 */
#pragma once
// The record of a player's statue: his figure as it was, which never changes.

#include "protocol/MapProtocol.h"
#include "qkgame/model/vo/FigureLookup.h"
#include "qkgame/model/vo/ObjectVo.h"

class StatueVo : public ObjectVo, public HumanFigure {
public:
    static constexpr ObjectType kind = ObjectType::Others;
    explicit StatueVo(const SeenStatue& data);

    int getStatueId() const { return data_.statueId; }
    // The statue's own number serves as its id among the map's objects.
    ActorId getObjId() const override { return ActorId(data_.statueId); }

    const std::string& getStatueName() const { return data_.statueName; }  // without the server's prefix
    const std::vector<int>& getTitleList() const { return data_.titleList; }

    int getSex() const override { return data_.sex; }
    int getDressId() const override { return figure(StatueFigure::dress); }
    int getRide() const override { return figure(StatueFigure::ride); }
    int getWing() const override { return figure(StatueFigure::wing); }
    int getArms() const override { return figure(StatueFigure::arms); }

private:
    int figure(StatueFigure::Key key) const;

    SeenStatue data_;
};
