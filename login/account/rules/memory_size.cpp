#include "login/account/rules/memory_size.h"

#include "foundation/format.h"

std::string MemorySize(int64_t bytes) {
  constexpr int64_t kilo = 1024, mega = 1024 * kilo, giga = 1024 * mega;
  auto number = double(bytes);
  if (bytes > giga) return Text::Format("{0:F2} GB", number / giga);
  if (bytes > mega) return Text::Format("{0:F0} MB", number / mega);
  if (bytes > kilo) return Text::Format("{0:F0} KB", number / kilo);
  return Text::Format("{0} B", bytes);
}
