/*
 * Writes a player's name into its labels and switches between the usual and the special look. For
 * special players SetNickName also colours the second label and lets SpecialUser choose sign and
 * effect. If asked, a task then shrinks that label over several frames, and the next SetNickName
 * cancels it.
 */
#include "app/players/nick_name.h"

#include "content/managed.h"
#include "foundation/log.h"
#include "foundation/string.h"

COMPONENT(SpecialUser)
COMPONENT(NickName)

void SpecialUser::UpdateIcon(const Shared<DownloadPath>& path, int16_t effectCode) {
  // A row that is filled again with the same URL keeps its picture and does not request it anew.
  if (path && path->Url() != curIconPath_) {
    curIconPath_ = path->Url();
    WWWManaged::SetCdnTexture(iconImage, path, defaultIcon);
  } else if (!path) {
    DebugX::LogError("Special User 데이터 시트의 ImageURL이 없습니다. 확인해주세요.");
    curIconPath_.clear();
    WWWManaged::SetTexture(iconImage, defaultIcon);
  }
  iconImage->setNativeSize();

  bool isKnown = effectCode >= 1 && size_t(effectCode) <= fxList.size();
  if (!isKnown)
    DebugX::LogError(
        "Special User 데이터 시트의 이펙트코드와 작업된 이펙트의 숫자가 맞지 않습니다. 확인해주세요. > effectCode:{0}",
        effectCode);
  // Code 3 shows the effect at index 2; a code outside the list falls back to the first effect.
  size_t shown = isKnown ? size_t(effectCode - 1) : 0;
  for (size_t i = 0; i < fxList.size(); i++) fxList[i]->setActive(i == shown);
}

bool SpecialUser::IsDone() const { return !IsActivate() || !iconImage || iconImage->enabled(); }

void NickName::SetNickName(const Params& p, bool checkFontSize, float width) {
  for (auto& label : info.nickname) label->text = p.nickName;
  bool isSpecial = p.specialUserType != SPECIAL_USER_TYPE::NORMAL;
  if (info.normal) info.normal->setActive(!isSpecial);
  if (info.special) info.special->setActive(isSpecial);
  if (isSpecial && info.nickname.size() > 1) {
    // Replaces the plain name that the loop above has written into this label too.
    info.nickname[1]->text = Text::Format("<color=#{0}>{1}</color>", p.nickNameColor, p.nickName);
    if (info.specialUser) info.specialUser->UpdateIcon(p.iconPath, p.effectCode);
  }
  // A fitting left from the former name would go on shrinking the label against the old width.
  CoroutineTaskManager::RemoveTask(fitting_);
  if (checkFontSize && info.nickname.size() > 1) fitting_ = CoroutineTaskManager::AddTask(CheckFontSize(width));
}

// Frame by frame, since the name's width is known only after the layout.
Task NickName::CheckFontSize(float width) {
  auto label = info.nickname[1];
  if (!usualFontSize_) usualFontSize_ = label->fontSize;
  label->fontSize = *usualFontSize_;  // a row that is used again begins afresh
  constexpr float most = 10;
  co_await nextFrame();
  // The label may vanish between two frames, hence the test. From size 30 it goes down to 20 at
  // most, even if the name is still too wide.
  while (label && label->preferredWidth() > width && label->fontSize > *usualFontSize_ - most) {
    label->fontSize -= 1;
    co_await nextFrame();
  }
}
