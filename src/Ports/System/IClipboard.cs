namespace Trillium.Ports;

public interface IClipboard
{
    string Text { get; set; }
}
