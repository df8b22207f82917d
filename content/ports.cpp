/*
 * Gives two ports their fallback answers while the program's static objects are set up.
 */
#include "content/ports.h"

static const bool haveAnswers = [] {
  ContentPorts::OpenLocalePopup.Otherwise(
      [](int32_t, const std::string&, const NetPorts::Answer& answer) { answer(true); });
  ContentPorts::GetNetworkType.Otherwise([] { return ContentPorts::NetworkType::WIFI; });
  return true;
}();
