using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Passes vibrations on to the device if the player has enabled them.</summary>
public sealed class VibrateManager(IHaptics device) : IHaptics
{
    public static void Haptic(int strength) => Game.Current.Find<IHaptics>()?.Play(strength);

    public bool IsAvailable => device.IsAvailable;

    public void Play(int strength)
    {
        if (GameData.GetIsVibrate()) device.Play(strength);
    }
}
