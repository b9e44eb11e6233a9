using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Replaces a level when the weekly challenge is tested. The player wins by tapping all animals.</summary>
public sealed class LadybirdMeadow : PopUp
{
    const int AnimalCount = 5;
    const float AnimalSize = 170, EndDelay = 1.5f;

    readonly WeeklyChallengeGameEvent week;
    readonly Box meadow;
    int remainingCount;
    Tween? endTween;

    public LadybirdMeadow(WeeklyChallengeGameEvent week)
    {
        this.week = week;
        Children =
        [
            new PlaceView(Scenery.Alps),
            meadow = new() { Anchor = Anchor.Fill },
            new Ribbon($"Find the {week.Animal.Plural}!") { Y = 210 },
            new Row
            {
                Anchor = Anchor.Bottom, Y = -150, Gap = 30,
                Children =
                [
                    new PushButton("RESTART", Look.Sky) { Size = new(400, 147), OnClick = Spawn },
                    new PushButton("QUIT", Look.Sky) { Size = new(400, 147), OnClick = () => End(LevelOutcome.Left) },
                ],
            },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Spawn();
    }

    public override void OnKeyBack() => End(LevelOutcome.Left);

    void Spawn()
    {
        endTween?.Kill();
        meadow.DestroyChildren();
        week.Guests.OnEnterGame(remainingCount = AnimalCount);
        for (var i = 0; i < AnimalCount; i++)
        {
            var animal = new Control("ladybird")
            {
                Position = new(Game.Random.Next(-400, 400), 900 + i * 125 + Game.Random.Next(-30, 30)), Size = new(AnimalSize, AnimalSize),
                Rotation = Game.Random.Next(-60, 60), Children = [new Icon(week.Animal.WalkingPicture), new Wobble()],
            };
            animal.Clicked += () => CollectAnimal(animal);
            meadow.Add(animal).Appear();
        }
    }

    void CollectAnimal(Control animal)
    {
        if (!animal.Interactable) return;
        animal.Interactable = false;
        Sounds.I.Play("Decide");
        week.Guests.OnGuestFound();
        animal.FadeTo(0, 0.4f);
        animal.MoveBy(new Vector2(0, -500), 0.5f).With(Ease.InQuad).Then(() => animal.Destroy());
        if (--remainingCount == 0) endTween = Scope.AfterReal(EndDelay, () => End(LevelOutcome.Won));
    }

    void End(LevelOutcome outcome)
    {
        if (IsClosing) return;
        Close();
        week.OnLevelEnd(new(week.LevelRequired, outcome, 0));
    }
}
