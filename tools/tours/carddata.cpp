// A new guest opens the packs of cards in the mailbox, equips the best ones and plays with them. Before that, every
// look of a card.
#include "app/overlays/loading_indicator.h"
#include "app/system_control.h"
#include "carddata/card_get_popup.h"
#include "carddata/widgets/card_stat_view.h"
#include "carddata/widgets/card_view.h"
#include "carddata/widgets/card_view_data.h"
#include "carddata/widgets/collection_point_view.h"
#include "carddata/widgets/marked_card_view.h"
#include "cards/book/card_book_control.h"
#include "cards/inventory_control.h"
#include "music/music_control.h"
#include "music/screens/select_music_view.h"
#include "tools/tours/performer.h"
#include "tools/tours/result_walk.h"
#include "wallet/mail/screens/message_list_popup.h"

namespace {

// The steps build on one another and have to run in the order WalkCards gives them. showLooks
// needs a signed-in player who owns a card, openPacks starts from the lobby and fills the
// inventory, play expects the deck equipped on the way, and startAgain waits for the result scene
// to go away.
struct CardWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  // Puts a page of its own over the current scene, fills its views directly from card data and
  // removes it again, so the next step finds the scene as it was.
  void showLooks() {
    auto page = Layouts::make("dev/cards", SceneControl::SceneObject());
    // Views are addressed by their place in the row without a check: the layout needs at least 7
    // children under "large" and 10 under "small".
    auto large = viewsOf<CardLargeView>(page, "large");
    auto small = viewsOf<CardSmallView>(page, "small");
    auto card = [](int32_t code) { return CardControl::Find(code); };
    constexpr int32_t plain = 802001, limited = 805001, prism = 806002, material = 3;
    // Runs through card codes 802001 to 802005, one per grade. The last number goes opposite ways,
    // from 5 down to 1 for the large cards and from 1 up to 5 for the small ones, so more
    // combinations are seen.
    for (size_t grade = 0; grade < 5; ++grade) {
      large[grade]->Refresh(
          ViewControl::SetCardLarge(*card(plain + int32_t(grade)), CardGrade(grade), 5 - int32_t(grade)));
      small[grade]->Refresh(
          ViewControl::SetCardSmall(*card(plain + int32_t(grade)), CardGrade(grade), 1 + int32_t(grade), false));
    }
    large[5]->Refresh(ViewControl::SetCardLarge(*card(limited), CardGrade::A, 2));
    large[5]->ShowLimitedEffect();
    large[2]->ShowSelectEffect();
    // Made here and not part of the inventory; it fills one large and one small view.
    auto enhancer = std::make_shared<CardItem>(card(material), CardGrade::C, 1);
    large[6]->Refresh(ViewControl::GetLargeCardViewData(enhancer));

    auto marked = ViewControl::SetCardSmall(*card(prism), CardGrade::R, 12, false);
    marked.isPrism = marked.isEquip = true;
    small[5]->RefreshWithMark(marked);
    // Replaces the whole value, so the prism and equip flags of the card before do not carry over.
    marked = ViewControl::SetCardSmall(*card(limited), CardGrade::S, 4, false);
    marked.isNew = true;
    small[6]->RefreshWithMark(marked);
    small[7]->Refresh(ViewControl::GetSmallCardViewData(enhancer));
    small[8]->Refresh(ViewControl::GetSmallCardViewDataForCardData(nullptr, *card(plain), false));
    small[9]->Refresh(ViewControl::GetSmallCardViewData(nullptr, ArtistControl::Find(1)));

    // Takes the first card the player owns, so the inventory must not be empty here.
    auto owned = InventoryControl::Cards().front();
    auto stats = page->find("stats")->get<CardStatInfoView>();
    stats->Refresh(ViewControl::GetCardStatInfoViewData(owned));
    stats->RefreshRise(*ViewControl::GetCardStatInfoViewData(owned), 20, 5);
    page->find("themeLevels")->get<CardThemeInfoView>()->Refresh(ViewControl::GetCardThemeInfoViewData(owned));
    game.run(2);
    game.stop("looks");

    // Flips every child of the page: what the layout starts inactive appears and the rest goes.
    // That way one page serves two pictures.
    for (auto& each : page->children()) each->setActive(!each->activeSelf());
    using Step = CardBookCollectionPointCellView;
    CardBookCollectionPointView::Params ladder;
    ladder.title = "Cards", ladder.noticeMessage = "Collect cards", ladder.pointFormat = "{0} / {1}";
    ladder.progressPoint = 1234, ladder.totalPoint = 5000;
    auto level = CollectionAchievementDataControl::CurrentLevel(CollectionAchievementDataControl::TYPE::CARD);
    // Reads progressPoint, so the points have to be set before this line.
    ladder.param = Step::ProgressCollectionParms(*level, false, ladder.progressPoint, level->RewardQuantity());
    ladder.param.getText = "Claim";
    page->find("ladder")->get<CardBookCollectionPointView>()->SetCollection(ladder);
    for (auto name : {"collected", "missing"}) {
      MarkedCardView::Params params;
      // The cast assigns only the base part of the parameters. The two flags are set afterwards,
      // so that this copy cannot overwrite them.
      static_cast<CardViewParams&>(params) = ViewControl::SetCardSmall(*card(plain), CardGrade::A, 3, false);
      // `name` is a plain character pointer; the string_view makes this compare the text and not
      // the address.
      params.isValid = params.isNew = name == std::string_view("collected");
      page->find(name)->get<CardCollectionView>()->RefreshWithMark(params);
    }
    game.run(1);
    game.stop("card book");
    page->destroyNow();
  }
  // Keeps the order of the children, so an index into the result is the place in the row.
  template <class View>
  static std::vector<Ref<View>> viewsOf(const Ref<Object>& page, std::string_view row) {
    std::vector<Ref<View>> views;
    for (auto& each : page->find(row)->children()) views.push_back(each->get<View>());
    return views;
  }

