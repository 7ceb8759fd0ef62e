// How the wheel of the mines turns: at full speed until the server has drawn a sector and the place where slowing down
// ends on it comes by; then it takes 5.5 s to stop. The angle follows from the time alone, at any frame rate.
#pragma once
#include <cmath>

class WheelTurn {
public:
    static constexpr int sectors = 16;
    static constexpr float sectorAngle = 360.0f / sectors, fullSpeed = 400, shortestSpin = 0.5f, stopTime = 5.5f,
                           stopTravel = fullSpeed * stopTime / 2;

    // `now`: seconds since the spin began.
    void StopOn(int sector, float now) {
        const float wanted = sectorAngle * float(sector) - stopTravel,
                    earliest = fullSpeed * std::fmax(now, shortestSpin);
        slowFrom = earliest + Turned(wanted - earliest);
    }
    bool HasStopped(float now) const { return slowFrom >= 0 && now >= slowFrom / fullSpeed + stopTime; }

    // In degrees since the beginning, never less than a moment ago.
    float Travel(float now) const {
        if (slowFrom < 0 || now * fullSpeed <= slowFrom) return now * fullSpeed;
        const float slowing = std::fmin(now - slowFrom / fullSpeed, stopTime);
        return slowFrom + fullSpeed * (slowing - slowing * slowing / (2 * stopTime));
    }
    // Which one is at the top.
    static int SectorAt(float travel) { return int(std::lround(Turned(travel) / sectorAngle)) % sectors; }
    static float Turned(float angle) { return angle - 360 * std::floor(angle / 360); }

private:
    float slowFrom = -1;  // in degrees since the beginning
};
