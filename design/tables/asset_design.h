// How designs get their looks and sounds: a design names assets, an asset is a key in a file, a file has a version.
// Also the tags that designs carry.
#pragma once

#include "design/design_table.h"
#include "model/enums.h"

namespace game {

class RuleContext;
struct ZVFileDesign;

struct ZVTagDesign : DesignRow {
    FIELDS(ZVTagDesign, DesignRow,
        (Text,    tag)  // lower case
        (Text,    description)
        (TagType, tagType)
        (bool,    shouldShow)
        (bool,    isSpecialTagForLogic)
    )
    std::string_view ModelId() const override { return tag; }

    // In whatever case; null when there is none.
    static Ref<const ZVTagDesign> FindByTag(const RuleContext& context, std::string_view tag);
    // Tags without a row are shown, too.
    static bool ShouldShowTag(const RuleContext& context, std::string_view tag);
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

    // The first with the key; null when there is none.
    static Ref<const ZVAssetDesign> FindBKey(const RuleContext& context, std::string_view assetDesignKey);
    Ref<const ZVFileDesign> ZvFileDesign(const RuleContext& context) const;  // null when unknown
};

// What a drop on the map can show.
class IDroppingFileDesign {
public:
    virtual ~IDroppingFileDesign() = default;
    virtual std::string_view ModelAssetDesignId() const = 0;
    Ref<const ZVAssetDesign> ZvModelAssetDesign(const RuleContext& context) const;  // null when unknown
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
