#include "login/show_rewards.h"

#include "wallet/rewards/provide_control.h"

Task ShowRewards(ProvideList list, ViewControl::Texts texts) {
  if (list.empty()) co_return;
  ProvideControl::Clear();
  ProvideControl::AddRewards(list, "");
  co_await answered<bool>([&](auto done) {
    ProvideControl::Open({.icon = LocaleControl::GetString(texts.icon),
                          .title = LocaleControl::GetString(texts.title),
                          .message = LocaleControl::GetString(texts.message),
                          .btnOkText = LocaleControl::GetString(texts.ok)},
                         done, "");
  });
}
