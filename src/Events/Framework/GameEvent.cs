using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Base class of live events. New events derive from <see cref="SeasonalEvent{TConfig, TProgress}"/>.</summary>
public abstract class GameEvent(GameEventInfo info) : Feature
{
    public GameEventInfo Info => info;

    /// <summary>Reward boxes that the player has earned in its seasons and not claimed yet.</summary>
    internal virtual IEnumerable<PendingBox> PendingBoxes => [];

    /// <summary>Local date, from a time server if one can be reached, so that changing the device's clock has no effect. Null while it is unknown:
    /// then no season may begin or end.</summary>
    public static DateTime? Now => TimeServerManager.I.KnownDateTime;

    /// <summary>Level number that unlocks the event, as shown to the player.</summary>
    public virtual int LevelRequired => 1;

    public bool IsLocked => IGameEventManager.I.GetCurrentLevel() < LevelRequired;

    /// <summary>Whether the event is running, the player's level is high enough, and there is a network.</summary>
    public bool CanTakePart => IsEnableInHomeUI && !IsLocked && TimeServerManager.CheckInternetConnection();

    public override HomeButton Button => new(BuildIcon, info.Name, Open)
    {
        IsShown = () => IsEnableInHomeUI,
        Text = () => IsLocked ? $"Level {LevelRequired}" : ButtonText,
        BadgeCount = () => IsLocked ? 0 : BadgeCount,
        IsLocked = () => IsLocked,
    };

    /// <summary>Whether its button is shown on the home screen.</summary>
    public abstract bool IsEnableInHomeUI { get; }

    /// <summary>Text below its home button, updated every second.</summary>
    protected virtual string ButtonText => info.Name;

    /// <summary>Number on the badge of its home button: things to claim or to do.</summary>
    protected virtual int BadgeCount => 0;

    /// <summary>Creates the picture on its home button.</summary>
    protected abstract Box BuildIcon();

    /// <summary>Opens its popup. Only called with a network, and when the player's level is high enough.</summary>
    protected abstract void Show();

    /// <summary>Called when its home button is tapped.</summary>
    public void Open()
    {
        if (!IsEnableInHomeUI) return;
        if (IsLocked) Toast.Show($"Unlock at Level {LevelRequired}");
        else if (TimeServerManager.CheckInternetConnection()) Show();
        else NoInternetNotice.Show();
    }

    /// <summary>Whether there is a season that the player has joined or may join.</summary>
    internal virtual bool HasSeason => false;

    /// <summary>Called when the remote settings have been fetched.</summary>
    internal abstract void FetchConfig();

    /// <summary>Called every second while the date is known, except during a level if the event has a season.</summary>
    internal abstract void Update(DateTime now);
}
