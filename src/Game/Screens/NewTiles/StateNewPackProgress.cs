using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The last step to new tiles: the bar fills up and a covered tile comes in.</summary>
public sealed class StateNewPackProgress : PopUp
{
    public const string Id = "NewPackProgress";

    const float FillAfter = 0.3f, FillTime = 0.45f, EndAfter = 1;

    readonly Box holder;
    readonly ProgressBar bar;
    readonly Image mystery;

    public StateNewPackProgress() => Children =
    [
        new Control { Anchor = Anchor.Fill, OnClick = GoOn },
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
        Scope.Change(before, 1, FillTime, Fill).After(FillAfter).Then(() =>
        {
            Sparkles.ThrowMany(mystery);
            mystery.Punch(0.15f, 0.25f);
        });
        Scope.AfterReal(EndAfter, GoOn);
    }

    public override void OnKeyBack() => GoOn();

    /// <summary>By itself, or at a tap.</summary>
    void GoOn()
    {
        if (IsClosing) return;
        Close();
        StateManager.I.LoadPopup(StateNewPack.Id);
    }

    void Fill(float share)
    {
        bar.Share = share;
        bar.Text = PackProgress.Percent(share);
    }
}
