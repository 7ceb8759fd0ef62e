#include <gmock/gmock.h>

#include "base/Settings.h"
#include "client/account/ui/TermsPopupUI.h"
#include "client/services/Reminders.h"
#include "client/services/RemoteTuning.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/services/analytics/TutorialAnalytics.h"
#include "engine/scene/Scene.h"
#include "model/config/Device.h"
#include "model/config/RemoteTuningVariables.h"
#include "model/player/ForcedTutorialStep.h"
#include "model/transport/BrindleTime.h"

using Analytics::Event;
using testing::ElementsAre;
using TutorialAnalytics::Step;

namespace {
// Records every report as text: "currencyGems add=true gems=1001".
class Listener : public Analytics::Outlet {
public:
    Listener() { Analytics::SetOutlet(this); }
    ~Listener() override { Analytics::SetOutlet(nullptr); }
    void Send(const Event& event) override {
        std::string line = event.name;
        for (const auto& [name, value] : event.parameters) {
            if (name == "gameVersion") continue;
            line += " " + name + "=";
            if (const auto* number = std::get_if<std::int32_t>(&value)) line += std::to_string(*number);
            if (const auto* text = std::get_if<std::string>(&value)) line += *text;
            if (const auto* truth = std::get_if<bool>(&value)) line += *truth ? "yes" : "no";
        }
        told.push_back(line);
    }
    std::vector<std::string> Take() { return std::exchange(told, {}); }

private:
    std::vector<std::string> told;
};

void Store(const char* key, int value) { Settings::Device().SetInt(key, value); }
}  // namespace

TEST(Analytics, GemsAreReportedByTheThousand) {
    Node::Create("MetriskAnalytics")->AddComponent<MetriskAnalytics>()->Start();
    MetriskAnalytics::TrackPause();  // reports what other tests have earned
    Listener listener;
    MetriskAnalytics::TrackCurrencyGems(true, 600);
    MetriskAnalytics::TrackCurrencyGems(false, 40);
    MetriskAnalytics::TrackCurrencyGems(true, 400);
    EXPECT_TRUE(listener.Take().empty());
    MetriskAnalytics::TrackCurrencyGems(true, 1);
    MetriskAnalytics::TrackAddGems("pvpKill", 5);
    MetriskAnalytics::TrackPause();
    EXPECT_THAT(listener.Take(), ElementsAre("currencyGems add=true gems=1001", "addGems type=pvpKill gems=5",
                                             "currencyGems add=false gems=40"));
    MetriskAnalytics::TrackInAppPurchase("Hat", "shop", 1, 0, "Gem");
    EXPECT_THAT(listener.Take(), ElementsAre("inAppPurchase paymentId=Hat purchaseType=shop amount=1 Free=1"));
    Scenes::EndAll();
}

TEST(Analytics, EachStepOfANewPlayerIsReportedOnceAndInOrder) {
    Listener listener;
    for (const char* key : {ConfigData::newUserSaveKey, ConfigData::tutorialStepSaveKey}) Store(key, 0);
    Settings::Device().DeleteKey(ConfigData::metriskTutorialStepSaveKey);
    TutorialAnalytics::CountFirstStart();
    TutorialAnalytics::CountFirstStart();
    EXPECT_EQ(listener.Take().size(), 1u);  // "newInstall"
    TutorialAnalytics::Record(Step::TermsAccepted);
    EXPECT_TRUE(listener.Take().empty());
    for (const Step step : {Step::WelcomeScene, Step::WelcomeScene, Step::TermsAccepted})
        TutorialAnalytics::Record(step);
    EXPECT_THAT(listener.Take(), ElementsAre("startGame Step=init", "startGame Step=termsAccepted"));
    TutorialAnalytics::RecordStarted();
    TutorialAnalytics::Record(Step::EnterTutorial);
    EXPECT_THAT(listener.Take(), ElementsAre("tutorial step=-1", "tutorial step=1"));
    Store(ConfigData::tutorialStepSaveKey, 8);
    TutorialAnalytics::Record(ForcedTutorialStep::Welcome);
    TutorialAnalytics::Record(ForcedTutorialStep::OpenInventory);
    EXPECT_THAT(listener.Take(), ElementsAre("tutorialStep StepBuild=welcome"));
    Store(ConfigData::newUserSaveKey, 0);
}

TEST(Analytics, NumbersAreReportedAsRanges) {
    Listener listener;
    for (const int days : {180, 181, 720, 2161}) NimbusAnalyticsHelper::TrackLifeCycle(days);
    EXPECT_THAT(listener.Take(), ElementsAre("lifeCycle First=121-180", "lifeCycle Second=181-240",
                                             "lifeCycle Second=661-720", "lifeCycle Third=2160+"));
    NimbusAnalyticsHelper::TrackAutoKickWorldKickReason(50);
    NimbusAnalyticsHelper::TrackPacketError("SOCKET: gone");
    EXPECT_THAT(listener.Take(),
                ElementsAre("autoKickWorldKickReason KickError50-xx=R50", "packetError Reason=SOCKET: gone"));
}

TEST(Terms, AgesAreCountedByBirthdays) {
    const DateTime today = DateTime::FromDate(2026, 3, 1);
    EXPECT_EQ(TermsPopupUI::AgeOn(today, 2013, 3, 1), 13);
    EXPECT_EQ(TermsPopupUI::AgeOn(today, 2013, 3, 2), 12);
    EXPECT_EQ(TermsPopupUI::AgeOn(today, 2012, 2, 29), 14);
}

TEST(RemoteTuning, MissingValuesKeepTheirDefaults) {
    RemoteTuning::Take(R"({"useFullTutorial":false,"useAdverraAds":false,"startErrorMessage":-3})");
    EXPECT_FALSE(RemoteTuningVariables::useFullTutorial);
    EXPECT_FALSE(RemoteTuningVariables::useAdverraAds);
    EXPECT_EQ(RemoteTuningVariables::startErrorMessage, -3);
    RemoteTuning::Take("[1]");
    EXPECT_FALSE(RemoteTuningVariables::useFullTutorial);
    RemoteTuning::Take("{}");
    EXPECT_TRUE(RemoteTuningVariables::useFullTutorial);
    EXPECT_TRUE(RemoteTuningVariables::useAdverraAds);
    EXPECT_EQ(RemoteTuningVariables::startErrorMessage, 0);
}

TEST(Reminders, TheFirstMonthHasFiveAndLaterThereIsOne) {
    for (const char* key :
         {ConfigData::isLocalPushNotificationsRequested, ConfigData::localPushNotificationsFirstInitTime,
          ConfigData::localPushNotificationsFirstInitDone})
        Settings::Device().DeleteKey(key);
    const auto* before = Reminders::LastSchedule().data();
    Reminders::Renew();
    EXPECT_EQ(Reminders::LastSchedule().data(), before) << "the first start only asks for permission";
    Reminders::Renew();
    EXPECT_EQ(Reminders::LastSchedule().size(), 5u);
    const DateTime longAgo = BrindleTime::Get().AddDays(-31);
    Settings::Device().SetString(ConfigData::localPushNotificationsFirstInitTime,
                                 std::to_string(longAgo.ticks | std::int64_t(1) << 62));
    Reminders::Renew();
    ASSERT_EQ(Reminders::LastSchedule().size(), 1u);
    EXPECT_EQ(Reminders::LastSchedule()[0].seconds, 14 * 86400);
}
