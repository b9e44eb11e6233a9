using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>What all programs of the computer copy to and paste from.</summary>
public sealed class SystemClipboard(Window window) : IClipboard
{
    public string Text { get => window.Clipboard; set => window.Clipboard = value; }
}
