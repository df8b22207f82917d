/*
 * Puts a picture behind the title: one picked at random from the manifest's address pattern, or
 * the one built into the game when that load fails. SetBackgroundImage lowers both result flags
 * and starts a task, which loads, sets the texture, shows the object and raises the done flag
 * last, so IsValid means something only once IsSetDone is true. With an empty address no picture
 * is loaded and the done flag goes up at once.
 */
#include "app/background/background_image.h"

#include "content/loading/www_file.h"
#include "content/paths.h"
#include "foundation/format.h"
#include "foundation/storage.h"
#include "foundation/system.h"
#include "net/network_control.h"

COMPONENT(BackgroundImage)

static Ref<BackgroundImage> instance;

// The callback fills a local by reference, so it has to run before ReadAllBytes returns. If it
// isn't called, the result is null and the caller leaves the texture as it was.
static Shared<Texture> ShippedPicture() {
  auto file = AssetPathControl::PATH_FOLDER_BUILTIN + "zv/image/background/title_background.bytes";
  Shared<Texture> picture;
  IO::Storage::ReadAllBytes(
      file.Text(), [&](int, const std::string& bytes) { picture = Texture::decode(std::as_bytes(std::span(bytes))); },
      true);
  return picture;
}

Ref<BackgroundImage> BackgroundImage::Instance() {
  if (instance) return instance;
  auto background = EngineExtension::FindObject(Object::findRoot("Game"), "BackgroundSystemCanvas/Layout/Background");
  if (!background) return {};
  instance = background->get<BackgroundImage>();
  if (!instance) {
    // Only a component added here gets its Image child wired; one that is already on the object
    // keeps the field it has.
    instance = background->add<BackgroundImage>();
    instance->backgroundRawImage = EngineExtension::FindComponent<RawImage>(background, "Image");
  }
  return instance;
}

void BackgroundImage::whenCreated() {
  Super::whenCreated();
  instance = this;
}

void BackgroundImage::SetBackgroundImage(const Shared<CancellableSignal>& signal) {
  isSetDone_ = isValid_ = false;
  if (NetworkControl::TitleBackgroundUrl().empty())
    isSetDone_ = true;
  else
    startTask(OnSetImage(signal));
}

Task BackgroundImage::OnSetImage(Shared<CancellableSignal> signal) {
  // A negative count is taken as 0, so that the range never runs backwards.
  int32_t number = SystemExtension::RandomRange(0, std::max(NetworkControl::TitleBackgroundCount(), 0));
  auto picture = AssetPathControl::ToImagePath(Text::Format(NetworkControl::TitleBackgroundUrl(), number),
                                               AssetPathControl::PATH_FOLDER_IMAGE_TITLE, fmt::format("bg{}", number));
  auto loaded = co_await answered<Shared<WWWFile::Result>>([&](auto done) {
    WWWFile::LoadFrom_File_or_Location(picture->Type(), picture->FilePath(), picture->Version(), picture->Locations(),
                                       WWWFile::OPTION_AUTO_DELETE, WWWFile::ORDER::Foremost, done);
  });
  if (CancellableSignal::IsCanceled(signal)) co_return;
  isValid_ = loaded->Value()->IsSucceed;
  if (auto texture = isValid_ ? loaded->Value()->Texture() : ShippedPicture()) {
    backgroundRawImage->texture = texture;
    ShowBackgroundImage();
  }
  isSetDone_ = true;
}

void BackgroundImage::ShowBackgroundImage() { backgroundRawImage->object()->setActive(true); }
void BackgroundImage::HideBackgroundImage() { backgroundRawImage->object()->setActive(false); }
