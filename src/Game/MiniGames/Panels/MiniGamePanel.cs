using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>The controls below a mini game, with the title that the frame shows meanwhile.</summary>
public class MiniGamePanel : Box
{
    public MiniGamePanel(string title, ColorFamily family) : base(title)
    {
        (Title, Family) = (title, family);
        Size = new(820, 420);
        Pivot = new(0.5f, 0);
    }

    public string Title { get; }
    public ColorFamily Family { get; }

    /// <summary>Action of the back key and of the close button.</summary>
    public required Action Back { get; init; }

    public bool HasCloseButton { get; init; }
}
