using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A booster that is applied at the start of a 3D game. The player has a stock of them, or unlimited use for some time.</summary>
public sealed class TimedBooster : TimedReward, IPurchasableBooster
{
    /// <summary>Seconds that <see cref="ExtraTime"/> adds to the clock.</summary>
    public const int ExtraSeconds = 60;

    /// <summary>Number of triples that <see cref="Thunder"/> removes.</summary>
    public const int ThunderTriples = 2;

    public static readonly TimedBooster ExtraTime = new()
    {
        Key = "extraTime", Code = "ETime", RequiredLevel = 20, Icon = "icons/clock",
        Title = "More Time", Description = "One more minute on the clock", LargePicture = "shop/time-large",
        ShopPopUp = "StateShopTime", Offer = new(290, "buyExtraTime", "timeBooster"), CreateAnimation = BoosterAnimation.CreateMoreTime,
        Event = "StartWithExtraTime",
    };

    public static readonly TimedBooster Thunder = new()
    {
        Key = "thunder", Code = "TTime", RequiredLevel = 15, Icon = "icons/thunder",
        Title = "Thunder", Description = "Clears two triples at the start", LargePicture = "shop/thunder-large",
        ShopPopUp = "StateShopThunder", Offer = new(190, "buyThunder", "thunderBooster"), CreateAnimation = BoosterAnimation.CreateThunder,
        Event = "StartWithThunder",
    };

    /// <summary>All boosters of this type, in the order in which they are offered.</summary>
    public static IReadOnlyList<TimedBooster> All { get; } = [Thunder, ExtraTime];

    /// <summary>Number of the level that unlocks the booster, counted from 1.</summary>
    public required int RequiredLevel { get; init; }
    public required string Title { get; init; }
    public required string Description { get; init; }
    /// <summary>Detailed picture for large sizes.</summary>
    public required string LargePicture { get; init; }
    public required string ShopPopUp { get; init; }
    public required BoosterOffer Offer { get; init; }
    public required Func<BoosterAnimation> CreateAnimation { get; init; }
    /// <summary>Name of the analytics event for the use of this booster.</summary>
    public required string Event { get; init; }

    public BoosterLook GetLook(bool isOnTable) => new(Title, Description, Icon, LargePicture, CreateAnimation);

    public Stock Stock => field ??= new(Title, Key, initialCount: 0);

    public bool IsLocked => Gameplay.I.Level < RequiredLevel;

    /// <summary>Whether the next 3D game starts with this booster.</summary>
    public bool IsActive
    {
        get => !IsLocked && (IsRunning || (IsChosen.Value && Stock.Count > 0));
        set => IsChosen.Value = value;
    }

    Stored<bool> IsChosen => field ??= new(Key + "IsActive", false, StorageScope.LocalProgress);
}
