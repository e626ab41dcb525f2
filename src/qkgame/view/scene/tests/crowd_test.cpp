/*
 * Checks how name plates share the space when many players stand close together. The tests crowd
 * players into one spot, let the layout settle for a moment, and read from each title how many
 * rows it still shows. Rows are ordered, from none through name to all, so they can be compared.
 * Areas given to setCovered() count as taken by panels, and names and speech have to respond to
 * them.
 */
#include "qkgame/view/render/NamePlates.h"
#include "qkgame/view/render/parts/TitleRo.h"
#include "qkgame/view/scene/scene_objects/companions/BeautySo.h"
#include "qkgame/view/scene/tests/Visitors.h"

using Rows = TitleRo::Rows;

static Rows rowsOver(const BaseSo& so) { return so.getRo()->getParts<TitleRo>(Parts::Title)->shownRows(); }

TEST(Crowd, NamesMakeRoomForTheMainPlayersAndComeBack) {
    SceneTest game;
    game.goTo(game.village, {1480, 540});
    PlayerSo& me = *sceneView()->getMainPlayer();
    std::vector<PlayerSo*> crowd;
    // The eight stand 5 apart, far too close for their names to fit side by side. Being 5 lower
    // than the main player puts them in front of him, which is why they are drawn translucent.
    for (int i = 0; i < 8; ++i) crowd.push_back(&meet(game, strangerAt(game.here() + Vec2{float(i * 5), -5}, i)));
    PlayerSo& loner = meet(game, strangerAt(game.here() + Vec2{-260, -40}, 9));
    game.run(1);
    EXPECT_EQ(rowsOver(me), Rows::all);
    EXPECT_GE(rowsOver(loner), Rows::name);
    for (PlayerSo* one : crowd) {
        EXPECT_LT(one->getRo()->getNode()->getOpacity(), 200) << "he stands before the main player";
    }
    // At least half of the crowd must give up its name entirely.
    EXPECT_GE(std::ranges::count_if(crowd, [](PlayerSo* one) { return rowsOver(*one) == Rows::none; }), 4);

    // The area takes in the loner's plate and the main player's too, yet he keeps all his rows.
    sceneView()->namePlates().setCovered(std::array{Rect{0, 0, 1280, 720}});
    game.run(0.5);
    EXPECT_EQ(rowsOver(loner), Rows::none) << "a panel lies over him";
    EXPECT_EQ(rowsOver(me), Rows::all);
    sceneView()->namePlates().setCovered({});
    game.run(0.5);
    EXPECT_GE(rowsOver(loner), Rows::name);
}

TEST(Crowd, LadiesOfTwoEscortsBothShowTheirNames) {
    SceneTest game;
    game.goTo(game.village, {1480, 540});
    std::vector<PlayerSo*> escorts;
    for (int i : {0, 1}) {
        SeenPlayer escort = strangerAt(game.here() + Vec2{float(i * 200) - 300, -40}, i);
        escort.convoyLevel = i + 1;
        escorts.push_back(&meet(game, escort));
    }
    game.run(1);
    for (PlayerSo* escort : escorts) EXPECT_GE(rowsOver(*escort->getBeautySo()), Rows::name);
}

TEST(Crowd, NamesMakeRoomForSpeech) {
    SceneTest game;
    game.goTo(game.village, {1480, 540});
    std::vector<PlayerSo*> crowd;
    for (int i = 0; i < 6; ++i) {
        crowd.push_back(&meet(game, strangerAt(game.here() + Vec2{-260 - float(i * 5), -40}, i)));
    }
    game.run(1);
    PlayerSo& speaker = *crowd[4];
    // If his name were shown already, the check after the speech would prove nothing.
    ASSERT_EQ(rowsOver(speaker), Rows::none) << "he stands at the back";
    auto& title = *speaker.getRo()->getParts<TitleRo>(Parts::Title);
    title.say("让一让！", 5);
    game.run(0.5);
    EXPECT_GE(rowsOver(speaker), Rows::name);
    const engine::Node& plate = *title.getParent();
    // Later children are drawn over earlier ones, so the speaker's plate has to be the last of its
    // parent.
    EXPECT_EQ(plate.parentNode()->nodes().back().get(), &plate) << "a name is written over his words";

    // Finds the speech by its node name and gives its box in world coordinates. It is measured
    // anew at each call, because the plate moves.
    auto words = [&title] {
        const auto& parts = title.getNode()->nodes();
        const engine::Node& speech = **std::ranges::find(parts, "speech", [](auto& part) { return part->getName(); });
        return speech.parentNode()->toWorld().box(speech.getBoundingBox());
    };
    const Rect panel = words();
    // The panel lies exactly where the words are now, so they have to move away until less than 1
    // of their height is under it.
    sceneView()->namePlates().setCovered(std::array{panel});
    game.run(1.5);
    EXPECT_LT(words().intersection(panel).height, 1) << "a panel covers them";
}
