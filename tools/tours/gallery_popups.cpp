/*
 * Collects the popups that other files register, opens them one after another in a headless game
 * and checks their texts, layout and answers. Registration only stores functions; WalkPopups sets
 * up the stage, chooses the language and then calls them, as the expected texts are read while the
 * entries are built. Walk opens an entry once for each way to answer it, and Check gathers the
 * faults over the whole run. They are thrown together at the end, so one bad popup doesn't hide
 * the others.
 */
#include "tools/tours/gallery_popups.h"

#include "app/overlays/wait.h"
#include "app/popups/popup_root.h"
#include "content/loading/www_file.h"
#include "engine/drive.h"
#include "engine/layout_files.h"
#include "foundation/task_manager.h"
#include "tools/demo/open_texts.h"
#include "tools/tours/reading_time.h"

namespace {

// The list lives inside the function because the objects that register are built at start-up, in
// an order across files that C++ leaves open. This way it is made on first use, whichever file
// comes first.
std::vector<PopupGallery::Entries (*)()>& Lists() {  // filled before main
  static std::vector<PopupGallery::Entries (*)()> lists;
  return lists;
}

}  // namespace

PopupGallery::PopupGallery(Entries (*entries)()) { Lists().push_back(entries); }

PopupGallery::Entries PopupGallery::All() {
  Entries all;
  // Each call returns a list of its own, so its entries can be moved out of it. Their order
  // between files follows the order of registration and shouldn't be relied on.
  for (auto list : Lists()) std::ranges::move(list(), std::back_inserter(all));
  return all;
}

PopupGallery::Line PopupTexts::TitleOf(int32_t code) { return LocaleControl::GetString(code, LocaleType::Title); }
PopupGallery::Line PopupTexts::MessageOf(int32_t code, int32_t index) {
  return LocaleControl::GetString(code, LocaleType::Message, index);
}
PopupGallery::Line PopupTexts::ButtonOf(int32_t code, int32_t index) {
  return LocaleControl::GetString(code, LocaleType::Button, index);
}

static Task LoadFiles() {  // as the game does in each frame
  // Waits before it updates, so the first update comes a frame after the start. The loop never
  // ends by itself.
  for (;; WWWFile::Update()) co_await nextFrame();
}

// Has to run before a popup opens. The task that updates file loading is started first, then come
// the fragments and last the texts.
void PopupGallery::OpenStage() {
  Object::create("Tasks")->add<CoroutineTaskManager>()->startTask(LoadFiles());
  for (auto fragment : {"overlays", "popup_root"}) makeTree("fragments", fragment, "", {});
  demo::openTexts();
}

Shared<DownloadPath> PopupGallery::Picture(const std::string& name) {
  return std::make_shared<DownloadPath>(WWWFile::TYPE::Texture, "file://" + (Paths::build() / "demo" / name).string());
}

