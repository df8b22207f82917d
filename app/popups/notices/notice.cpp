#include "app/popups/notices/notice.h"

#include "app/overlays/loading_indicator.h"

namespace ViewControl {

void Texts::Fill(PopupParams& params) const {
  params.icon = LocaleControl::GetString(icon);
  params.title = LocaleControl::GetString(title);
  params.message = LocaleControl::GetString(message);
  params.btnOkText = LocaleControl::GetString(ok);
  params.btnCancelText = LocaleControl::GetString(cancel);
}

Shared<PopupParams> Texts::Params() const {
  auto params = std::make_shared<PopupParams>();
  Fill(*params);
  return params;
}

Ref<Popup> Notice::operator()(const Done& done) const { return OpenPopup(popup, texts.Params(), Telling(done)); }

Ref<Popup> OpenDescribed(int32_t code, const char* popup, Popup::OnResultCallback result, const Amend& amend) {
  auto* texts = LocalePopupControl::Find(code);
  if (!texts) {
    if (result) result(nullptr, {});
    return nullptr;
  }
  auto params = MakeSimplePopupParam(code);
  if (amend) amend(*params, *texts);
  return OpenPopup(popup, params, std::move(result));
}

Ref<Popup> CodedNotice::operator()(Done done) const {
  return OpenDescribed(code, Notice1, Telling(std::move(done)), [this](auto& params, auto&) {
    if (!hasIcon) params.icon.clear();
  });
}

Ref<Popup> Question::operator()(Popup::OnResultCallback result) const {
  if (endsLoading) LoadingIndicator::Complete();
  return OpenPopup(popup, texts.Params(), std::move(result));
}

Ref<Popup> Failure::WithDetail(std::string detail, Popup::OnResultCallback result) const {
  if (question.endsLoading) LoadingIndicator::Complete();
  auto params = question.texts.Params();
  params->messageList = {std::exchange(params->message, ""), std::move(detail)};
  params->useBlind = darkens;
  return OpenPopup(question.popup, params, std::move(result));
}

Ref<Popup> Failure::operator()(int32_t code, Popup::OnResultCallback result, std::string_view comment) const {
  return WithDetail(comment.empty() ? std::to_string(code) : fmt::format("{}\n{}", code, comment), std::move(result));
}

Ref<Popup> FailureNotice::operator()(int32_t code, const Done& done, std::string_view comment) const {
  return Failure{
      {texts, Exception1}
  }(code, Telling(done), comment);
}

}  // namespace ViewControl
