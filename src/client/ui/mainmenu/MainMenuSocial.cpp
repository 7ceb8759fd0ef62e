// The game elsewhere: its videos, its live streams, and the pages where players meet.
#include "base/Text.h"
#include "client/session/Reply.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/mainmenu/MainMenuBottomBar.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuPage.h"
#include "client/ui/mainmenu/SocialVideos.h"
#include "engine/device/Web.h"
#include "engine/ui/WebPicture.h"
#include "model/config/Deployment.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/AchievementState.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/QuestRequests.h"
#include "model/requests/SessionRequests.h"
#include "model/transport/BrindleTime.h"

namespace {
using Badge = MainMenuBottomBar::Badge;

struct Link {
    const std::string& address;
    const char* text;
    std::optional<Achievement> achievement;  // for the first visit
};
const Link links[] = {{ConfigData::youtubeLink, "SOCIAL_CHANNEL", Achievement::Youtube},
                      {ConfigData::instagramLink, "SOCIAL_PICTURES", Achievement::Instagram},
                      {ConfigData::chatterlyLink, "SOCIAL_NETWORK", {}},
                      {ConfigData::twitterLink, "SOCIAL_MESSAGES", {}},
                      {ConfigData::forumsLink, "FORUMS", {}},
                      {ConfigData::discordLink, "SOCIAL_CHAT", {}},
                      {ConfigData::wikiLink, "SOCIAL_WIKI", {}}};

void Visit(const Link& link) {
    const PlayerData* player = StaticPlayer::playerData;
    if (link.achievement && player && !player->achievementState.HasCompletedAchievement(*link.achievement))
        OutgoingMessages::SendClientTriggerAchievement(*link.achievement, 1);
    Web::OpenInBrowser(link.address);
}

Reply streamInfo;
const MessageTable ENTRY{{"gLSI", Needs::Nothing, PassOn<streamInfo>}};

class MainMenuSocial : public MainMenuPage {
public:
    void FindOwnComponents() override {
        OnPress("Stream/Watch", [] { Web::OpenInBrowser(ConfigData::liveStreamLink); });
        if (!SocialVideos::IsOffered()) return;
        streamInfo = {this, [this](const BSONObject& message) {
                          if (!message.ContainsKey("LSI")) return;
                          streamStart = DateTime::FromTicks(message["LSI"].int64Value());
                          ShowStream();
                      }};
        SocialVideos::Load(this, [this](const SocialVideos& loaded) { Take(loaded); });
    }
    void DoVisualRefresh() override {
        MainMenuPage::DoVisualRefresh();
        std::vector<const Link*> known;
        for (const Link& link : links)
            if (!link.address.empty()) known.push_back(&link);
        RowsOf("Links/Link").Show(int(known.size()), [&](Node& row, int i) {
            const Link& link = *known[std::size_t(i)];
            FindComponent<Label>(&row, "Text")->SetText(Text(link.text));
            Rows::OnPress(row, "", [&link] { Visit(link); });
        });
        ShowStream();
        if (videos) ShowVideos();
    }
    void HardwareBackButtonPressed() override { MainMenuBottomBar::GetInstance()->WorldsButtonClicked(); }

protected:
    Vector2 SmallestSize() const override { return {1700, 1000}; }
    void ShowCompleted() override {
        MainMenuPage::ShowCompleted();
        MainMenuLogic::GetInstance()->HideBackButton();
        SetBadge(Badge::Social, false);
    }
    void HideCompleted() override {
        MainMenuPage::HideCompleted();
        if (videos) videos->unseen.clear();  // seen by now
    }

private:
    static void SetBadge(Badge badge, bool on) {
        MainMenuBottomBar* bar = MainMenuBottomBar::GetInstance();
        if (bar) on ? bar->ShowBadge(badge) : bar->HideBadge(badge);
    }
    void Take(const SocialVideos& loaded) {
        videos = loaded;
        SetBadge(Badge::Social, !videos->unseen.empty() && tweenState != MenuTweenState::Visible);
        if (tweenState == MenuTweenState::Visible) ShowVideos();
        OutgoingMessages::GetLiveStreamInfo();  // last, as a stream's badge replaces that of the videos
    }
    void ShowVideos() {
        constexpr int recommendedFeatured = 2, recommendedOfficial = 1;
        SetLabel("FeaturedTitle", Text(videos->areFeaturedAvailable ? "SOCIAL_FEATURED_VIDEOS_TITLE"
                                                                    : "SOCIAL_FEATURED_VIDEOS_UNAVAILABLE"));
        SetLabel("OfficialTitle", Text(videos->areOfficialAvailable ? "SOCIAL_OFFICIAL_VIDEOS_TITLE"
                                                                    : "SOCIAL_OFFICIAL_VIDEOS_UNAVAILABLE"));
        ShowList("Featured", videos->featured, recommendedFeatured);
        ShowList("Official", videos->official, recommendedOfficial);
    }
    void ShowList(const std::string& list, const std::vector<std::string>& ids, int recommended) {
        RowsOf(list + "/Video").Show(int(ids.size()), [&](Node& row, int i) {
            const std::string& id = ids[std::size_t(i)];
            FindComponent<WebPicture>(&row, "Picture")->Show(ConfigData::videoThumbnailAddress + id + "/hqdefault.jpg");
            FindGameObject(&row, "Recommended")->SetActive(i < recommended);
            FindGameObject(&row, "New")->SetActive(videos->unseen.contains(id));
            Rows::OnPress(row, "", [this, id, &row] {
                videos->unseen.erase(id);
                FindGameObject(&row, "New")->SetActive(false);
                Web::OpenInBrowser(ConfigData::videoPageAddress + id);
            });
        });
        FindComponent<ScrollView>(list)->SetNormalizedPosition({0, 1});
    }

    void ShowStream() {
        constexpr double longestStream = 2.5;  // hours
        const double hours = (BrindleTime::Get() - streamStart).TotalHours();
        const bool isLive = hours > 0 && hours <= longestStream;
        if (isLive) SetBadge(Badge::Social, false);
        if (MainMenuBottomBar::GetInstance()) SetBadge(Badge::LiveStream, isLive);
        FindGameObject("Stream")->SetActive(!ConfigData::liveStreamLink.empty());
        FindComponent<Image>("Stream")->color = isLive ? Color{1, 0.6f, 0.55f} : Color();
        const std::string left = hours <= 0 ? TextManager::ParseTimespan(streamStart - BrindleTime::Get()) : "";
        SetLabel("Stream/Info", ToUpper(Text(isLive       ? "SOCIAL_LIVE_NOW"
                                             : hours <= 0 ? "SOCIAL_LIVE_IN"
                                                          : "SOCIAL_STREAMS")) +
                                    (left.empty() ? "" : " " + left));
        SetLabel("Stream/Watch/Text", ToUpper(Text(isLive ? "SOCIAL_WATCH_STREAM" : "SOCIAL_LIVE_STREAMS")));
    }

    std::optional<SocialVideos> videos;
    DateTime streamStart;  // of the next or the last one
};
const ScreenMaker<MainMenuSocial> ENTRY{Screen::MainMenuSocial};
}  // namespace
