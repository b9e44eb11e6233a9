using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The boosters at the player's hand. A tap sends one's icon to where it acts, and it is paid for in the moment in which it does.</summary>
public sealed class PUUIController : Box
{
    readonly PUUIBehavior[] buttons;
    IBoosterField? level;

    /// <summary>On its way and not paid for yet.</summary>
    PUUIBehavior? underWay;

    /// <param name="boosters">However many: they move together, and shrink when that is not enough.</param>
    /// <param name="icons">Those of boosters that do something else here than on the board.</param>
    public PUUIController(IEnumerable<BoosterType> boosters, params IReadOnlyList<(BoosterType Booster, string Icon)> icons) : base("Boosters")
    {
        Size = new(1036, 200);
        buttons = [.. boosters.Select(booster =>
            new PUUIBehavior(booster, icons.FirstOrDefault(own => own.Booster == booster).Icon ?? booster.Icon))];
        Children = [new Row { Anchor = Anchor.Center, Gap = 48, LeastGap = 8, Shrinks = true, Children = buttons }];
        foreach (var button in buttons) button.Clicked += () => OnButtonClicked(button);
    }

    /// <summary>A booster has acted.</summary>
    public event Action<BoosterType>? BoosterUsed;

    /// <summary>A booster's icon is in the air. Until it has arrived no other can be used.</summary>
    public bool IsUsingBooster { get; private set; }

    public PUUIBehavior GetPanel(BoosterType booster) => Array.Find(buttons, button => button.Booster == booster)!;

    /// <summary>Takes up a new level.</summary>
    public void OnLevelStarted(IBoosterField started)
    {
        level = started;
        foreach (var button in buttons)
        {
            button.IsLocked = GameData.GetCurrentLevel() + 1 < button.Booster.RequiredLevel;
            button.IsTaught = null;
        }
        started.OnChange(RedrawPanels);
        RedrawPanels();
    }

    /// <summary>Lets a lesson point at one booster, which costs nothing meanwhile, or at none. The others cannot be touched.</summary>
    public void OnTutorial(BoosterType? taught)
    {
        foreach (var button in buttons) button.IsTaught = button.Booster == taught;
        RedrawPanels();
    }

    public void CompleteTutorial()
    {
        foreach (var button in buttons) button.IsTaught = null;
        RedrawPanels();
    }

    public void RedrawPanels()
    {
        if (level is not { Level.IsAlive: true }) return;
        foreach (var button in buttons)
            button.Redraw(button.Booster.Stock.Count - (button == underWay ? 1 : 0), level.CanUsePU(button.Booster));
    }

    /// <summary>One was earned in the middle of a level: it is used at once if it would do something.</summary>
    public void UseAtOnce(RewardKind earned)
    {
        if (Array.Find(buttons, button => button.Booster.Reward == earned) is { } button && CanUse(button)) Send(button);
    }

    protected override void OnCreate()
    {
        Bookings.I.Booked += _ => OnCountChanged();
        StateManager.I.PopUpClosing += _ => RedrawPanels();
    }

    /// <summary>What a popup has brought is counted up when it closes, for then it can be seen.</summary>
    void OnCountChanged()
    {
        if (!StateManager.I.IsPopUpShowing) RedrawPanels();
    }

    void OnButtonClicked(PUUIBehavior button)
    {
        if (level is not { IsOpen: true }) return;
        if (button.IsTaught != true && button.Booster.Stock.Count <= 0) StateManager.I.LoadPopup(button.Booster.Shop);
        else if (CanUse(button)) Send(button);
        else if (!IsUsingBooster && !level.IsBusy) button.Refuse();
    }

    bool CanUse(PUUIBehavior button) =>
        !IsUsingBooster && level is { IsOpen: true, IsBusy: false } && level.CanUsePU(button.Booster);

    void Send(PUUIBehavior button) => level!.Level.Run(Use(button, level));

    /// <summary>From the tap to the end of the flight. When the level is left meanwhile, nothing was used and nothing is paid.</summary>
    IEnumerator<Wait> Use(PUUIBehavior button, IBoosterField level)
    {
        var icon = Above<Canvas>()!.Add(new FlyingBooster(button.Booster, button.Icon));
        IsUsingBooster = true;
        underWay = button.IsTaught == true ? null : button;
        button.Icon.Alpha = 0;
        RedrawPanels();
        try
        {
            yield return Wait.For(level.Fly(button.Booster, icon, () => Act(button, level)));
        }
        finally
        {
            icon.Destroy();
            IsUsingBooster = false;
            underWay = null;
            button.Icon.Alpha = 1;
            button.Icon.Appear();
            RedrawPanels();
        }
    }

    bool Act(PUUIBehavior button, IBoosterField level)
    {
        if (!level.UsePowerUp(button.Booster))
        {
            button.Refuse();
            return false;
        }
        underWay = null;
        if (button.IsTaught != true) button.Booster.Stock.Change(-1, "used");
        BoosterUsed?.Invoke(button.Booster);
        return true;
    }
}
