#include "features/shop/MainMenuShop.h"

#include <algorithm>

#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "client/ui/mainmenu/MainMenuBottomBar.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layouts.h"
#include "features/shop/Purchases.h"
#include "features/shop/ShopTile.h"
#include "features/shop/Videos.h"
#include "features/tutorial/Tutorial.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/SessionRequests.h"
#include "model/requests/ShopRequests.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"

namespace {
const ScreenMaker<MainMenuShop> ENTRY{Screen::MainMenuShop};
constexpr Screen ownPopups[] = {Screen::BuyItempackUI, Screen::OpenItemPackUI};

bool IsInWorld() { return ControllerHelper::rootUI != nullptr; }

// The tiles of the front page, of the shelves behind it, and of packs.
struct Shape {
    Vector2 tile;
    int rows;
    const char* pattern;
};
constexpr Shape front{{640, 500}, 1, "Contents/Tiles/Tile"}, shelves{{640, 500}, 2, "Contents/Tiles/Tile"},
    packs{{800, 300}, 3, "Contents/Tiles/Pack"};

// The intro tutorial leads to three pieces of clothing, tile by tile. Until then nothing else can be tapped.
std::string TutorialTarget() {
    if (!IsInWorld() || !Tutorial::IsIn(TutorialState::TutorialPhase3)) return "";
    switch (Tutorial::currentStep) {
        case Tutorial::Step::OpenItemPacks: return ShopTree::items;
        case Tutorial::Step::OpenWearables: return "FashionPack";
        case Tutorial::Step::OpenBasicClothes: return "BasicClothes";
        default: return "";
    }
}
bool IsTimed(const ShopNode& product) { return product.IsLimitedEdition() || product.kind == ShopNode::Kind::Video; }
Tween PointTo(Node& tile) {
    Tutorial::PointAt(&tile);
    return Tweens::Scale(&tile, {1.05f, 1.05f}, 0.5f).Delay(0.8f).With(Ease::SineInOut).PingPong(1000);
}
}  // namespace

void Shop::Open(const std::string& category, const std::string& product) { MainMenuShop::Open(category, product); }

// --- Coming and going

void MainMenuShop::Open(const std::string& category, const std::string& product) { OpenFor("", category, product); }

void MainMenuShop::OpenFor(const std::string& wantedProduct, const std::string& category, const std::string& product) {
    MainMenuShop* shop = Made();
    Place wanted{.category = category, .product = product, .isShortcut = true};
    if (!wantedProduct.empty()) {  // a chain, such as gems for coins for an item
        if (shop && shop->node->IsActive()) wanted.wanted = place.wanted;
        wanted.wanted.push_back(wantedProduct);
    }
    RootUI* root = ControllerHelper::rootUI;
    MainMenuLogic* menu = root ? nullptr : MainMenuLogic::GetInstance();
    if (!root && !menu) return;
    for (const Screen popup : ownPopups) {
        if (root) root->Close(popup);
        if (menu && menu->GetMenu(popup) && menu->GetMenu(popup)->tweenState == MenuTweenState::Visible)
            menu->HidePopup(popup);
    }
    if (shop && shop->tweenState == MenuTweenState::Visible) return shop->GoTo(wanted);
    place = wanted;
    if (shop && shop->node->IsActive()) shop->ShowPlace();  // still opening
    const PopupRequests::Asking nobody(Screen::None);       // purchases go on even if the station that led here closes
    if (root) return root->Open(Screen::MainMenuShop);
    menu->HideBackButton();
    menu->ChangeToMenu(Screen::MainMenuShop);
    menu->mainMenuBottomBar->HighlightButtonAsSelected(Screen::MainMenuShop);
}

