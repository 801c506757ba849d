// Downloads loose files to the device. The game's own assets come through the AssetBundlerLoader.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "base/values.h"
#include "engine/routine.h"
#include "engine/web/requests.h"

namespace client {

struct AssetFile {
    enum class Type { Unknown = 0, Text = 1, Sprite = 2, TextureAtlas = 3, Sound = 4, AssetBundle = 5 };

    int32_t Id = 0;
    std::string Filename;  // one that would lead out of its folder is never downloaded
    base::UtcTime DateUpdated{};
    Type FileType = Type::Unknown;

    std::string FileExtension() const;  // with its dot; empty without one
};

class AssetController {
public:
    // Once for each file. `fileProgress` is in per cent.
    using DownloadAssetsDelegate = std::function<void(const std::string& url, int32_t fileProgress, int32_t fileId,
                                                      bool success, const std::string& downloadSeed)>;

    static AssetController& Instance();
    static std::string GetContentType(const std::string& type);  // the extension of such files; empty if unknown

    // Into QEConfig::AssetStoragePath, the last one first and `threadLimit` at a time. Each is tried four times; a file
    // that is there stays until its successor is whole. Takes the place of the files and the listener of an earlier
    // call.
    void DownloadAssets(std::vector<AssetFile> assetFileStack, DownloadAssetsDelegate del,
                        const std::string& downloadSeed, int threadLimit);

private:
    engine::Routine DownloadNext(std::string downloadSeed);

    std::vector<AssetFile> downloadAssetFileStack;
    DownloadAssetsDelegate AssetsDel;
};

// For routines:  const WebRequestAwaiter sent(request);  co_await sent.Completion();  Use(sent.GetResult());
class WebRequestAwaiter {
public:
    explicit WebRequestAwaiter(web::Request request);  // sends it

    bool IsCompleted() const { return answer_->has_value(); }
    engine::Routine Completion() const;
    const web::Answer& GetResult() const { return answer_->value(); }

private:
    std::shared_ptr<std::optional<web::Answer>> answer_ = std::make_shared<std::optional<web::Answer>>();
};

}  // namespace client
