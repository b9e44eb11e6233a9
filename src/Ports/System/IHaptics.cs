namespace Trillium.Ports;

/// <summary>Lets the device vibrate.</summary>
public interface IHaptics
{
    const int Light = 4;
    const int Medium = 5;
    const int Heavy = 6;

    /// <summary>Whether it can.</summary>
    bool IsThere { get; }

    void Play(int strength);
}
