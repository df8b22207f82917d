/*
 * Turns the text of a link into an action. OpenUri sends http and https to the web page path, and
 * for a zv link finds the host in the commands table and runs its function. A command reads its
 * query through a Link, which also carries the caller's callbacks and is copied into whatever
 * popup, scene change or request ends the command, often long after OpenUri has returned. Needed
 * values that are missing or malformed throw, and OpenUri turns that into a warning and Cancel.
 * Web pages open after a short wait behind the loading indicator.
 */
#include "app/uri_execute.h"

#include "app/link_parts.h"
#include "app/overlays/loading_indicator.h"
#include "app/overlays/wait.h"
#include "app/popups/notices/feature.h"
#include "app/popups/notices/network.h"
#include "app/popups/popup_root.h"
#include "app/ports/battle.h"
#include "app/ports/carddata.h"
#include "app/ports/cards.h"
#include "app/ports/device.h"
#include "app/ports/events.h"
#include "app/ports/lobby.h"
#include "app/ports/login.h"
#include "app/ports/music.h"
#include "app/ports/stage.h"
#include "app/ports/store.h"
#include "app/ports/themes.h"
#include "app/ports/wallet.h"
#include "app/scenes/scene_control.h"
#include "app/system_control.h"
#include "app/texts/locale.h"
#include "content/loading/www_file.h"
#include "content/local_paths.h"
#include "content/ports.h"
#include "content/preload.h"
#include "content/stored/safe_file.h"
#include "foundation/event_bus.h"
#include "foundation/string.h"
#include "net/key_vault.h"
#include "net/response_code.h"
#include "net/version.h"

namespace {

using AssetControl::DownloadPaths;
using Ports::MissionTab, Ports::StarPassView, Ports::StoreTab, Ports::UriMusicType;
using Ports::vimbrelLeague, Ports::weeklyLeague;
using enum UriExecuteControl::URI_RESULT;
using URI_RESULT = UriExecuteControl::URI_RESULT;

constexpr int32_t notOpen = 105;  // the popup that says so

// One command: what it says, and who hears how it ended.
struct Link {
  UriQuery::KeyValues query;
  UriExecuteControl::OnResult onResult;
  UriExecuteControl::OnNetworkError onNetworkError;

  // Either callback may be empty, as when a link is opened by somebody who does not wait for the
  // result.
  void Report(URI_RESULT result) const {
    if (onResult) onResult(result);
  }
  // Captures a copy of the whole Link, not this: the one in OpenUri is a local variable and is
  // gone before a popup closes.
  std::function<void()> Ends(URI_RESULT result = Ok) const {
    return [link = *this, result] { link.Report(result); };
  }
  // For popups that answer with a bool: true becomes Ok, false becomes Cancel.
  std::function<void(bool)> EndsAs() const {
    return [link = *this](bool isOk) { link.Report(isOk ? Ok : Cancel); };
  }

