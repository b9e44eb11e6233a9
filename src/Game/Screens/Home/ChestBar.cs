using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>A chest on the home screen, with its progress.</summary>
public sealed class ChestBar : Control
{
    const float FillTime = 0.8f;

    readonly ProgressBar bar;
    bool wasRefreshed;

    public ChestBar(HomeChest chest) : base(chest.Name)
    {
        Chest = chest;
        Size = new(492, 124);
        Children =
        [
            bar = new() { Position = new(-10, 62), Size = new(425, 57) },
            new Image(chest.Gain.Picture) { Position = new(-202, 58), Size = new(88, 88) },
            Picture = new() { Position = new(184, 56), Size = new(124, 124), Children = [IconAnimator.AddTo(chest.BuildIcon())] },
            new PressEffect(),
        ];
        Clicked += chest.Open;
    }

    public HomeChest Chest { get; }

    /// <summary>The picture of the chest, to which flowers or stars fly.</summary>
    public Box Picture { get; }

    /// <summary>Updates the progress. Flowers or stars won since the last visit count only after they have flown to the chest.</summary>
    public void Refresh()
    {
        if (Chest.Gain.NotShownAtHome > 0 && wasRefreshed) return;
        wasRefreshed = true;
        var progress = Math.Clamp(Chest.Progress - Chest.Gain.NotShownAtHome, 0, Chest.Target);
        bar.FillTo(progress / (float)Chest.Target, FillTime);
        bar.Text = progress >= Chest.Target ? "Claim" : $"{progress}/{NumberLabel.GroupThousands(Chest.Target)}";
    }
}
