#include "device/web/webview_view.h"

#include <charconv>

#include "foundation/log.h"

COMPONENT(WebviewView)

namespace {

constexpr double stepSeconds = 0.02;
constexpr float stepWhileLoading = 0.005f, mostWhileLoading = 0.8f;
constexpr std::string_view titleKey = "tit";
constexpr std::string_view colorKeys[] = {"tic", "bgc", "bc", "pc"};

}  // namespace

Color HexToColor(std::string_view text) {
  auto isSpace = [](unsigned char c) { return std::isspace(c); };
  while (!text.empty() && isSpace(text.front())) text.remove_prefix(1);
  while (!text.empty() && isSpace(text.back())) text.remove_suffix(1);
  uint32_t value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
  if (error != std::errc() || end != text.data() + text.size()) {
    DebugX::LogWarning("uint.Parse Error : {0}/ Error: {1}", text, "no hexadecimal number");
    value = 0;
  }
  return Color32{uint8_t(value >> 24), uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value)};
}

void WebviewView::whenCreated() {
  Super::whenCreated();
  for (auto key : colorKeys)
    if (auto part = Colored(key)) defaultColors_[std::string(key)] = part->color;
  SetActiveRoot(false);
}

Ref<Graphic> WebviewView::Colored(std::string_view key) const {
  if (key == "tic") return titleText;
  if (key == "bgc") return backgroundImage;
  return key == "bc" ? barImage : progressImage;
}

void WebviewView::Init() {
  SetCanGoBack(false);
  Fill(0);
}

void WebviewView::SetActiveRoot(bool isActive) {
  if (root) root->setActive(isActive);
}

bool WebviewView::IsStyle(std::string_view key) { return key == titleKey || std::ranges::count(colorKeys, key) > 0; }

void WebviewView::SetViewByQuery(const UriQuery::KeyValues& query) {
  auto text = query.Find(titleKey);
  if (title) title->setActive(text);
  if (text && titleText) titleText->text = *text;
  for (auto key : colorKeys) {
    auto part = Colored(key);
    auto color = query.Find(key);
    if (part) part->color = color ? HexToColor(*color) : defaultColors_.find(key)->second;
  }
}

bool WebviewView::CheckStateMessage(std::string_view msg) {
  if (msg == "ls") {
    loadState_ = LOAD::Start;
  } else if (msg == "le" || msg == "lecb") {
    loadState_ = LOAD::LoadEnd;
    SetCanGoBack(msg == "lecb");
  } else if (msg == "lf") {
    loadState_ = LOAD::Fail;
  } else {
    return false;
  }
  return true;
}

bool WebviewView::CanGoBack() const { return backBtn && backBtn->interactable(); }

void WebviewView::SetCanGoBack(bool canGoBack) {
  if (backBtn) backBtn->setInteractable(canGoBack);
  if (backImage) backImage->sprite = canGoBack ? backOn : backOff;
}

void WebviewView::OnClickButtonBack() {
  if (btnBackAction) btnBackAction();
}
void WebviewView::OnClickButtonClose() {
  if (btnCloseAction) btnCloseAction();
}

void WebviewView::Fill(float share) {
  filled_ = share;
  if (progressImage) progressImage->fillAmount = share;
}

void WebviewView::eachFrame() {
  Super::eachFrame();
  for (sinceStep_ += Time::delta(); sinceStep_ >= stepSeconds; sinceStep_ -= stepSeconds) Step();
}

// Creeps while the page loads, and fills the rest in five steps when it has.
void WebviewView::Step() {
  using enum LOAD;
  if (loadState_ == Start) {
    Fill(0);
    loadState_ = Loading;
  }
  if (loadState_ == Loading) {
    if (filled_ < mostWhileLoading) return Fill(filled_ + stepWhileLoading);
    loadState_ = LoadEnd;
  }
  if (loadState_ == LoadEnd) {
    step_ = (1 - filled_) * 0.2f;
    loadState_ = Filling;
  }
  if (loadState_ == Filling) {
    if (filled_ < 1) return Fill(filled_ + step_);
    loadState_ = FillEnd;
    return;
  }
  if (loadState_ == FillEnd || loadState_ == Fail) {
    Fill(0);
    loadState_ = Idle;
  }
}
