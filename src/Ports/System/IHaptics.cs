namespace Trillium.Ports;

/// <summary>Lets the device tremble.</summary>
public interface IHaptics
{
    const int Light = 4;
    const int Medium = 5;
    const int Heavy = 6;

    void Play(int strength);
}
