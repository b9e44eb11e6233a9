using Trillium.Engine;
using static Trillium.Kit.IconPuppet;

namespace Trillium.Kit;

/// <summary>Animated icons of the features on the home screen. Animations: "idle" (looped), and "action" to attract attention.</summary>
public static class HomeIcons
{
    public static IconPuppet LevelChest() => CreateChestIcon("chest");

    public static IconPuppet StarChest() => CreateChestIcon("star-chest");

    public static IconPuppet NoAds() => new("no ads", Part("icons/no-ads#screen", 60, 116), Part("icons/no-ads#ban", 92, 90))
    {
        Animations =
        [
            CreateBreathing("idle"),
            new AnimationClip("action", 1.1f)
                .Scale("ban", (0, 1), (0.25f, 1.5f, Ease.OutQuad), (0.4f, 0.92f, Ease.InQuad), (0.55f, 1))
                .Turn("ban", (0, 0), (0.25f, -25), (0.4f, 0))
                .Turn("all", (0.4f, 0), (0.5f, -5), (0.62f, 4), (0.74f, -3), (0.86f, 2), (1, 0))
                .Scale("screen", (0.38f, 1, 1), (0.46f, 1.04f, 0.94f), (0.65f, 1, 1)),
        ],
    };

    /// <summary>A gift box: blue for the offer to remove ads, purple for another offer.</summary>
    public static IconPuppet SpecialOffer() => new("special offer",
        Part("icons/offer-blue#box", 64, 118), Part("icons/offer-blue#lid", 64, 72), Part("icons/offer-blue#bow", 64, 48))
    {
        Skins = new Dictionary<string, string> { ["Blue_OfferGift"] = "icons/offer-blue", ["Purple_OfferGift"] = "icons/offer-purple" },
        Animations =
        [
            CreateBreathing("idle"),
            CreateHopping("action", 1.2f)
                .Move("lid", (0.2f, 0, 0), (0.36f, 0, -11, Ease.OutQuad), (0.52f, 0, 0, Ease.InQuad))
                .Turn("lid", (0.2f, 0), (0.36f, -8), (0.52f, 0))
                .Move("bow", (0.2f, 0, 0), (0.38f, 0, -15, Ease.OutQuad), (0.54f, 0, 0, Ease.InQuad))
                .Scale("bow", (0.5f, 1, 1), (0.6f, 1.15f, 0.85f), (0.75f, 0.94f, 1.08f), (0.95f, 1, 1)),
        ],
    };

    public static IconPuppet MissionPass() => new("mission pass",
        Part("icons/mission-pass#paper", 64, 63), Part("icons/mission-pass#seal", 64, 63), Part("icons/mission-pass#shine", 24, 44))
    {
        Skins = new Dictionary<string, string> { ["Spring_Pass"] = "icons/mission-pass", ["Autumn_Pass"] = "icons/mission-pass-autumn" },
        Animations =
        [
            CreateBreathing("idle"),
            new AnimationClip("action", 1.2f)
                .Turn("all", (0, 0), (0.15f, 9), (0.35f, -8), (0.55f, 6), (0.75f, -3), (0.95f, 0))
                .Turn("seal", (0.1f, 0), (0.9f, 360))
                .Scale("seal", (0.1f, 1), (0.4f, 1.16f), (0.8f, 1)),
        ],
    };

    public static IconPuppet PiggyBank() => new("piggy bank",
        Part("kit/piggy#tail", 106, 64), Part("kit/piggy#coin", 70, 23), Part("kit/piggy#bank", 64, 116))
    {
        Animations =
        [
            CreateBreathing("idle").Turn("tail", (0, 0), (0.6f, 8), (1.8f, -8), (2.4f, 0)),
            new AnimationClip("action", 1.5f)
                .Move("coin", (0, 0, 0), (0.2f, 0, -12, Ease.OutQuad), (0.42f, 0, 34, Ease.InQuad), (1, 0, 34), (1.3f, 0, 0, Ease.OutBack))
                .Scale("bank", (0.36f, 1, 1), (0.46f, 1.07f, 0.9f), (0.62f, 0.96f, 1.06f), (0.8f, 1, 1))
                .Turn("tail", (0.4f, 0), (0.5f, 18), (0.65f, -14), (0.8f, 9), (1, 0)),
        ],
    };

