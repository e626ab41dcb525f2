#pragma once

class Scene;

void showMemUsage(Scene&);  // in a corner
