// The bar of experience at the top of the display.
#pragma once

void ShowExperienceBar(bool shows);  // hidden while a very tall screen is open, over which it would stick out