  // A missing key and an empty value look the same here. Where the difference matters, commands
  // ask query.Find, as OpenStorePopup does for "menu".
  std::string Text(std::string_view key) const {
    auto* value = query.Find(key);
    return value ? *value : "";
  }
  // Only a missing key throws; a key that is present with an empty value passes.
  std::string Needed(std::string_view key) const {
    if (auto* value = query.Find(key)) return *value;
    throw std::invalid_argument(fmt::format("\"{}\" is missing", key));
  }
  // A missing key is parsed as empty text, so the caller cannot tell it from a value that is no
  // number.
  template <class T>
  std::optional<T> Number(std::string_view key) const {
    return StringExtension::TryParse<T>(Text(key));
  }
  template <class T>
  T NeededNumber(std::string_view key) const {
    // Tests whether there is a number, not its value, so 0 is accepted.
    if (auto number = Number<T>(key)) return *number;
    throw std::invalid_argument(fmt::format("\"{}\" is no number", key));
  }
};

void Say(const Link& link, UriExecuteControl::URI_NETWORK_ERROR_POPUP_CALLBACK_TYPE what) {
  if (link.onNetworkError) link.onNetworkError(what);
}

// Tells that there is some network, not that a server can be reached.
bool IsOnline() { return ContentPorts::GetNetworkType() != ContentPorts::NetworkType::NONE; }

// The network callback hears OPEN at once and CLOSE when the popup is answered; the result,
// Cancel, follows after CLOSE.
void TellNotConnected(const Link& link) {
  using enum UriExecuteControl::URI_NETWORK_ERROR_POPUP_CALLBACK_TYPE;
  Say(link, OPEN);
  ViewControl::OpenNetworkNotConnectedPopup_OneBtn_OK([link](auto, auto&) {
    Say(link, CLOSE);
    link.Report(Cancel);
  });
}

// Cancel is reported when the popup is answered, not when it appears, and whatever the answer was.
void TellNotOpen(const Link& link) {
  ViewControl::OpenLocalePopup(notOpen, [link](bool) { link.Report(Cancel); });
}

// Reports when the old scene has gone.
void LeaveFor(SCENE_TYPE scene, const Link& link) {
  LoadingIndicator::Active();
  SceneControl::OpenScene(scene, {}, link.Ends());
}

void CloseAllPopups() {
  // The root may not exist yet, and it is asked to close only when it has a popup.
  if (auto root = PopupRoot::Instance(); root && root->IsPopup()) root->ClosePopupForce();
}

// --- The commands.

void OpenPopup(const Link& link) {
  // All four texts are needed, and they are read before the popup opens, so an incomplete link
  // shows nothing at all.
  auto params = std::make_shared<PopupParams>();
  params->icon = link.Needed("icon");
  params->title = LocaleControl::TryParseString(link.Needed("title"));
  params->message = LocaleControl::TryParseString(link.Needed("msg"));
  params->btnOkText = LocaleControl::TryParseString(link.Needed("btnok"));
  ViewControl::OpenPopup(ViewControl::Notice1, params, ViewControl::TellingIsOk(link.EndsAs()));
}

// Filled by OpenFullPopup and cleared when the popup is answered.
Shared<WWWFile::Result> fullPopupImage;  // while it is on display

void ShowFullPopup(const Link& link, Shared<Texture> picture) {
  LoadingIndicator::Complete();
  auto params = std::make_shared<PopupParams>();
  params->imageTexture = std::move(picture);
  params->imageTextureNativeSize = params->btnOkIsImage = true;
  ViewControl::OpenPopup("System/Popup_Full_Image", params, [link](auto, const PopupResult& result) {
    fullPopupImage = nullptr;
    auto next = link.Text("link");
    // On OK the caller's callbacks go on to the next link, so he hears how that one ended and gets
    // no separate report for this popup.
    if (result.isOk && !next.empty())
      UriExecuteControl::OpenUri(next, false, link.onResult, link.onNetworkError);
    else
      link.Report(result.isOk ? Ok : Cancel);
  });
}

// With "file" the picture can come from the stored copy, so no connection is demanded. Without it
// the net is the only source, and being offline ends in the notice.
void OpenFullPopup(const Link& link) {
  auto url = link.Needed("imageurl"), file = link.Text("file");
  // The query text of the image's address serves as its version, so a changed query asks for a new
  // picture. CreateNet is passed true when there is none.
  auto version = UriQuery::ExtractQueryText(url);
  // The name comes from the link, so it is checked before it becomes part of a path.
  if (!file.empty() && !SafeFile::IsInside(file)) throw std::invalid_argument("\"file\" leads out of its folder");
  auto path = AssetControl::PATH_FOLDER_IMAGE + "fullpop/" + file + ".i.bytes";
  if (file.empty() && !IsOnline()) return TellNotConnected(link);

  LoadingIndicator::Active();
  auto show = [link](const Shared<WWWFile::Result>& result) { ShowFullPopup(link, result->Value()->Texture()); };
  using namespace WWWFile;
  // The result is stored here because nothing else in this function keeps it: show receives only a
  // reference and passes on the texture.
  fullPopupImage =
      file.empty() ? LoadFrom_Location(TYPE::Texture, Location::CreateNet(url, !version), OPTION_AUTO_DELETE,
                                       ORDER::Foremost, show)
                   : LoadFrom_File_or_Location(TYPE::Texture, path, version, Location::CreateAuto(path, url, version),
                                               OPTION_AUTO_DELETE, ORDER::Foremost, show);
}

void OpenStorePopup(const Link& link) {
  // Has to come before IsAnyListed, which chooses the first tab by this list.
  Ports::RecommendStoreControl_UpdateDisplayList();
  auto tab = Ports::RecommendStoreControl_IsAnyListed() ? StoreTab::Recommend : StoreTab::Diamond;
  int32_t menu = -1;
  // Without "menu" the chosen tab stays and -1 is passed on. With it, the value must be a number
  // and belong to a menu, otherwise the link fails instead of opening some other tab.
  if (link.query.Find("menu")) {
    menu = link.NeededNumber<int16_t>("menu");
    auto shown = Ports::StoreMenuControl_FirstTab(int16_t(menu));
    if (!shown) throw std::invalid_argument(fmt::format("there is no store menu {}", menu));
    tab = *shown;
  }
  // This tab has a popup of its own. It takes the user type, and a negative one is raised to 0.
  if (tab == StoreTab::PopupStore)
    Ports::PopupListStoreAssist_Open(std::max(Ports::UserControl_UserType(), 0), link.Ends());
  else
    Ports::StoreAssist_Open(tab, link.Ends(), {}, PaymentCategory::MAX, menu);
}

void OpenMissions(MissionTab tab) {
  // Remembers the scene in which the missions were opened. If that scene has gone by the time of
  // the callback, popups of the next one are left alone.
  Ports::MissionAssist_Open(tab, [scene = SceneControl::SceneObject()] {
    if (scene) Popup::CloseAll(false);
  });
}

void RefreshEvents() { BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::EventRefresh); }

