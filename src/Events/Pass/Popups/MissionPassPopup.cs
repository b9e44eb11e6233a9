using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>The month's road with the gifts at its check points.
/// What the player has walked since the last look is walked before their eyes.</summary>
public sealed class MissionPassPopup : TallPopup
{
    /// <summary>Under which it is stored when the pass was last offered.</summary>
    public const string OfferDate = "AutoShowPopupBuyMissionPass";

    const float FirstLook = 0.5f, StretchTime = 0.6f, LongestJourney = 3;

    readonly MissionPassGameEvent pass;
    readonly ListView<int> list;
    readonly PlayerPin player;
    readonly PushButton next;

    /// <summary>The steps that the player has seen so far.</summary>
    int seen;

    /// <summary>The player is seen walking.</summary>
    Tween? stretch;

    public MissionPassPopup(MissionPassGameEvent pass)
    {
        this.pass = pass;
        seen = pass.Look();
        PlayerAt = PlaceOf(Shown.Position);
        Name = "MissionPass";
        var stretch = new Template<ListRow<int>>("stretch", () => new RoadRow(this));
        var checkPoint = new Template<ListRow<int>>("check point", () => new MissionPassCheckPointRow(this));
        var bank = new Template<ListRow<int>>("bank", () => new BonusBankRow(this));
        var end = Shown.Plan.CheckPoints.Length;
        Children =
        [
            Panel = new Box("road")
            {
                Anchor = Anchor.Fill,
                Children =
                [
                    new Skin(ArtOf("ground")),
                    // A stretch of road leads to the first check point and one away from the bank, which is as long as two.
                    list = new(place => place == end ? bank : place < 0 || place > end ? stretch : checkPoint)
                    {
                        Anchor = Anchor.Fill, Before = 182, Items = [.. Enumerable.Range(-1, end + 2), end + 2],
                    },
                    new Image(ArtOf("hedge-top")) { Y = 200, CatchesPointer = true },
                    new Ribbon(Shown.Plan.Data.RewardPassName, Look.Berry) { Y = 124, Size = new(780, 201) },
                    new RoundButton("icons/info", Look.Sky)
                    {
                        Position = new(-467, 76), OnClick = () => StateManager.I.Open(new MissionPassPanelInfo(Shown.Plan)),
                    },
                    new CloseButton { Position = new(467, 76), Size = new(98, 107), OnClick = Close },
                    new CoinCounter { Position = new(-140, 248), Zoom = 0.8f, Children = [new RewardTarget()] },
                    new TimeLeftSign(() => pass.TimeLeft is { } left ? TimeLeftText.Write(left) : "") { Position = new(152, 248) },
                    Sign("icons/gift-green", "For all", -356),
                    Sign("icons/mission-pass", "With pass", 316),
                    new Image(ArtOf("hedge-bottom")) { Y = 1775, CatchesPointer = true },
                    next = new("", Look.Honey) { Y = 1790, Size = new(627, 180), LetterSize = 64, OnClick = GoOn },
                ],
            },
        ];
        list.Add(player = new(this, list.Content));
        player.Arrive(Shown.Position);
        ShowNext();
    }

    /// <summary>How the player stands, as far as they have seen it.</summary>
    internal PassStanding Shown => pass.Standing with { Progress = pass.Progress with { Steps = seen } };

    /// <summary>Returns the picture of a part of the road. The art of a current feast replaces that of the season.</summary>
    internal string ArtOf(string part)
    {
        var standard = $"pass/{part}";
        return SeasonArt.Of(standard) is var festive && festive != standard ? festive : $"{pass.SeasonLook.Art}/{part}";
    }

    /// <summary>Where the player is seen: at a check point, counted from 0, or between two of them.</summary>
    internal float PlayerAt { get; private set; }

