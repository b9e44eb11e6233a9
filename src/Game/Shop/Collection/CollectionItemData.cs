using System.Numerics;
using Trillium.App;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>A picture that is collected in nine pieces, and which of them the player has.</summary>
/// <param name="LevelUnlock">The level, as the player sees it, from which its pieces are found at the latest.</param>
/// <param name="Reward">What the whole picture pays, once.</param>
public sealed record CollectionItemData(string ThemeTitle, Place Place, int LevelUnlock, Reward Reward)
{
    public const int Pieces = 9;
    const int AllPieces = (1 << Pieces) - 1, Claimed = 1 << Pieces;

    /// <summary>A bit for each piece.</summary>
    public int PieceMask { get; private set; }

    /// <summary>Its reward was claimed.</summary>
    public bool IsCollect { get; set; }

    /// <summary>Every picture before it is whole, so that its pieces are found whatever the level.</summary>
    public bool IsNext { get; internal set; }

    public string Picture => $"collection/{Place.Name}";

    public bool IsWhole => PieceMask == AllPieces;

    public int TotalCollectedPieces => BitOperations.PopCount((uint)PieceMask);

    public ThemeStatus Status =>
        IsCollect ? ThemeStatus.Collected
        : GameData.GetCurrentLevel() + 1 < LevelUnlock && !IsNext ? ThemeStatus.Lock
        : IsWhole ? ThemeStatus.Complete
        : ThemeStatus.Progress;

    public IEnumerable<int> MissingPieces => Enumerable.Range(0, Pieces).Where(piece => !Has(piece));

    /// <summary>Both in one number, as it is stored.</summary>
    internal int SaveData
    {
        get => PieceMask | (IsCollect ? Claimed : 0);
        set => (PieceMask, IsCollect) = (value & AllPieces, (value & Claimed) != 0);
    }

    public bool Has(int piece) => (PieceMask & 1 << piece) != 0;

    internal void Add(int piece) => PieceMask |= 1 << piece;
}
