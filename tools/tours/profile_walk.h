#pragma once
#include "tools/tours/signed_in_walk.h"

// The player's card, from the top bar of the lobby: changed in every way, shared, and beside it those of others.
class ProfileWalk {
 public:
  explicit ProfileWalk(SignedInWalk& walk) : walk_(walk), game_(walk.game) {}

  void run() {
    takeGifts();
    walk_.tap("TopView/player");
    await("Popup_Info/infoBasic");
    game_.stop("my info, new");
    edit();
    game_.stop("my info, changed");
    search();
    share();
    game_.back();
    game_.run(1);
    game_.stop("the lobby's top bar with the new face");
  }

 private:
  SignedInWalk& walk_;
  Headless& game_;

  void await(const std::string& object) {  // at rest, and nothing in front of it
    walk_.awaitObject(object);
    walk_.await("no waiting", [] { return !LoadingIndicator::IsActive(); });
    game_.run(0.5);
  }

  void takeGifts() {  // they pay for what follows
    walk_.tap("LobbyScene/mailbox");
    await("Popup_Message_List/btnAllReceipt");
    game_.tap("Popup_Message_List/btnAllReceipt");
    game_.run(3);
    walk_.await(
        "the mailbox after its gifts",
        [this] {
          if (Popup::Focused() && Popup::Focused()->object()->name == "Popup_Message_List") return true;
          walk_.closePopup();
          return false;
        },
        60);
    game_.back();
    game_.run(1);
  }

  void edit() {
    game_.tap("Popup_Info/btnEdit");
    await("Popup_Info_Edit");
    game_.stop("edit");

    game_.tap("Popup_Info_Edit/name/change");
    await("Popup_Input_2Btn/input");
    walk_.fill("Popup_Input_2Btn/input", "Minari");
    game_.stop("a new name");
    game_.tap("Popup_Input_2Btn/btnOk");
    await("Popup_Confirm_2Btn");
    game_.tap("Popup_Confirm_2Btn/btnOk");
    await("Popup_Info_Edit/name/change");

    game_.tap("Popup_Info_Edit/status");
    await("Popup_Info_ChangeStatusMsg/input");
    walk_.fill("Popup_Info_ChangeStatusMsg/input", "One more song!");
    game_.stop("a new status");
    game_.tap("Popup_Info_ChangeStatusMsg/btnOk");
    await("Popup_Info_Edit/colors");

    game_.tap("Popup_Info_Edit/colors");
    await("Popup_Info_ChangeColor/topColorPalette");
    game_.tap("Popup_Info_ChangeColor/topColorPalette/21");
    game_.run(0.3);
    game_.stop("a new colour");
    game_.tap("Popup_Info_ChangeColor/btnOk");
    await("Popup_Info_Edit/picture/change");
    buyPicture();
    game_.back();
    await("Popup_Info/infoBasic");
  }

  void buyPicture() {
    game_.tap("Popup_Info_Edit/picture/change");
    await("Popup_ChangeGroup/itemBase/0");
    game_.stop("groups");
    game_.tap("Popup_ChangeGroup/itemBase/1");
    game_.run(1);
    if (!game_.dump("Popup_SelectSubGroup/itemBase/0").empty()) game_.tap("Popup_SelectSubGroup/itemBase/0");
    await("Popup_Info_ChangeProfileNew/itemBase/1");
    game_.stop("pictures of a group");
    game_.tap("Popup_Info_ChangeProfileNew/itemBase/1");
    await("Popup_Profile_Purchase/btnOk");
    game_.stop("a picture's price");
    game_.tap("Popup_Profile_Purchase/btnOk");
    await("Popup_Profile_Purchase_Complete/btnOk");
    game_.stop("a picture was bought");
    game_.tap("Popup_Profile_Purchase_Complete/btnOk");
    await("Popup_Notice_1Btn/btnOk");
    game_.tap("Popup_Notice_1Btn/btnOk");
    await("Popup_Info_ChangeProfileNew/itemBase/1");
    game_.stop("the new picture is chosen");
    game_.tap("Popup_Info_ChangeProfileNew/btnX");
    await("Popup_Info_Edit/picture/change");
  }

  void search() {
    game_.tap("Popup_Info/btnSearch");
    await("Popup_Info_UserSearch/input");
    walk_.fill("Popup_Info_UserSearch/input", "ra");
    game_.tap("Popup_Info_UserSearch/btnOk");
    await("Popup_Info_UserSearch/Container/0");
    game_.stop("players");
    game_.tap("Popup_Info_UserSearch/Container/0");
    await("Popup_League_UserInfo");
    game_.stop("one of them");
    game_.back();
    await("Popup_Info_UserSearch/Container/0");
    game_.back();
    await("Popup_Info/btnShare");
  }

  static void keepSavedPictures() {  // beside those of the tour
    namespace fs = std::filesystem;
    fs::create_directories(Paths::build() / "tours/lobby");
    for (auto name : {"gallery_1.png", "gallery_2.png"})
      fs::copy_file(Paths::persistent() / "shared" / name, Paths::build() / "tours/lobby" / name,
                    fs::copy_options::overwrite_existing);
  }

  void share() {
    game_.tap("Popup_Info/btnShare");
    await("Popup_Info_Share/save");
    game_.run(1);
    game_.stop("share both cards");
    game_.tap("Popup_Info_Share/save");
    game_.run(1);
    game_.stop("saved");
    game_.tap("Popup_Info_Share/captureStateToggle");
    game_.run(0.5);
    game_.stop("share one card");
    game_.tap("Popup_Info_Share/save");
    game_.run(4);  // until its toast has gone
    keepSavedPictures();
    game_.back();
    await("Popup_Info/btnShare");
  }
};
