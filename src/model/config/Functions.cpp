#include "model/config/Functions.h"

#include "model/config/Audio.h"
#include "model/config/text/TextFormats.h"

namespace {
float FadeOut(float distance, float full, float fromFull) {
    return 1 - std::clamp((distance - full) / fromFull, 0.f, 1.f);
}
}  // namespace

float Functions::GetFake3DVolumeFactorByDistance(float distance, Fake3DAudioDistance reach) {
    using namespace ConfigData;
    switch (reach) {
        case Fake3DAudioDistance::ShorterThanShort:
            return FadeOut(distance, fake3DSoundFullDistanceShorterThanShort,
                           fake3DSoundDistanceFromFullShorterThanShort);
        case Fake3DAudioDistance::Short:
            return FadeOut(distance, fake3DSoundFullDistanceShort, fake3DSoundDistanceFromFullShort);
        case Fake3DAudioDistance::Medium:
            return FadeOut(distance, fake3DSoundFullDistanceMedium, fake3DSoundDistanceFromFullMedium);
        case Fake3DAudioDistance::Long:
            return FadeOut(distance, fake3DSoundFullDistanceLong, fake3DSoundDistanceFromFullLong);
    }
    return 1;
}
float Functions::GetFakeLava3DVolumeFactorByDistance(float distance) {
    return FadeOut(distance, ConfigData::fakeLava3DSoundFullDistance, ConfigData::fakeLava3DSoundDistanceFromFull);
}
float Functions::GetFakeJetRaceSaw3DVolumeFactorByDistance(float distance) {
    return FadeOut(distance, ConfigData::fakeJetRaceSaw3DSoundFullDistance,
                   ConfigData::fakeJetRaceSaw3DSoundDistanceFromFull);
}

std::array<std::int32_t, 3> Functions::UintToHSLArray(std::uint32_t packed) {
    return {std::int32_t(packed >> 20) - 180, std::int32_t(packed >> 10 & 0x3FF) - 100,
            std::int32_t(packed & 0x3FF) - 100};
}

std::string Functions::GetStringFromTimeSpan(TimeSpan span, std::int32_t parts) {
    const std::pair<int, std::string> units[] = {{span.Days(), LocalizationHelper::GetDay()},
                                                 {span.Hours(), LocalizationHelper::GetHour()},
                                                 {span.Minutes(), LocalizationHelper::GetMinute()},
                                                 {span.Seconds(), LocalizationHelper::GetSecond()}};
    std::string text;
    for (const auto& [amount, unit] : units) {
        if (parts <= 0) return text;
        if (amount <= 0) continue;
        text += (text.empty() ? "" : " ") + std::to_string(amount) + unit;
        parts--;
    }
    return text.empty() && parts > 0 ? "0" + LocalizationHelper::GetSecond() : text;
}
