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
    if (!json.is_object()) return LogWarning("the makers' switches are no object");
    const struct {
        const char* key;
        bool &value, byDefault;
    } switches[] = {{"useFullTutorial", useFullTutorial, false},
                    {"showLoungeWorldInMainMenuEnglish", showLoungeWorldInMainMenu[0], false},
                    {"showLoungeWorldInMainMenuFinnish", showLoungeWorldInMainMenu[1], false},
                    {"showLoungeWorldInMainMenuPolish", showLoungeWorldInMainMenu[2], false},
                    {"showLoungeWorldInMainMenuSwedish", showLoungeWorldInMainMenu[3], false},
                    {"showLoungeWorldInMainMenuSpanish", showLoungeWorldInMainMenu[4], false},
                    {"useNimbusAds", useNimbusAds, false},
                    {"useAdverraAds", useAdverraAds, true}};
    for (const auto& each : switches) {
        const auto found = json.find(each.key);
        each.value = found != json.end() && found->is_boolean() ? found->get<bool>() : each.byDefault;
    }
    const auto message = json.find("startErrorMessage");
    startErrorMessage = message != json.end() && message->is_number_integer() ? message->get<int>() : 0;
}
