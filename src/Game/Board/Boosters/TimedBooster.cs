using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A booster that is applied at the start of a 3D game. The player has a stock of them, or unlimited use for some time.</summary>
public sealed class TimedBooster : TimedReward, IPurchasableBooster
{
    /// <summary>Added to the clock by <see cref="ExtraTime"/>.</summary>
    public const int ExtraSeconds = 60;

    /// <summary>Triples removed by <see cref="Thunder"/>.</summary>
    public const int ThunderTriples = 2;

    public static readonly TimedBooster ExtraTime = new()
    {
        Key = "extraTime", Code = "ETime", RequiredLevel = 20, Icon = "icons/clock",
        Title = "More Time", Description = "One more minute on the clock.", LargePicture = "shop/time-large",
        ShopPopUp = "StateShopTime", Offer = new(290, "buyExtraTime", "timeBooster"), CreateAnimation = BoosterAnimation.CreateMoreTime,
        Event = "StartWithExtraTime",
    };

    public static readonly TimedBooster Thunder = new()
    {
        Key = "thunder", Code = "TTime", RequiredLevel = 15, Icon = "icons/thunder",
        Title = "Thunder", Description = "Clears two triples at the start.", LargePicture = "shop/thunder-large",
        ShopPopUp = "StateShopThunder", Offer = new(190, "buyThunder", "thunderBooster"), CreateAnimation = BoosterAnimation.CreateThunder,
        Event = "StartWithThunder",
    };

    /// <summary>In the order in which they are offered.</summary>
    public static IReadOnlyList<TimedBooster> All { get; } = [Thunder, ExtraTime];

    /// <summary>Level that unlocks it, counted from 1.</summary>
    public required int RequiredLevel { get; init; }
    public required string Title { get; init; }
    public required string Description { get; init; }
    /// <summary>Detailed picture for large sizes.</summary>
    public required string LargePicture { get; init; }
    public required string ShopPopUp { get; init; }
    public required BoosterOffer Offer { get; init; }
    public required Func<BoosterAnimation> CreateAnimation { get; init; }
    /// <summary>Analytics event of its use.</summary>
    public required string Event { get; init; }

    public Stock Stock => field ??= new(Title, Key, initialCount: 0);

    public bool IsLocked => Gameplay.I.Level < RequiredLevel;

    /// <summary>Whether the next game starts with it. The player's choice is stored; unlimited use overrides it.</summary>
    public bool IsActive
    {
        get => !IsLocked && (IsRunning || (Choice.Value && Stock.Count > 0));
        set => Choice.Value = value;
    }

    Stored<bool> Choice => field ??= new(Key + "IsActive", false, StorageScope.Progress);
}
