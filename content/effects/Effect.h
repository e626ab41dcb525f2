#pragma once
// effects.txt: light (cuts, sparks, circles on the ground), and figures and portraits that the game shows as effects.
//
//     effect NAME width height x y frames [loop] [turning] [delay n] [shrink n] [weapon]
//                                 x, y: the foot point, from the upper left; turning: looks different in each
//                                 direction; delay: seconds per frame; shrink: painted smaller, since the game
//                                 enlarges it; weapon: the game places it with the weapon
//     effect NAME after OTHER [loop] ...      begins as a copy of OTHER
//     ids 30099 30046             the numbers that the game knows it by
//     colours #.. #.. #..         from the faint edge to the core
//     thing FIGURE ACTION [portrait n]
//                                 a figure under the light; portrait: for screens, n times as large, without a shadow,
//                                 its action spread over all frames
//     drawing FILE SCALE          a *.drawing instead of a figure, enlarged by SCALE; its bones swing once
//     SHAPE TRAIT n TRAIT n>n     a layer of light; n>n: the trait changes; `from` and `until`: when the
//                                 layer appears and disappears, as a part of the effect's time

#include "content/effects/Light.h"
#include "content/shared/Palette.h"
#include "content/shared/Source.h"

namespace content::effects {

struct Effect {
    std::string name;
    std::vector<int> ids;
    int width = 0, height = 0, footX = 0, footY = 0, frames = 1;
    float delay = 0.06f, shrink = 1;
    float portraitScale = 0;  // the scale of a figure or drawing for screens; 0: for the game world
    bool loop = false, turning = false, isOfWeapon = false;
    std::vector<Color> colours;
    std::vector<Layer> layers;
    std::string thing, action;  // the *.figure under the light, and what it does
    std::string drawing;
    Line body{"", 0, 0, ""};  // the line that names the figure or drawing
    std::string source;       // the effect's whole text
};

std::vector<Effect> readEffects(std::vector<Line> lines);
Image paintEffect(const Effect&, int frame, figures::Direction);

}
