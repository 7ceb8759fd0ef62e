#include "base/Numbers.h"
#include "base/Text.h"
#include "client/ui/hud/NotificationController.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"

namespace {
enum class Rule : std::uint8_t {
    Plain,          // the key's text
    Exclamation,    // with "!"
    FullStop,       // with "."
    UpperCase,      // in capitals
    WithParameter,  // with the first parameter in its place
    TradeLevel,     // with a limit of the rules in its place
    RatingLevel,
    OthersTradeLevel,
    NeedsScroll,  // with what is needed to enter
    NeedsParticles,
    NeedsWorldLock,
    WonByteCoins,
    NeedsByteCoin,
    BeforeParameter,  // "Error 5"
    Label,            // "Owner: Ann", "Lives left: 3"
    Parameter,        // the first parameter alone
    ParameterAsKey,   // its text, when it is a key
    AllParameters,
    Debug,
    CriticalDamage,
    Gems,
    WeaponBroken
};

struct Entry {
    Rule rule;
    const char* key;
};
Entry Find(NotificationType type) {
    switch (type) {
#define NOTIFICATION(name, number, rule, key) \
    case NotificationType::name:              \
        return {Rule::rule, key};
#include "model/config/Notifications.def"
#undef NOTIFICATION
        default: return {Rule::Plain, "ERROR"};
    }
}
}  // namespace

std::string NotificationController::GetNotificationText(NotificationType type, const Parameters& parameters) {
    using TextManager::GetBlockTypeName;
    const auto [rule, key] = Find(type);
    const std::string text = *key ? Text(key) : "";
    const std::string first = parameters.empty() ? "" : parameters.front();
    switch (rule) {
        case Rule::Plain: return text;
        case Rule::Exclamation: return Exclaimed(text);
        case Rule::FullStop: return text + ".";
        case Rule::UpperCase: return ToUpper(text);
        case Rule::WithParameter: return parameters.empty() ? "" : FillIn(text, parameters);
        case Rule::TradeLevel: return FillIn(text, {std::to_string(ConfigData::worldLockTradeExperienceLevelLimit)});
        case Rule::RatingLevel: return FillIn(text, {std::to_string(ConfigData::worldRatingExperienceLevelLimit)});
        case Rule::OthersTradeLevel: {
            const std::string level = std::to_string(ConfigData::worldLockTradeExperienceLevelLimit);
            return Contains(text, "{0}") ? FillIn(text, {level}) : text + " " + level;
        }
        case Rule::NeedsScroll: return Exclaimed(FillIn(text, {GetBlockTypeName(BlockType::ConsumableRedScroll)}));
        case Rule::NeedsParticles:
            return Exclaimed(FillIn(text, {std::to_string(ConfigData::secretBaseLaboratoryEntryPrice),
                                           GetBlockTypeName(BlockType::ConsumableBlueParticle)}));
        case Rule::NeedsWorldLock: return FillIn(text, {GetBlockTypeName(BlockType::LockWorld)});
        case Rule::WonByteCoins:
            return Exclaimed(
                FillIn(text, {first, TextManager::GetCurrencyText(Currency::RediDore, ParseInt32(first).value_or(0))}));
        case Rule::NeedsByteCoin: return FillIn(text, {Text("REDIDORE")}) + ".";
        case Rule::BeforeParameter: return text + " " + first;
        case Rule::Label: return first.empty() ? "" : text + ": " + first;
        case Rule::Parameter: return first;
        case Rule::ParameterAsKey: return Text(first);
        case Rule::AllParameters: return Join(parameters, " ");
        case Rule::Debug: return "Debug: " + first;
        case Rule::CriticalDamage: return "<sprite=\"emj\" name=\"crit\"> " + first;
        case Rule::Gems: return first + " <sprite=\"emj\" name=\"gem\">";
        case Rule::WeaponBroken: return TextManager::GetWeaponBrokenText(first);
    }
    return text;
}
