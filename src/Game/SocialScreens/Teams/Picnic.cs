using Trillium.Engine;

namespace Trillium.SocialScreens;

/// <summary>Friends at a picnic, with a cushion that is still free. They wave in turn.</summary>
sealed class Picnic : Box
{
    const float WaveTime = 0.4f, Pause = 0.8f;

    static readonly (string Animal, float X, float Y, float Width)[] places =
    [
        ("hedgehog", 332, 294, 216), ("frog", 752, 294, 216), ("mouse", 542, 298, 198), ("bear", 140, 312, 240), ("fox", 934, 312, 240),
    ];

    readonly Image[] friends;

    public Picnic() : base("picnic")
    {
        Size = new(1080, 660);
        friends = [.. places.Select(place => new Image($"picnic/{place.Animal}")
        {
            // They rock on their feet.
            Anchor = Anchor.TopLeft, Pivot = new(0.5f, 360 / 370f), Position = new(place.X, place.Y + place.Width * 370 / 300 * (360 / 370f - 0.5f)),
            Size = new(place.Width, place.Width * 370 / 300),
        })];
        Children = [new Image("picnic/picnic") { Anchor = Anchor.Center }, .. friends];
    }

    protected override void OnEnable() => Run(Wave());

    IEnumerator<Wait> Wave()
    {
        for (var i = 0; ; i++)
        {
            yield return Wait.Seconds(Pause);
            var friend = friends[i * 2 % friends.Length];
            yield return friend.TurnTo(6, WaveTime / 2).With(Ease.InOutSine);
            yield return friend.TurnTo(-6, WaveTime).With(Ease.InOutSine);
            yield return friend.TurnTo(0, WaveTime / 2).With(Ease.InOutSine);
        }
    }
}