// The event is looked up first, so that an unknown code leads to the notice and loads no pictures.
// The popup opens once its head and tail pictures are there.
void OpenEventMission(int16_t eventCode, int16_t group, const Link& link) {
  auto event = Ports::EventManagementControl_FindMission(eventCode);
  if (!event) return TellNotOpen(link);
  DownloadPaths pictures;
  AssetControl::AddPathSafe(&pictures, event->EventHeadPath);
  AssetControl::AddPathSafe(&pictures, event->EventTailPath);
  LoadingIndicator::Active();
  // The code is copied out of the event because the loading ends after this function has returned.
  AssetControl::PreloadTexture(pictures, [link, group, code = event->eventCode] {
    LoadingIndicator::Complete();
    Ports::EventMissionAssist_Open(code, group, RefreshEvents, link.EndsAs());
  });
}

void OpenEventOn(MissionTab tab, const Link& link) {
  if (link.query.empty()) return OpenMissions(tab);
  // Either one missing or empty gives a quiet Cancel, while text that is no number throws below
  // and leaves a warning too.
  if (link.Text("eventType").empty() || link.Text("eventCode").empty()) return link.Report(Cancel);
  auto type = link.NeededNumber<int16_t>("eventType"), event = link.NeededNumber<int16_t>("eventCode");
  // Without "groupCode" the group is 0; one that is present but no number throws.
  auto group = link.query.Find("groupCode") ? link.NeededNumber<int16_t>("groupCode") : int16_t(0);
  switch (type) {
    case 1:
      // This type does not use the event code, though the link must carry a valid one. Its closing
      // is reported as Cancel, not Ok.
      if (!Ports::CollectEventControl_IsEvent()) return TellNotOpen(link);
      return Ports::CollectEventAssist_Open(RefreshEvents, link.Ends(Cancel));
    case 2:
    case 4:
    case 5:
      return OpenEventMission(event, group, link);
  }
}

void OpenEvent(const Link& link) { OpenEventOn(MissionTab::Event, link); }
void OpenSpecialEvent(const Link& link) { OpenEventOn(MissionTab::SpecialEvent, link); }

void OpenSelectMusicScene(const Link& link) {
  auto type = UriMusicType::None;
  int32_t code = 0;
  // Sets type and code together, and only for a real number; otherwise they stay None and 0.
  auto aim = [&](std::string_view key, UriMusicType at) {
    if (auto number = link.Number<int32_t>(key)) type = at, code = *number;
  };
  // "music" goes before "group" even when its value is useless: music=abc&group=7 aims at nothing,
  // not at group 7.
  if (link.query.Find("music"))
    aim("music", UriMusicType::Music);
  else
    aim("group", UriMusicType::Group);
  if (type != UriMusicType::None) {
    // Only groups can be unexposed, so a song is judged by the group it belongs to.
    int32_t group = type == UriMusicType::Music ? Ports::MusicControl_GroupOf(code) : code;
    if (Ports::CardControl_IsUnExposeGroup(group)) type = UriMusicType::None;
  }
  // Called with None as well, so that the aim of an earlier link does not remain.
  Ports::GameControl_SetUriMusic(type, code);
  if (auto difficult = link.Number<int16_t>("difficult")) Ports::GameControl_SetSelectedDifficult(*difficult);

  LoadingIndicator::Active();
  // This league belongs to the star scene, so it is exchanged for the weekly one; the other
  // leagues stay as they are.
  if (Ports::GameControl_LeagueMode() == vimbrelLeague) Ports::GameControl_SetLeagueMode(weeklyLeague);
  // The top bar listens to this event and reads the league again, so it is sent after the mode has
  // been set.
  BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::League);
  SceneControl::OpenScene(SCENE_TYPE::SelectMusic, {}, link.Ends());
}

