// How the wheel of the mines turns: at full speed until the server has drawn a sector; then, from the point where
// braking will end on that sector, it takes 5.5 s to stop. The angle depends only on the time, not on the frame rate.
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

    // In degrees since the start; never decreases.
    float Travel(float now) const {
        if (slowFrom < 0 || now * fullSpeed <= slowFrom) return now * fullSpeed;
        const float slowing = std::fmin(now - slowFrom / fullSpeed, stopTime);
        return slowFrom + fullSpeed * (slowing - slowing * slowing / (2 * stopTime));
    }
    // The sector at the top.
    static int SectorAt(float travel) { return int(std::lround(Turned(travel) / sectorAngle)) % sectors; }
    static float Turned(float angle) { return angle - 360 * std::floor(angle / 360); }

private:
    float slowFrom = -1;  // in degrees since the start
};
