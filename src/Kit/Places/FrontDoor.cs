using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The door of the house on the home screen. From time to time the door opens and a cat looks out.</summary>
sealed class FrontDoor : Puppet
{
    const float HingeX = 13.6f;

    /// <param name="doorPart">Id of the movable door in the drawing. The winter door has its own.</param>
    public FrontDoor(string doorPart = "leaf") : base("front door")
    {
        (Anchor, Pivot, Size) = (Anchor.TopLeft, default, new(120, 160));
        Children =
        [
            new Skin("scenes/door#room"), new Skin("scenes/door#cat") { Name = "cat" },
            new Image($"scenes/door#{doorPart}") { Name = "leaf", Anchor = Anchor.At(HingeX / 120, 0), Pivot = new(HingeX / 120, 0) },
        ];
        Animations =
        [
            new AnimationClip("open", 6)
                .Scale("leaf", (0, 1, 1), (0.9f, 0.2f, 1), (5.1f, 0.2f, 1), (6, 1, 1))
                .Move("cat", (0, 0, 6), (1.2f, 0, 6), (1.6f, 0, 0, Ease.OutBack), (4.2f, 0, 0), (4.6f, 0, 6)),
        ];
    }

    protected override void OnCreate() => Run(OpenRepeatedly());

    IEnumerator<Wait> OpenRepeatedly()
    {
        while (true)
        {
            yield return Wait.Seconds(float.Lerp(7, 16, Game.Random.NextSingle()));
            yield return Wait.Seconds(Play("open"));
        }
    }
}
