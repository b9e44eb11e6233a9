using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The large piggy bank, with the animations "swallow" for a coin and "full".</summary>
public sealed class PiggyBank : Puppet
{
    public PiggyBank() : base("piggy bank")
    {
        Size = new(420, 380);
        Pivot = new(0.5f, 0.95f);
        Children =
        [
            new Box("all")
            {
                Anchor = Anchor.At(0.5f, 0.95f), Pivot = new(0.5f, 0.95f), Size = Size,
                Children =
                [
                    new Skin("kit/piggy-back"), Inside = new("inside") { Anchor = Anchor.TopLeft, Position = slot }, new Skin("kit/piggy-front"),
                ],
            },
        ];
        Animations =
        [
            new AnimationClip("swallow", 0.4f).Scale("all", (0, 1, 1), (0.08f, 1.06f, 0.92f), (0.2f, 0.97f, 1.04f), (0.4f, 1, 1)),
            new AnimationClip("full", 0.7f).Turn("all", (0, 0), (0.1f, -4), (0.25f, 4), (0.4f, -3), (0.55f, 2), (0.7f, 0)),
        ];
    }

    /// <summary>Position of the slot in the drawing.</summary>
    static readonly Vector2 slot = new(232, 106);

    /// <summary>Contents, drawn between the back and the front of the bank. The origin of the box is the slot.</summary>
    public Box Inside { get; }
}
