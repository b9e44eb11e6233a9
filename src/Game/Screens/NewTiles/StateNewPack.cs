using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Popup with the tiles just unlocked, beside those of the same pack that are already known or still locked.</summary>
public sealed class StateNewPack : PopUp
{
    public const string Id = "NewPack";

    readonly Grid tiles;

    public StateNewPack() => Children =
    [
        new Rays { Y = 900 },
        Panel = new Panel("New Tiles!", Look.Berry)
        {
            Y = 955, Size = new(900, 1300),
            Children =
            [
                tiles = new() { Y = 600, Columns = 2, CellSize = new(290, 300), Gap = new(20, 40) },
                new Label("Look out for them in the next levels!", Look.Text) { Y = 963 },
                new PushButton("OK", Look.Honey) { Y = 1122, Size = new(530, 194), OnClick = Continue },
            ],
        },
    ];

    public override void OnEnter(bool isAnimated)
    {
        var pictures = NewPackController.GetNewPackObj();
        var knownCount = pictures.Length - NewPackController.NewTileUnlock;
        for (var i = 0; i < pictures.Length; i++) tiles.Add(new TileImage(pictures[i], isNew: i >= knownCount) { Zoom = 1.5f });
        for (var i = pictures.Length; i < NewPackController.TilesInPack; i++) tiles.Add(new Image("level/mystery") { Size = new(248, 267) });
        Sounds.I.Play("Game Bonus_2_Points", 0.3f);
        base.OnEnter(isAnimated);
    }

    public override void OnKeyBack() => Continue();

    void Continue()
    {
        Close();
        StateManager.I.LoadPopup(StateClear.Id);
    }
}
