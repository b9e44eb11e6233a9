using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Stands in for a level when the weekly challenge is tested: tapping a ladybird finds it, and finding all of them wins the level.</summary>
public sealed class LadybirdMeadow : PopUp
{
    const int LadybirdCount = 5;
    const float LadybirdSize = 170, EndDelay = 1.5f;

    readonly WeeklyChallengeGameEvent week;
    readonly Box meadow;
    int remainingCount;

    public LadybirdMeadow(WeeklyChallengeGameEvent week)
    {
        this.week = week;
        Children =
        [
            new PlaceView(Scenery.Alps),
            meadow = new() { Anchor = Anchor.Fill },
            new Ribbon($"Find the {week.Look.Names}!") { Y = 210 },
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
        meadow.DestroyChildren();
        week.Guests.OnEnterGame(remainingCount = LadybirdCount);
        for (var i = 0; i < LadybirdCount; i++)
        {
            var ladybird = new Control("ladybird")
            {
                Position = new(Game.Random.Next(-400, 400), 900 + i * 125 + Game.Random.Next(-30, 30)), Size = new(LadybirdSize, LadybirdSize),
                Rotation = Game.Random.Next(-60, 60), Children = [new Icon(week.Look.Walking), new Wobble()],
            };
            ladybird.Clicked += () => Find(ladybird);
            meadow.Add(ladybird).Appear();
        }
    }

    void Find(Control ladybird)
    {
        if (!ladybird.Interactable) return;
        ladybird.Interactable = false;
        Sounds.I.Play("Decide");
        week.Guests.OnMatch();
        ladybird.FadeTo(0, 0.4f);
        ladybird.MoveBy(new Vector2(0, -500), 0.5f).With(Ease.InQuad).Then(() => ladybird.Destroy());
        if (--remainingCount == 0) Scope.AfterReal(EndDelay, () => End(LevelOutcome.Won));
    }

    void End(LevelOutcome outcome)
    {
        if (IsClosing) return;
        Close();
        week.OnLevelEnd(new(week.LevelRequired, outcome, 0));
    }
}
