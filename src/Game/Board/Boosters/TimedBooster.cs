using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A helper with which a game on the table begins. The player has some of them, and for a time as many as are wanted.</summary>
public sealed class TimedBooster : TimedReward, ISoldBooster
{
    /// <summary>What <see cref="ExtraTime"/> adds to the clock.</summary>
    public const int ExtraSeconds = 60;

    /// <summary>What <see cref="Thunder"/> clears away.</summary>
    public const int StruckTriples = 2;

    public static readonly TimedBooster ExtraTime = new()
    {
        Key = "extraTime", Code = "ETime", RequiredLevel = 20, Icon = "icons/clock",
        Title = "More Time", Description = "One minute more on the clock.", LargePicture = "shop/time-large",
        Shop = "StateShopTime", Offer = new(290, "buyExtraTime", "timeBooster"), Stage = BoosterStage.MoreTime, Event = "StartWithExtraTime",
    };

    public static readonly TimedBooster Thunder = new()
    {
        Key = "thunder", Code = "TTime", RequiredLevel = 15, Icon = "icons/thunder",
        Title = "Thunder", Description = "Strikes two triples at the start.", LargePicture = "shop/thunder-large",
        Shop = "StateShopThunder", Offer = new(190, "buyThunder", "thunderBooster"), Stage = BoosterStage.Thunder, Event = "StartWithThunder",
    };

    /// <summary>In the order in which they are offered.</summary>
    public static IReadOnlyList<TimedBooster> All { get; } = [Thunder, ExtraTime];

    /// <summary>The level that unlocks it, as the player sees it.</summary>
    public required int RequiredLevel { get; init; }
    public required string Title { get; init; }
    public required string Description { get; init; }
    /// <summary>Drawn to fill a card.</summary>
    public required string LargePicture { get; init; }
    public required string Shop { get; init; }
    public required BoosterOffer Offer { get; init; }
    public required Func<BoosterStage> Stage { get; init; }
    /// <summary>How its use is told.</summary>
    public required string Event { get; init; }

    public Stock Stock => field ??= new(Title, Key, first: 0);

    public bool IsLocked => Gameplay.I.Level < RequiredLevel;

    /// <summary>Whether the next game begins with it. The choice is remembered; while it costs nothing it is always there.</summary>
    public bool IsActive
    {
        get => !IsLocked && (IsRunning || (Choice.Value && Stock.Count > 0));
        set => Choice.Value = value;
    }

    Stored<bool> Choice => field ??= new(Key + "IsActive", false, Fate.Progress);
}
