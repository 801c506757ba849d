/*
 * Holds the wardrobe of tops: a table gives each name its measures and a function that trims it.
 * AddTop looks a name up, lets Tailor make the plain garment with its skin and arms, then runs the
 * trim, which lays collars, pockets, buttons and bands on the finished surfaces. Trims work in
 * degrees round the body and in heights, so they follow the cut and the build beneath.
 * LegsCoveredFrom reads the same table, which keeps the legs in step with the hem.
 */
#include "client/figure/body/tailor.h"

namespace models {

namespace {

using Measures = Tailor::Measures;

// Trims in kCloth are plain; those that use the top's own `cut.cloth` carry its pattern too.
const Paint kCloth{Figure::kTop}, kWhite = Colour(0xFBF9F4);
// The long sleeve ends just above the wrist at .68. Any cuff above the shoulder's 1.006 means no
// sleeve, which 2 clearly is.
constexpr float kLongSleeve = .695f, kNoSleeve = 2;
const Curve kOpenNeck{{0, 1.06f}, {22, 1.095f}, {60, 1.12f}, {180, 1.122f}}, kClosedNeck{{0, 1.105f}, {70, 1.124f}};

// For kOpenNeck. The fold starts at 2 degrees and the spread adds 24, so the collar's points lie
// at 26 degrees, at height 1.012.
void AddCollar(Tailor& top, const Paint& paint) {
    top.Collar(paint, {{2, 1.066f}, {30, 1.112f}, {70, 1.138f}, {180, 1.142f}},
               {{2, 1.012f}, {30, 1.055f}, {75, 1.092f}, {180, 1.088f}}, 24);
}

void AddPlacket(Tailor& top, const Paint& buttons) {
    top.sculpt.Ribbon(top.cut.cloth.Plain(.94f), top.trunk, {{0, 1.066f}, {0, .95f}, {0, .8f}, {0, top.cut.hem}},
                      {.016f, .005f});
    // Five buttons, at 1.02, .938, .856, .774 and .692; the next would be at .61, below the hems
    // that use this.
    for (float y = 1.02f; y > .66f; y -= .082f) top.sculpt.Button(buttons, top.trunk, {0, y}, .0095f, .004f);
}

// On the left side for positive angles; wrap it in Mirrored for a pair. `y` is the top edge, and
// the bottom is a degree narrower at each end. The flap stands out .01 against the pocket's .005,
// so it covers the pocket's upper edge.
void AddPocket(Tailor& top, const Paint& paint, float from, float to, float y, float height, bool hasFlap) {
    top.sculpt.Patch(paint, top.trunk, {UV(from + 1, y - height), {to - 1, y - height}, {to, y}, {from, y}}, .005f);
    if (hasFlap)
        top.sculpt.Patch(paint.Plain(.8f), top.trunk,
                         {UV(from, y - .02f), {to, y - .02f}, {to, y + .004f}, {from, y + .004f}}, .01f);
}

void Tee(Tailor& top) {
    top.Piping(kWhite, .011f);
    top.Cuffs(kWhite, {.009f, .005f});
    top.Hem(kCloth.Times(.95f), {.011f, .004f});
    AddPocket(top, kCloth.Times(1.1f), 16, 42, .99f, .062f, false);
}

void Blouse(Tailor& top) {
    top.Cuffs(kCloth.Times(.92f), {.009f, .006f});
    top.Hem(kWhite, {.007f, .005f});
    // The extra points of the edge at 8 and 22 degrees keep it low there, which rounds the
    // collar's front.
    top.Collar(kWhite, {{1, 1.076f}, {40, 1.094f}, {90, 1.12f}},
               {{1, 1.046f}, {8, 1.024f}, {22, 1.022f}, {55, 1.06f}, {90, 1.084f}, {180, 1.07f}}, 4);
    for (const float y : {1.f, .955f, .91f}) top.sculpt.Button(kWhite, top.trunk, {0, y}, .009f);
}

void Linen(Tailor& top) {
    AddCollar(top, kCloth.Times(1.04f));
    AddPlacket(top, Colour(0xA87B4F));
    AddPocket(top, top.cut.cloth, 19, 45, .98f, .062f, false);
    top.Cuffs(kCloth, {.021f, .012f});
    top.Hem(kCloth, {.007f, .004f});
}

void Lumberjack(Tailor& top) {
    AddCollar(top, kCloth.Times(.8f));
    AddPlacket(top, Colour(0xF1E4C8));
    top.sculpt.Mirrored([&] { AddPocket(top, top.cut.cloth, 17, 46, .975f, .07f, true); });
    top.Cuffs(kCloth.Times(.75f), {.017f, .006f});
    top.Hem(kCloth.Times(.7f), {.006f, .004f});
}

void Hoodie(Tailor& top, const Paint& strings) {
    Sculpt& sculpt = top.sculpt;
    const Paint& cloth = top.cut.cloth;
    Paint ribbed = cloth.Times(.9f);
    // Replaces the cloth's pattern, so the ribbing is the same on a patterned hoodie.
    ribbed.pattern = {.level = .3f, .repeats = {1, 70}, .ink = Vec3(.6f), .isShade = true};
    top.Hem(ribbed, {.022f, .007f});
    // The one paint serves both bands, so this has to come after the hem: 70 repeats there, 22 on
    // the much narrower cuffs.
    ribbed.pattern.repeats.y = 22;
    top.Cuffs(ribbed, {.019f, .008f});
    sculpt.Patch(cloth.Times(1.05f), top.trunk, {UV(-40, .7f), {40, .7f}, {24, .82f}, {-24, .82f}}, .011f);
    sculpt.Tube(
        cloth, sculpt.Steps(12, 3), sculpt.Steps(40, 5),
        [&](float t) {
            // Runs from -2 to 362 degrees, so the ends overlap in front. `back` is 0 there and 1
            // behind, which lifts the roll from 1.075 to 1.13 and thickens it from .012 to .042.
            // The abs below keeps the root valid should the sine at the end come out just under 0.
            const float angle = 364 * t - 2, back = Sin(180 * t);
            const Vec3 at(Sin(angle) * (.085f + .035f * back), 1.075f + .055f * std::sqrt(std::abs(back)),
                          Cos(angle) * .105f - .008f);
            return Sculpt::Section{at, UV(.012f + .03f * std::sqrt(std::abs(back))), {0, 1, 0}};
        },
        .75f);
    // Share of the full width along the hanging hood, from its lower tip up. It is 0 at both ends,
    // which closes the tube, and widest at .78, near height 1.09.
    const Curve hood{{0, 0}, {.08f, .3f}, {.4f, .74f}, {.78f, 1}, {.94f, .8f}, {1, 0}};
    sculpt.Tube(
        cloth, sculpt.Steps(16, 4), sculpt.Steps(14, 3),
        [&](float t) {
            return Sculpt::Section{
                {0, .92f + .22f * t, -.135f + .035f * t * t}, UV(.135f, .055f) * hood(t), {0, 0, -1}};
        },
        .7f);
    sculpt.Mirrored([&] {
        sculpt.Ribbon(strings, top.trunk, {{15, 1.07f}, {14, 1}, {12, .925f}}, UV(.005f), .008f);
        sculpt.Button(strings, top.trunk, {12, .922f}, .01f, .006f);
    });
}

void Sundress(Tailor& top) {
    top.Piping(kWhite, .008f);
    top.Hem(kWhite, {.012f, .005f});
    top.sculpt.Band(kWhite, top.trunk, .81f, {.017f, .006f});
    top.sculpt.Mirrored([&] {
        // The straps lie on the skin, as they pass over the bare shoulder where there is no cloth.
        // Both ends, at .985 and .97, are below the neckline, so they come out from under it.
        top.sculpt.Ribbon(
            kCloth, top.skin,
            {{33, .985f}, {32, 1.03f}, {43, 1.066f}, {90, 1.082f}, {137, 1.066f}, {148, 1.03f}, {147, .97f}},
            {.013f, .005f}, .005f);
        // Half a bow at the back; Mirrored adds the other half.
        if (!top.sculpt.IsCoarse())
            top.sculpt.Ball(kWhite, top.trunk(165, .815f) - Vec3(0, 0, .012f), {.04f, .026f, .016f});
    });
}

void EveningDress(Tailor& top) {
    const Paint silver = Colour(0xE4E8F6, .8f);
    top.Piping(silver, .005f);
    top.Hem(kCloth.Times(1.3f), {.008f, .004f});
    top.sculpt.Band(silver, top.trunk, {{0, .825f}, {180, .81f}}, {.009f, .006f});
    top.sculpt.Button(silver, top.trunk, {0, .825f}, .02f, .004f);
    // Stops short of 180, which is the same place as -180: 24 beads, hanging lowest in front at
    // 1.108 - .04 = 1.068.
    for (float angle = -180; angle < 180; angle += 15)
        top.sculpt.Button(Colour(0xFFFBF0, .6f), top.skin, {angle, 1.108f - .04f * Bell(angle / 48)}, .0095f, .002f);
}

// With the shirt that shows between the lapels.
void Jacket(Tailor& top, const Paint& tie) {
    Sculpt& sculpt = top.sculpt;
    sculpt.Patch(kWhite, top.trunk, {UV(-2, .86f), {2, .86f}, {30, 1.106f}, {-30, 1.106f}}, .004f);
    top.Collar(kWhite, {{4, 1.106f}, {50, 1.136f}, {180, 1.142f}}, {{4, 1.056f}, {40, 1.1f}, {180, 1.112f}}, 16);
    sculpt.Patch(tie, top.trunk, {UV(-6, .87f), {6, .87f}, {3, 1.07f}, {-3, 1.07f}}, .009f);
    sculpt.Button(tie, top.trunk, {0, 1.075f}, .019f, .008f);
    const Paint lapel = kCloth.Times(1.28f);
    top.Collar(lapel, {{22, 1.03f}, {40, 1.082f}, {70, 1.118f}, {180, 1.126f}},
               {{22, 1.036f}, {60, 1.07f}, {100, 1.084f}, {180, 1.078f}}, 18);
    sculpt.Mirrored([&] {
        // Begins a degree past the middle, so the mirrored lapels overlap where the jacket closes.
        sculpt.Patch(lapel, top.trunk, {UV(-1, .83f), {5, .83f}, {42, 1.02f}, {19, 1.03f}}, .014f);
        AddPocket(top, kCloth.Times(1.2f), 26, 60, .735f, .024f, false);
        // The front edges run together down to .7, then part to 9 degrees on either side at the
        // hem.
        sculpt.Ribbon(kCloth.Times(.55f), top.trunk, {{0, .83f}, {0, .7f}, {9, top.cut.hem}}, {.0035f, .003f});
    });
    for (const float y : {.8f, .73f}) sculpt.Button(kGold, top.trunk, {3, y}, .012f, .003f);
    sculpt.Patch(kWhite, top.trunk, {UV(40, .94f), {56, .94f}, {51, .965f}, {44, .972f}}, .005f);
    top.Hem(kCloth, {.007f, .004f});
    // The shirt's cuff peeps out just below the sleeve. A surface can be read at heights where no
    // cloth was made.
    top.OnSleeves([&] { sculpt.Band(kWhite, top.sleeve, top.cut.cuff - .002f, {.009f, .002f}, 16); });
}

void Blazer(Tailor& top) {
    Jacket(top, Colour(0xE2A93B));
    top.OnSleeves([&] {
        // Moved .016 into the arm, so of its depth of .026 only .01 shows behind the elbow.
        top.sculpt.Ball(Colour(0xA9743F), top.sleeve(180, kElbowHeight) + Vec3(0, 0, .016f), {.04f, .062f, .026f}, 16);
    });
}

void CaptainsCoat(Tailor& top) {
    Sculpt& sculpt = top.sculpt;
    top.Piping(kCloth.Times(.8f), .02f);
    sculpt.Band(kGold, top.trunk, {{0, 1.086f}, {70, 1.104f}}, {.005f, .006f});
    sculpt.Patch(kCloth.Times(1.14f), top.trunk, {UV(-24, .76f), {24, .76f}, {40, 1.05f}, {-40, 1.05f}}, .006f);
    sculpt.Band(Colour(0x2A2226, .4f), top.trunk, .745f, {.019f, .007f});
    sculpt.Button(kGold, top.trunk, {0, .745f}, .023f, .005f);
    sculpt.Ribbon(kGold, top.trunk, {{0, .725f}, {0, .6f}, {0, top.cut.hem}}, {.005f, .004f});
    top.Hem(kGold, {.008f, .005f});
    sculpt.Mirrored([&] {
        // Four buttons a side, from .815 to 1.013. The rows lean outwards going up, from about 17
        // to 25 degrees, along with the front panel.
        for (float y = .815f; y < 1.04f; y += .066f)
            sculpt.Button(kGold, top.trunk, {16 + (y - .8f) * 42, y}, .0145f, .006f);
    });
    top.OnSleeves([&] {
        for (const float y : {.715f, .745f}) sculpt.Band(kGold, top.sleeve, y, {.007f, .004f}, 16);
        // Height 2 is far above the arm, so this gives the top of the shoulder's dome, whatever
        // the ease.
        const Vec3 shoulder = top.sleeve(0, 2);
        sculpt.Ball(kGold, shoulder + Vec3(.004f, -.008f, 0), {.062f, .02f, .052f});
        // Nine cords round the outer half of the shoulder, from 10 to 170 degrees, and none unless
        // the figure is fine.
        for (float angle = 10; angle < 180 && sculpt.IsFine(); angle += 20) {
            const Vec3 out(Sin(angle), 0, Cos(angle));
            sculpt.Cord(kGold, {shoulder + out * .05f - Vec3(0, .006f, 0), shoulder + out * .071f - Vec3(0, .056f, 0)},
                        .008f, .008f);
        }
    });
}

void Gown(Tailor& top) {
    const Paint stole = Colour(0xF5C242, .3f);
    top.sculpt.Patch(kWhite, top.trunk, {UV(-3, 1), {3, 1}, {32, 1.1f}, {-32, 1.1f}}, .004f);
    top.Collar(kWhite, {{4, 1.106f}, {50, 1.136f}}, {{4, 1.06f}, {40, 1.1f}, {180, 1.112f}}, 16);
    top.sculpt.Mirrored([&] {
        top.sculpt.Ribbon(stole, top.trunk,
                          {{190, 1.1f}, {100, 1.106f}, {42, 1.08f}, {22, .98f}, {18, .84f}, {18, .68f}}, {.028f, .008f},
                          .008f);
    });
    top.Hem(top.cut.cloth, {.008f, .004f});
    top.Cuffs(stole, {.009f, .004f});
}

void Romper(Tailor& top) {
    top.Cuffs(kWhite, {.018f, .008f});
    top.Hem(kCloth, {.016f, .006f});
    top.Collar(kWhite, {{0, 1.095f}, {90, 1.125f}}, {{0, .93f}, {22, .96f}, {60, 1.06f}, {180, 1.08f}}, 0);  // a bib
    for (const float y : {.85f, .74f}) top.sculpt.Button(kWhite, top.trunk, {0, y}, .022f);
    // The ball reaches up to .72, where the trunk's rig begins to follow the chest; this keeps it
    // wholly on the hips. It comes last because Cuffs would set the trunk's rig again, and
    // whatever came after would hang on the hips too.
    top.sculpt.rig = [](Vec3) { return Binding{kHips}; };
    top.sculpt.Ball(kCloth, {0, .58f, 0}, {.195f, .14f, .135f}, 20);  // over the nappy
}

// `trim` is a plain function pointer, so a variant with another paint is a lambda that captures
// nothing.
struct Top {
    Measures measures;
    void (*trim)(Tailor&);
};

Paint Patterned(Pattern pattern, float gloss = 0, float sheen = .12f) {
    return {Figure::kTop, Vec3(1), gloss, sheen, pattern};
}

// Finds a cut by name; an unknown one gets the tee, so that entry must stay. The table is made at
// the first call and never freed, so the reference remains good. Measures that an entry doesn't
// name keep the defaults of Tailor::Measures.
const Top& TopOf(std::string_view cut) {
    // Ease grows just above the hem and cuffs, from 0 to .014 and from .008 to .02, so the cloth
    // bulges over the ribbed bands.
    static const Measures kHoodie{.ease = .014f,
                                  .hem = .625f,
                                  .flare = {{.65f, 0}, {.72f, .014f}, {1, .008f}},
                                  .neckline = kClosedNeck,
                                  .cuff = kLongSleeve - .008f,
                                  .sleeveEase = {{.71f, .008f}, {.77f, .02f}, {1, .016f}},
                                  .isFitted = false};
    static const Measures kJacket{.ease = .016f,
                                  .hem = .6f,
                                  .flare = {{.6f, .008f}, {.75f, 0}},
                                  .neckline = kClosedNeck,
                                  .cuff = kLongSleeve,
                                  .sleeveEase = .015f};
    // Works on its own copy, so the plain hoodie keeps its cloth.
    const auto golden = [](Measures measures) {
        measures.cloth = {Figure::kTop,
                          Vec3(.97f),
                          1,
                          .55f,
                          {.dots = .8f, .width = .16f, .repeats = {26, 30}, .ink = {1, .98f, .8f}}};
        return measures;
    };
    static const auto& kTops = *new std::map<std::string_view, Top>{
        {"tee", {{.sleeveEase = {{.88f, .017f}, {1, .011f}}}, Tee}},
        {"blouse",
         {{.flare = {{.63f, .012f}, {.76f, 0}},
           .neckline = {{0, 1.07f}, {40, 1.084f}, {90, 1.11f}},
           .cuff = .91f,
           .sleeveEase = {{.915f, .007f}, {.96f, .021f}, {1.01f, .014f}}},
          Blouse}},
        {"linen",
         {{.cloth = Patterned({.04f, .04f, 0, .4f, {130, 130}, Vec3(.4f, .33f, .2f)}),
           .hem = .625f,
           .neckline = kOpenNeck,
           .cuff = .79f,
           .isFitted = false},
          Linen}},
        {"lumberjack",
         {{.cloth = Patterned({.42f, .42f, 0, .5f, {12, 12}, Vec3(.1f, .07f, .09f)}),
           .hem = .62f,
           .neckline = kOpenNeck,
           .cuff = kLongSleeve,
           .isFitted = false},
          Lumberjack}},
        {"hoodie", {kHoodie, [](Tailor& top) { Hoodie(top, kWhite); }}},
        {"goldhoodie", {golden(kHoodie), [](Tailor& top) { Hoodie(top, Colour(0x3A2C14)); }}},
        {"sundress",
         {{.cloth = Patterned({0, 0, 1, .36f, {20, 19}, Vec3(1)}),
           .ease = .008f,
           .hem = .41f,
           .flare = {{.41f, .075f}, {.62f, .022f}, {.8f, 0}},
           .folds = .011f,
           .neckline = {{0, .99f}, {30, 1.004f}, {80, .965f}, {180, .975f}},
           .cuff = kNoSleeve},
          Sundress}},
        {"eveningdress",
         {{.cloth = Patterned({0, 0, .9f, .12f, {22, 21}, Vec3(.9f, .92f, 1)}, .45f, .4f),
           .ease = .007f,
           .hem = .125f,
           .flare = {{.12f, .085f}, {.36f, .03f}, {.62f, .008f}, {.8f, 0}},
           .folds = .009f,
           .neckline = {{0, .975f}, {26, 1.012f}, {80, .965f}, {180, .93f}},
           .cuff = kNoSleeve},
          EveningDress}},
        {"blazer", {kJacket, Blazer}},
        {"suit", {kJacket, [](Tailor& top) { Jacket(top, Colour(0xB8323F)); }}},
        {"captain",
         {{.ease = .016f,
           .hem = .47f,
           .flare = {{.47f, .04f}, {.72f, 0}},
           .neckline = kClosedNeck,
           .cuff = kLongSleeve,
           .sleeveEase = .015f},
          CaptainsCoat}},
        {"gown",
         {{.cloth = Colour(0x333C68, .15f),
           .ease = .018f,
           .hem = .19f,
           .flare = {{.19f, .06f}, {.9f, 0}},
           .folds = .008f,
           .neckline = kClosedNeck,
           .cuff = .71f,
           .sleeveEase = {{.71f, .05f}, {1, .016f}},
           .isFitted = false},
          Gown}},
        {"romper",
         {{.ease = .016f,
           .flare = {{.63f, .012f}, {.78f, .034f}, {1.02f, 0}},
           .cuff = .8f,
           .sleeveEase = {{.8f, .008f}, {.9f, .022f}}},
          Romper}}};
    const auto found = kTops.find(cut);
    return found == kTops.end() ? kTops.at("tee") : found->second;
}

}  // namespace

// The height from which the top hides the legs. It is .07 above a long hem, so the legs still
// reach up under the cloth: .41 gives .48 for the sundress. Short tops give 1, higher than the
// legs go. The limit of .55 is the one by which OnSleeves tells a jacket from a skirt; keep them
// equal.
float LegsCoveredFrom(std::string_view top) {
    const float hem = TopOf(top).measures.hem;
    return hem < .55f ? hem + .07f : 1;
}

void AddTop(Sculpt& sculpt, const Part& part) {
    const Top& top = TopOf(part.cut);
    // Lives for this call only. The rig and openness that it leaves in the sculpt don't refer to
    // it, so they outlast it.
    Tailor tailor(sculpt, part.isWoman, top.measures);
    top.trim(tailor);
}

}  // namespace models
