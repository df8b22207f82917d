#include "settings/screens/help_popup.h"

#include "content/managed.h"

COMPONENT(HelpPageView)
COMPONENT(HelpPopup)
static const Layouts::For<HelpPopup> popup{"Prefabs/Popup/Custom/Popup_Help"};

void HelpPageView::ShowPage(const std::string& text, const std::vector<Shared<DownloadPath>>& images) {
  bool isMeant = images.size() == image.size();
  object()->setActive(isMeant);
  if (!isMeant) return;
  description->text = text;
  for (size_t i = 0; i < image.size(); ++i) WWWManaged::SetCdnTexture(image[i], images[i], nullptr, {}, false);
}

void HelpPopup::OnBuild() {
  Super::OnBuild();
  page_ = 0;
  SetPage();
}

void HelpPopup::SetPage() {
  auto& help = *GetParam<Params>()->help;
  if (page_ >= help.MaxCount()) return Close();
  auto images = help.GetImages(page_);
  for (auto& view : item) view->ShowPage(help.GetDescription(page_), images);
  ++page_;
  pageLabel->text = fmt::format("{} / {}", page_, help.MaxCount());
}