namespace {

using Heard = PopupGallery::Heard;

Rect PlaceOf(const Object& object) {  // in the world
  Rect rect = object.rect();
  // Starts inside out, so the first corner replaces both ends. Taking the least and the most also
  // keeps the size positive under a mirrored scale: x from 10 to 50 at scale -1 gives -50 and a
  // width of 40.
  Vec2 least{1e9, 1e9}, most{-1e9, -1e9};
  for (Vec2 corner : {Vec2(rect.x, rect.y), Vec2(rect.x + rect.width, rect.y + rect.height)}) {
    Vec3 at = object.toWorld().point({corner.x, corner.y, 0});
    least = {std::min(least.x, at.x), std::min(least.y, at.y)};
    most = {std::max(most.x, at.x), std::max(most.y, at.y)};
  }
  return {least.x, least.y, most.x - least.x, most.y - least.y};
}

Rect SeenOf(const Object& object) {  // what a list that it scrolls in leaves of it
  Rect place = PlaceOf(object);
  auto list = object.getInParents<ScrollView>();
  if (!list) return place;
  Rect view = PlaceOf(list->viewport ? *list->viewport : *list->object());
  // The common part of both rectangles. What is scrolled out entirely gets a negative size: a view
  // from 0 to 100 and a button from 120 to 160 give x 120 and width -20. Another button of that
  // list ends at 100 at the most, so Overlap finds nothing between them.
  float x = std::max(place.x, view.x), y = std::max(place.y, view.y);
  return {x, y, std::min(place.x + place.width, view.x + view.width) - x,
          std::min(place.y + place.height, view.y + view.height) - y};
}

bool Overlap(const Rect& a, const Rect& b) {  // by more than a rounding
  // Neighbours that share an edge don't count. With one from 0 to 100 and the next starting at
  // 99.6, 100.1 is no longer below 100, so they pass.
  constexpr float least = 0.5f;
  return a.x + least < b.x + b.width && b.x + least < a.x + a.width && a.y + least < b.y + b.height &&
         b.y + least < a.y + a.height;
}

// Allows half a unit on each side, so a part that fills the screen exactly doesn't fail by
// rounding.
bool Holds(const Rect& outer, const Rect& inner) {
  return inner.x >= outer.x - 0.5 && inner.y >= outer.y - 0.5 && inner.x + inner.width <= outer.x + outer.width + 0.5 &&
         inner.y + inner.height <= outer.y + outer.height + 0.5;
}

// Whether it fits at 16, the least that a player reads with ease.
bool IsReadable(Label& text) {
  // Measures with the label's own size set to 16, or less if it is already smaller, and remembers
  // the old one. It has to be put back before returning, as the same label is drawn and checked
  // again on other screens.
  double size = std::exchange(text.fontSize, std::min(text.fontSize, 16.0));
  auto room = text.object()->rect();
  // Only a label that doesn't wrap can be too wide; one that wraps grows in height, which the next
  // line catches.
  bool isWide = !text.wrap && text.preferredWidth() > room.width + 0.5;
  bool fits = text.preferredHeight() <= room.height + 0.5 && !isWide;
  text.fontSize = size;
  return fits;
}

// What moves behind a window is to leave it.
bool IsCut(const Object& part) { return part.getInParents<ScrollView>() || part.getInParents<Mask>(); }

// Climbs from the part to the root. An object counts as part of itself, and running out of parents
// gives false.
bool IsPartOf(Ref<Object> part, const Ref<Object>& whole) {  // as the entries of a menu's section are
  while (part && part != whole) part = part->parent();
  return bool(part);
}

bool IsShown(const ButtonCache& button) { return button.gameObject && button.gameObject->activeInHierarchy(); }

// The picture is larger than what is seen of it: a light around a frame, and the frame of a card.
bool HasEmptyBorder(const Object& part) { return part.name == "glow" || part.name == "tier"; }

// A pointer to a member names the button without a popup at hand, so one table serves whichever
// popup is open.
struct Way {  // to answer a popup
  std::string_view name;
  ButtonCache Popup::* button;  // null: the back key
};
// OK has to stay first: Walk looks at texts and layout only on the first entry of this table,
// before anything is answered.
constexpr Way ways[] = {
    {"OK",           &Popup::btnOk    },
    {"Cancel",       &Popup::btnCancel},
    {"X",            &Popup::btnX     },
    {"the back key", nullptr          },
};

// Lives through a whole walk. The name is set anew before each entry and goes in front of its
// faults; faults and layouts keep growing.
struct Check {
  std::vector<std::string> faults;
  std::string name;
  std::set<std::string_view> layouts;  // those that were photographed on all screens

  void Expect(bool isRight, std::string_view what) {
    if (!isRight) faults.push_back(fmt::format("{}: {}", name, what));
  }
  void Same(std::string_view part, const std::string& shown, const std::string& expected) {
    Expect(shown == expected, fmt::format("{} is \"{}\" in place of \"{}\"", part, shown, expected));
  }

  void Texts(const Popup& popup, const PopupGallery::Looks& looks) {
    // A hidden button counts as an empty text, so looks with "" for Cancel fail as soon as a
    // Cancel with words appears.
    auto label = [](const ButtonCache& button) { return IsShown(button) ? button.Text() : ""; };
    Same("the title", popup.TitleString(), looks.title);
    Same("OK", label(popup.btnOk), looks.ok);
    Same("Cancel", label(popup.btnCancel), looks.cancel);
    // Only the messages that the entry lists are compared; further ones in the popup go unnoticed.
    for (size_t i = 0; i < looks.messages.size(); ++i)
      Same(fmt::format("message {}", i), popup.GetMessageString(int(i)), looks.messages[i]);
    // The title's part has to be active exactly when a title is expected. With an empty title, an
    // active part makes both sides true and so is a fault.
    if (popup.titleBase)
      Expect(popup.titleBase->activeInHierarchy() != looks.title.empty(), "the title's part doesn't follow its text");
  }

