#include "app/records/reward.h"
#include "tools/demo/popup_gallery.h"

// Each kind of reward, and what is told of duplicates.
namespace {

using Heard = PopupGallery::Heard;
using Line = PopupGallery::Line;

constexpr int32_t title = 70602001, message = 15, ok = 70604001;

Shared<DownloadPath> Picture(const std::string& name) {
  return std::make_shared<DownloadPath>(WWWFile::TYPE::Texture, "file://" + (Paths::build() / "demo" / name).string());
}

void Show(RewardPopupType type, const Heard& heard) {
  auto params = std::make_shared<RewardPopupParams>();
  params->title = LocaleControl::GetString(title);
  params->message = LocaleControl::GetString(message);
  params->btnOkText = LocaleControl::GetString(ok);
  params->type = type;
  params->value = 1'234;
  params->itemPath = Picture("song/6_album.png");
  params->burningTime = {.text = "Burning time", .isValid = true, .bonus = 200, .classColor = {}};
  params->leagueBonus = {.text = "Gold League", .isValid = true, .bonus = 50, .classColor = {}};
  params->anniversaryBonus = {.text = "Anniversary +{0}", .isValid = true, .bonus = 20, .classColor = {}};
  for (int i = 1; i <= 7; ++i) params->profileList.push_back(Picture("song/6_album.png"));
  params->profileMsg = LocaleControl::GetString(70001001);
  params->soundList = params->videoList = {
      {"Mina", "Winter Stage"},
      {"Joon", "Paper Moon"  }
  };
  params->starPassCurrentTier = "12";
  params->starPassUpCountTier = "+3";
  params->artistPackNameList = {"Voices of Mina", "Signatures of the group"};
  params->eventSelectCardDesc = "Any card of grade R";
  ViewControl::OpenPopup("Custom/Popup_Reward", params,
                         [heard](Ref<Popup>, const PopupResult& result) { heard(result); });
}

PopupGallery popups{[]() -> PopupGallery::Entries {
  PopupGallery::Entries entries;
  using enum RewardPopupType;
  constexpr std::pair<RewardPopupType, std::string_view> kinds[] = {
      {Diamond,      "diamonds"       },
      {RhythmPoint,  "rhythm points"  },
      {Headphone,    "headphones"     },
      {Unlock,       "an unlock"      },
      {QuarvCoin,    "coins"          },
      {ThemeChanger, "theme changers" },
      {SelectCard,   "tickets"        },
      {JumpUpTicket, "jump-up tickets"},
      {Profile,      "profiles"       },
      {Sound,        "sounds"         },
      {TierPoint,    "tier points"    },
  };
  for (auto& [type, name] : kinds)
    entries.push_back({
        fmt::format("Reward {}", name),
        [type](Heard heard) { Show(type, heard); },
        {"Custom/Popup_Reward", title, {message}, ok}
    });
  return entries;
}};

}  // namespace
