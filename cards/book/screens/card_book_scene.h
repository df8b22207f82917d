#pragma once
#include "app/scenes/scene.h"
#include "cards/book/card_book_control.h"
#include "cards/book/screens/card_book_detail_popup.h"
#include "cards/book/screens/card_book_view.h"

// The card book, the player's own or another player's: CardBookControl::SharedInfo. Whoever opens it has set that one.
//   card_book_scene.cpp   opening, leaving, tabs and buttons
//   card_book_shown.cpp   what the tabs show
//   card_book_group.cpp   the page of a group, and the ways from there to its cards
class CardBookScene : public Scene {
 public:
  enum class STATE : int32_t { LoadingData, Help, Wait, WaitDone };

  void OnOpen() override;
  void OnClose() override;
  void OnBack() override;
  void Refresh() override;  // in the order that the player has chosen meanwhile

 private:
  using Group = Shared<BookGroup>;

  Ref<CardBookView> view_;
  Ref<CardBookDetailPopup> detail_;  // the open page of a group
  std::vector<Group> favorites_;     // as they stand on the first tab

  void Run(Task task) { view_->startTask(std::move(task)); }  // ends with the scene
  static bool IsMe() { return !CardBookControl::SharedInfo || !CardBookControl::SharedInfo->Person; }

  // --- Opening and leaving.
  void Bind(bool isBinding);
  void Listen(bool isListening);
  Task Enter();
  void ComeBackFromCard();
  void Leave(SCENE_TYPE next);

  // --- Buttons.
  void OnTab(CardBookView::TABTYPE);
  void OnAllCard();
  void OnSelectGroup();
  void OnFavoriteGroup(size_t place);
  void OnGroupItem(const Ref<Object>& cell);
  Task ChooseSubGroup(Group family);

  // --- What the tabs show. The event bus calls four of these; what it sends says nothing.
  void RefreshSetMainView();
  void RefreshGroup(bool = true);
  void RefreshSetGroupViewPage(int32_t page);
  void RefreshOthers();
  void RefreshBestCardBook(bool = true);
  void RefreshFavoriteGroupFive(bool = true);
  void RefreshCollection(bool = true);
  static bool IsFavorite(int32_t groupCode);

  // --- A group.
  void OpenDetailPopup(const Group& group) { Run(ShowGroup(group, {}, 0)); }
  Task ShowGroup(Group, std::optional<BookPlace> card, float scrollPosition);  // `card`: opened at once
  void RefreshDetail();
  static void GoToStore(Ref<Popup>);
  void ShowCard(const Group&, BookPlace);
  Task ShowLargeCard(Group, BookPlace, Ref<Popup> info);
  void ShowInSpace(const Group&, BookPlace);
};
