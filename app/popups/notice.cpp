#include "app/popups/notice.h"

#include "app/loading_indicator.h"
#include "app/locale.h"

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

Ref<Popup> CodedNotice::operator()(Done done) const {
  if (!LocalePopupControl::Find(code)) {
    if (done) done();
    return nullptr;
  }
  auto params = MakeSimplePopupParam(code);
  if (!hasIcon) params->icon.clear();
  return OpenPopup(Notice1, params, Telling(std::move(done)));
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
