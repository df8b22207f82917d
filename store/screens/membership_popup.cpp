/*
 * Builds a popup with one tile for each membership in its parameters. The tiles are clones of a
 * template that stays hidden, and each fills itself with a name, the remaining days and an icon.
 * The number of tiles then decides whether the row is centred or scrolls.
 */
#include "app/popups/popup.h"
#include "app/records/purchase.h"
#include "content/managed.h"

// "Custom/Popup_Info_Membership": the memberships that are running, side by side.

namespace {

class MembershipItem : public View {
 public:
  Ref<Label> textName, textRemainDays;
  Ref<RawImage> imageIcon;

  void SetData(const std::string& name, const std::string& remainDays, const Shared<DownloadPath>& path) {
    textName->text = name;
    textRemainDays->text = remainDays;
    WWWManaged::SetCdnTexture(imageIcon, path, nullptr, {}, false);
  }
  FIELDS(MembershipItem, View, textName, textRemainDays, imageIcon)
};

class MembershipPopup : public Popup {
 public:
  Ref<MembershipItem> item;
  Ref<LayoutGroup> layout;
  Ref<ScrollView> scroll;

  void OnBuild() override {
    Popup::OnBuild();
    // Building again starts from an empty row; without this the tiles of the last time would stay
    // beside the new ones.
    for (auto& tile : std::exchange(tiles_, {})) tile->destroy();
    auto params = GetParam<MembershipPopupParams>();
    item->object()->setActive(false);
    if (!params) return;
    // The names set the count. The other two lists are read at the same index without a check, so
    // they must be at least as long.
    for (size_t i = 0; i < params->names.size(); i++) {
      auto tile = item->object()->clone(layout->object());
      tile->name = std::to_string(i + 1);
      // The template was switched off above, so its copy has to be switched on.
      tile->setActive(true);
      tile->get<MembershipItem>()->SetData(params->names[i], params->remainDays[i], params->iconPath[i]);
      tiles_.push_back(tile);
    }
    constexpr size_t withoutScrolling = 2;
    scroll->horizontal = tiles_.size() > withoutScrolling;
    // A popup that just opens is too small to be scrolled: the row hangs where it is to begin.
    double start = scroll->horizontal ? 0 : 0.5;
    // Anchors and pivot share one value: two tiles give 0.5 and hang the row by its middle, three
    // give 0 and hang it by its left edge. The zero position below then puts it exactly there.
    layout->object()->setAnchorMin({start, 0});
    layout->object()->setAnchorMax({start, 1});
    layout->object()->setPivot({start, 0.5});
    layout->object()->setAnchoredPosition({});
  }
  FIELDS(MembershipPopup, Popup, item, layout, scroll)

 private:
  std::vector<Ref<Object>> tiles_;
};

COMPONENT(MembershipItem)
COMPONENT(MembershipPopup)
Layouts::For<MembershipPopup> popup{"Prefabs/Popup/Custom/Popup_Info_Membership"};

}  // namespace