  // --- The mailbox

  void openPacks() {
    // Takes everything from the mailbox at once, then answers the popups that follow until the
    // list is all that remains. Each is pictured in one of three screen sizes.
    tap("LobbyScene/inventory");
    reach(SCENE_TYPE::Inventory);
    tap("TopView/moreButton");
    tap("TopView/messageButton");
    // The list may be in front while its contents are still loading, so both are checked.
    await("the mailbox", [] { return bool(Popup::Focused().as<MessageListPopup>()) && !LoadingIndicator::IsActive(); });
    game.run(0.5);
    tap("Popup_Message_List/btnAllReceipt");
    constexpr std::pair<int, int> screens[] = {
        {1560, 720},
        {1024, 768},
        {1136, 640}
    };
    double end = Time::now() + 120;
    // Ends after 20 rounds in a row without a popup to answer, about two seconds, because the next
    // one may take a moment to open. Any such popup sets the count back to 0, and the two minutes
    // keep a stuck popup from holding the walk forever.
    for (int quiet = 0, shown = 0; quiet < 20 && Time::now() < end;) {
      game.run(0.1);
      auto popup = Popup::Focused();
      bool isList = !popup || popup.as<MessageListPopup>() || LoadingIndicator::IsActive();
      quiet = isList ? quiet + 1 : 0;
      // A button that cannot be pressed yet is tried again in the next round.
      if (isList || !popup->btnOk || !popup->btnOk.Interactable()) continue;
      game.run(0.5);
      // The popup may have closed during the half second, and then there is nothing left to
      // picture or tap.
      if (!popup || !popup->IsOpened()) continue;
      // `shown` is raised only in the picture's name below: the first popup gets 1560 by 720 and
      // the name "01", and the fourth has the first size again.
      game.setScreen(screens[size_t(shown) % 3].first, screens[size_t(shown) % 3].second);
      game.run(0.2);
      game.stop(fmt::format("{:02} {}", ++shown, popup->object()->name));
      auto cards = popup.as<CardGetPopup>();
      // Equipping comes before the OK button, which may take this card away. The button is tapped
      // only when it is active together with all its parents.
      if (auto page = cards ? cards->Current() : nullptr; page && page->btnEquip.gameObject->activeInHierarchy())
        game.tap(page->btnEquip.gameObject);
      game.tap(popup->btnOk.gameObject);
      if (!cards) continue;
      // The popup of cards is pictured once more shortly after OK, while it is still moving on.
      game.run(0.9);
      game.stop(fmt::format("{:02} half", shown));
    }
  }

