namespace Trillium.Ports;

/// <summary>Keeps what was copied within the game.</summary>
public sealed class OwnClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
