using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>A live event as all others see it. An event of its own derives from <see cref="SeasonalEvent{TConfig, TProgress}"/>.</summary>
public abstract class GameEvent(GameEventInfo info) : Feature
{
    public GameEventInfo Info => info;

    /// <summary>What the player has earned in its seasons and not opened yet.</summary>
    internal virtual IEnumerable<OwedBox> Boxes => [];

    /// <summary>The local date that nobody can move by setting a clock; null while it is not known yet, and then nothing may begin or end.</summary>
    public static DateTime? Now => TimeServerManager.I.Known;

    /// <summary>The level that the player has to reach for it, counted as they see it.</summary>
    public virtual int LevelRequired => 1;

    public bool IsLocked => IGameEventManager.I.GetCurrentLevel() < LevelRequired;

    /// <summary>Whether the player can take part now: it runs, their level is high enough, and there is a network.</summary>
    public bool IsWithinReach => IsEnableInHomeUI && !IsLocked && TimeServerManager.CheckInternetConnection();

    public override HomeDoor Door => new(BuildIcon, info.Name, Open)
    {
        IsShown = () => IsEnableInHomeUI,
        Text = () => IsLocked ? $"Level {LevelRequired}" : ButtonText,
        News = () => IsLocked ? 0 : Waiting,
        IsLocked = () => IsLocked,
    };

    /// <summary>Whether its button stands on the home screen.</summary>
    public abstract bool IsEnableInHomeUI { get; }

    /// <summary>Below its button, looked at every second.</summary>
    protected virtual string ButtonText => info.Name;

    /// <summary>How many things wait behind its button.</summary>
    protected virtual int Waiting => 0;

    /// <summary>The picture on its button.</summary>
    protected abstract Box BuildIcon();

    /// <summary>Opens its popup. Only called with a network, and when the player's level is high enough.</summary>
    protected abstract void Show();

    /// <summary>What a tap on its button does.</summary>
    public void Open()
    {
        if (!IsEnableInHomeUI) return;
        if (IsLocked) Hint.Show($"Unlock at Level {LevelRequired}");
        else if (TimeServerManager.CheckInternetConnection()) Show();
        else NoInternetNotice.Show();
    }

    /// <summary>Whether the player is in one, or may join it.</summary>
    internal virtual bool HasSeason => false;

    /// <summary>The settings were fetched.</summary>
    internal abstract void FetchConfig();

    /// <summary>Comes every second in which the time is known, but not while a level is played in a season.</summary>
    internal abstract void Update(DateTime now);
}
