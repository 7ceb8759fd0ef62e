// Courses that players build: the board with their times.
#pragma once
#include "base/Vectors.h"

struct ScoreBoardResultsUI {
    static void ResetLocalTime();
    static void UpdateScores();  // asks for the names on the world's boards
    static void UpdateLocalBestTime(double milliseconds);
    inline static Vector2i mapPoint;  // of the board that opened the screen
};
