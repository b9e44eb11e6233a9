using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>A chest of the home screen and how far it is filled.</summary>
public sealed class ChestBar : Control
{
    const float FillTime = 0.8f;

    readonly ProgressBar bar;
    bool isDrawn;

    public ChestBar(HomeChest chest) : base(chest.Name)
    {
        Chest = chest;
        Size = new(492, 124);
        Children =
        [
            bar = new() { Position = new(-10, 62), Size = new(425, 57) },
            new Image(chest.Gain.Picture) { Position = new(-202, 58), Size = new(88, 88) },
            Picture = new() { Position = new(184, 56), Size = new(124, 124), Children = [IconLife.Wake(chest.BuildIcon())] },
            new PressFeel(),
        ];
        Clicked += () => Chest.Open();
    }

    public HomeChest Chest { get; }

    /// <summary>Where gains fly to.</summary>
    public Box Picture { get; }

    /// <summary>What the last levels brought is left out until it has flown in.</summary>
    public void Refresh()
    {
        if (Chest.Gain.SinceHome > 0 && isDrawn) return;
        isDrawn = true;
        var progress = Math.Clamp(Chest.Progress - Chest.Gain.SinceHome, 0, Chest.Target);
        bar.FillTo(progress / (float)Chest.Target, FillTime);
        bar.Text = progress >= Chest.Target ? "Claim" : $"{progress}/{Chest.Target}";
    }
}