MainMenuShop* MainMenuShop::Made() {
    const RootUI* root = ControllerHelper::rootUI;
    const MainMenuLogic* menu = root ? nullptr : MainMenuLogic::GetInstance();
    BaseMenuUI* made = nullptr;
    if (root) made = root->GetMenufromCache(Screen::MainMenuShop);
    if (menu) made = menu->GetMenu(Screen::MainMenuShop);
    return dynamic_cast<MainMenuShop*>(made);
}
MainMenuShop* MainMenuShop::Shown() {
    MainMenuShop* shop = Made();
    return shop && shop->tweenState == MenuTweenState::Visible ? shop : nullptr;
}
void MainMenuShop::Refresh() {
    MainMenuShop* shop = Made();
    if (shop && shop->node->IsActive()) shop->ShowPlace(false);  // even if it is still opening
}

void MainMenuShop::Celebrate() {
    if (MainMenuShop* shop = Shown()) ScreenParticles::PlayOnTop(shop->node, "LevelReached");
}

void MainMenuShop::FindOwnComponents() {
    OnPress("Contents/BackButton", &MainMenuShop::GoBack);
    OnPress("Contents/CloseButton", &MainMenuShop::Leave);
    OnPress("Contents/Offer", [this] {
        const LimitedOfferType offer = StaticPlayer::playerData->GetLimitedOfferForShopTopArea();
        GoTo({"", IapItems::GetItemWithLimitedOfferType(offer).storeID});
    });
}

void MainMenuShop::SetupMenu(int width, int height) {
    MainMenuPage::SetupMenu(width, height);
    FindGameObject("Contents/CloseButton")->SetActive(IsInWorld());
    if (!IsInWorld()) return;
    const Vector2 room{float(width), float(height)}, needed = SmallestSize();
    visibleScale = std::min({globalScaleFactor() * 1.2f, room.x / needed.x, room.y / needed.y});
    node->rectangle->SetSize(room / visibleScale);
    node->rectangle->SetAnchoredPosition({});
    Canvas* canvas = isMenuSetupDone ? nullptr : node->GetComponentInParent<Canvas>();
    if (canvas) canvas->resized.Add(this, [this](Vector2 size) { FitInto(size); });
}

void MainMenuShop::FitInto(Vector2 window) {
    SetupMenu(int(window.x), int(window.y));
    if (tweenState != MenuTweenState::Visible) return;
    node->SetLocalScale({visibleScale, visibleScale});
    ShowPlace(false);
}

bool MainMenuShop::DoesMenuNeedBlackVeil() const { return IsInWorld(); }

// Friends see that the player is shopping.
void MainMenuShop::ShowMenu(bool doInstant) {
    MainMenuPage::ShowMenu(doInstant);
    OutgoingMessages::SendLocationStatusUpdate("#shop");
}
void MainMenuShop::HideMenu(bool doInstant) {
    MainMenuPage::HideMenu(doInstant);
    const WorldController* world = ControllerHelper::worldController;
    if (!IsInWorld())
        OutgoingMessages::SendLocationStatusUpdate("#menu");
    else if (world && world->world)
        OutgoingMessages::SendLocationStatusUpdate(world->world->worldName);
}

void MainMenuShop::Leave() {
    if (IsInWorld())
        Close();
    else
        MainMenuBottomBar::GetInstance()->WorldsButtonClicked();
}

// --- Its shelves

void MainMenuShop::DoVisualRefresh() {
    MainMenuPage::DoVisualRefresh();
    OutgoingMessages::QueryRediDoreShop();
    if (Tutorial::IsIn(TutorialState::TutorialPhase3) && Tutorial::currentStep == Tutorial::Step::OpenShop)
        Tutorial::Advance();
    ShowPlace();
}

void MainMenuShop::ShowPlace(bool isNew) {
    tree = ShopTree::Build();
    const ShopNode& shelf = FindShelf();
    place.category = shelf.id;
    ShowHeader(shelf);
    hasTimes = ShowOffer() || std::ranges::any_of(shelf.children, IsTimed);
    ShowTiles(shelf, isNew);
}

// A product leads to its shelf, or to the front page if it is no longer sold.
const ShopNode& MainMenuShop::FindShelf() const {
    const ShopNode* shelf = ShopTree::Find(tree, place.category);
    if (shelf && place.category.empty() && !place.product.empty()) shelf = ShopTree::FindParent(tree, place.product);
    if (shelf && !shelf->IsCategory()) shelf = ShopTree::FindParent(tree, shelf->id);
    return shelf ? *shelf : tree;
}

