#include "ui/managed_component.h"

namespace {

namespace fs = std::filesystem;

std::set<fs::path> Inside(std::string_view folder) {  // by name
  std::set<fs::path> names;
  for (auto& entry : fs::directory_iterator(Resources::folder / "layouts" / folder))
    names.insert(folder / entry.path().stem());
  return names;
}

// The whole toolkit on show: ./play --scene dev/ui. Every folder in resources/layouts/dev/ui/ is a page, and every file
// in it one sample. What a sample does beyond the toolkit stands beside this file.
class Gallery : public ManagedComponent {
 public:
  Ref<Object> tabs;
  Ref<Object> samples;  // the page that is shown

  void whenFirstFrame() override {
    Super::whenFirstFrame();
    for (auto& page : Inside("dev/ui")) {
      auto tab = Layouts::make("dev/tab", tabs);
      tab->name = page.filename();
      tab->find("Text")->get<Label>()->text = tab->name;
      tab->get<Button>()->click.add([this, page = page.string()] { Open(page); });
    }
    Open((*Inside("dev/ui").begin()).string());
  }

  void eachFrame() override {
    Super::eachFrame();
    if (width_ != samples->rect().width) Arrange();
  }
  FIELDS(Gallery, ManagedComponent, tabs, samples)

 private:
  double width_ = 0;

  void Open(const std::string& page) {
    for (auto& tab : tabs->children()) tab->get<Image>()->color.a = page.ends_with("/" + tab->name) ? 1 : 0.4f;
    for (auto& sample : std::vector(samples->children())) sample->destroyNow();
    for (auto& file : Inside(page)) Layouts::make(file.string(), samples);
    Arrange();
  }

  // In rows, from the upper left corner.
  void Arrange() {
    constexpr double gap = 12;
    width_ = samples->rect().width;
    Vec2 next;
    double rowHeight = 0;
    for (auto& sample : samples->children()) {
      auto size = sample->rect();
      if (next.x > 0 && next.x + size.width > width_) next = {0, next.y - rowHeight - gap}, rowHeight = 0;
      sample->setAnchorMin({0, 1});
      sample->setAnchorMax({0, 1});
      sample->setPivot({0, 1});
      sample->setAnchoredPosition(next);
      next.x += size.width + gap;
      rowHeight = std::max(rowHeight, size.height);
    }
  }
};
COMPONENT(Gallery)

}  // namespace
