using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Switch for sounds. The mouse wheel changes their volume.</summary>
sealed class VolumeSwitch() : SoundSwitch("Sound", "icons/sound", GameData.GetIsSound, GameData.SetIsSound)
{
    const float Step = 0.1f, MessageTime = 1.5f;

    Tween? scheduledReset;

    protected override bool OnWheel(Vector2 turn)
    {
        GameData.SetVolume(GameData.GetVolume() + Step * MathF.Sign(turn.Y));
        Sounds.I.Play("button");
        Label.Text = $"{GameData.GetVolume():0%}";
        scheduledReset?.Kill();
        scheduledReset = Scope.AfterReal(MessageTime, () => Label.Text = Name);
        return true;
    }
}
