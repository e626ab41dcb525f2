/*
 * Declares the call that registers the award screens with a UIManager.
 */
#pragma once

class UIManager;

void addItemScreens(UIManager& manager);
