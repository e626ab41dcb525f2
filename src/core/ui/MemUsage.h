#pragma once

class Scene;

void showMemUsage(Scene&);  // shows the memory figures in a corner, in debug builds