  void Layout(const Popup& popup) {
    auto screen = PlaceOf(*popup.object());
    // Parts in a scrolling list or a mask may reach beyond the screen, as they are clipped there.
    for (auto& part : popup.contentsBase->allInChildren<Graphic>())
      if (!IsCut(*part->object()) && !HasEmptyBorder(*part->object()))
        Expect(Holds(screen, PlaceOf(*part->object())), part->object()->path() + " leaves the screen");
    std::vector<std::pair<Ref<Object>, Rect>> buttons;
    for (auto& button : popup.object()->allInChildren<engine::Button>()) {
      // Compares the visible part with the buttons gathered so far, so each pair is tested once. A
      // button inside the other one may lie on top of it.
      auto place = SeenOf(*button->object());
      for (auto& [other, otherPlace] : buttons)
        Expect(IsPartOf(button->object(), other) || !Overlap(place, otherPlace),
               button->object()->path() + " covers another button");
      buttons.emplace_back(button->object(), place);
    }
    Expect(!buttons.empty() || popup.GetParam()->backBtnLock, "there is no way out");
    // A label with bestFit shrinks by itself, so the question is whether it still fits at 16.
    // Others keep their size and have to fit in height, unless a list scrolls them.
    for (auto& text : popup.object()->allInChildren<Label>())
      if (text->bestFit)
        Expect(IsReadable(*text), text->object()->path() + " gets smaller than 16");
      else if (!text->object()->getInParents<ScrollView>())
        Expect(text->preferredHeight() <= text->object()->rect().height + 0.5, text->object()->path() + " is cut off");
  }

