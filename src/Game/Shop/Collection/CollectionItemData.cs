using System.Numerics;
using Trillium.App;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>A picture in the collection, with the pieces that the player has found.</summary>
/// <param name="LevelUnlock">Level, counted from 1, from which the picture's pieces can be found. Has no effect if <see cref="IsUnlockedEarly"/> is
/// true.</param>
/// <param name="Reward">Reward for the complete picture.</param>
public sealed record CollectionItemData(string ThemeTitle, Place Place, int LevelUnlock, Reward Reward)
{
    public const int PieceCount = 9;
    const int AllPiecesMask = (1 << PieceCount) - 1, ClaimedBit = 1 << PieceCount;

    /// <summary>Collected pieces, one bit for each.</summary>
    public int PieceMask { get; private set; }

    /// <summary>Whether the reward for the complete picture was claimed. Also true for the first picture, which needs no pieces.</summary>
    public bool IsCollect { get; set; }

    /// <summary>Whether the picture's pieces can be found at any level, because all previous pictures are complete.</summary>
    public bool IsUnlockedEarly { get; internal set; }

    public string Picture => $"collection/{Place.Name}";

    public bool HasAllPieces => PieceMask == AllPiecesMask;

    public int TotalCollectedPieces => BitOperations.PopCount((uint)PieceMask);

    public ThemeStatus Status =>
        IsCollect ? ThemeStatus.Collected
        : GameData.LevelNumber < LevelUnlock && !IsUnlockedEarly ? ThemeStatus.Lock
        : HasAllPieces ? ThemeStatus.Complete
        : ThemeStatus.Progress;

    public IEnumerable<int> MissingPieceIndices => Enumerable.Range(0, PieceCount).Where(pieceIndex => !Has(pieceIndex));

    /// <summary>Collected pieces and claimed reward as one number, as it is stored.</summary>
    internal int SaveData
    {
        get => PieceMask | (IsCollect ? ClaimedBit : 0);
        set => (PieceMask, IsCollect) = (value & AllPiecesMask, (value & ClaimedBit) != 0);
    }

    public bool Has(int pieceIndex) => (PieceMask & 1 << pieceIndex) != 0;

    internal void Add(int pieceIndex) => PieceMask |= 1 << pieceIndex;
}
