// Whether the welcome scene asks for the player's age: only in one region, which is found out by two web services, once
// per device. If the region can't be found out, it asks.
#include <nlohmann/json.hpp>

#include "base/Log.h"
#include "base/Settings.h"
#include "client/account/WebServices.h"
#include "client/session/startup/TitleScreenLogic.h"
#include "engine/device/Web.h"
#include "model/config/Device.h"
#include "model/config/Location.h"
#include "model/config/Process.h"

namespace {
constexpr Web::Limits shortWait{.seconds = 3};

// A text in the JSON object that a service answered with; empty when it isn't there.
std::string TextIn(const WebAnswer& answer, const char* key) {
    const auto json = nlohmann::json::parse(answer.isOk ? answer.body : "", nullptr, false);
    const auto found = json.is_object() ? json.find(key) : json.end();
    if (found == json.end() || !found->is_string()) {
        LogWarning("the answer about the player's region has no \"{}\"", key);
        return "";
    }
    return found->get<std::string>();
}
}  // namespace

void TitleScreenLogic::CheckAgeView() {
    const int known = Settings::Device().GetInt(ConfigData::shouldShowAgeViewSaveKey, -1);
    if (known != -1) return DecideAgeView(known == 1, false);
    const std::string lookUp = WebServices::AddressLookUp();
    if (lookUp.empty()) return DecideAgeView(true, true);
    waitingAgeViewAnswer = true;
    Web::Get(lookUp, {this, [this](const WebAnswer& answer) { CheckRegion(TextIn(answer, "ip")); }}, shortWait);
}

void TitleScreenLogic::CheckRegion(const std::string& ip) {
    if (ip.empty()) return DecideAgeView(true, true);
    const auto decide = [this](const WebAnswer& answer) {
        const std::string country = TextIn(answer, "country_code"), region = TextIn(answer, "region_code");
        const bool isKnown = !country.empty() && !region.empty();
        DecideAgeView(!isKnown || ConfigData::ShouldShowAgeViewAtStartUp(country, region), true);
    };
    Web::Get(WebServices::RegionLookUp(ip), {this, decide}, shortWait);
}

void TitleScreenLogic::DecideAgeView(bool ask, bool save) {
    if (save) {
        Settings::Device().SetInt(ConfigData::shouldShowAgeViewSaveKey, ask);
        Settings::Device().Save();
    }
    ConfigData::showAgeViewAtStartUp = ask;
    waitingAgeViewAnswer = false;
}