void OpenSelectMusicStarScene(const Link& link) {
  Ports::GameControl_SetLeagueMode(vimbrelLeague);
  LeaveFor(SCENE_TYPE::SelectMusicStar, link);
}

void OpenInventoryScene(const Link& link) {
  // A missing or malformed team leaves the earlier selection in place.
  if (auto team = link.Number<int32_t>("team")) Ports::InventoryControl_SetSelectedGroupCode(*team);
  LoadingIndicator::Active();
  // Not done by LeaveFor: the report is the second argument of OpenScene here and the third one
  // there.
  SceneControl::OpenScene(SCENE_TYPE::Inventory, link.Ends());
}

void OpenCardBookScene(const Link& link) {
  Ports::CardBookControl_ShareMyInfo();
  LeaveFor(SCENE_TYPE::CardBook, link);
}

void OpenLiveThemeScene(const Link& link) {
  if (!Ports::LiveThemeControl_IsLiveThemeOpen()) return TellNotOpen(link);
  auto scene = SceneControl::SceneInstance();
  if (!scene || scene->IsLocked()) return link.Report(Cancel);  // it would neither leave nor answer
  LoadingIndicator::Active();
  scene->SetStateOpenScene(SCENE_TYPE::LiveThemeBook, {}, link.Ends());
}

void OpenLobbyBgStore(const Link& link) { Ports::MyLobbyAssist_EventBannerOpenBgStore(link.Ends()); }
void OpenEventBannerPopup(const Link& link) { Ports::EventBannersAssist_Open(link.Ends()); }

