#include "client/session/RefusalReason.h"

#include "model/bson/BSONFields.h"
#include "model/config/text/TextManager.h"
#include "model/requests/NetStrings.h"

std::string RefusalReason(const BSONObject& message, const std::string& otherwise) {
    std::string reason;
    BSONFields::Reading(message)(NetStrings::ErrorReason, reason);
    if (reason.empty()) reason = otherwise;
    return TextManager::LocalizationKeyExists(reason) ? Text(reason) : reason;
}
