using Trillium.App;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A helper that players collect and use on the board, with all that belongs to its kind. A new one is one more entry here.</summary>
public sealed class BoosterType : ISoldBooster
{
    static readonly List<BoosterType> all = [];

    public static readonly BoosterType TileReturn = new()
    {
        Key = "tileReturn", Code = "U", RequiredLevel = Constant.LvUnlockUndo,
        Title = "Undo", Description = "Returns the last tile in the holder to the board.",
        Button = "level/booster-undo", Icon = "icons/undo", LargePicture = "shop/undo-large",
        LessonKey = "QL_ShowUndo", Lesson = () => new UndoLesson(),
        Offer = new(900, "buyReturn", "tileReturn", "get free booster undo"), Stage = BoosterStage.Undo,
        Shop = "StateShopTileReturn", Event = "Use_Undo", Sound = ("Bright Pop 1", 0.7f),
        Behavior = level => new PUUndoBehavior(level), OnTable = table => table.Undo,
    };

    public static readonly BoosterType Shuffle = new()
    {
        Key = "freeze", Code = "S", RequiredLevel = Constant.LvUnlockShuffle,
        Title = "Shuffle", Description = "Rearranges the tiles on the board.",
        Button = "level/booster-shuffle", Icon = "icons/shuffle", LargePicture = "shop/shuffle-large",
        LessonKey = "QL_ShowShuffle", Lesson = () => new BoosterLesson(Shuffle!, "<color=#2A8201>Shuffle</color> to rearrange tiles!"),
        Offer = new(1400, "buyFreeze", "freezeBooster", "get free booster shuffle"), Stage = BoosterStage.Shuffle,
        Shop = "StateShopShuffle", Event = "Use_Shuffle", Sound = ("shuffle", 0.7f),
        Behavior = level => new PUShuffleBehavior(level), OnTable = table => table.StopClock,
    };

    public static readonly BoosterType Hint = new()
    {
        Key = "hint", Code = "M", RequiredLevel = Constant.LvUnlockHint,
        Title = "Magnet", Description = "Collects three tiles that match.",
        Button = "level/booster-hint", Icon = "icons/magnet", LargePicture = "shop/magnet-large",
        LessonKey = "QL_ShowHint", Lesson = () => new BoosterLesson(Hint!, "<color=#2A8201>Magnet</color> collects a triple to empty slots!"),
        Offer = new(1400, "buyHint", "hintBooster", "get free booster magnet"), Stage = BoosterStage.Magnet,
        Shop = "StateShopHint", Event = "Use_Hint", Sound = ("magnet", 0.7f),
        Behavior = level => new PUHintBehavior(level), OnTable = table => table.FetchTriple,
    };

    public static readonly BoosterType ExtraBox = new()
    {
        Key = "extraBox", Code = "E", RequiredLevel = Constant.LvUnlockExtraBox,
        Title = "Extra Slot", Description = "Adds one more slot to the holder.",
        Button = "level/booster-extra", Icon = "icons/extra-place", LargePicture = "shop/extra-large",
        LessonKey = "QL_ShowExtra", Lesson = () => new BoosterLesson(ExtraBox!, "Add 1 <color=#2A8201>Extra Slot</color> to the holder!"),
        Offer = new(1900, "buyextraBox", "extraBox", "get free booster extra slot"), Stage = BoosterStage.ExtraPlace,
        Shop = "StateShopExtraBox", Event = "Use_ExtraSlot", Sound = ("Collecting Points 1", 0.8f),
        Behavior = level => new PUExtraSlotBehavior(level), OnTable = table => table.AddPlace,
    };

    BoosterType() => all.Add(this);

    /// <summary>In the order of their buttons.</summary>
    public static IReadOnlyList<BoosterType> AllBoosters => all;

    /// <summary>Under which its count is stored.</summary>
    public required string Key { get; init; }
    /// <summary>In rewards and in the remote configuration.</summary>
    public required string Code { get; init; }
    /// <summary>The level that unlocks it, as the player sees it.</summary>
    public required int RequiredLevel { get; init; }
    public required string Title { get; init; }
    public required string Description { get; init; }
    /// <summary>Its picture on the bar.</summary>
    public required string Button { get; init; }
    /// <summary>The same without the button: it flies to where the booster acts.</summary>
    public required string Icon { get; init; }
    /// <summary>Drawn to fill a card.</summary>
    public required string LargePicture { get; init; }
    /// <summary>Under which it is stored that its lesson was given.</summary>
    public required string LessonKey { get; init; }
    public required Func<Tutorial> Lesson { get; init; }
    /// <summary>The popup that sells it, for what, and what is played there to show what it does.</summary>
    public required string Shop { get; init; }
    public required BoosterOffer Offer { get; init; }
    public required Func<BoosterStage> Stage { get; init; }
    /// <summary>How its use is told.</summary>
    public required string Event { get; init; }
    /// <summary>What is heard of it a moment after, and how loud.</summary>
    public required (string Name, float Volume) Sound { get; init; }
    /// <summary>What it does in a level, and how its icon flies there.</summary>
    public required Func<LevelController, PUBehavior> Behavior { get; init; }
    /// <summary>What it does where there are no tiles but pieces on a table.</summary>
    public required Func<IBoosterTable, TableEffect> OnTable { get; init; }

    public Stock Stock => field ??= new(Title, Key, first: 3);

    /// <summary>It as a reward.</summary>
    public RewardKind Reward => field ??= RewardKind.Of(Stock, Code, Icon, LargePicture);

    public override string ToString() => Title;
}
