namespace Trillium.Ports;

/// <summary>Lets the device tremble, so strongly.</summary>
public interface IHaptics
{
    void Play(int strength);
}
