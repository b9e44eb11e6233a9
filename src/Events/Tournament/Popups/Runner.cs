using Trillium.Engine;

namespace Trillium.Events;

/// <summary>Animated animal in a race. Animations: "wait" (breathes), "set" (ducks before the start), "run" (on the spot) and "cheer". All but "set"
/// can be looped.</summary>
sealed class Runner : Puppet
{
    static readonly Anchor feet = Anchor.At(0.5f, 360 / 370f);

    readonly Image animal;

    public Runner(string picture) : base("runner")
    {
        (Size, Pivot) = (new(300, 370), feet.Min);
        Children =
        [
            new Image("race/shadow") { Name = "shadow", Anchor = feet, Y = 4 },
            animal = new(picture) { Name = "animal", Anchor = feet, Pivot = feet.Min },
        ];
        Animations =
        [
            new AnimationClip("wait", 2.2f).Scale("animal", (0, 1, 1), (0.55f, 1.02f, 0.975f), (1.1f, 1, 1), (1.65f, 0.985f, 1.02f), (2.2f, 1, 1)),
            new AnimationClip("set", 0.3f).Scale("animal", (0, 1, 1), (0.3f, 1.04f, 0.93f, Ease.OutBack)),
            new AnimationClip("run", 0.46f)
                .Move("animal", (0, 0, 0), (0.2f, 0, -20, Ease.OutQuad), (0.4f, 0, 0, Ease.InQuad))
                .Turn("animal", (0, 5), (0.2f, 7), (0.46f, 5))
                .Scale("animal", (0, 1.03f, 0.95f), (0.1f, 0.98f, 1.03f), (0.38f, 1, 1), (0.46f, 1.03f, 0.95f))
                .Scale("shadow", (0, 1), (0.2f, 0.85f), (0.4f, 1)),
            new AnimationClip("cheer", 1.5f)
                .Scale("animal", (0, 1, 1), (0.12f, 1.07f, 0.9f), (0.35f, 0.96f, 1.05f), (0.58f, 1.06f, 0.92f), (0.75f, 1, 1))
                .Move("animal", (0.12f, 0, 0), (0.35f, 0, -46, Ease.OutQuad), (0.58f, 0, 0, Ease.InQuad))
                .Scale("shadow", (0.12f, 1), (0.35f, 0.7f), (0.58f, 1)),
        ];
    }

    /// <summary>Hangs a medal around the animal's neck.</summary>
    public Tween Award(int place)
    {
        var medal = animal.Add(new Image($"race/medal-{Medal.GetMetal(place)}")
        {
            Y = -500, Anchor = Anchor.Fill, Size = default,
            Children = [new Label($"{place}", Medal.GetNumberStyle(place, 40)) { Anchor = Anchor.Center, Y = 112 }],
        });
        // Draw the head again, above the medal's ribbon.
        animal.Add(new Image($"{animal.Picture.Name}#head") { Anchor = Anchor.Fill, Size = default });
        return medal.MoveYTo(0, 0.35f).With(Ease.OutBack);
    }
}
