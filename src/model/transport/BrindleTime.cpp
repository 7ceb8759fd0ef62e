#include "model/transport/BrindleTime.h"

namespace {
constexpr int smallestInaccuracy = 5, largestInaccuracy = 300, inaccuracyStep = 20;
constexpr int mostCorrectionTries = 15;
constexpr double steadySeconds = 20;

TimeSpan timeOffset;
// The middle part of all round trips so far, sorted; placeholders keep the spread large until enough have been
// measured.
std::array<std::int32_t, 15> roundTrips = [] {
    std::array<std::int32_t, 15> placeholders;
    placeholders.fill(std::numeric_limits<std::int32_t>::max());
    return placeholders;
}();
int allowedInaccuracyInMilliseconds = smallestInaccuracy;
DateTime lastInaccurateTime;
int currentAccuracyCorrectionTries = 0;

void Insert(std::int32_t roundTrip) {
    std::vector<std::int32_t> all(roundTrips.begin(), roundTrips.end());
    const auto place = std::upper_bound(all.begin(), all.end(), roundTrip);
    const bool dropSmallest = place - all.begin() >= std::ptrdiff_t(roundTrips.size() / 2);
    all.insert(place, roundTrip);
    std::copy_n(all.begin() + (dropSmallest ? 1 : 0), roundTrips.size(), roundTrips.begin());
}
}  // namespace

DateTime BrindleTime::Get() { return DateTime::UtcNow() - timeOffset; }

DateTime BrindleTime::ParseServerTimeFromBSON(const BSONObject& reply) {
    return DateTime::FromTicks(reply["STime"].int64Value());
}
std::int32_t BrindleTime::ParseServerSleepFromBSON(const BSONObject& reply) { return reply["SSlp"].int32Value(); }

bool BrindleTime::Fits(DateTime serverTime, double roundTripInMilliseconds) {
    const double age = (Get() - serverTime).TotalMilliseconds();
    return age >= 0 && age <= roundTripInMilliseconds;
}

bool BrindleTime::SetTimeOffset(DateTime serverTime, std::int32_t roundTripTimeInMilliseconds,
                                std::int32_t serverSleep) {
    const std::int64_t difference = std::int64_t(roundTripTimeInMilliseconds) - serverSleep;
    const auto onTheWay = std::int32_t(std::clamp<std::int64_t>(difference, INT32_MIN, INT32_MAX));
    Insert(onTheWay);
    std::int64_t lag = roundTrips[roundTrips.size() / 2] / 2;
    const DateTime now = DateTime::UtcNow();
    const bool steady = std::int64_t(roundTrips.back()) - roundTrips.front() < allowedInaccuracyInMilliseconds;
    if (steady && (now - lastInaccurateTime).TotalSeconds() > steadySeconds) {
        allowedInaccuracyInMilliseconds =
            std::max(smallestInaccuracy, allowedInaccuracyInMilliseconds - inaccuracyStep);
        currentAccuracyCorrectionTries = 0;
    }
    if (!steady) {
        if (++currentAccuracyCorrectionTries > mostCorrectionTries) {
            currentAccuracyCorrectionTries = 0;
            allowedInaccuracyInMilliseconds =
                std::min(largestInaccuracy, allowedInaccuracyInMilliseconds + inaccuracyStep);
        }
        lastInaccurateTime = now;
        lag = onTheWay / 2;
    }
    // Following every late reply would make everything that moves by this clock jump back and forth.
    const DateTime sent = serverTime + TimeSpan{serverSleep * TimeSpan::ticksPerMillisecond};
    if (!Fits(sent, onTheWay)) timeOffset = now - (sent + TimeSpan{lag * TimeSpan::ticksPerMillisecond});
    return steady;
}
