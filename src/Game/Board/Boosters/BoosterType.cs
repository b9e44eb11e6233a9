using Trillium.App;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A type of booster for use during a level. To add one, add a static field here.</summary>
public sealed class BoosterType : IPurchasableBooster
{
    /// <summary>Seconds for which <see cref="Shuffle"/> stops the clock on the 3D table.</summary>
    public const int FreezeSeconds = 10;

    static readonly List<BoosterType> all = [];

    public static readonly BoosterType TileReturn = new()
    {
        Key = "tileReturn", Code = "U", RequiredLevel = Constant.LvUnlockUndo,
        Title = "Undo", Description = "Returns the last tile in the holder to the board",
        ButtonPicture = "level/booster-undo", Icon = "icons/undo", LargePicture = "shop/undo-large",
        LessonKey = "QL_ShowUndo", CreateLesson = () => new UndoLesson(),
        Offer = new(900, "buyReturn", "tileReturn", "get free booster undo"), CreateAnimation = BoosterAnimation.CreateUndo,
        ShopPopUp = "StateShopTileReturn", Event = "Use_Undo", Sound = ("Bright Pop 1", 0.7f),
        CreateBehavior = level => new PUUndoBehavior(level), GetTableEffect = table => table.Undo,
    };

    public static readonly BoosterType Shuffle = new()
    {
        Key = "freeze", Code = "S", RequiredLevel = Constant.LvUnlockShuffle,
        Title = "Shuffle", Description = "Rearranges the tiles on the board",
        ButtonPicture = "level/booster-shuffle", Icon = "icons/shuffle", LargePicture = "shop/shuffle-large",
        LessonKey = "QL_ShowShuffle", CreateLesson = () => new BoosterLesson(Shuffle!, "<color=#2A8201>Shuffle</color> to rearrange tiles!"),
        Offer = new(1400, "buyFreeze", "freezeBooster", "get free booster shuffle"), CreateAnimation = BoosterAnimation.CreateShuffle,
        ShopPopUp = "StateShopShuffle", Event = "Use_Shuffle", Sound = ("shuffle", 0.7f),
        CreateBehavior = level => new PUShuffleBehavior(level), GetTableEffect = table => table.StopClock,
        TableLook = new("Frozen Clock", $"Stops the clock for {FreezeSeconds} seconds. In levels, it shuffles the tiles.", "icons/clock-frozen",
            "icons/clock-frozen", BoosterAnimation.CreateFrozenClock),
    };

    public static readonly BoosterType Hint = new()
    {
        Key = "hint", Code = "M", RequiredLevel = Constant.LvUnlockHint,
        Title = "Magnet", Description = "Collects three matching tiles",
        ButtonPicture = "level/booster-hint", Icon = "icons/magnet", LargePicture = "shop/magnet-large",
        LessonKey = "QL_ShowHint", CreateLesson = () => new BoosterLesson(Hint!, "<color=#2A8201>Magnet</color> collects a triple to empty slots!"),
        Offer = new(1400, "buyHint", "hintBooster", "get free booster magnet"), CreateAnimation = BoosterAnimation.CreateMagnet,
        ShopPopUp = "StateShopHint", Event = "Use_Hint", Sound = ("magnet", 0.7f),
        CreateBehavior = level => new PUHintBehavior(level), GetTableEffect = table => table.FetchTriple,
    };

    public static readonly BoosterType ExtraBox = new()
    {
        Key = "extraBox", Code = "E", RequiredLevel = Constant.LvUnlockExtraBox,
        Title = "Extra Slot", Description = "Adds one more slot to the holder, once per level",
        ButtonPicture = "level/booster-extra", Icon = "icons/extra-place", LargePicture = "shop/extra-large",
        LessonKey = "QL_ShowExtra", CreateLesson = () => new BoosterLesson(ExtraBox!, "Add 1 <color=#2A8201>Extra Slot</color> to the holder!"),
        Offer = new(1900, "buyextraBox", "extraBox", "get free booster extra slot"), CreateAnimation = BoosterAnimation.CreateExtraSlot,
        ShopPopUp = "StateShopExtraBox", Event = "Use_ExtraSlot", Sound = ("Collecting Points 1", 0.8f), IsOncePerLevel = true,
        CreateBehavior = level => new PUExtraSlotBehavior(level), GetTableEffect = table => table.AddSlot,
    };

    BoosterType() => all.Add(this);

    /// <summary>All types, in the order of their buttons.</summary>
    public static IReadOnlyList<BoosterType> AllBoosters => all;

    /// <summary>Storage key of the player's stock.</summary>
    public required string Key { get; init; }
    /// <summary>Identifies the booster in rewards and in the settings.</summary>
    public required string Code { get; init; }
    /// <summary>Number of the level that unlocks the booster, counted from 1.</summary>
    public required int RequiredLevel { get; init; }
    public required string Title { get; init; }
    public required string Description { get; init; }
    public required string ButtonPicture { get; init; }
    /// <summary>Small picture of the booster, without its button.</summary>
    public required string Icon { get; init; }
    /// <summary>Detailed picture for large sizes.</summary>
    public required string LargePicture { get; init; }
    /// <summary>Storage key for whether the player has completed the lesson on this booster.</summary>
    public required string LessonKey { get; init; }
    public required Func<Tutorial> CreateLesson { get; init; }
    public required string ShopPopUp { get; init; }
    public required BoosterOffer Offer { get; init; }
    public required Func<BoosterAnimation> CreateAnimation { get; init; }
    /// <summary>Name of the analytics event for the use of this booster.</summary>
    public required string Event { get; init; }
    /// <summary>Default sound when the booster is used.</summary>
    public required (string Name, float Volume) Sound { get; init; }
    /// <summary>Whether the booster has no further effect in a level in which it was used.</summary>
    public bool IsOncePerLevel { private get; init; }
    /// <summary>Creates the object that applies this booster in a level.</summary>
    public required Func<LevelController, PUBehavior> CreateBehavior { get; init; }
    /// <summary>Returns the effect of this booster in the 3D game, where pieces lie on a table.</summary>
    public required Func<IBoosterTable, TableEffect> GetTableEffect { get; init; }

    /// <summary>What the player sees of the booster on the 3D table, if it has a different effect there.</summary>
    public BoosterLook? TableLook { get; init; }

    public BoosterLook GetLook(bool isOnTable) =>
        isOnTable && TableLook is not null ? TableLook : new(Title, Description, Icon, LargePicture, CreateAnimation);

    /// <summary>Whether players who have none left can buy the booster during a level.</summary>
    /// <param name="hasEffect">Whether it would have an effect now.</param>
    public bool IsForSale(bool hasEffect) => hasEffect || !IsOncePerLevel;

    public Stock Stock => field ??= new(Title, Key, initialCount: 3);

    /// <summary>The reward that grants this booster.</summary>
    public RewardKind Reward => field ??= RewardKind.FromStock(Stock, Code, Icon, LargePicture);

    public override string ToString() => Title;
}
