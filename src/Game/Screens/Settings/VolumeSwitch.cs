using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The switch for sounds. The wheel above it makes them louder and softer; a sound and a number tell how loud they are by now.</summary>
sealed class VolumeSwitch() : SoundSwitch("Sound", "icons/sound", GameData.GetIsSound, GameData.SetIsSound)
{
    const float Step = 0.1f, TellsFor = 1.5f;

    Tween? next;

    protected override bool OnWheel(Vector2 turn)
    {
        GameData.SetVolume(GameData.GetVolume() + Step * MathF.Sign(turn.Y));
        Sounds.I.Play("button");
        Label.Text = $"{GameData.GetVolume():0%}";
        next?.Kill();
        next = Scope.AfterReal(TellsFor, () => Label.Text = Name);
        return true;
    }
}
