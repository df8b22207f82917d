#include "lobby/news/rules/display_list.h"

NewsControl::List NewsFor(const NewsControl::List& all, Language language) {
  auto wanted = language == Language::koKR ? Language::koKR : Language::enUS;
  NewsControl::List list;
  for (auto& news : all)
    if (news->TargetLanguage() == wanted) list.push_back(news);
  std::ranges::stable_sort(list, {}, [](auto& news) { return news->Index(); });
  return list;
}
