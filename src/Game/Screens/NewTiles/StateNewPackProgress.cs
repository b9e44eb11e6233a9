using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Animates the last step to new tiles: the bar fills, and a hidden tile appears.</summary>
public sealed class StateNewPackProgress : PopUp
{
    public const string Id = "NewPackProgress";

    const float FillDelay = 0.3f, FillTime = 0.45f, EndDelay = 1;

    readonly Box holder;
    readonly ProgressBar bar;
    readonly Image mystery;

    public StateNewPackProgress() => Children =
    [
        new Control { Anchor = Anchor.Fill, OnClick = Continue },
        Panel = new Box("tiles")
        {
            Anchor = Anchor.Fill,
            Children =
            [
                new Rays { Y = 760 },
                new Ribbon("New Tiles!", Look.Berry) { Y = 400 },
                mystery = new("level/mystery") { Position = new(800, 800), Size = new(420, 454) },
                holder = new() { Y = 1160, Size = new(760, 100), Children = [bar = new() { Y = 50, Size = new(760, 92) }] },
            ],
        },
    ];

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        var needed = NewPackController.LevelsOfNewTiles;
        var before = (needed - 1f) / needed;
        NewPackController.LevelsOfNewTiles = 0;

        Fill(before);
        holder.Appear();
        mystery.MoveXTo(0, 0.3f).After(0.3f);
        Scope.Change(before, 1, FillTime, Fill).After(FillDelay).Then(() =>
        {
            Sparkles.EmitMany(mystery);
            mystery.Punch(0.15f, 0.25f);
        });
        Scope.AfterReal(EndDelay, Continue);
    }

    public override void OnKeyBack() => Continue();

    /// <summary>Called after a delay, or earlier by a tap.</summary>
    void Continue()
    {
        if (IsClosing) return;
        Close();
        StateManager.I.LoadPopup(StateNewPack.Id);
    }

    void Fill(float fraction)
    {
        bar.Progress = fraction;
        bar.Text = PackProgress.FormatPercent(fraction);
    }
}
