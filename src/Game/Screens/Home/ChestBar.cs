using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>A chest of the home screen and how far it is filled.</summary>
public sealed class ChestBar : Control
{
    const float FillTime = 0.8f;

    readonly ProgressBar bar;
    readonly Chest icon;

    public ChestBar(HomeChest chest) : base(chest.Name)
    {
        Chest = chest;
        Size = new(492, 124);
        Children =
        [
            bar = new() { Position = new(-10, 62), Size = new(425, 57) },
            new Image(chest.Filling) { Position = new(-202, 58), Size = new(88, 88) },
            Picture = new() { Position = new(184, 56), Size = new(124, 124), Children = [icon = new Chest(chest.Kind)] },
            new PressFeel(),
        ];
        Clicked += Open;
    }

    public HomeChest Chest { get; }

    /// <summary>Where gains fly to.</summary>
    public Box Picture { get; }

    public void Refresh()
    {
        bar.FillTo(Chest.Share, FillTime);
        bar.Text = Chest.Text;
        icon.Play(Chest.IsFull ? "shake" : "idle", loops: true);
    }

    void Open()
    {
        if (Chest.IsFull) StateOpenChest.Open(Chest);
        else StateChest.Open(Chest);
    }
}
