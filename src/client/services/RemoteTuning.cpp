#include "client/services/RemoteTuning.h"

#include <nlohmann/json.hpp>

#include "base/Log.h"
#include "engine/device/Web.h"
#include "model/config/Deployment.h"
#include "model/config/RemoteTuningVariables.h"

using Json = nlohmann::json;
using namespace RemoteTuningVariables;

void RemoteTuning::Fetch() {
    static struct : Object {
    } always;
    if (ConfigData::tuningAddress.empty()) return;
    Web::Get(ConfigData::tuningAddress, {&always, [](const WebAnswer& answer) {
                                             if (answer.isOk) Take(answer.body);
                                         }});
}

void RemoteTuning::Take(std::string_view text) {
    const Json json = Json::parse(text, nullptr, false);
    if (!json.is_object()) return LogWarning("the remote settings are not a JSON object");
    const std::pair<const char*, bool&> switches[] = {
        {"useFullTutorial", useFullTutorial},
        {"showLoungeWorldInMainMenuEnglish", showLoungeWorldInMainMenu[0]},
        {"showLoungeWorldInMainMenuFinnish", showLoungeWorldInMainMenu[1]},
        {"showLoungeWorldInMainMenuPolish", showLoungeWorldInMainMenu[2]},
        {"showLoungeWorldInMainMenuSwedish", showLoungeWorldInMainMenu[3]},
        {"showLoungeWorldInMainMenuSpanish", showLoungeWorldInMainMenu[4]},
        {"useNimbusAds", useNimbusAds},
        {"useAdverraAds", useAdverraAds}};
    static const std::vector<bool> asBuilt = [&] {
        std::vector<bool> values;
        for (const auto& [key, value] : switches) values.push_back(value);
        return values;
    }();
    for (std::size_t i = 0; i < std::size(switches); i++) {
        const auto found = json.find(switches[i].first);
        switches[i].second = found != json.end() && found->is_boolean() ? found->get<bool>() : asBuilt[i];
    }
    const auto message = json.find("startErrorMessage");
    startErrorMessage = message != json.end() && message->is_number_integer() ? message->get<int>() : 0;
}
