#pragma once
#include "app/uri_execute.h"
#include "ui/view.h"

// For links that a popup or screen opens: it is out of sight while the player reads that there is no network.
inline UriExecuteControl::OnNetworkError StepAside(Ref<View> view) {
  using enum UriExecuteControl::URI_NETWORK_ERROR_POPUP_CALLBACK_TYPE;
  return [view](auto notice) {
    if (view) notice == OPEN ? view->Hide() : view->Show();
  };
}
