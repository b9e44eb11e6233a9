using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Shows the podium after a race. The player stands on it if they are among the first three.</summary>
public sealed class RaceEndPopup : TallPopup
{
    const float RiseTime = 0.3f, HopTime = 0.4f;

    /// <summary>Positions of the other winners, from the best place on: two beside the player, or three behind.</summary>
    static readonly Vector2[] positionsBeside = [new(-328, 952), new(328, 1060)], positionsBehind = [new(0, 780), new(-344, 920), new(344, 990)];

    readonly TournamentGameEvent race;
    readonly Standing ownStanding;
    readonly bool isOnPodium;
    readonly Box[] otherWinners;
    readonly Box petals;
    readonly Image stump;
    readonly Runner player;
    readonly Box rewardArea;
    readonly PushButton continueButton;

    public RaceEndPopup(TournamentGameEvent race)
    {
        this.race = race;
        Name = "StarRaceEnd";
        var standings = race.Standings;
        ownStanding = standings.First(standing => standing.IsUser);
        isOnPodium = ownStanding.Place <= Medal.Count;
        otherWinners = [.. standings.Where(standing => !standing.IsUser).Zip(isOnPodium ? positionsBeside : positionsBehind, CreateWinner)];
        var rewards = RewardData.ToRewards(race.Config!.GetRewards(ownStanding.Place));
        Children =
        [
            new Skin(SeasonArt.FindPicture("race/podium-scene")) { CatchesPointer = true },
            new Rays { Y = 860 },
            petals = new() { Y = -60, Children = [Confetti.Rain()] },
            new Image(SeasonArt.FindPicture("race/podium-ground")) { Y = isOnPodium ? 1040 : 1240, Pivot = new(0.5f, 0), ContinuesAtSides = true },
            .. otherWinners,
            stump = new(SeasonArt.FindPicture("race/stump")) { Y = 1322, Size = new(538, 448), Active = isOnPodium },
            player = new("race/winner") { Position = new(0, isOnPodium ? 1172 : 1505), Zoom = isOnPodium ? 1.72f : 1.5f, Alpha = 0 },
            new CornerFlowers(),
            new Ribbon(PlaceNames.GetTitle(ownStanding.Place), Look.Berry) { Y = 208 },
            rewardArea = rewards.Length > 0 ? CreateRewardPanel(rewards)
                : new Label("See you at the next race!", Look.SmallText with { Size = 48 }) { Y = 1590 },
            continueButton = new("CONTINUE", Look.Honey) { Y = 1756, Size = new(580, 206), Active = false, OnClick = Continue },
        ];
        rewardArea.Active = false;
    }

    /// <summary>Pauses the music, because a horn call announces the result.</summary>
    public override bool PausesMusic => true;

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Run(Celebrate());
    }

    public override void OnKeyBack()
    {
        if (continueButton.Active) continueButton.Click();
    }

    /// <summary>Creates one of the other winners, on a tree stump.</summary>
    static Box CreateWinner(Standing standing, Vector2 position) => new()
    {
        Position = position, Size = new(355, 296),
        Children =
        [
            new Image(SeasonArt.FindPicture("race/stump")) { Anchor = Anchor.Fill, Size = default },
            new Medal(standing.Place) { Y = 161 },
            new Runner($"race/podium/{Portrait.FromName(standing.Name).Animal}") { Y = 50, Zoom = 0.94f },
            new Image("kit/label")
            {
                Y = 248, Size = new(220, 56),
                Children =
                [
                    new Label(standing.Name, Look.SmallText with { Size = 32 })
                    {
                        Anchor = Anchor.Fill, Size = new(-30, 0), ShrinksToFit = true, IsPlainText = true,
                    },
                ],
            },
        ],
    };

    static Box CreateRewardPanel(Reward[] rewards) => new()
    {
        Y = 1500, Size = new(Math.Clamp(190 * rewards.Length, 668, 1000), 200),
        Children =
        [
            new SoftShadow(), new Skin("kit/bubble"),
            new Box
            {
                Anchor = Anchor.Fill, Size = new(-60, 0),
                Children =
                [
                    new Row
                    {
                        Anchor = Anchor.Center, Y = -12, Gap = 44, ShrinksToFit = true,
                        Children = [.. rewards.Select(reward => new RewardView(reward) { Size = new(140, 140) })],
                    },
                ],
            },
        ],
    };

    IEnumerator<Wait> Celebrate()
    {
        foreach (var podium in otherWinners.Append(stump))
        {
            var finalY = podium.Y;
            podium.Y = finalY + 700;
            podium.MoveYTo(finalY, RiseTime).With(Ease.OutBack);
            podium.Find<Runner>()?.Play("cheer", loops: true);
        }
        yield return Wait.Seconds(RiseTime);

        var finalPosition = player.Position;
        (player.Position, player.Alpha) = (new(-700, finalPosition.Y + 200), 1);
        yield return player.JumpTo(finalPosition, 420, HopTime);
        Sounds.I.Play("tileLand");
        player.Play("cheer", loops: true);
        if (isOnPodium) yield return player.Award(ownStanding.Place);
        Sounds.I.Play("Finish");
        if (isOnPodium) petals.Add(Confetti.Burst()).Y = 800;
        rewardArea.Active = true;
        yield return rewardArea.Appear();
        continueButton.Active = true;
        continueButton.Appear();
    }

    void Continue()
    {
        if (IsClosing) return;
        Close();
        race.OnResultSeen();
        if (PendingRewards.Open() is { } coroutine) StateManager.I.Scope.Run(coroutine);
    }
}
