#include "ui/view.h"

#include "foundation/log.h"

void View::Refresh() { DebugX::Log("{0} has nothing to refresh", typeOf().name); }
void View::OnEventAnimation(const std::string&) {}

// --- Child views.

View::List* View::FindViews(const std::string& tag) {
  for (auto& tagged : viewMap_)
    if (tagged.tag == tag) return &tagged.views;
  return nullptr;
}

View::List& View::OpenList(const std::string& tag) {
  if (auto known = FindViews(tag)) return *known;
  return viewMap_.emplace_back(tag).views;
}

void View::AddView(const std::string& tag, Ref<View> view) {
  if (view) OpenList(tag).push_back(view);
}

void View::AddViews(const std::string& tag, const List& views) {
  auto& list = OpenList(tag);
  std::ranges::copy_if(views, std::back_inserter(list), [](auto& view) { return bool(view); });
}

bool View::RemoveView(const std::string& tag, Ref<View> view) {
  auto list = FindViews(tag);
  if (!list) return false;
  auto found = std::ranges::find(*list, view);
  if (found == list->end()) return false;
  list->erase(found);
  if (list->empty()) RemoveViews(tag);
  return true;
}

bool View::RemoveViews(const std::string& tag) {
  return std::erase_if(viewMap_, [&](auto& tagged) { return tagged.tag == tag; }) > 0;
}

int32_t View::UpdateRemovedViews(bool withHierarchy) {
  int32_t count = 0;
  std::erase_if(viewMap_, [&](Tagged& tagged) {
    auto removed = int32_t(std::erase(tagged.views, nullptr));
    count += removed;
    if (withHierarchy)
      for (auto& view : tagged.views) count += view->UpdateRemovedViews(true);
    return removed > 0 && tagged.views.empty();
  });
  return count;
}

void View::Collect(List& into, bool withHierarchy) const {
  for (auto& [tag, views] : viewMap_)
    for (auto& view : views) {
      if (!view) continue;
      into.push_back(view);
      if (withHierarchy) view->Collect(into, true);
    }
}

void View::CollectByTag(List& into, const std::string& tag, bool withHierarchy) const {
  auto collect = [&](const Tagged& tagged) {
    for (auto& view : tagged.views) {
      if (!view) continue;
      if (tagged.tag == tag) into.push_back(view);
      if (withHierarchy) view->CollectByTag(into, tag, true);
    }
  };
  for (auto& tagged : viewMap_)
    if (tagged.tag == tag) collect(tagged);
  for (auto& tagged : viewMap_)
    if (tagged.tag != tag) collect(tagged);
}

bool View::IsDoneHierarchy() const {
  return std::ranges::all_of(Views<IWaitable>(true), [](auto& view) { return view->IsDone(); });
}

// --- Events.

void View::Bind(int32_t key, EventAction action) {
  if (!events_.emplace(key, std::move(action)).second)
    throw std::invalid_argument(fmt::format("{}: event {} is bound already", object()->path(), key));
}

COMPONENT(View)

// --- ForceAwakeView.

void ForceAwakeView::whenCreated() {
  Super::whenCreated();
  for (auto& view : object()->allInChildren<View>(true)) EngineExtension::ForceAwake(view);
  OnAwake();
}

COMPONENT(ForceAwakeView)
