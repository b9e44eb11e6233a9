using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The bar with the booster buttons. A booster is subtracted from the stock when it acts, not when it is tapped.</summary>
public sealed class PUUIController : Box
{
    /// <summary>Seconds between two checks whether the boosters have an effect.</summary>
    const float CheckInterval = 0.2f;

    /// <summary>The checks end this many seconds after the last press, because the board is at rest by then.</summary>
    const float MaxChangeTime = 8;

    readonly PUUIBehavior[] buttons;
    IBoosterTarget? level;
    double lastPress;

    /// <summary>The button whose booster is flying and not subtracted from the stock yet.</summary>
    PUUIBehavior? pendingButton;

    /// <param name="boosters">Boosters in the order of their buttons.</param>
    /// <param name="isOnTable">Whether the boosters are used in a 3D game on the table.</param>
    public PUUIController(IEnumerable<BoosterType> boosters, bool isOnTable = false) : base("Boosters")
    {
        Size = new(1036, 200);
        buttons = [.. boosters.Select(booster => new PUUIBehavior(booster, isOnTable))];
        Children = [new Row { Anchor = Anchor.Center, Gap = 48, MinGap = 8, ShrinksToFit = true, Children = buttons }];
        foreach (var button in buttons) button.Clicked += () => OnButtonClicked(button);
    }

    public event Action<BoosterType>? BoosterUsed;

    /// <summary>Whether a booster's icon is moving. Meanwhile, no other booster can be used.</summary>
    public bool IsUsingBooster { get; private set; }

    /// <summary>Returns the button of a booster.</summary>
    public PUUIBehavior GetPanel(BoosterType booster) => Array.Find(buttons, button => button.Booster == booster)!;

    /// <summary>Connects the buttons to a new level.</summary>
    public void OnLevelStarted(IBoosterTarget newLevel)
    {
        (level, lastPress) = (newLevel, Game.Clock.Real);
        foreach (var button in buttons)
        {
            button.IsLocked = GameData.LevelNumber < button.Booster.RequiredLevel;
            button.IsTaught = null;
        }
        RedrawPanels();
    }

    /// <summary>Makes one booster free for a lesson and disables the others. Null disables all.</summary>
    public void OnTutorial(BoosterType? taughtBooster)
    {
        foreach (var button in buttons) button.IsTaught = button.Booster == taughtBooster;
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
            button.Redraw(button.Booster.Stock.Count - (button == pendingButton ? 1 : 0), level.CanUsePU(button.Booster));
    }

    /// <summary>Uses a booster that was earned during the level, if that is possible now.</summary>
    public void UseEarnedBooster(RewardKind reward)
    {
        if (Array.Find(buttons, button => button.Booster.Reward == reward) is { } button && CanUse(button)) StartUse(button);
    }

    protected override void OnCreate()
    {
        StockChanges.I.Reported += _ => RedrawUnlessCovered();
        StateManager.I.PopUpClosing += _ => RedrawPanels();
        Scope.Every(CheckInterval, () =>
        {
            if (level is not { Level.IsAlive: true } current || Game.Clock.Real - lastPress > MaxChangeTime) return;
            if (Array.Exists(buttons, button => button.HasEffect != current.CanUsePU(button.Booster))) RedrawUnlessCovered();
        });
    }

    protected override void OnFrame()
    {
        if (Game.Pointers.WasPressed) lastPress = Game.Clock.Real;
    }

    /// <summary>Redraws the buttons, but not behind a popup: the player should see the number rise.</summary>
    void RedrawUnlessCovered()
    {
        if (!StateManager.I.IsPopUpShowing) RedrawPanels();
    }

    void OnButtonClicked(PUUIBehavior button)
    {
        // A double click on the last booster of its kind would open the shop.
        if (IsUsingBooster || level is not { IsUndecided: true }) return;
        if (button.IsTaught != true && button.Booster.Stock.Count <= 0 && button.Booster.IsForSale(level.CanUsePU(button.Booster)))
            StateManager.I.LoadPopup(button.Booster.ShopPopUp);
        else if (CanUse(button)) StartUse(button);
        else if (!level.IsBusy) button.ShowRejected();
    }

    /// <summary>Does not check the player's stock.</summary>
    bool CanUse(PUUIBehavior button) => !IsUsingBooster && level is { IsUndecided: true, IsBusy: false } && level.CanUsePU(button.Booster);

    void StartUse(PUUIBehavior button) => level!.Level.Run(Use(button, level));

    /// <summary>Animates the icon and tries to use the booster.</summary>
    IEnumerator<Wait> Use(PUUIBehavior button, IBoosterTarget level)
    {
        var icon = FindParent<Canvas>()!.Add(new FlyingBooster(button.LargePicture, button.Icon));
        IsUsingBooster = true;
        pendingButton = button.IsTaught == true ? null : button;
        button.Icon.Alpha = 0;
        RedrawPanels();
        // Undo would return a tile that is taken while its icon still flies, not the one that the player has taken by mistake.
        using var shield = button.Booster == BoosterType.TileReturn ? StateManager.I.EnableShield() : null;
        try
        {
            yield return Wait.For(level.AnimateAndUse(button.Booster, icon, () => Apply(button, level)));
        }
        finally
        {
            icon.Destroy();
            IsUsingBooster = false;
            pendingButton = null;
            button.Icon.Alpha = 1;
            button.Icon.Appear();
            RedrawPanels();
        }
    }

    bool Apply(PUUIBehavior button, IBoosterTarget level)
    {
        if (!level.UsePowerUp(button.Booster))
        {
            button.ShowRejected();
            return false;
        }
        pendingButton = null;
        if (button.IsTaught != true) button.Booster.Stock.Change(-1, "used");
        BoosterUsed?.Invoke(button.Booster);
        return true;
    }
}
