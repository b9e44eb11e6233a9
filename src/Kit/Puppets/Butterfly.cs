using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A butterfly that beats its wings.</summary>
public sealed class Butterfly : IconPuppet
{
    public Butterfly() : base("butterfly",
        Part("effects/butterfly#left-wing", 64, 64), Part("effects/butterfly#right-wing", 64, 64), Part("effects/butterfly#body", 64, 64))
    {
        Animations =
        [
            new AnimationClip("fly", 0.36f)
                .Scale("left-wing", (0, 1, 1), (0.18f, 0.3f, 1.06f), (0.36f, 1, 1))
                .Scale("right-wing", (0, 1, 1), (0.18f, 0.3f, 1.06f), (0.36f, 1, 1))
                .Move("all", (0, 0, 0), (0.18f, 0, 5), (0.36f, 0, 0)),
        ];
    }

    protected override void OnCreate() => Play("fly", loops: true);
}
