#pragma once
// models.txt: the figure of each model number.

#include "content/builder/Kind.h"

namespace content::figures {

struct Model {
    int id = 0;
    std::string figure;  // file
    bool worn = false;   // held or worn: it has its wearer's vertical offset
    std::string ext;     // the extension pack that has the figure; empty: none
    int replaceId = 0;   // the model that is shown until the pack is installed
};

std::vector<Model> readModels(std::vector<Line> lines);

struct ModelAction {
    const char* name;
    int id;  // the id in file names and in the table "frame"
};
inline constexpr ModelAction modelActions[] = {
    {"stand", 1},      {"move", 2},      {"jump_1", 3},    {"jump_2", 4},    {"jump_3", 5},   {"attack_1", 6},
    {"attack_2", 7},   {"attack_3", 8},  {"attack_4", 9},  {"dead", 10},     {"hit", 11},     {"ride_stand", 12},
    {"ride_move", 13}, {"attack_5", 14}, {"attack_6", 15}, {"attack_7", 16}, {"attack_8", 17}};
}
