using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A gift box with the animations "Gift_Default", "Gift_IDLE" (looped) and "Gift_Unbox". Skins: "Red_Gift", "Purple_Gift" and
/// "Blue_Gift".</summary>
public sealed class GiftBox : IconPuppet
{
    /// <summary>Seconds from the start of the animation "Gift_Unbox" until the lid flies up.</summary>
    public const float OpenDelay = 0.24f;

    public GiftBox() : base("gift box", Part("kit/gift-red#box", 64, 118), Part("kit/gift-red#lid", 64, 60), Part("kit/gift-red#bow", 64, 60))
    {
        Skins = new Dictionary<string, string>
        {
            ["Red_Gift"] = "kit/gift-red", ["Purple_Gift"] = "kit/gift-purple", ["Blue_Gift"] = "kit/gift-blue",
        };
        Animations =
        [
            new AnimationClip("Gift_Default", 0.1f),
            CreateHopping("Gift_IDLE", 1.6f).Turn("all", (0.8f, 0), (0.9f, -5), (1.05f, 5), (1.2f, -3), (1.35f, 0)),
            new AnimationClip("Gift_Unbox", 0.9f)
                .Scale("all", (0, 1, 1), (0.22f, 1.14f, 0.78f), (0.36f, 0.92f, 1.14f), (0.55f, 1.04f, 0.97f), (0.7f, 1, 1))
                .Move("lid", (OpenDelay, 0, 0), (0.7f, 26, -120, Ease.OutQuad)).Turn("lid", (OpenDelay, 0), (0.7f, 65, Ease.OutQuad))
                .Move("bow", (OpenDelay, 0, 0), (0.7f, 30, -136, Ease.OutQuad)).Turn("bow", (OpenDelay, 0), (0.7f, 65, Ease.OutQuad))
                .Fade("lid", (0.45f, 1), (0.7f, 0)).Fade("bow", (0.45f, 1), (0.7f, 0)),
        ];
    }
}
