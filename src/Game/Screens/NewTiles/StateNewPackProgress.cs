using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Popup shown before <see cref="StateNewPack"/>: the progress bar fills, and a tile with a question mark appears.</summary>
public sealed class StateNewPackProgress : PopUp
{
    public const string Id = "NewPackProgress";

    const float FillDelay = 0.3f, FillTime = 0.45f, DisplayTime = 1;

    readonly Box barBox;
    readonly ProgressBar bar;
    readonly Image mysteryTile;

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
                mysteryTile = new("level/mystery") { Position = new(800, 800), Size = new(420, 454) },
                barBox = new() { Y = 1160, Size = new(760, 100), Children = [bar = new() { Y = 50, Size = new(760, 92) }] },
            ],
        },
    ];

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        var neededLevels = NewPackController.LevelsForNewTiles;
        var previousFraction = (neededLevels - 1f) / neededLevels;
        NewPackController.LevelsForNewTiles = 0;

        Fill(previousFraction);
        barBox.Appear();
        mysteryTile.Appear(delay: 0.3f);
        mysteryTile.MoveXTo(0, 0.3f).After(0.3f);
        Scope.Change(previousFraction, 1, FillTime, Fill).After(FillDelay).Then(() =>
        {
            Sparkles.EmitMany(mysteryTile);
            mysteryTile.Punch(0.15f, 0.25f);
        });
        Scope.AfterReal(DisplayTime, Continue);
    }

    public override void OnKeyBack() => Continue();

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
