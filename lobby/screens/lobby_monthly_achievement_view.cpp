#include "app/texts/locale.h"
#include "foundation/format.h"
#include "foundation/string.h"
#include "music/record_control.h"
#include "ui/view.h"

namespace {

// How many songs the player has qualified for this month.
class LobbyMonthlyAchievementView : public View {
 public:
  void Refresh() override {
    if (!count) return;
    count->text = Text::Format(LocaleControl::GetString(100102013),
                               StringExtension::ToCommaSeparatedStringI(RecordControl::AchievementMusicCount(), 3));
  }
  void whenFirstFrame() override {
    Super::whenFirstFrame();
    Refresh();
  }

  Ref<Label> count;
  FIELDS(LobbyMonthlyAchievementView, View, count)
};
COMPONENT(LobbyMonthlyAchievementView)

}  // namespace
