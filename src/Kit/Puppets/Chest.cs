using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A large chest with the animations "idle" (looped), "shake" and "open". Its position is the middle of its lower edge.</summary>
public sealed class Chest : Puppet
{
    /// <summary>Seconds from the start of the animation "open" until the lid opens.</summary>
    public const float OpenDelay = 0.6f;

    /// <summary>Distances from the top of the drawing: to the chest's lower edge, and to the hinge of its lid.</summary>
    const float Foot = 388, Hinge = 208;

    static readonly string[] openParts = ["lid-open", "treasure", "rim", "spill"];

    readonly string drawing;

    /// <param name="kind">"chest" or "star-chest".</param>
    public Chest(string kind = "chest") : base(kind)
    {
        drawing = $"kit/{kind}-large";
        Size = new(480, 400);
        Pivot = new(0.5f, Foot / Height);
        Children =
        [
            new Box("all")
            {
                Anchor = Anchor.Fill, Pivot = Pivot,
                Children =
                [
                    Part("lid-open", Hinge), Part("treasure", Hinge), Part("body"), Part("rim"), Part("lid", Hinge), Part("lock"),
                    Part("spill", Hinge),
                ],
            },
        ];
        Animations = [HideOpenParts(IconPuppet.CreateBreathing("idle")), HideOpenParts(CreateShaking()), CreateOpening()];
    }

    /// <summary>Whether there are coins in the chest.</summary>
    public bool HasGold
    {
        init
        {
            foreach (var part in new[] { "treasure", "spill" }) Find<Visual>(part)!.Active = value;
        }
    }

    /// <summary>Position of the opening relative to the middle of the lower edge.</summary>
    public static readonly Vector2 OpeningPosition = new(0, 190 - Foot);

    protected override void OnCreate() => Play("idle", loops: true);

    Skin Part(string name, float hinge = Foot) => new($"{drawing}#{name}") { Name = name, Pivot = new(0.5f, hinge / Height) };

    /// <summary>Hides the parts of the open chest during an animation.</summary>
    static AnimationClip HideOpenParts(AnimationClip clip)
    {
        foreach (var part in openParts) clip.Fade(part, (0, 0));
        return clip;
    }

    static AnimationClip CreateShaking() =>
        new AnimationClip("shake", 0.5f).Turn("all", (0, 0), (0.08f, -6), (0.18f, 6), (0.28f, -5), (0.38f, 3), (0.5f, 0));

    static AnimationClip CreateOpening()
    {
        var clip = new AnimationClip("open", 1.2f)
            .Turn("all", (0, 0), (0.08f, -5), (0.17f, 6), (0.26f, -7), (0.35f, 7), (0.45f, 0))
            .Scale("all", (0.4f, 1, 1), (0.56f, 1.12f, 0.8f), (0.68f, 0.9f, 1.18f), (0.85f, 1.05f, 0.95f), (1.05f, 1, 1))
            .Scale("lid", (OpenDelay - 0.08f, 1, 1), (OpenDelay, 1, 0.1f, Ease.InQuad))
            .Fade("lid", (OpenDelay - 0.01f, 1, Ease.Linear), (OpenDelay, 0, Ease.Linear))
            .Scale("lid-open", (OpenDelay, 1, 0.1f), (OpenDelay + 0.25f, 1, 1, Ease.OutBack))
            .Scale("treasure", (OpenDelay, 0.8f, 0.3f), (OpenDelay + 0.4f, 1, 1, Ease.OutBack))
            .Scale("spill", (OpenDelay + 0.15f, 0), (OpenDelay + 0.5f, 1, Ease.OutBack));
        foreach (var part in openParts) clip.Fade(part, (OpenDelay - 0.01f, 0, Ease.Linear), (OpenDelay, 1, Ease.Linear));
        return clip;
    }
}