void MainMenuShop::ShowHeader(const ShopNode& shelf) {
    const bool isFront = &shelf == &tree, isLed = !TutorialTarget().empty();
    SetLabel("Contents/Title/Label", isFront ? Text("SHOP") : shelf.name);
    FindGameObject("Contents/BackButton")->SetActive(!isFront && !isLed);
    FindGameObject("Contents/CloseButton")->SetActive(IsInWorld() && !isLed);
    SetLabel("Contents/BackButton/Text", Text(place.isShortcut && place.wanted.empty() ? "SHOP" : "BUTTON_BACK"));
    const float margin = 40 + DisplayMetricsUtil::NotchWidth() / visibleScale, besideClose = IsInWorld() ? 140 : 0;
    for (const auto& [piece, x] : {std::pair("Contents/BackButton", margin), std::pair("Contents/CloseButton", -margin),
                                   std::pair("Contents/Purse", -margin - besideClose)})
        FindGameObject(piece)->rectangle->SetAnchoredPosition({x, -20});
}

void MainMenuShop::ShowTiles(const ShopNode& shelf, bool isNew) {
    const bool isFront = &shelf == &tree, isShelfOfPacks = !isFront && ShopTree::FindParent(tree, shelf.id) != &tree;
    const Shape& shape = isFront ? front : isShelfOfPacks ? packs : shelves;
    const std::vector<ShopNode>& products = shelf.children;  // valid until another shelf is shown
    auto* view = FindComponent<ScrollView>("Contents/Tiles");
    const Vector2 scrolled = view->NormalizedPosition();
    const float notch = DisplayMetricsUtil::NotchWidth() / visibleScale;
    ShopTile::Arrange(*view, node->rectangle->Width(), int(products.size()), shape.rows, shape.tile, 40 + notch);

    const std::string target = TutorialTarget();
    const auto found = std::ranges::find(products, target.empty() ? place.product : target, &ShopNode::id);
    for (const Shape* each : {&shelves, &packs})
        if (each->pattern != shape.pattern) RowsOf(each->pattern).Show(0, {});
    const auto showTile = [this, &products, target, isNew, rows = shape.rows](Node& tile, int i) {
        const ShopNode& product = products[std::size_t(i)];
        ShopTile::Show(tile, product);
        tile.rectangle->alpha = target.empty() || product.id == target ? 1.0f : 0.3f;
        Rows::OnPress(tile, "", [this, id = product.id] { Choose(id); });
        tile.SetLocalScale({1, 1});
        if (isNew) BringTile(tile, i / rows);
    };
    RowsOf(shape.pattern).ShowInTurn(int(products.size()), showTile);
    Node* wanted = found == products.end() ? nullptr : RowsOf(shape.pattern)[int(found - products.begin())];
    if (wanted) wanted->SetLocalScale({1, 1});  // while it is growing, it can't be scrolled to
    ForceLayout(node->rectangle);
    view->Stop();
    view->interactable = target.empty();
    view->SetNormalizedPosition(isNew ? Vector2{0, 1} : scrolled);
    if (isNew && wanted) view->ScrollTo(wanted->rectangle);
    beckons.Drop();
    if (wanted && !target.empty()) beckons = PointTo(*wanted);
}

void MainMenuShop::BringTile(Node& tile, int column) {
    constexpr float duration = 0.2f, spacing = 0.03f;
    tile.SetLocalScale({globalHiddenScale, globalHiddenScale});
    Tweens::Scale(&tile, {1, 1}, duration).Delay(float(std::min(column, 6)) * spacing).With(Ease::BackOut);
}

