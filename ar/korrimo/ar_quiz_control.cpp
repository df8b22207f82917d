/*
 * Reads the questions from a JSON text into one list and hands out copies of those of a member.
 * GetARQuizData doesn't load by itself: until Load has run its result is empty.
 */
#include "ar/korrimo/ar_quiz_control.h"

#include "content/bundles.h"
#include "foundation/log.h"

namespace korrimo {

static std::vector<ARQuizControl::Data> datas;

const JsonFields& ARQuizControl::Data::Fields() {
  static const JsonFields list = jsonFields<Data>({
      {"Code",          &Data::Code         },
      {"GroupCode",     &Data::GroupCode    },
      {"MemberCode",    &Data::MemberCode   },
      {"Answer",        &Data::Answer       },
      {"Context",       &Data::Context      },
      {"AnswerContext", &Data::AnswerContext}
  });
  return list;
}

void ARQuizControl::Load() {
  // Cleared first, so that a missing or unreadable file leaves no questions instead of the old
  // ones.
  datas.clear();
  auto text = AssetLoader::LoadText("KORRIMO/Data/arquizdata", AssetLoader::Resource_Type::Json);
  if (!text) return;
  try {
    datas = fromText<std::vector<Data>>(*text);
  } catch (const std::exception& error) {
    DebugX::LogWarning("KORRIMO/Data/arquizdata: {0}", error);
  }
}

std::vector<ARQuizControl::Data> ARQuizControl::GetARQuizData(int32_t membercode) {
  std::vector<Data> own;
  // Members count from 1 here, unlike in ARPrefabControl::CurrentMemberCode(), which counts from
  // 0.
  std::ranges::copy_if(datas, std::back_inserter(own), [=](auto& each) { return each.MemberCode == membercode; });
  return own;
}

}  // namespace korrimo
