using Trillium.Engine;

namespace Trillium.Ports;

public sealed class SystemClipboard(Window window) : IClipboard
{
    public string Text { get => window.Clipboard; set => window.Clipboard = value; }
}