// An offer that ends soon is at the top of the front page, but not while the tutorial leads elsewhere.
bool MainMenuShop::ShowOffer() {
    const PlayerData& player = *StaticPlayer::playerData;
    const bool hasPlace = place.category.empty() && TutorialTarget().empty();
    const LimitedOfferType offer = hasPlace ? player.GetLimitedOfferForShopTopArea() : LimitedOfferType::None;
    FindGameObject("Contents/Offer")->SetActive(offer != LimitedOfferType::None);
    if (offer == LimitedOfferType::None) return false;
    const IapItem product = IapItems::GetItemWithLimitedOfferType(offer);
    const TimeSpan left = player.GetTimeLeftForLimitedOffer(offer);
    const std::string end = TextManager::ParseTimespan(left);
    SetLabel("Contents/Offer/Text", Text(product.localizationKey) + "  " + Text("OFFER_ENDS_IN_X", {end}));
    return true;
}

void MainMenuShop::Update() {
    MainMenuPage::Update();
    if (!hasTimes) return;
    timesAreShownFor += Clock::unscaledDeltaTime;
    if (timesAreShownFor >= 1 && tweenState == MenuTweenState::Visible) ShowTimes();
}
void MainMenuShop::ShowTimes() {
    timesAreShownFor = 0;
    const ShopNode* shelf = ShopTree::Find(tree, place.category);
    // The server's clock may be slightly behind, and then it would send the old offers again.
    const auto isOver = [before = BrindleTime::Get().AddSeconds(-1)](const ShopNode& product) {
        return product.IsLimitedEdition() && product.limitedTime < before;
    };
    if (shelf && std::ranges::any_of(shelf->children, isOver)) {
        OutgoingMessages::QueryRediDoreShop();  // others may be sold now
        return ShowPlace(false);
    }
    ShowOffer();
    for (const char* pattern : {shelves.pattern, packs.pattern})
        for (int i = 0; shelf && i < std::min(RowsOf(pattern).Count(), int(shelf->children.size())); i++) {
            const ShopNode& product = shelf->children[std::size_t(i)];
            if (IsTimed(product)) ShopTile::ShowTimes(*RowsOf(pattern)[i], product);
        }
}

// The old tiles shrink away, then the new ones appear.
void MainMenuShop::GoTo(const Place& next) {
    place = next;
    StopRoutine(change);
    change = StartRoutine(ChangePlace());
}
Routine MainMenuShop::ChangePlace() {
    constexpr float duration = 0.1f;
    for (const char* pattern : {shelves.pattern, packs.pattern})
        for (int i = 0; i < RowsOf(pattern).Count(); i++)
            Tweens::Scale(RowsOf(pattern)[i], {globalHiddenScale, globalHiddenScale}, duration);
    co_await Wait::RealSeconds(duration);
    ShowPlace();
}

// Back to what the player wanted to buy, or to the shelf above.
void MainMenuShop::GoBack() {
    if (!place.wanted.empty()) return ComeBack();
    const ShopNode* parent = ShopTree::FindParent(tree, place.category);
    parent ? GoTo({parent->id, place.category}) : Leave();
}
void MainMenuShop::ComeBack() {
    MainMenuShop* shop = place.wanted.empty() ? nullptr : Shown();
    if (!shop) return place.wanted.clear();
    std::vector<std::string> others = place.wanted;
    const std::string wanted = others.back();
    others.pop_back();
    shop->GoTo({"", wanted, others});
    Purchases::Offer(wanted);
}
void MainMenuShop::HardwareBackButtonPressed() {
    Press([this] { GoBack(); });
}

void MainMenuShop::Choose(const std::string& id) {
    const ShopNode* product = ShopTree::Find(tree, id);
    const std::string target = TutorialTarget();
    if (!product || (!target.empty() && id != target)) return;
    if (!target.empty()) Tutorial::Advance();
    if (product->IsCategory()) return GoTo({id, ""});
    if (!product->ClanRequirement().empty()) return;
    ItemPacks::SaveItemPackInfoSeen(id);
    if (product->kind == ShopNode::Kind::Video) return Videos::WatchForGems();
    const bool isPlain = product->kind == ShopNode::Kind::Offer && product->items.empty() && !product->isGolden &&
                         place.category != ShopTree::vip;
    isPlain ? Purchases::Buy(*product) : Purchases::Offer(*product);
    ShowPlace(false);  // it isn't new any more
}
