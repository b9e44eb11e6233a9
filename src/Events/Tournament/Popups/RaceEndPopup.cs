using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Shows the result of a race: first the podium, on which the player stands if they are among the first three, then the final standings
/// below it.</summary>
public sealed class RaceEndPopup : TallPopup
{
    const float RiseTime = 0.3f, HopTime = 0.4f, PodiumTime = 1.5f, StandingsTime = 0.6f;

    /// <summary>Height of the canvas, at the podium's full size, that remains visible above the standings.</summary>
    const float PodiumHeight = 1170;

    /// <summary>Upper edge of a long list, and the distance from where the standings wait below the canvas.</summary>
    const float MinStandingsTop = 612, StandingsTravel = 1600;

    /// <summary>Positions of the other winners, from the best place on: two beside the player, or three behind.</summary>
    static readonly Vector2[] positionsBeside = [new(-328, 952), new(328, 1060)], positionsBehind = [new(0, 780), new(-344, 920), new(344, 990)];

    readonly TournamentGameEvent race;
    readonly Standing ownStanding;
    readonly bool isOnPodium;
    readonly Box[] otherWinners;
    readonly Box petals, podium;
    readonly Image stump;
    readonly Runner player;
    readonly Card standingsCard;
    readonly float standingsTop;
    readonly Box rewardArea;
    readonly PushButton continueButton;

    public RaceEndPopup(TournamentGameEvent race)
    {
        this.race = race;
        Name = "StarRaceEnd";
        var (config, pointsPicture, standings) = (race.Config!, race.PointsPicture, race.Standings);
        ownStanding = standings.First(standing => standing.IsUser);
        isOnPodium = ownStanding.Place <= Medal.Count;
        otherWinners = [.. standings.Where(standing => !standing.IsUser).Zip(isOnPodium ? positionsBeside : positionsBehind, CreateWinner)];
        var rewards = RewardData.ToRewards(config.GetRewards(ownStanding.Place));
        var maxStandingsHeight = rewards.Length > 0 ? 784 : 910;
        var standingsHeight = Math.Min(maxStandingsHeight, 127 * standings.Length + 136);
        standingsTop = MinStandingsTop + maxStandingsHeight - standingsHeight;
        Children =
        [
            new Skin(SeasonArt.FindPicture("race/podium-scene")) { CatchesPointer = true },
            new Rays { Y = 860 },
            petals = new() { Y = -60, Children = [Confetti.Rain()] },
            new Image(SeasonArt.FindPicture("race/podium-ground")) { Y = isOnPodium ? 1040 : 1240, Pivot = new(0.5f, 0), ContinuesAtSides = true },
            podium = new()
            {
                Children =
                [
                    .. otherWinners,
                    stump = new(SeasonArt.FindPicture("race/stump")) { Y = 1322, Size = new(538, 448), Active = isOnPodium },
                    player = new("race/winner") { Position = new(0, isOnPodium ? 1172 : 1505), Zoom = isOnPodium ? 1.72f : 1.5f, Alpha = 0 },
                ],
            },
            standingsCard = new()
            {
                Y = standingsTop + StandingsTravel, Pivot = new(0.5f, 0), Alpha = 0, Size = new(1000, standingsHeight),
                Children =
                [
                    new ListView<Standing>(() => new RaceRow(config, pointsPicture))
                    {
                        Anchor = Anchor.Fill, Size = new(-152, -96), Y = -16, Gap = 3, SpaceBefore = 12, SpaceAfter = 12, IsRanking = true,
                        IsPinned = standing => standing.IsUser, Items = standings,
                        Children =
                        [
                            new Skin("kit/paper-mist") { Anchor = Anchor.FillBottom, Pivot = new(0.5f, 1), Size = new(0, 40) }, new ScrollBar(),
                        ],
                    },
                ],
            },
            new CornerFlowers(),
            new Ribbon(PlaceNames.GetTitle(ownStanding.Place), Look.Berry) { Y = 208 },
            rewardArea = rewards.Length > 0 ? CreateRewardPanel(rewards)
                : new Label($"See you at the next {race.Noun}!", Look.SmallText with { Size = 48 }) { Y = 1590 },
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
                Name = "name", Y = 248, Size = new(220, 56),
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
        yield return Wait.Seconds(PodiumTime);
        yield return Wait.For(ShowStandings());
        continueButton.Active = true;
        continueButton.Appear();
    }

    /// <summary>Moves the podium up, and the standings in front of it.</summary>
    IEnumerator<Wait> ShowStandings()
    {
        foreach (var (i, winner) in otherWinners.Index())
        {
            // Hide the names, which are in the list and would become too small.
            winner.Find<Image>("name")!.FadeTo(0, StandingsTime);
            // Let the list cover the feet of the stumps, but not their medals.
            winner.MoveYTo(PodiumHeight - 144 + 42 * i, StandingsTime).With(Ease.InOutQuad);
        }
        // Hide a player whose ears would look over the list.
        if (!isOnPodium) player.FadeTo(0, StandingsTime);
        podium.ScaleTo(standingsTop / PodiumHeight, StandingsTime).With(Ease.InOutQuad);
        standingsCard.Alpha = 1;
        yield return standingsCard.MoveYTo(standingsTop, StandingsTime).With(Ease.OutBackBy(0.5f));
    }

    void Continue()
    {
        if (IsClosing) return;
        Close();
        race.OnResultSeen();
        if (PendingRewards.Open() is { } coroutine) StateManager.I.Scope.Run(coroutine);
    }
}
