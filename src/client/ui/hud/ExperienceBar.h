// The bar of experience at the top of the display.
#pragma once

void ShowExperienceBar(bool shows);  // it would stick out above a screen that reaches so high
