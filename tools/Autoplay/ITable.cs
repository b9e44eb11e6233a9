namespace Trillium.Tools;

/// <summary>A running level as a player sees it. Tiles are numbered; a tile keeps its number to the end.</summary>
interface ITable
{
    bool IsWon { get; }

    bool IsLost { get; }

    /// <summary>The tiles that may be tapped now.</summary>
    IReadOnlyList<int> Free { get; }

    /// <summary>Tiles in the dock that are not part of a complete triple, and how many make it full.</summary>
    int InDock { get; }
    int DockSize { get; }

    /// <summary>The tile's kind, or nothing while its picture is hidden.</summary>
    int? KindOf(int tile);

    int CountInDock(int kind);

    /// <summary>How many tiles only this one still covers.</summary>
    int Uncovers(int tile);

    /// <summary>The tile chained to this one, which goes to the dock with it.</summary>
    int? PartnerOf(int tile);

    void Tap(int tile);
}
