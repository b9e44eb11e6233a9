namespace Trillium.Ports;

public interface IHaptics
{
    const int Light = 4;
    const int Medium = 5;
    const int Heavy = 6;

    /// <summary>Whether the device can vibrate.</summary>
    bool IsAvailable { get; }

    void Play(int strength);
}
