using Trillium.Engine;

namespace Trillium.SocialScreens;

/// <summary>A picture of animals at a picnic, with one free place.</summary>
sealed class Picnic : Box
{
    const float RockTime = 0.4f, Pause = 0.8f;
    const float JumpTime = 0.5f, LandingTime = 0.4f;

    static readonly (string Animal, float X, float Y, float Width)[] takenPlaces =
    [
        ("hedgehog", 332, 294, 216), ("frog", 752, 294, 216), ("mouse", 542, 298, 198), ("bear", 140, 312, 240), ("fox", 934, 312, 240),
    ];

    readonly Image[] animals;

    public Picnic() : base("picnic")
    {
        Size = new(1080, 660);
        animals = [.. takenPlaces.Select(place => new Image($"picnic/{place.Animal}")
        {
            // The pivot is at the feet, around which the animals rock.
            Anchor = Anchor.TopLeft, Pivot = new(0.5f, 360 / 370f), Position = new(place.X, place.Y + place.Width * 370 / 300 * (360 / 370f - 0.5f)),
            Size = new(place.Width, place.Width * 370 / 300),
        })];
        Children = [new Image("picnic/picnic") { Anchor = Anchor.Center }, .. animals];
    }

    protected override void OnEnable() => Run(RockAnimals());

    /// <summary>Animates a rabbit that jumps to the free place. It stands for a player who has joined a team.</summary>
    public IEnumerator<Wait> SeatRabbit()
    {
        var rabbit = Add(new Image("gate/rabbit-looks") { Anchor = Anchor.TopLeft, Position = new(1150, 560), Size = new(190, 234) });
        yield return rabbit.JumpTo(new(542, 452), height: 260, JumpTime);
        yield return rabbit.Punch(0.12f, LandingTime);
        rabbit.Destroy();
    }

    IEnumerator<Wait> RockAnimals()
    {
        for (var i = 0; ; i++)
        {
            yield return Wait.Seconds(Pause);
            var animal = animals[i * 2 % animals.Length];
            yield return animal.TurnTo(6, RockTime / 2).With(Ease.InOutSine);
            yield return animal.TurnTo(-6, RockTime).With(Ease.InOutSine);
            yield return animal.TurnTo(0, RockTime / 2).With(Ease.InOutSine);
        }
    }
}
