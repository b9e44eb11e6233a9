using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Shows the road of the mission pass. Animates the steps won since the player last opened it.</summary>
public sealed class MissionPassPopup : TallPopup
{
    /// <summary>Key of the stored date on which the pass was last offered.</summary>
    public const string OfferDateKey = "AutoShowPopupBuyMissionPass";

    const float StartDelay = 0.5f, MaxTimePerCheckPoint = 0.6f, MaxWalkTime = 3;

    readonly MissionPassGameEvent pass;
    readonly ListView<int> list;
    readonly PlayerPin playerPin;
    readonly PushButton mainButton;

    /// <summary>Number of steps that the road shows. The animation raises it to the player's steps.</summary>
    int shownSteps;

    /// <summary>Animation that moves the player along the road.</summary>
    Tween? walkTween;

    public MissionPassPopup(MissionPassGameEvent pass)
    {
        this.pass = pass;
        shownSteps = pass.RecordOpening();
        PlayerPosition = GetPinPosition(ShownState.Position);
        Name = "MissionPass";
        var roadTemplate = new Template<ListRow<int>>("stretch", () => new RoadRow(this));
        var checkPointTemplate = new Template<ListRow<int>>("check point", () => new MissionPassCheckPointRow(this));
        var bankTemplate = new Template<ListRow<int>>("bank", () => new BonusBankRow(this));
        var bankIndex = ShownState.Plan.CheckPoints.Length;
        Children =
        [
            new Skin(GetPictureName("ground")),
            // The first and the last row show only the road. The index after the bank's is left out, because the bank's row is as high as
            // two.
            list = new(index => index == bankIndex ? bankTemplate : index < 0 || index > bankIndex ? roadTemplate : checkPointTemplate)
            {
                Anchor = Anchor.Fill, SpaceBefore = 182, Items = [.. Enumerable.Range(-1, bankIndex + 2), bankIndex + 2],
            },
            new Image(GetPictureName("hedge-top")) { Y = 200, CatchesPointer = true, ContinuesAtSides = true },
            new Ribbon(ShownState.Plan.Data.RewardPassName, Look.Berry) { Y = 124, Size = new(780, 201) },
            new RoundButton("icons/info", Look.Sky)
            {
                Position = new(-467, 76), OnClick = () => StateManager.I.Open(new MissionPassPanelInfo(ShownState.Plan)),
            },
            new CloseButton { Position = new(467, 76), Size = new(98, 107), OnClick = Close },
            new CoinCounter { Position = new(-140, 248), Zoom = 0.8f, Children = [new RewardTarget()] },
            new TimeLeftSign(() => pass.TimeLeft is { } left ? TimeLeftText.Format(left) : "") { Position = new(152, 248) },
            CreateSign("icons/gift-green", "For all", -356),
            CreateSign("icons/mission-pass", "With pass", 316),
            new Image(GetPictureName("hedge-bottom")) { Y = 1775, CatchesPointer = true, ContinuesAtSides = true },
            mainButton = new("", Look.Honey) { Y = 1790, Size = new(627, 180), FontSize = 64, OnClick = OnMainButton },
        ];
        list.Add(playerPin = new(this, list.Content));
        playerPin.ShowProgress(ShownState.Position);
        UpdateButton();
    }

    /// <summary>The player's state on the road, as far as the animation has shown it.</summary>
    internal PassState ShownState => pass.State with { Progress = pass.Progress with { Steps = shownSteps } };

    /// <summary>Returns the name of a picture for a part of the road. Pictures of a holiday such as Christmas take precedence.</summary>
    internal string GetPictureName(string part)
    {
        var standard = $"pass/{part}";
        return SeasonArt.FindPicture(standard) is var festive && festive != standard ? festive : $"{pass.SeasonTheme.Folder}/{part}";
    }

    /// <summary>Position of the player's pin: the index of a checkpoint, or a fraction between two of them.</summary>
    internal float PlayerPosition { get; private set; }

