#pragma once

class Scene;

void showMemUsage(Scene&);  // the memory figures in a corner, for debug builds
