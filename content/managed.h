#pragma once
#include "content/loading/www_file.h"

// Loads for something on the screen: a new one for the same object takes the place of the one before. Main thread.
namespace WWWManaged {

// From memory, the device or the network, whatever is nearest. `target` is any object or component.
Shared<WWWFile::Result> Load(const Ref<Thing>& target, WWWFile::TYPE, const Shared<DownloadPath>&,
                             WWWFile::OnResultCallback callback);

// The same for a picture that is no object's alone.
Shared<WWWFile::Result> LoadPicture(const Shared<DownloadPath>&, WWWFile::OnResultCallback);

using OnTexture = std::function<void(bool isSucceed, Shared<Texture>)>;
using OnPostProcess = std::function<Shared<Texture>(Shared<Texture>)>;

// Shows the picture, or `emptyTexture` when it can't be had: that counts as success, too. `autoSize`: the image becomes
// as large as the picture. `autoEnabled`: it is hidden until then. `handleResult` hears nothing when the image has gone
// or was given another picture meanwhile.
Shared<WWWFile::Result> SetCdnTexture(Ref<RawImage> target, const Shared<DownloadPath>&,
                                      Shared<Texture> emptyTexture = nullptr, OnTexture handleResult = {},
                                      bool autoSize = true, bool autoEnabled = true, OnPostProcess processing = {});
void SetTexture(const Ref<RawImage>& target, Shared<Texture>);  // one that is here: nothing on its way replaces it
void Hide(const Ref<RawImage>& target);  // switches it off, if there is one: nothing on its way shows it again
void GetCdnTexture(const Shared<DownloadPath>&, OnTexture handleResult);

}  // namespace WWWManaged
