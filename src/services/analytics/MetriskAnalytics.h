// Events for the second analytics service.
#pragma once
#include <string_view>

#include "engine/scene/Component.h"
#include "player/record/PlayerPresenter.h"

// The events are static, so callers need no instance of the component. Texts come as views that
// own nothing: a body that sends later must copy them before it returns.
class MetriskAnalytics : public Component {
public:
    static void TrackUIInteraction(std::string_view button, std::string_view category);
    static void TrackPopupShown(std::string_view title);
    static void TrackFTUEButtonChoice(std::string_view screen, std::string_view choice);  // while a first offer is open
    static void TrackWorldWarp(std::string_view method);
    static void TrackWorldFavorite(std::string_view action);
    static void TrackAddGems(int amount);
    // The same event with the origin of the gems; the number of arguments picks the form.
    static void TrackAddGems(std::string_view source, int amount);
    static void TrackCurrencyGems(bool added, int amount);
    static void TrackInAppPurchase(std::string_view paymentId, std::string_view purchaseType, int amount, int price,
                                   std::string_view currency);
    // MineRun is nested in PlayerPresenter and can't be declared ahead from outside, hence the
    // include of that header.
    static void TrackMiningEnd(const PlayerPresenter::MineRun& run);
    // A reference needs only the declaration of DailyQuest, which PlayerPresenter.h provides.
    static void TrackTutorialQuestCompleted(const DailyQuest& quest);
    static void TrackFriends(
        std::string_view action);  // "sendRequest", "acceptRequest", "declineRequest", "removeFriend"
    static void TrackWorldCreated();
    static void TrackLevelUp(int level, int gems, int byteCoins);
    static void TrackPlayerSetEmail();
};