  // --- A play with the cards. Its first clear offers another one.

  void play() {
    // openPacks leaves whichever size came last, so the usual one is set again.
    game.setScreen(1136, 640);
    SceneControl::OpenScene(SCENE_TYPE::SelectMusic);
    awaitSongs();
    tap("SelectMusicScene/easy");
    awaitSongs();
    constexpr int32_t withBestDeck = 1;
    auto& songs = MusicControl::DisplayList();
    // The place in the displayed list, not a code, is what the jump and startSong take. It is
    // looked up after the last awaitSongs, when the list is settled.
    auto place = std::ranges::find(songs, withBestDeck, [](auto& song) { return song->GroupCode(); }) - songs.begin();
    SceneControl::SceneObject()->get<SelectMusicView>()->slotView->JumpToDataIndex(int32_t(place), false);
    game.run(0.3);
    startSong(place);
    reach(SCENE_TYPE::Ingame, 60);
    await("the play", [] { return IngameView::Instance && IngameView::Instance->State == IngameView::STATE::Running; });
    constexpr int32_t ofCompleteTheme = 286;
    // Read before Performer hits any note, so that the score is only what the deck brings along.
    // Any other number ends the walk.
    if (auto score = IngameView::Instance->Score->CalcIngameScore().score; score != ofCompleteTheme)
      throw std::runtime_error(fmt::format("the play begins at {}", score));
    game.run(1);
    game.stop("play");
    Performer(game).Play();
    reach(SCENE_TYPE::Result, 60);
    bool hasDrawnAgain = false;
    // Returns true only for the one popup it has dealt with, and false without touching any other.
    FinishResult(*this, [&](const Ref<Popup>& popup) {
      // The flag matters because the refresh button is there again after the video; without it the
      // card would be drawn anew a second time.
      if (hasDrawnAgain || !popup.as<CardGetPopup>() || game.dump("CardRefresh/btnRefresh").empty()) return false;
      game.run(1);
      game.stop("first clear");
      game.tap("CardRefresh/btnRefresh");
      fill("Popup_Input_Bday/input", "19990506");  // a video asks for the player's age
      tap("Popup_Input_Bday/btnOk");
      awaitObject("Video");
      // An empty dump means that the object is gone, which is how the end of the film is noticed.
      await("the end of the video", [&] { return game.dump("Video").empty(); }, 60);
      awaitObject("CardRefresh/btnRefresh");
      return hasDrawnAgain = true;
    });
    // Without this check the walk would go through quietly even if the offer never came.
    if (!hasDrawnAgain) throw std::runtime_error("the first clear offers no card");
    game.stop("result");
  }

  void startAgain() {  // nothing is lost, and nothing told twice
    // Ids are compared and not objects, since the cards may be loaded anew. The order counts as
    // well: the same cards in another order would fail.
    auto cards = [] {
      std::vector<int64_t> ids;
      for (auto& card : InventoryControl::Cards()) ids.push_back(card->ObjectID());
      return ids;
    };
    auto before = cards();
    SystemControl::Reset();
    // Waits until the old scene is left, so that what follows looks at the new start and not at
    // the result.
    await("a new start", [] { return SceneControl::SceneId() != SCENE_TYPE::Result; });
    reachHub();
    if (cards() != before) throw std::runtime_error("the player comes back with other cards");
    for (auto& group : CardBookControl::MyInfo()->GroupList)
      if (group->IsGradeup) throw std::runtime_error("a grade is told twice: " + group->GroupName());
    game.stop("after a restart");
  }
};

void WalkCards(Headless& game) {
  {
    // The inner block ends the walk before UserControl::Close runs below.
    CardWalk walk(game);
    walk.signIn();
    game.stop("lobby");
    walk.showLooks();
    walk.openPacks();
    walk.play();
    walk.startAgain();
    walk.expectFilledPorts({"CardBookControl_", "CardControl_", "GroupControl_", "ArtistControl_", "InventoryControl_",
                            "GradeUpView_", "EmblemInfo_"});
  }
  UserControl::Close();
}

Tour tour{"carddata", WalkCards};

}  // namespace