void OpenStarPassPopup(const Link& link) {
  // No "eventCode" gives -1, one that is no number gives 0, and eventCode=12 gives 12.
  int32_t pass = link.query.Find("eventCode") ? link.Number<int32_t>("eventCode").value_or(0) : -1;
  auto type = link.Text("type");
  // The cast to unsigned char is needed because tolower is undefined for negative values other
  // than EOF, which a plain char can hold.
  std::ranges::transform(type, type.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  auto view = StarPassView::TIER_REWARD_VIEW;
  if (type == "mission") view = StarPassView::MISSION_VIEW;
  // Somebody who already has the premium pass is not asked to buy it again and gets the tier view.
  if (type == "purchase" && !Ports::StarPassControl_StarPassPremiumState(pass)) view = StarPassView::BUY_PREMIUM_PASS;
  // The port answers whether the pass could be shown. If not, the notice appears and Cancel
  // follows when it is answered.
  Ports::StarPassAssist_Open(view, pass, [link](bool wasShown) {
    if (wasShown)
      link.Report(Ok);
    else
      TellNotOpen(link);
  });
}

void OpenEventAttendancePopup(const Link& link) {
  Ports::AttendanceManagementControl_Open(link.Number<int16_t>("code").value_or(0), link.Ends());
}

void OpenMusicBattlePopup(const Link& link) { Ports::MusicBattleAssist_Open(link.Ends(), CloseAllPopups, false); }

void OpenOfferwall(const Link& link) {
  // Reports Ok whatever the answer was; the bool is ignored.
  Ports::ADAssist_OpenOfferwall(link.Text("type"), [link](bool) { link.Report(Ok); });
}

void OpenPostBoxPopup(const Link& link) { Ports::MessageAssist_Open(link.EndsAs()); }

void RefreshMessages(const Link&) {
  LoadingIndicator::Active();
  Ports::MessageControl_GetMessageList(true, [](int32_t) { LoadingIndicator::Complete(); });
}

void OpenSignupPopup(const Link& link) { Ports::SignUpAssist_Open(link.EndsAs()); }

void UpdateUserData(const Link& link) {
  LoadingIndicator::Active();
  // Ok here means that the request has ended, not that it succeeded.
  Ports::UserControl_UpdatePlayerInfo([link](bool) {
    LoadingIndicator::Complete();
    link.Report(Ok);
  });
}

void TakeReward(const Link& link) {
  if (link.Text("type") != "sso") return link.Report(Cancel);
  Ports::QuarvAccountControl_RequestQuarvAccountReward(link.EndsAs());
}

void Relogin(const Link& link) {
  // Used in two ways: called directly when there are no rewards, or handed to the rewards popup,
  // whose answer makes no difference.
  auto openLobby = [link](bool) {
    // Set before the lobby is opened, so that it is already true while the scene changes.
    ViewControl::IsRelogin = true;
    SceneControl::OpenScene(SCENE_TYPE::Lobby, link.Ends());
  };
  LoadingIndicator::Active();
  Ports::LoginControl_LoginAuto([openLobby](int32_t result, const std::optional<ProvideList>& rewards) {
    LoadingIndicator::Complete();
    // A failed login does not go on to the lobby; the notice leads to SystemControl::Reset.
    if (result != ResponseCode::OK) {
      ViewControl::Notice{
          {142101001, 142102001, 142103001, 142104001}
      }(SystemControl::Reset);
      return;
    }
    if (!rewards) return openLobby(true);
    // Cleared first, so that rewards left from an earlier popup are not shown again with these.
    Ports::ProvideControl_Clear();
    Ports::ProvideControl_AddRewards(*rewards, "", StoreBuyType::NONE);
    Ports::ProvideControl_Open({.icon = LocaleControl::GetString(30121001),
                                .title = LocaleControl::GetString(30122001),
                                .message = LocaleControl::GetString(15),
                                .btnOkText = LocaleControl::GetString(30124001)},
                               openLobby, "");
  });
}

// Plain function pointers, so the table can be constexpr; the commands therefore capture nothing
// and get everything through the Link.
struct Command {
  std::string_view host;
  void (*run)(const Link&);
};
constexpr Command commands[] = {
    {"popup1",        OpenPopup               },
    {"fullpopup1",    OpenFullPopup           },
    {"store",         OpenStorePopup          },
    {"event",         OpenEvent               },
    {"specialevent",  OpenSpecialEvent        },
    {"selectmusic",   OpenSelectMusicScene    },
    {"leaguetip",     OpenSelectMusicScene    },
    {"vimbrel",       OpenSelectMusicStarScene},
    {"inventory",     OpenInventoryScene      },
    {"cardbook",      OpenCardBookScene       },
    {"livethemebook", OpenLiveThemeScene      },
    {"lobbybgstore",  OpenLobbyBgStore        },
    {"popupbanner",   OpenEventBannerPopup    },
    {"starpass",      OpenStarPassPopup       },
    {"attendance",    OpenEventAttendancePopup},
    {"musicbattle",   OpenMusicBattlePopup    },
    {"offerwall",     OpenOfferwall           },
    {"postbox",       OpenPostBoxPopup        },
    {"messagelist",   RefreshMessages         },
    {"signup",        OpenSignupPopup         },
    {"relogin",       Relogin                 },
    {"userinfo",      UpdateUserData          },
    {"reward",        TakeReward              },
};

// Popups above another screen than the command's own would hide it.
struct OwnScreen {
  std::string_view host;
  SCENE_TYPE scene;
};
// A host that is not listed leaves the popups open, except "store", which OpenUri_AllPopupClose
// treats by itself. A new command that changes the scene needs a row here as well as in commands.
constexpr OwnScreen ownScreens[] = {
    {"livethemebook", SCENE_TYPE::LiveThemeBook  },
    {"lobbybgstore",  SCENE_TYPE::Lobby          },
    {"mylobby",       SCENE_TYPE::Lobby          },
    {"cardbook",      SCENE_TYPE::CardBook       },
    {"leaguetip",     SCENE_TYPE::SelectMusic    },
    {"selectmusic",   SCENE_TYPE::SelectMusic    },
    {"vimbrel",       SCENE_TYPE::SelectMusicStar},
    {"inventory",     SCENE_TYPE::Inventory      },
};

void OpenPage(const std::string& url, bool external, double delay,
              const std::function<void(const std::string&)>& show) {
  LoadingIndicator::Active();
  // The address and show are copied into the callback, as the caller's references may be gone when
  // the wait ends.
  Wait::Active(delay, true, [url = StringExtension::RemoveInPlaceCharArray(url), external, show] {
    LoadingIndicator::Complete();
    if (external)
      App::openUrl(url);
    else
      show(url);
  });
}

}  // namespace

