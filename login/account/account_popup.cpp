/*
 * Runs the cycle of typing, judging, sending and coming back that the account popups share. Each
 * change goes through the judge, which sets the message, the colours and the OK button. OK hides
 * the popup and hands it to `send`; from then on the sender must end it with OnOk or bring it back
 * with Return. AccountRequest::Run does this for requests to the server, after the player has
 * closed the notice.
 */
#include "login/account/account_popup.h"

#include "app/overlays/loading_indicator.h"
#include "app/texts/allowed_letters.h"
#include "app/texts/locale.h"
#include "login/account/sign_up_assist.h"

COMPONENT(AccountPopup)

static const Color wrong(1, 176 / 255.f, 192 / 255.f), hint(198 / 255.f, 208 / 255.f, 245 / 255.f);

void AccountPopup::OnBuild() {
  auto params = GetParam<Params>();
  // Only a caller without callbacks of its own gets the filter. Each lambda copies its index, so
  // field 1 writes back into field 1.
  if (params && params->endEditCallback.empty())
    for (int i = 0; i < InputCount(); ++i)
      params->endEditCallback.emplace_back([i](Ref<InputPopup> popup, const std::string& text) {
        popup->SetInputString(i, InputControl::Filtering(text));
      });
  Super::OnBuild();
  if (params && email) email->text = params->email;
}

void AccountPopup::OnCheckEmpty(const std::string& text) {
  auto params = GetParam<Params>();
  if (!params || !params->judge) return Super::OnCheckEmpty(text);
  auto verdict = params->judge(*this);
  // Message 0 means there is nothing to complain about, and the hint is shown. Validity is
  // separate, so unfinished input can block OK without a complaint.
  SetVerifyString(verdict.message ? LocaleControl::GetString(verdict.message) : params->verify);
  if (verify) verify->color = verdict.message ? wrong : hint;
  Blame(verdict.blame);
  SetSendable(verdict.isValid);
}

// Headers not listed get their usual colour back, which clears earlier blame: {1} of three fields
// turns the second red and the others grey.
void AccountPopup::Blame(const std::vector<int>& fields) {
  const Color usual(180 / 255.f, 180 / 255.f, 180 / 255.f), blamed(1, 0, 0);
  for (size_t i = 0; i < header.size(); ++i)
    if (header[i]) header[i]->color = std::ranges::count(fields, int(i)) ? blamed : usual;
}

bool AccountPopup::Send() {
  auto params = GetParam<Params>();
  if (!params || !params->send) return false;
  // Hidden before sending, because `send` may finish at once and call Return, whose Show must come
  // last.
  Hide();
  params->send(this);
  return true;
}

// False once something was sent, which keeps the popup open for the answer. Cancel never sends.
bool AccountPopup::OnClickOverride(Ref<Object> what) {
  return Super::OnClickOverride(what) && !(GetResult().isOk && Send());
}

void AccountPopup::Return(const std::vector<int>& emptied) {
  for (int field : emptied) SetInputString(field, "");
  Show();
}

// `closed` has to be called on both paths, since Run waits for it.
void AccountRequest::TellRefusal(int32_t result, std::function<void()> closed) const {
  auto refusal = std::ranges::find(refusals, result, &Refusal::result);
  if (refusal == refusals.end()) return SignUpAssist::OpenServerErrorPopup(std::move(closed));
  auto params = refusal->texts.Params();
  if (refusal->namesAddress) params->message = fmt::format("{} {}", address, params->message);
  ViewControl::OpenNoticePopup(params, [closed = std::move(closed)](bool) { closed(); });
}

// The request is taken by value so that it lives as long as the task. `refusals` is only a span,
// so its array must outlive the task as well. The popup may be gone after a wait and is checked
// again.
Task AccountRequest::Run(AccountRequest request, Ref<AccountPopup> popup) {
  LoadingIndicator::Active();
  auto result = co_await answered<int32_t>(request.ask);
  LoadingIndicator::Complete();
  if (result == 1000) {
    co_await answered(request.success);
    if (popup) popup->OnOk();
  } else {
    co_await answered([&](auto done) { request.TellRefusal(result, done); });
    if (popup) popup->Return(request.emptied);
  }
}