    public static IconPuppet DailyReward() => new("daily reward", Part("icons/daily-gift#calendar", 64, 118), Part("icons/daily-gift#gift", 64, 112))
    {
        Animations =
        [
            CreateBreathing("idle"),
            new AnimationClip("action", 1.2f)
                .Scale("gift", (0, 1, 1), (0.12f, 1.12f, 0.85f), (0.3f, 0.93f, 1.1f), (0.48f, 1.1f, 0.88f), (0.7f, 1, 1))
                .Move("gift", (0.12f, 0, 0), (0.3f, 0, -24, Ease.OutQuad), (0.48f, 0, 0, Ease.InQuad))
                .Turn("gift", (0.12f, 0), (0.3f, 14), (0.48f, 0))
                .Scale("calendar", (0.46f, 1, 1), (0.54f, 1.03f, 0.96f), (0.7f, 1, 1)),
        ],
    };

    public static IconPuppet WeeklyOffer() => new("weekly offer", Part("icons/weekly-offer#parcel", 59, 119), Part("icons/weekly-offer#sign", 95, 33))
    {
        Animations =
        [
            CreateBreathing("idle"),
            new AnimationClip("action", 1.2f)
                .Scale("parcel", (0, 1, 1), (0.15f, 1.08f, 0.9f), (0.4f, 0.95f, 1.08f), (0.65f, 1.03f, 0.97f), (0.9f, 1, 1))
                .Scale("sign", (0.15f, 1), (0.35f, 1.25f), (0.7f, 0.95f), (0.95f, 1)),
        ],
    };

    public static IconPuppet Tournament() => new("tournament",
        Part("icons/tournament#tails", 64, 92), Part("icons/tournament#wreath", 64, 62),
        Part("icons/tournament#medal", 64, 62), Part("icons/tournament#star", 64, 62))
    {
        Animations =
        [
            CreateBreathing("idle").Turn("tails", (0, 0), (0.6f, 3), (1.8f, -3), (2.4f, 0)),
            new AnimationClip("action", 1.3f)
                .Scale("star", (0, 1, 1), (0.2f, 1.15f, 1.15f), (0.4f, -1.15f, 1.15f), (0.6f, 1.15f, 1.15f), (0.85f, 1, 1))
                .Scale("wreath", (0, 1), (0.3f, 1.08f), (0.7f, 0.97f), (1, 1))
                .Turn("wreath", (0, 0), (0.3f, 10), (0.8f, -4), (1.1f, 0)),
        ],
    };

    /// <summary>Creates the icon of a chest, whose lid turns about a hinge on the left.</summary>
    static IconPuppet CreateChestIcon(string kind) => new(kind,
        new Image("effects/glow") { Name = "light", Anchor = Anchor.Center, Y = -8, Size = new(170, 170), Tint = "#FFE27F" },
        Part($"kit/{kind}-closed#treasure", 64, 80), Part($"kit/{kind}-closed#front", 64, 116), Part($"kit/{kind}-closed#cover", 10, 67),
        Part($"kit/{kind}-closed#hinge", 10, 67))
    {
        Animations =
        [
            CreateBreathing("idle").Fade("light", (0, 0)),
            CreateHopping("action", 1.3f)
                .Turn("cover", (0.16f, 0), (0.4f, -24, Ease.OutBack), (0.62f, -18), (0.84f, -24), (1, 0, Ease.InQuad), (1.08f, -5), (1.16f, 0))
                .Scale("treasure", (0.16f, 1, 0.9f), (0.42f, 1, 1.06f, Ease.OutBack), (0.9f, 1, 1))
                .Fade("light", (0.16f, 0), (0.4f, 0.9f), (0.84f, 0.9f), (1, 0)),
        ],
    };
}
