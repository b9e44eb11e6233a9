using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>Two buttons: one shows a rewarded video, the other is an alternative.</summary>
public sealed class ButtonPair : Row
{
    readonly VideoButton videoButton;
    readonly PushButton alternativeButton;

    public ButtonPair(VideoButton videoButton, PushButton alternativeButton)
    {
        (this.videoButton, this.alternativeButton) = (videoButton, alternativeButton);
        Gap = 30;
        Children = [videoButton, alternativeButton];
    }

    /// <summary>Whether the video button is on the right.</summary>
    public bool IsVideoLast
    {
        init
        {
            if (value) videoButton.BringToFront();
        }
    }

    /// <summary>Whether the player can pay for the alternative. Determines only its colour.</summary>
    public Func<bool> IsAffordable { get; init; } = () => true;

    protected override void OnFrame()
    {
        var colors = !IsAffordable() ? Look.Petal : videoButton is { IsActive: true, Interactable: true } ? Look.Leaf : Look.Honey;
        if (alternativeButton.Colors != colors) alternativeButton.Colors = colors;
    }
}
