namespace Trillium.Ports;

/// <summary>A desktop does not vibrate.</summary>
public sealed class NoHaptics : IHaptics
{
    public bool IsAvailable => false;

    public void Play(int strength) { }
}