    /// <summary>The rows in or near the visible area.</summary>
    IEnumerable<RoadRow> Rows => list.FindAll<RoadRow>().Where(row => row.IsActive);

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        Sounds.I.Play("open_popup");
        ScrollTo(ShownState.Position);
        Run(RunOpeningSequence());
        pass.CloseWithSeason(this);
    }

    internal Reward[] Claim(PassGift gift) => EnsureOnline() ? pass.Claim(gift) : [];

    internal Reward[] ClaimBank() => EnsureOnline() ? pass.ClaimBank() : [];

    static bool EnsureOnline()
    {
        if (TimeServerManager.CheckInternetConnection()) return true;
        NoInternetNotice.Show();
        return false;
    }

    static Box CreateSign(string icon, string text, float x) => new Image("pass/wood-sign")
    {
        Position = new(x, 324),
        Children =
        [
            new Image(icon) { Anchor = Anchor.Left, X = 34, Y = -10, Size = new(86, 86) },
            new Label(text, Look.SmallText with { Size = 36, Top = "#5A2E0C" }) { Anchor = Anchor.Center, X = 30, Y = -4 },
        ],
    };

    static float GetPinPosition(RoadPosition position) => position.Index - 1 + (position.IsComplete ? 0 : position.Fraction);

    IEnumerator<Wait> RunOpeningSequence()
    {
        yield return Wait.Seconds(StartDelay);
        // Wait if the player has already opened another popup.
        yield return Wait.Until(() => StateManager.I.ShowingPopups[^1] == this);
        if (IsOfferDue) yield return Wait.For(OfferPass());
        yield return Wait.For(WalkToCurrentPosition());
    }

    /// <summary>Whether to offer the pass: at most once a day, to players who have reached several checkpoints without it.</summary>
    bool IsOfferDue => pass.State is { IsActivePass: false, Position.Index: > 3, Progress.OpenCount: > 1 }
        && Checkout.I.IsOpen && TimeServerManager.Throttle.IsNewDay(OfferDateKey);

    /// <summary>Offers the pass and waits for the player's decision.</summary>
    IEnumerator<Wait> OfferPass()
    {
        TimeServerManager.Throttle.RecordNow(OfferDateKey);
        yield return StateManager.I.Open(new MissionPassPanelShop(pass)).Closed;
        if (!pass.State.IsActivePass) yield break;
        Sounds.I.Play("sound_active_pass");
        Refresh(secondsBetweenRows: 0.12f);
    }

    /// <summary>A tap anywhere skips the walking animation.</summary>
    protected override void OnFrame()
    {
        if (walkTween is not { IsActive: true } || !Game.Pointers.WasPressed) return;
        shownSteps = pass.Progress.Steps;
        walkTween.Kill();
        MovePlayer(GetPinPosition(ShownState.Position));
        // A gift that the player has just pressed must not move away before the click is complete.
        if (!Game.Pointers.Touches.Any(touch => touch.Control?.FindParent<RoadRow>() is not null)) ScrollTo(ShownState.Position);
    }

    /// <summary>Moves the player's pin from checkpoint to checkpoint up to their current position.</summary>
    IEnumerator<Wait> WalkToCurrentPosition()
    {
        if (shownSteps == pass.Progress.Steps) yield break;
        playerPin.HideProgress();
        var seconds = MathF.Min(MaxTimePerCheckPoint, MaxWalkTime / MathF.Max(1, GetPinPosition(pass.State.Position) - PlayerPosition));
        while (shownSteps < pass.Progress.Steps)
        {
            var from = ShownState.Position;
            shownSteps = Math.Min(pass.Progress.Steps, shownSteps + from.Target - from.Current);
            ScrollTo(ShownState.Position, seconds);
            yield return walkTween = Scope.Change(PlayerPosition, GetPinPosition(ShownState.Position), seconds, MovePlayer);
            if (ShownState.Position.Index == from.Index) continue;
            Sounds.I.Play("Sparkle Pop");
            Refresh();
        }
        playerPin.ShowProgress(ShownState.Position);
    }

    void MovePlayer(float position)
    {
        PlayerPosition = position;
        foreach (var row in Rows) row.UpdateWalkedRoad();
    }

    /// <summary>Scrolls to the player, or to the bank at the end of the road.</summary>
    void ScrollTo(RoadPosition position, float seconds = 0) => list.Center(position.Index + (position.IsComplete ? 1 : 0), seconds);

    /// <summary>Updates the rows and the main button.</summary>
    void Refresh(float secondsBetweenRows = 0)
    {
        foreach (var (i, row) in Rows.OrderBy(row => row.Item).Index()) Scope.After(secondsBetweenRows * i, row.Refresh);
        UpdateButton();
    }

    void UpdateButton() => (mainButton.Text, mainButton.Icon) = pass.State.IsActivePass ? ("PLAY", "") : ("GET THE PASS", "icons/mission-pass");

    void OnMainButton()
    {
        if (!pass.State.IsActivePass)
        {
            Run(OfferPass());
            return;
        }
        Close();
        IGameEventManager.I.Play();
    }
}
