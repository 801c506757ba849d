#pragma once

#include "base/record.h"

namespace game {

// How an avatar looks. Colours are "r,g,b" in fractions of 1.
struct UserLookConfig : Record {
    FIELDS(UserLookConfig, Record,
        (float, eyebrowValue,        0.5f)
        (float, eyeSizeValue,        0.5f)
        (float, cheekValue,          0.5f)
        (float, jawValue,            0.5f)
        (float, noseSizeValue,       0.5f)
        (float, noseHeightValue,     0.5f)
        (float, noseInOutValue,      0.5f)
        (float, chinValue,           0.5f)
        (float, mouthValue,          0.5f)
        (float, mouthThinThickValue, 0.5f)
        (float, eyeNarrowWideValue,  0.5f)
        (float, eyeDownUpValue,      0.5f)
        (float, eyeCornerValue,      0.5f)
        (float, eyelidValue,         0.5f)
        (Text,  skinColorRGBString)
        (Text,  hairColorRGBString)
        (Text,  eyebrowEyelashBeardColor)
        (Text,  eyebrowEyeLashColor)
        (Text,  lipColor)                    // cosmetic design ids from here on, but for the eyes' colour
        (Text,  eyeShadowColor)
        (Text,  blusherColor)
        (Text,  eyesColorRGBString)
        (Text,  hairDesignId)
        (Text,  hairColorDesignId)
        (Text,  beardDesignId)
        (Text,  beardColorDesignId)
        (Text,  eyesDesignId)
        (Text,  clothesDesignId)
        (Text,  pantsDesignId)
        (Text,  shoesDesignId)
        (Text,  hatDesignId)
        (Text,  watchDesignId)
        (Text,  earringsDesignId)
    )

    // In skin, shape or make-up; hair, eyes and clothes do not count.
    bool IsChangingFace(const UserLookConfig& originalLook) const;
    // Takes over the whole face, but parts and colours only where the other has some.
    void SetFromUpdated(const UserLookConfig& other);
};

}  // namespace game