void UriExecuteControl::OpenUri(const std::string& text, bool external, OnResult onResult,
                                OnNetworkError onNetworkError) {
  auto uri = LinkParts::Of(text);
  if (uri.scheme == "http" || uri.scheme == "https")
    return OpenUrlSafe(text, external, 0.5, std::move(onResult), std::move(onNetworkError));
  if (uri.scheme != "zv") return DebugX::LogWarning("UNKNOWN URI:{0}", text);

  // The Link gets its callbacks before the lookup, so that an unknown host can be reported too.
  // The query is filled in later, inside the try.
  Link link{{}, std::move(onResult), std::move(onNetworkError)};
  auto command = std::ranges::find(commands, uri.host, &Command::host);
  if (command == std::end(commands)) return link.Report(Cancel);
  // Catches what is thrown until run returns, not what happens later in callbacks. That is why
  // commands read their needed values before they open anything.
  try {
    link.query = UriQuery::ExtractKeyValues(uri.query);
    command->run(link);
  } catch (const std::exception& e) {
    DebugX::LogWarning("The link {0} can't be opened: {1}", text, e.what());
    link.Report(Cancel);
  }
}

void UriExecuteControl::OpenUri_AllPopupClose(const std::string& text, bool external) {
  auto uri = LinkParts::Of(text);
  // Web links are ignored here; they go through OpenUri.
  if (uri.scheme != "zv") return;
  auto own = std::ranges::find(ownScreens, uri.host, &OwnScreen::host);
  // An "inventory" link touched in the inventory keeps the popups, the same link in the lobby
  // closes them.
  bool leadsAway = own != std::end(ownScreens) && own->scene != SceneControl::SceneId();
  // Closing comes before OpenUri, otherwise the popup that the link opens would be closed with the
  // others.
  if (uri.host == "store" || leadsAway) CloseAllPopups();
  OpenUri(text, external);
}

void UriExecuteControl::OpenUrlSafe(const std::string& url, bool external, double delay, OnResult onResult,
                                    OnNetworkError onNetworkError) {
  Link link{{}, std::move(onResult), std::move(onNetworkError)};
  if (!IsOnline()) return TellNotConnected(link);
  OpenPage(url, external, delay, [](const std::string& page) { Ports::WebviewManager_Show(page, [] {}); });
  // Ok is reported at once, while the page opens only after the delay; it says that the page is on
  // its way, not that it was seen.
  link.Report(Ok);
}

// Does not check the network and reports no result. hidden is handed to the web view, so it plays
// no part when the page opens externally.
void UriExecuteControl::OpenUrlSafeWithoutEncoded(const std::string& url, bool external, double delay,
                                                  std::function<void()> hidden) {
  OpenPage(url, external, delay, [hidden = std::move(hidden)](const std::string& page) {
    Ports::WebviewManager_ShowWithoutURIEncoded(page, hidden);
  });
}

void ViewControl::OpenWebSignUpPopup(std::function<void()> done) {
  auto address = KeyVault::ETCInfo().GetRegisterUrl(VersionControl::ServerType());
  auto params = Texts{0, 0, 200110010, 200110011, 200110012}.Params();
  // The message is a pattern, and the address is put into it before the popup opens.
  params->message = Text::Format(params->message, address);
  // done runs after either answer. After OK it does not wait for the page, which opens half a
  // second later.
  OpenNoticePopup(params, [address, done = std::move(done)](bool isOk) {
    if (isOk) UriExecuteControl::OpenUrlSafe(address, true, 0.5);
    if (done) done();
  });
}

void ViewControl::OpenWebBrowser(const std::string& address, double delay, bool useIndicator) {
  if (useIndicator) LoadingIndicator::Active();
  // The whole delay is spent here, so OpenUrlSafe gets 0 and the two waits do not add up. The
  // network is therefore checked after the delay, and useIndicator governs this first wait alone.
  Wait::Active(delay, true, [address, useIndicator] {
    if (useIndicator) LoadingIndicator::Complete();
    UriExecuteControl::OpenUrlSafe(address, false, 0);
  });
}
