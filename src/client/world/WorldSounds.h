// Screens that bring music of their own give the world its sounds back.
#pragma once

void BringWorldsSoundsBack();  // an event's music before the world's own; nothing once the player has left
