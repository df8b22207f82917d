/*
 * Lists popups for a gallery: eighteen kinds of reward, two notices about duplicates, the mailbox
 * and a single message. Each entry joins a name, a function that opens the popup, and the layout
 * with the keys of its texts. The rewards share one function, which fills in the data of all kinds
 * and lets the type decide, while the others have their own. Whatever is opened reports its result
 * through the heard function that the gallery passes in.
 */
#include "app/popups/notices/feature.h"
#include "app/records/reward.h"
#include "data/records/lobby.h"
#include "data/records/store.h"
#include "lobby/backgrounds/lobby_bg_data_control.h"
#include "net/time_control.h"
#include "tools/tours/gallery_popups.h"
#include "wallet/mail/screens/message_contents_popup.h"
#include "wallet/mail/screens/message_list_popup.h"

// Each kind of reward, what is told of duplicates, and the mailbox.
namespace {

using Heard = PopupGallery::Heard;
using Line = PopupGallery::Line;

// Used twice: Show turns these keys into the popup's texts, and the entries below name the same
// keys. Change them only here, or the two fall apart.
constexpr int32_t title = 70602001, message = 15, ok = 70604001;

// A pointer to a static function, so it is called like a plain one, without a gallery.
constexpr auto Picture = &PopupGallery::Picture;

// The only one, which the reward's offer names.
void OpenBackground() {
  // The row's code is left at its default, and the storage files the row under that code.
  auto row = std::make_shared<LobbyBgData>();
  row->bgImageSmall = Picture("song/6_album.jpg")->Url();
  row->productBgColor = row->productFontColor = "FFFFFFFF";
  row->bgName = title;
  Storage<int16_t, LobbyBgData>::Open({row}, [](auto& each) { return each.code; });
  LobbyBgDataControl::Open();
}

// Sets the fields of all reward kinds at once, so a new kind mostly needs its own data added here
// and a line in the table of kinds below.
void Show(RewardPopupType type, const Heard& heard) {
  // The table has to be there before the popup opens, and no other kind needs it.
  if (type == RewardPopupType::MyLobby) OpenBackground();
  auto params = std::make_shared<RewardPopupParams>();
  params->title = LocaleControl::GetString(title);
  params->message = LocaleControl::GetString(message);
  params->btnOkText = LocaleControl::GetString(ok);
  params->type = type;
  params->value = 1'234;
  params->itemPath = Picture("song/6_album.jpg");
  params->burningTime = {.text = "Bonus time", .isValid = true, .bonus = 200, .classColor = {}};
  params->leagueBonus = {.text = "Gold League", .isValid = true, .bonus = 50, .classColor = {}};
  // This text still holds a place for a number, unlike the two above; the number itself travels
  // beside it as 20.
  params->anniversaryBonus = {.text = "Anniversary +{0}", .isValid = true, .bonus = 20, .classColor = {}};
  for (int i = 1; i <= 7; ++i) params->profileList.push_back(Picture("song/6_album.jpg"));
  params->profileMsg = LocaleControl::GetString(70001001);
  // Both lists get the same two pairs.
  params->soundList = params->videoList = {
      {"Mina", "Winter Stage"},
      {"Joon", "Paper Moon"  }
  };
  params->starPassCurrentTier = "12";
  params->starPassUpCountTier = "+3";
  params->artistPackNameList = {"Voices of Mina", "Signatures of the group"};
  params->eventSelectCardDesc = "Any card of grade R";
  params->myLobbyData = std::make_shared<LobbyBgStoreData>();
  params->artistStoreData = std::make_shared<ArtistStoreData>();
  params->artistStoreData->productImage = params->itemPath->Url();
  // The message of this kind is plain text in two parts, split by a slash, instead of a text with
  // a key. Its entry below therefore names no line.
  if (type == RewardPopupType::ArtistPack) params->message = "Voices of Mina/22 lines for all screens";
  // The function is copied into the callback, because the popup is answered long after Show has
  // returned and the reference may be gone by then.
  ViewControl::OpenPopup("Custom/Popup_Reward", params,
                         [heard](Ref<Popup>, const PopupResult& result) { heard(result); });
}

// Twelve rows, of which the first four differ in what they leave out, so that one look at the list
// shows the special cases next to the plain ones.
void ShowMailbox(const Heard& heard) {
  auto params = std::make_shared<MessageListPopup::Params>();
  params->title = LocaleControl::GetString(70402001);
  params->emptyText = LocaleControl::GetString(70403009);
  params->noticeText = LocaleControl::GetString(70403008);
  params->receiptText = LocaleControl::GetString(70504002);
  params->isReceipt = params->isEnabled = true;
  for (int i = 0; i < 12; ++i) {
    auto row = std::make_shared<MessageItem::Params>();
    row->objectId = i;
    // Runs through 0, 1, 2 and 3, so each type comes three times.
    row->type = i % 4;
    // Row 1 alone has a subject much too long for a short line.
    row->subject = i == 1 ? "30 diamonds  A reward for everybody who took part in the Winter Stage" : "30 diamonds";
    row->sender = LocaleControl::GetString(70403006);
    row->expiredText = LocaleControl::GetString(70403007);
    row->daysText = LocaleControl::GetString(70403001);
    // Row 2 is the only one without a receipt, and so it keeps the default payment category as
    // well.
    row->isReceipt = i != 2;
    if (row->isReceipt) row->paymentcat = PaymentCategory::FREE_DIAMOND;
    row->quantity = 30;
    // Rows 0 to 2 have no limit, rows 3 to 11 have one.
    row->isLimited = i > 2;
    // Row 3 is limited but has no date, which sets it apart from the limited rows after it.
    row->expiredTime = i == 3 ? DateNone : DateTime(2030, 1, 1);
    // A fixed clock: 12 days lie between it and the expiry on the first of January, whatever the
    // real date is, so pictures of the list stay the same.
    row->timeFunc = [] { return DateTime(2029, 12, 20); };
    params->itemParamsArray.push_back(row);
  }
  ViewControl::OpenPopup("Custom/Popup_Message_List", params,
                         [heard](Ref<Popup>, const PopupResult& result) { heard(result); });
}

void ShowMessage(const Heard& heard) {
  auto params = std::make_shared<MessageContentsPopup::Params>();
  params->title = LocaleControl::GetString(70502001);
  params->receiptText = LocaleControl::GetString(70504001);
  params->message = "Thank you for playing. New songs come every week.";
  // Both flags are set, so this one popup shows a message that is a gift and can be received.
  params->isReceipt = params->isGift = true;
  ViewControl::OpenPopup("Custom/Popup_Message_Contents", params,
                         [heard](Ref<Popup>, const PopupResult& result) { heard(result); });
}

void ShowOwned(const Heard& heard) {
  // A single item with a profile's code and no code of a lobby background.
  constexpr ViewControl::DuplicateItem items[] = {
      {.lobbyBgCode = {}, .profileCode = 1}
  };
  ViewControl::OpenDuplicateRewardNoticePopup(items, heard);
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  PopupGallery::Entries entries;
  using enum RewardPopupType;
  constexpr std::pair<RewardPopupType, std::string_view> kinds[] = {
      {Diamond,           "diamonds"          },
      {RhythmPoint,       "rhythm points"     },
      {Headphone,         "headphones"        },
      {Unlock,            "an unlock"         },
      {QuarvCoin,         "coins"             },
      {ThemeChanger,      "theme changers"    },
      {SelectCard,        "tickets"           },
      {MaterialCard,      "material cards"    },
      {JumpUpTicket,      "jump-up tickets"   },
      {Profile,           "profiles"          },
      {Sound,             "sounds"            },
      {TierPoint,         "tier points"       },
      {Video,             "videos"            },
      {MyLobby,           "a lobby background"},
      {StarPass_Tier,     "season pass tiers" },
      {ArtistPack,        "an artist pack"    },
      {ArtistPackPackage, "artist packs"      },
      {EventSelectCard,   "an event ticket"   },
  };
  // The type is captured by value, because the table is local and gone by the time an entry is
  // opened. Only the artist pack has no line to expect, as Show replaces its message.
  for (auto& [type, name] : kinds)
    entries.push_back({
        fmt::format("Reward {}", name),
        [type](Heard heard) { Show(type, heard); },
        {"Custom/Popup_Reward", title, type == ArtistPack ? std::vector<Line>{} : std::vector<Line>{message}, ok}
    });
  entries.push_back({
      "duplicates became diamonds",
      [](Heard heard) { ViewControl::OpenDuplicateRewardSupPopup(heard); },
      {"Custom/Popup_Reward_Sub", 186001001, {}, 186001002}
  });
  entries.push_back({
      "owned already", ShowOwned, {"Custom/Popup_Reward_Notice", 186001001, {}, 186001002, 186001003}
  });
  entries.push_back({
      "the mailbox", ShowMailbox, {"Custom/Popup_Message_List", 70402001, {}, ""}
  });
  entries.push_back({
      "one message", ShowMessage, {"Custom/Popup_Message_Contents", 70502001, {}, ""}
  });
  return entries;
}};

}  // namespace
