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
    ActorId getObjId() const override { return ActorId(data_.statueId); }
    int getStatueType() const { return data_.statueType; }
    int getInteractRadius() const { return data_.interactRadius; }

    const std::string& getStatueName() const { return data_.statueName; }  // without his server's prefix
    int getJob() const { return data_.job; }
    const std::vector<int>& getTitleList() const { return data_.titleList; }
    GuildId getGuildID() const { return data_.guildId; }
    const std::string& getGuildName() const { return data_.guildName; }
    int getMarryWedding() const { return data_.marryWedding; }
    int getMateSex() const { return data_.mateSex; }
    const std::string& getMateName() const { return data_.mateName; }

    int getSex() const override { return data_.sex; }
    int getDressId() const override { return figure(StatueFigure::dress); }
    int getRide() const override { return figure(StatueFigure::ride); }
    int getWing() const override { return figure(StatueFigure::wing); }
    int getArms() const override { return figure(StatueFigure::arms); }

private:
    int figure(StatueFigure::Key key) const;

    SeenStatue data_;
};
