#include "foundation/pattern.h"

#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

namespace {

PCRE2_SPTR unitsOf(std::string_view text) { return reinterpret_cast<PCRE2_SPTR>(text.data()); }
const pcre2_code* codeOf(const std::shared_ptr<void>& code) { return static_cast<const pcre2_code*>(code.get()); }

}  // namespace

Pattern::Pattern(std::string_view pattern) {
  int error = 0;
  size_t at = 0;
  auto* code = pcre2_compile(unitsOf(pattern), pattern.size(), PCRE2_UTF | PCRE2_UCP | PCRE2_DOLLAR_ENDONLY, &error,
                             &at, nullptr);
  if (!code) throw std::invalid_argument(fmt::format("the pattern is wrong at {}: {}", at, pattern));
  code_ = {code, [](void* it) { pcre2_code_free(static_cast<pcre2_code*>(it)); }};
}

bool Pattern::IsIn(std::string_view text) const {
  std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> match(pcre2_match_data_create(1, nullptr),
                                                                            &pcre2_match_data_free);
  return pcre2_match(codeOf(code_), unitsOf(text), text.size(), 0, 0, match.get(), nullptr) >= 0;
}

std::string Pattern::RemovedFrom(std::string_view text) const {
  std::string rest(text.size() + 1, '\0');  // it writes a zero byte at the end
  size_t size = rest.size();
  int result = pcre2_substitute(codeOf(code_), unitsOf(text), text.size(), 0, PCRE2_SUBSTITUTE_GLOBAL, nullptr, nullptr,
                                unitsOf(""), 0, reinterpret_cast<PCRE2_UCHAR*>(rest.data()), &size);
  if (result < 0) return std::string(text);
  rest.resize(size);
  return rest;
}
