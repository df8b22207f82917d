#include "wallet/rewards/provide_control.h"

#include "wallet/rewards/provide_state.h"

ProvideState provideState;

void ProvideControl::Open() {
  Close();
  provideState.isOpened = true;
}
void ProvideControl::Close() {
  provideState.isOpened = false;
  provideState.ProvideList.clear();
  provideState.ViewQueue.clear();
}
bool ProvideControl::IsOpened() { return provideState.isOpened; }
