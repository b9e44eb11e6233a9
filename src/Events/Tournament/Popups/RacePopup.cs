using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>The current standings of the race, with the player's own row always visible, and the value of the next won level.</summary>
public sealed class RacePopup : TallPopup
{
    const float SlideTime = 0.4f, SlideGap = 0.06f;
    const float HopInterval = 4;
    const float ClimbTime = 0.7f, ClimbTimePerPlace = 0.07f, MaxClimbTime = 2;

    public static readonly Stored<bool> WasLessonShown = new("Has_Auto_Show_Tutorial", false, StorageScope.Account);

    readonly TournamentGameEvent race;
    readonly ListView<Standing> list;
    readonly PlaceSign place;
    readonly Runner runner;
    readonly Box footer;

    public RacePopup(TournamentGameEvent race)
    {
        this.race = race;
        Name = "StarRace";
        var config = race.Config!;
        var offline = new PlaceholderPanel { Anchor = Anchor.Center, Zoom = 0.76f };
        offline.Show(PlaceholderReason.Offline, "No Internet");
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
                        runner = new("race/runner") { Position = new(-304, 440) },
                        place = new() { Position = new(-2, 268) },
                        new TimeLeftSign(() => race.TimeText) { Position = new(308, 148) },
                    ],
                },
                Children =
                [
                    list = new(() => new RaceRow(config))
                    {
                        Y = 1018, Size = new(848, 868), Gap = 3, SpaceBefore = 26, SpaceAfter = 18, IsRanking = true,
                        IsPinned = standing => standing.IsUser, Empty = offline,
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
        runner.Play("run", loops: true);
        ShowStreak();
        Run(AnimateStandings());
    }

    /// <summary>Lets the rows slide in and the player's row climb from the place last seen to the current one.</summary>
    IEnumerator<Wait> AnimateStandings()
    {
        var standings = race.Standings;
        var own = standings.First(standing => standing.IsUser);
        var (from, seenScore) = (Math.Min(race.Progress.SeenPlace, standings.Length), race.Progress.SeenScore);
        var climbs = from > own.Place;
        race.OnSeen(own);
        list.Items = climbs ? GetSeenStandings(standings, own, from, seenScore) : standings;
        place.Show(climbs ? from : own.Place);
        list.Center(climbs ? from - 1 : 0);
        yield return Wait.For(SlideIn());
        if (climbs)
        {
            var seconds = Math.Min(MaxClimbTime, ClimbTime + ClimbTimePerPlace * (from - own.Place));
            Sounds.I.Play("HomeProgressAnimationBar");
            Scope.Change(from, own.Place, seconds, at => place.Show((int)MathF.Round(at))).With(Ease.InOutQuad);
            yield return list.MovePinnedRow(standings, seconds);
            Sounds.I.Play("Sparkle Pop");
            Sparkles.EmitMany(place);
            place.Punch(0.15f, 0.3f);
        }
        // Hop only now and then: a permanent animation would cost processing time.
        runner.Play("cheer");
        Scope.Every(HopInterval, () => runner.Play("cheer"));
        if (!WasLessonShown.Value)
        {
            WasLessonShown.Value = true;
            yield return StateManager.I.Open(new RaceLesson(race.Config!, race.HuntItem)).Closed;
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
            row.MoveXTo(0, SlideTime).With(Ease.OutBackBy(0.8f)).After(delay += SlideGap);
        }
        yield return Wait.Seconds(delay + SlideTime);
        list.IsLocked = false;
    }

    /// <summary>Returns the standings with the place and score that the player last saw.</summary>
    static Standing[] GetSeenStandings(Standing[] standings, Standing own, int place, int score)
    {
        var others = standings.Where(standing => !standing.IsUser).ToList();
        others.Insert(place - 1, own with { Score = score });
        return [.. others.Select((standing, i) => standing with { Place = i + 1 })];
    }

    /// <summary>Updates the standings and shows when the race has ended.</summary>
    void Refresh()
    {
        if (race.Status == RaceStatus.Concluded && footer.Find<PushButton>() is null) ShowEnd();
        var standings = TimeServerManager.CheckInternetConnection() ? race.Standings : [];
        if (standings.SequenceEqual(list.Items)) return;
        list.Items = standings;
        if (Array.Find(standings, standing => standing.IsUser) is not { } own) return;
        place.Show(own.Place);
        race.OnSeen(own);
    }

    void ShowStreak()
    {
        var (config, wins) = (race.Config!, race.Progress.WinStreak);
        var points = config.GetPoints(wins);
        footer.Add(new Label(wins switch
        {
            0 => "Wins in a row multiply your medals!",
            1 => $"One win: the next counts x{points}!",
            _ => $"{wins} wins in a row: the next counts x{points}!",
        }, Look.Text with { Size = 38 })
        { Y = 46, Size = new(840, 50), ShrinksToFit = true });
        footer.Add(new StreakPlants(config.WinStreak, wins) { Y = 196 });
    }

    void ShowEnd()
    {
        footer.DestroyChildren();
        footer.Add(new Label("The race is over!", Look.Text with { Size = 46 }) { Y = 50 });
        footer.Add(new PushButton("CONTINUE", Look.Honey) { Y = 190, Size = new(560, 196), OnClick = Continue }).Appear();
    }

    void Continue()
    {
        Close();
        race.Open();
    }
}
