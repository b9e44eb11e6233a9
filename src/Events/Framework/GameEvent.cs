using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Base class of live events. New events derive from <see cref="SeasonalEvent{TConfig, TProgress}"/>.</summary>
public abstract class GameEvent(GameEventInfo info) : Feature
{
    public GameEventInfo Info => info;

    /// <summary>Reward boxes that the player has earned in seasons of this event and not claimed yet.</summary>
    internal virtual IEnumerable<PendingBox> PendingBoxes => [];

    /// <summary>Local date and time, from a time server if possible. Null while unknown.</summary>
    public static DateTime? Now => TimeServerManager.I.KnownDateTime;

    /// <summary>Level that the player must reach to unlock the event, counted from 1.</summary>
    public virtual int LevelRequired => 1;

    public bool IsLocked => IGameEventManager.I.GetCurrentLevel() < LevelRequired;

    /// <summary>Whether the player can open the event now. False without a network.</summary>
    public bool IsAvailable => IsEnableInHomeUI && !IsLocked && IsOnline;

    public override HomeButton Button => new(BuildIcon, info.Name, Open)
    {
        IconKey = () => IconKey,
        IsShown = () => IsEnableInHomeUI,
        Title = () => Title,
        Text = () => IsLocked ? $"Level {LevelRequired}" : ButtonText,
        BadgeCount = () => IsLocked ? 0 : BadgeCount,
        IsLocked = () => IsLocked,
        IsGrey = () => !IsOnline,
    };

    /// <summary>Title of the event's popup.</summary>
    public virtual string Title => info.Name;

    /// <summary>Whether the event's button is shown on the home screen.</summary>
    public abstract bool IsEnableInHomeUI { get; }

    /// <summary>Whether the event can be opened as far as the network is concerned. If not, its button is grey.</summary>
    protected virtual bool IsOnline => TimeServerManager.CheckInternetConnection();

    /// <summary>Text on the unlocked event's button on the home screen, updated every second.</summary>
    protected virtual string ButtonText => info.Name;

    /// <summary>Number on the badge of the event's button: how many things the player can claim or do. 0 for none.</summary>
    protected virtual int BadgeCount => 0;

    /// <summary>Creates the picture on the event's button.</summary>
    protected abstract Box BuildIcon();

    /// <inheritdoc cref="HomeButton.IconKey"/>
    protected virtual object? IconKey => null;

    /// <summary>Opens the event's popup. Called only if there is a network and the player's level is high enough.</summary>
    protected abstract void Show();

    /// <summary>Opens the event, or tells the player why not. Does nothing if the event's button is hidden.</summary>
    public void Open()
    {
        if (!IsEnableInHomeUI) return;
        if (IsLocked) Toast.Show($"Unlock at Level {LevelRequired}");
        else if (IsOnline) Show();
        else NoInternetNotice.Show();
    }

    /// <summary>Whether there is a season that the player has joined or may join.</summary>
    internal virtual bool HasSeason => false;

    /// <summary>Called after an attempt to fetch the settings.</summary>
    internal abstract void ReadConfig();

    /// <summary>Begins, changes and ends seasons. Not called during a level if the event has a season.</summary>
    internal abstract void Update(DateTime now);
}
