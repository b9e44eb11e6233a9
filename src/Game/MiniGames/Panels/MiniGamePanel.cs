using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>The controls below a mini game, with the title that the frame of the game shows at the same time.</summary>
public class MiniGamePanel : Box
{
    public MiniGamePanel(string title, ColorFamily family) : base(title)
    {
        (Title, Colors) = (title, family);
        Size = new(820, 420);
        Pivot = new(0.5f, 0);
    }

    public string Title { get; }
    public ColorFamily Colors { get; }

    /// <summary>Called when the player presses the back key or the close button.</summary>
    public required Action Back { get; init; }

    public bool HasCloseButton { get; init; }
}