    /// <summary>Those in sight.</summary>
    IEnumerable<RoadRow> Rows => list.FindAll<RoadRow>().Where(row => row.IsActive);

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Sounds.I.Play("open_popup");
        BringIntoSight(Shown.Position);
        Run(Welcome());
        pass.CloseWithSeason(this);
    }

    internal Reward[] Claim(PassGift gift) => IsOnline() ? pass.Claim(gift) : [];

    internal Reward[] ClaimBank() => IsOnline() ? pass.ClaimBank() : [];

    static bool IsOnline()
    {
        if (TimeServerManager.CheckInternetConnection()) return true;
        NoInternetNotice.Show();
        return false;
    }

    static Box Sign(string icon, string text, float x) => new Image("pass/wood-sign")
    {
        Position = new(x, 324),
        Children =
        [
            new Image(icon) { Anchor = Anchor.Left, X = 34, Y = -10, Size = new(86, 86) },
            new Label(text, Look.Tag with { Size = 36, Top = "#5A2E0C" }) { Anchor = Anchor.Center, X = 30, Y = -4 },
        ],
    };

    /// <summary>On the last check point reached, or on the way from there to the next.</summary>
    static float PlaceOf(RoadPosition position) => position.Index - 1 + (position.IsComplete ? 0 : position.Share);

    IEnumerator<Wait> Welcome()
    {
        yield return Wait.Seconds(FirstLook);
        // The player may have been faster.
        yield return Wait.Until(() => StateManager.I.ShowingPopups[^1] == this);
        if (IsOfferDue) yield return Wait.For(Offer());
        yield return Wait.For(Travel());
    }

    /// <summary>Once a day, for whoever has come some way without the pass.</summary>
    bool IsOfferDue => pass.Standing is { IsActivePass: false, Position.Index: > 3, Progress.OpenCount: > 1 }
        && Checkout.I.IsOpen && TimeServerManager.Throttle.IsNewDay(OfferDate);

    /// <summary>Lasts until the player has decided. Whoever takes the pass sees its gifts light up.</summary>
    IEnumerator<Wait> Offer()
    {
        TimeServerManager.Throttle.Mark(OfferDate);
        yield return StateManager.I.Open(new MissionPassPanelShop(pass)).Closed;
        if (!pass.Standing.IsActivePass) yield break;
        Sounds.I.Play("sound_active_pass");
        Refresh(gap: 0.12f);
    }

    /// <summary>Whoever presses anywhere has seen enough of the way.</summary>
    protected override void OnFrame()
    {
        if (stretch is not { IsActive: true } || !Game.Pointers.WasPressed) return;
        seen = pass.Progress.Steps;
        stretch.Kill();
        Walk(PlaceOf(Shown.Position));
        BringIntoSight(Shown.Position);
    }

    /// <summary>The player walks from check point to check point, as far as they have come.</summary>
    IEnumerator<Wait> Travel()
    {
        if (seen == pass.Progress.Steps) yield break;
        player.SetOff();
        var seconds = MathF.Min(StretchTime, LongestJourney / MathF.Max(1, PlaceOf(pass.Standing.Position) - PlayerAt));
        while (seen < pass.Progress.Steps)
        {
            var from = Shown.Position;
            seen = Math.Min(pass.Progress.Steps, seen + from.Target - from.Current);
            BringIntoSight(Shown.Position, seconds);
            yield return stretch = Scope.Change(PlayerAt, PlaceOf(Shown.Position), seconds, Walk);
            if (Shown.Position.Index == from.Index) continue;
            Sounds.I.Play("Sparkle Pop");
            Refresh();
        }
        player.Arrive(Shown.Position);
    }

    void Walk(float place)
    {
        PlayerAt = place;
        foreach (var row in Rows) row.Walk();
    }

    /// <summary>Brings the player into sight, or the bank when the road is done.</summary>
    void BringIntoSight(RoadPosition position, float seconds = 0) => list.Center(position.Index + (position.IsComplete ? 1 : 0), seconds);

    /// <summary>Shows what has changed, one check point after the other.</summary>
    void Refresh(float gap = 0)
    {
        foreach (var (i, row) in Rows.OrderBy(row => row.Item).Index()) Scope.After(gap * i, row.Refresh);
        ShowNext();
    }

    void ShowNext() => (next.Text, next.Icon) = pass.Standing.IsActivePass ? ("PLAY", "") : ("GET THE PASS", "icons/mission-pass");

    void GoOn()
    {
        if (!pass.Standing.IsActivePass)
        {
            Run(Offer());
            return;
        }
        Close();
        IGameEventManager.I.Play();
    }
}