  // A popup tells its opener once, and only OK counts as agreement.
  void Answer(const Way& way, bool isOk, const std::vector<std::string>& told) {
    // Leaves early, because told[0] doesn't exist when nothing was told.
    if (told.size() != 1) return Expect(false, fmt::format("{} is told {} times", way.name, told.size()));
    // An empty text comes from a callback without a result, so only the count can be checked.
    // Otherwise "yes" and "ok" have to come from agreement, and "no", "x" and "none" from the
    // rest.
    bool isPlain = told[0].empty(), agrees = told[0] == "yes" || told[0] == "ok";
    Expect(isPlain || agrees == isOk, fmt::format("{} is told as \"{}\"", way.name, told[0]));
  }
};

// False when the popup has no such way.
bool Press(Headless& game, Popup& popup, const Way& way) {
  if (!way.button) {
    if (popup.GetParam()->backBtnLock) return false;
    popup.OnBack();
    return true;
  }
  // Picks the button that the way names out of this popup.
  auto& button = popup.*way.button;
  if (!IsShown(button) || !button.Interactable()) return false;
  game.tap(button.gameObject);
  return true;
}

void Walk(Headless& game, const PopupGallery::Entry& entry, Check& check) {
  for (auto& way : ways) {
    // New for each way, so the count of answers starts at zero and a late one from the popup
    // before isn't mixed in.
    Heard heard;
    entry.open(heard);
    game.run(0.1);  // the answers come while it still grows
    auto popup = Popup::Focused();
    // Gives up the whole entry, as the other ways would have nothing to press either.
    if (!popup || !popup->IsOpened()) return check.Expect(false, "nothing opened");
    if (way.button == &Popup::btnOk) game.run(ReadingTime(popup->object()->name + "/btnOk", 0));
    // True only for the first way, so the popup is inspected once and the later openings just
    // answer it.
    if (&way == ways) {
      game.run(0.2);
      check.Expect(entry.looks.popup.ends_with(popup->object()->name), "it is a " + popup->object()->name);
      check.Texts(*popup, entry.looks);
      check.Layout(*popup);
      game.stop(check.name);
      // True only the first time that a layout comes up. Entries that share one, such as both
      // league results, are still checked on all three screens, but photographed on the wide and
      // the narrow one only once.
      bool isNew = check.layouts.insert(entry.looks.popup).second;
      for (auto [width, height] : {
               // The last size stays set for the answer and for the popups that follow, so the
               // order matters.
               std::pair(2340, 1080), {1024, 768},
                 {1136, 640}
      }) {
        game.setScreen(width, height);
        game.run(0.05);
        check.Layout(*popup);
        if (isNew && width != 1136) game.stop(fmt::format("{} {}", check.name, width));
      }
    }
    // Leaves the loop for good: such an entry is inspected on the first way and then closed
    // without an answer.
    if (!entry.then.empty()) return popup->Abort();  // what these do to the game, tests see
    bool isOk = way.button == &Popup::btnOk || (!way.button && popup->GetParam()->backBtnIsOk);
    if (!Press(game, *popup, way)) {
      // The popup lacks this way. It has to be closed here, or the next one would open on top of
      // it.
      popup->Abort();
      continue;
    }
    game.runUntil([&] { return !Wait::IsActive() && !heard.told->empty(); });  // what follows may take its time
    // By now the popup may be gone altogether; that passes, just as a closed one does.
    check.Expect(!popup || !popup->IsOpened(), fmt::format("{} leaves it open", way.name));
    check.Answer(way, isOk, *heard.told);
  }
}

// Photographs two popups with the same texts and useBlind, one over the other. The upper one is
// closed first, and the last run gives both time to go.
void StopAtTwo(Headless& game, std::string_view language) {
  auto open = [](const char* layout) {
    auto params = std::make_shared<PopupParams>();
    params->title = PopupTexts::TitleOf(18);
    params->message = PopupTexts::MessageOf(18);
    params->btnOkText = PopupTexts::ButtonOf(18);
    params->useBlind = true;
    return ViewControl::OpenPopup(layout, params);
  };
  auto below = open("Custom/Popup_Download_Confirm"), above = open("System/Popup_Exception_1Btn");
  game.run(0.3);
  game.stop(fmt::format("{} one over another", language));
  above->Abort();
  below->Abort();
  game.run(0.3);
}

// Only prints; a layout without an entry doesn't fail the tour. Names are matched by their end,
// since entries carry a folder such as "Custom/" and the file's stem doesn't. It makes sense only
// with the full list, which is why a filtered walk skips it.
void ListMissing(const PopupGallery::Entries& entries) {
  auto popups = Resources::folder / "layouts/Prefabs/Popup";
  for (auto& file : std::filesystem::recursive_directory_iterator(popups)) {
    auto name = file.path().stem().string();
    auto shows = [&](auto& entry) { return entry.looks.popup.ends_with(name); };
    if (file.is_regular_file() && std::ranges::none_of(entries, shows)) fmt::print("not in the gallery: {}\n", name);
  }
}

void WalkPopups(Headless& game, Language language, std::string_view word) {
  PopupGallery::OpenStage();
  auto scene = Object::create("scene", {}, true);  // what lies behind them
  scene->add<Canvas>();
  scene->add<Image>()->sprite = Resources::load<Sprite>("kit/background");

  Check check;
  // Has to come before All: a Line looks up its text while it is built, so entries made earlier
  // would expect the former language.
  LocaleControl::SetLanguageCode(language);
  auto entries = PopupGallery::All();
  auto isWanted = [](std::string_view name) { return name.find(PopupGallery::wanted) != name.npos; };
  // Drops an entry only if neither its name nor its layout holds the wanted text. An empty text is
  // found in any name, so then nothing is dropped.
  std::erase_if(entries, [&](auto& entry) { return !isWanted(entry.name) && !isWanted(entry.looks.popup); });
  // Otherwise a mistyped name would open nothing and still pass.
  if (entries.empty()) throw std::runtime_error(fmt::format("no popup is named \"{}\"", PopupGallery::wanted));
  for (auto& entry : entries) {
    check.name = fmt::format("{} {}", word, entry.name);
    Walk(game, entry, check);
  }
  if (PopupGallery::wanted.empty()) {
    StopAtTwo(game, word);
    ListMissing(entries);
  }
  if (!check.faults.empty()) throw std::runtime_error(fmt::format("{}", fmt::join(check.faults, "\n")));
}

// The word goes in front of the entry's name, which keeps the pictures and faults of the two
// languages apart.
Tour english{"popups", [](auto& game) { WalkPopups(game, Language::enUS, "en"); }};
Tour korean{"popups_korean", [](auto& game) { WalkPopups(game, Language::koKR, "ko"); }};

}  // namespace
