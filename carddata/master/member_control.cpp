/*
 * Loads the members and finds them by code; building a member also signs up its seven images for
 * download.
 */
#include "carddata/master/member_control.h"

#include "app/texts/locale.h"
#include "carddata/master/table_rows.h"
#include "content/paths.h"
#include "content/pending.h"

namespace {

TableRows<int16_t, MemberData, MemberControl::Data> members;

}  // namespace

MemberControl::Data::Data(Shared<MemberData> row) : model(std::move(row)) {
  // The images of a member share one folder and one code, so the suffix tells them apart: member
  // 12 passes "12" with "_l" for the large image and "_b" for the button. A new image needs a
  // suffix of its own.
  auto image = [&](const std::string& url, const char* suffix) {
    auto path =
        AssetPathControl::ToImagePath(url, AssetPathControl::PATH_FOLDER_IMAGE_MEMBER, std::to_string(Code()), suffix);
    AssetControl::AddDownloadPath(path);
    return path;
  };
  LargeImagePath = image(model->largeImage, "_l");
  ButtonImagePath = image(model->buttonImage, "_b");
  SignImagePath = image(model->signImage, "_s");
  EmptyLiveImagePath = image(model->emptyLiveImage, "_e");
  UIReadyBTPath = image(model->uiReadyBT, "_rb");
  UIStartBTPath = image(model->uiStartBT, "_sb");
  UIMusicSelectBTPath = image(model->uiMusicSelectBT, "_mb");
}
// The row holds keys, not texts; these three look the text up on each call and keep no copy.
std::string MemberControl::Data::Name() const { return LocaleControl::GetString(model->name); }
std::string MemberControl::Data::Greeting() const { return LocaleControl::GetString(model->greeting); }
std::string MemberControl::Data::Profile() const { return LocaleControl::GetString(model->profile); }

void MemberControl::Open() { members.Open(); }
void MemberControl::Close() { members.Close(); }
Shared<MemberControl::Data> MemberControl::Find(int16_t code) { return members.Find(code); }
