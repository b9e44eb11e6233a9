using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>What stands below the picture of a small game, and what the ribbon above it says meanwhile.</summary>
public class MiniGamePanel : Box
{
    public MiniGamePanel(string title, Family family) : base(title)
    {
        (Title, Family) = (title, family);
        Size = new(820, 420);
        Pivot = new(0.5f, 0);
    }

    public string Title { get; }
    public Family Family { get; }

    /// <summary>What the back key does, and the cross where there is one.</summary>
    public required Action Back { get; init; }

    public bool HasCross { get; init; }
}
