using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Shows the current standings of the race, and how much the next won level counts.</summary>
public sealed class RacePopup : TallPopup
{
    const float SlideTime = 0.4f, SlideInterval = 0.06f;
    const float CheerInterval = 4;
    const float ClimbTime = 0.7f, ClimbTimePerPlace = 0.07f, MaxClimbTime = 2;

    public static readonly Stored<bool> WasLessonShown = new("Has_Auto_Show_Tutorial", false, StorageScope.Account);

    readonly TournamentGameEvent race;
    readonly ListView<Standing> list;
    readonly PlaceSign placeSign;
    readonly Runner animal;
    readonly Box footer;

    public RacePopup(TournamentGameEvent race)
    {
        this.race = race;
        Name = "StarRace";
        var (config, pointsPicture) = (race.Config!, race.PointsPicture);
        var offlinePanel = new PlaceholderPanel { Anchor = Anchor.Center, Zoom = 0.76f };
        offlinePanel.Show(PlaceholderReason.Offline, "No Internet");
        Children =
        [
            Panel = new Panel(race.Title, Look.Berry)
            {
                Y = 952, Size = new(996, 1832), OnClose = Close,
                Header = new Image(SeasonArt.FindPicture("race/header"))
                {
                    Y = 347,
                    Children =
                    [
                        animal = new("race/runner") { Position = new(-304, 440) },
                        placeSign = new() { Position = new(-2, 268) },
                        new TimeLeftSign(() => race.TimeText) { Position = new(308, 148) },
                    ],
                },
                Children =
                [
                    list = new(() => new RaceRow(config, pointsPicture))
                    {
                        Y = 1018, Size = new(848, 868), Gap = 3, SpaceBefore = 26, SpaceAfter = 18, IsRanking = true,
                        IsPinned = standing => standing.IsUser, EmptyContent = offlinePanel,
                        Children = [new Skin("kit/paper-mist") { Anchor = Anchor.FillBottom, Pivot = new(0.5f, 1), Size = new(0, 60) }],
                    },
                    footer = new() { Y = 1626, Size = new(860, 330) },
                ],
            },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Sounds.I.Play("TournamentOpen");
        animal.Play("run", loops: true);
        ShowStreak();
        Run(AnimateStandings());
    }

    /// <summary>Lets the rows slide in, then moves the player's row up if their place has improved since they last saw it.</summary>
    IEnumerator<Wait> AnimateStandings()
    {
        var standings = race.Standings;
        var ownStanding = standings.First(standing => standing.IsUser);
        var (seenPlace, seenScore) = (Math.Min(race.Progress.SeenPlace, standings.Length), race.Progress.SeenScore);
        var hasClimbed = seenPlace > ownStanding.Place;
        race.OnSeen(ownStanding);
        list.Items = hasClimbed ? GetSeenStandings(standings, ownStanding, seenPlace, seenScore) : standings;
        placeSign.Show(hasClimbed ? seenPlace : ownStanding.Place);
        list.Center(hasClimbed ? seenPlace - 1 : 0);
        yield return Wait.For(SlideIn());
        if (hasClimbed)
        {
            var seconds = Math.Min(MaxClimbTime, ClimbTime + ClimbTimePerPlace * (seenPlace - ownStanding.Place));
            Sounds.I.Play("HomeProgressAnimationBar");
            Scope.Change(seenPlace, ownStanding.Place, seconds, shownPlace => placeSign.Show((int)MathF.Round(shownPlace))).With(Ease.InOutQuad);
            yield return list.MovePinnedRow(standings, seconds);
            Sounds.I.Play("Sparkle Pop");
            Sparkles.EmitMany(placeSign);
            placeSign.Punch(0.15f, 0.3f);
        }
        // Animate the animal only now and then: a permanent animation would cost processing time.
        animal.Play("cheer");
        Scope.Every(CheerInterval, () => animal.Play("cheer"));
        if (!WasLessonShown.Value)
        {
            WasLessonShown.Value = true;
            yield return StateManager.I.Open(new RaceLesson(race)).Closed;
        }
        Refresh();
        Scope.Every(1, Refresh);
    }

    IEnumerator<Wait> SlideIn()
    {
        list.IsLocked = true;
        var delay = 0f;
        for (var i = 0; i < list.Items.Count; i++)
        {
            if (list.FindRow(i) is not { } row) continue;
            row.X = list.Width + 100;
            row.MoveXTo(0, SlideTime).With(Ease.OutBackBy(0.8f)).After(delay += SlideInterval);
        }
        yield return Wait.Seconds(delay + SlideTime);
        list.IsLocked = false;
    }

    /// <summary>Returns the standings with the player at the place and score that they last saw.</summary>
    static Standing[] GetSeenStandings(Standing[] standings, Standing ownStanding, int place, int score)
    {
        var seenStandings = standings.Where(standing => !standing.IsUser).ToList();
        seenStandings.Insert(place - 1, ownStanding with { Score = score });
        return [.. seenStandings.Select((standing, i) => standing with { Place = i + 1 })];
    }

    /// <summary>Updates the standings. If the race has ended, tells the player and shows a button to continue.</summary>
    void Refresh()
    {
        if (race.Status == RaceStatus.Concluded && footer.Find<PushButton>() is null) ShowEnd();
        var standings = TimeServerManager.CheckInternetConnection() ? race.Standings : [];
        if (standings.SequenceEqual(list.Items)) return;
        list.Items = standings;
        if (Array.Find(standings, standing => standing.IsUser) is not { } ownStanding) return;
        placeSign.Show(ownStanding.Place);
        race.OnSeen(ownStanding);
    }

    void ShowStreak()
    {
        var (config, wins) = (race.Config!, race.Progress.WinStreak);
        var points = config.GetPoints(wins);
        footer.Add(new Label(wins switch
        {
            0 => $"Wins in a row multiply {(race.HuntItem is null ? "your medals" : "what you find")}!",
            1 => $"One win: the next counts x{points}!",
            // Awards have another count of wins in a row, which is usually higher.
            _ => $"{wins} wins in a row in this {race.Noun}: the next counts x{points}!",
        }, Look.Text with { Size = 38 })
        { Y = 46, Size = new(840, 50), ShrinksToFit = true });
        footer.Add(new StreakPlants(config.WinStreak, wins) { Y = 196 });
    }

    void ShowEnd()
    {
        footer.DestroyChildren();
        footer.Add(new Label($"The {race.Noun} is over!", Look.Text with { Size = 46 }) { Y = 50 });
        footer.Add(new PushButton("CONTINUE", Look.Honey) { Y = 190, Size = new(560, 196), OnClick = Continue }).Appear();
    }

    void Continue()
    {
        Close();
        race.Open();
    }
}
