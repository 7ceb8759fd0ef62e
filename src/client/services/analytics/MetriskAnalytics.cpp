// The second service's start, its sums of gems, and its events about purchases and things done for the first time.
#include "client/services/analytics/MetriskAnalytics.h"

#include "base/Numbers.h"
#include "base/Settings.h"
#include "client/services/analytics/MetriskReport.h"
#include "client/services/analytics/PartnerServices.h"
#include "client/services/analytics/TutorialAnalytics.h"
#include "client/session/startup/Updater.h"
#include "model/config/Device.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BuildHelper.h"

namespace {
using Analytics::Amounts;
using Analytics::Parameters;

const KeptObject object{"MetriskAnalytics", [](Node& node) { node.AddComponent<MetriskAnalytics>(); }};

bool isInitialised = false;
std::string currentPlayer;
int currentLevel = 0;

// Reported once it has passed a thousand, or when the player leaves the game.
struct Sum {
    int amount = 0;
    bool Add(int more) {
        constexpr int limit = 1000;
        amount = Clamped<int>(std::int64_t(amount) + more);
        return amount > limit;
    }
};
Sum gained, spent, collected;

void TellBalance(bool added) {
    MetriskReport("currencyGems", {{"add", added}, {"gems", std::exchange((added ? gained : spent).amount, 0)}});
}
void TellCollected() {
    MetriskReport("addGems", {{"type", "collectable"}, {"gems", std::exchange(collected.amount, 0)}});
}

void SendPurchase(std::string_view paymentId, std::string_view purchaseType, int amount, const Amounts& prices) {
    Parameters parameters{{"paymentId", paymentId}, {"purchaseType", purchaseType}, {"amount", amount}};
    // The service doesn't accept a price of 0, so a gift is reported with a price of 1 "Free".
    for (const auto& [currency, price] : prices) {
        const bool isFree = currency == "Gem" && price == 0;
        parameters.emplace_back(isFree ? "Free" : currency, isFree ? 1 : price);
    }
    MetriskSend("inAppPurchase", std::move(parameters));
}
}  // namespace

void MetriskSend(std::string name, Parameters parameters) {
    if (!isInitialised) return;
    for (Analytics::Parameter& each : parameters)  // the service only takes texts and whole numbers
        if (const bool* truth = std::get_if<bool>(&each.value)) each.value = *truth ? "true" : "false";
    Analytics::Send(Analytics::Receiver::Metrisk, std::move(name), std::move(parameters));
}
void MetriskReport(std::string name, Parameters parameters) {
    parameters.emplace_back("gameVersion", std::to_string(BuildHelper::versionNumber));
    MetriskSend(std::move(name), std::move(parameters));
}

// ------------------------------------------------------------------------------------------------ the service itself

void MetriskAnalytics::Start() {
    if (std::exchange(isInitialised, true)) return;
    const Settings& settings = Settings::Device();
    SetPlayer(settings.GetString(ConfigData::lastPlayerIDSaveKey),
              settings.GetInt(ConfigData::lastPlayerXPLevelSaveKey));
    if (currentPlayer.empty() && TutorialAnalytics::HasNobodyPlayed())
        MetriskSend("level", {{"level", currentLevel = 1}});
    TrackAppLaunch();
}
void MetriskAnalytics::OnDestroy() { TrackPause(); }

void MetriskAnalytics::TrackPause() {
    if (gained.amount > 0) TellBalance(true);
    if (spent.amount > 0) TellBalance(false);
    if (collected.amount > 0) TellCollected();
}
void MetriskAnalytics::TrackAppLaunch() { MetriskReport("appLaunch"); }

void MetriskAnalytics::SetPlayer(const std::string& id, int level) {
    if (!isInitialised) return;
    if (id != currentPlayer) MetriskSend("user", {{"id", currentPlayer = id}});
    if (!id.empty() && level != currentLevel) MetriskSend("level", {{"level", currentLevel = level}});
}

// ------------------------------------------------------------------------------------------------ gems and purchases

void MetriskAnalytics::TrackCurrencyGems(bool added, int amount) {
    if ((added ? gained : spent).Add(amount)) TellBalance(added);
}
void MetriskAnalytics::TrackAddGems(std::string_view source, int amount) {
    if (source != "collectable") return MetriskReport("addGems", {{"type", source}, {"gems", amount}});
    if (collected.Add(amount)) TellCollected();
}

void MetriskAnalytics::TrackInAppPurchase(std::string_view paymentId, std::string_view purchaseType, int amount,
                                          int price, std::string_view currency) {
    SendPurchase(paymentId, purchaseType, amount, {{std::string(currency), price}});
}
void MetriskAnalytics::TrackInAppPurchase(std::string_view paymentId, std::string_view purchaseType, int amount,
                                          Amounts prices) {
    SendPurchase(paymentId, purchaseType, amount, prices);
}
void MetriskAnalytics::TrackRealPayment(std::string_view paymentId, float price, std::string_view product,
                                        std::string_view isoCurrencyCode) {
    MetriskSend("realPayment", {{"paymentId", paymentId},
                                {"price", fmt::format("{:.2f}", price)},
                                {"product", product},
                                {"currency", isoCurrencyCode}});
}
void MetriskAnalytics::TrackLevelUp(int level, int gems, int byteCoins) {
    MetriskSend("levelUp", {{"level", level}, {"gems", gems}, {"bytecoins", byteCoins}});
    if (!StaticPlayer::playerData) return;
    Settings::Device().SetInt(ConfigData::lastPlayerXPLevelSaveKey, StaticPlayer::playerData->xpLevel);
    Settings::Device().Save();
}

// ------------------------------------------------------------------------------------------------ first times

void MetriskAnalytics::TrackWorldCreated() {
    MetriskReport("worldCreated");
    TrackMilestone(Milestone::CreateFirstWorld);
}
void MetriskAnalytics::TrackPlayerChangesName() {
    MetriskReport("playerName");
    TrackMilestone(Milestone::PlayerChangesName);
}
void MetriskAnalytics::TrackPlayerSetEmail(std::string_view action) {
    const bool isConfirmed = action == "confirmed";
    const char* key =
        isConfirmed ? ConfigData::analyticsEmailConfirmedMetriskSaveKey : ConfigData::analyticsEmailSetMetriskSaveKey;
    Settings& settings = Settings::Device();
    if (settings.GetInt(key) == 1) return;
    if (isInitialised) {
        MetriskReport("emailSet", {{"action", action}});
        settings.SetInt(key, 1);
        settings.Save();
    }
    if (isConfirmed) TrackMilestone(Milestone::EmailConfirmed);
}
