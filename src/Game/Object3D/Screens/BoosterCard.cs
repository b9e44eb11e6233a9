using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>A card with a booster that the player can select for the next game, or buy if none is left.</summary>
public sealed class BoosterCard : Cell
{
    readonly TimedBooster booster;
    readonly Image picture;
    readonly Box stateBox;
    string shownText = "";

    public BoosterCard(TimedBooster booster)
    {
        this.booster = booster;
        Size = new(382, 500);
        Add(picture = new(booster.LargePicture) { Y = 150, Size = new(220, 220) });
        Add(new Label(booster.Title, Look.Text with { Weight = FontWeight.ExtraBold, Size = 46 })
        {
            Y = 292, Size = new(350, 60), ShrinksToFit = true,
        });
        Add(new Label(booster.Description, Look.Text with { Size = 32 }) { Y = 362, Size = new(320, 84), Wraps = true });
        Add(stateBox = new() { Y = 436, Size = new(300, 80) });
        Clicked += OnCardClicked;
        Refresh();
    }

    public void Refresh()
    {
        var state = GetState();
        if (shownText == state.Text) return;
        shownText = state.Text;
        Kind = booster.IsActive ? CellKind.Highlighted : CellKind.Default;
        picture.Picture = booster.IsLocked ? Picture.Find(booster.LargePicture).Grey : Picture.Find(booster.LargePicture);
        stateBox.DestroyChildren();
        stateBox.Add(new Row
        {
            Anchor = Anchor.Center, Gap = 12,
            Children = [new Image(state.Icon) { Size = new(64, 64) },
                new Label(state.Text, Look.Text with { Weight = FontWeight.ExtraBold, Size = 40 }) { AutoSize = true }],
        });
    }

    (string Icon, string Text) GetState() => booster switch
    {
        { IsLocked: true } => ("icons/lock", $"Level {booster.RequiredLevel}"),
        { IsRunning: true } => ("icons/infinite", Day.FormatShortCountdown(booster.Left)),
        { Stock.Count: <= 0 } => ("icons/plus", "Get some"),
        { IsActive: true } => ("icons/check", $"1 of {booster.Stock.Count}"),
        _ => (booster.Icon, $"{booster.Stock.Count} left"),
    };

    void OnCardClicked()
    {
        if (booster.IsLocked)
        {
            Sounds.I.Play("ui_decline");
            Tooltip.Show(this, $"Opens at level {booster.RequiredLevel}");
        }
        else if (booster.IsRunning) return;
        else if (booster.Stock.Count <= 0) StateManager.I.LoadPopup(booster.ShopPopUp);
        else
        {
            booster.IsActive = !booster.IsActive;
            Sounds.I.Play("Decide");
            Refresh();
        }
    }
}
