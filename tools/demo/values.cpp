#include "tools/demo/values.h"

namespace demo {

Json valueOf(const void* record, const JsonField& field) {
  Json value;
  JsonBuilder builder(value);
  field.kind->tell(static_cast<const char*>(record) + field.offset, builder);
  return value;
}

void eachText(const Json& value, const std::function<void(const std::string&)>& take) {
  if (auto* text = value.as<std::string>(); text && !text->empty()) take(*text);
  if (auto* list = value.as<Json::Array>())
    for (auto& element : *list) eachText(element, take);
}

void eachCode(const Json& value, const std::function<void(int64_t)>& take) {
  if (auto* code = value.as<int64_t>(); code && *code != 0 && *code != -1) take(*code);
  if (auto* list = value.as<Json::Array>())
    for (auto& element : *list) eachCode(element, take);
  if (auto* text = value.as<std::string>(); text && !text->empty()) eachCode(Json::parse(*text), take);
}

int placeholders(const LocaleData& text) { return std::max(placeholders(text.koKR), placeholders(text.enUS)); }
int placeholders(std::string_view format) {
  int count = 0;
  for (size_t at = 0; (at = format.find('{', at)) != format.npos; at++)
    if (char digit = format[std::min(at + 1, format.size() - 1)]; digit >= '0' && digit <= '9')
      count = std::max(count, digit - '0' + 1);
  return count;
}

}  // namespace demo
