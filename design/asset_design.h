// How designs get their looks and sounds: a design names assets, an asset is a key in a file, a file has a version.
// Also the tags that designs carry.
#pragma once

#include "design/design_table.h"
#include "model/enums.h"

namespace game {

struct ZVTagDesign : DesignRow {
    FIELDS(ZVTagDesign, DesignRow,
        (Text,    tag)  // lower case
        (Text,    description)
        (TagType, tagType)
        (bool,    shouldShow)
        (bool,    isSpecialTagForLogic)
    )
    std::string_view ModelId() const override { return tag; }
};

struct ZVAssetDesign : DesignRow {
    FIELDS(ZVAssetDesign, DesignRow,
        (Text,      assetDesignId)
        (Text,      assetDesignName)
        (Text,      assetDesignKey)  // its name inside the file; sounds are asked for by it
        (AssetType, assetType)
        (Text,      fileDesignId)
    )
    std::string_view ModelId() const override { return assetDesignId; }
};

struct ZVFileDesign : DesignRow {
    FIELDS(ZVFileDesign, DesignRow,
        (Text,     fileDesignId)
        (Text,     fileDesignName)
        (FileType, fileType)
        (Text,     uri)
        (Text,     description)
        (uint64_t, currentVersionNumber, JsonOnly)
    )
    std::string_view ModelId() const override { return fileDesignId; }
};

}  // namespace game
