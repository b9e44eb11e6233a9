using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Row in the shop that opens the offer of a feature, such as an event.</summary>
public sealed class FeatureRow : Box
{
    readonly HomeButton button;
    readonly Label status;

    public FeatureRow(ShopRow row) : base(row.Title)
    {
        button = row.Button;
        Size = new(1000, 138);
        Children =
        [
            new SoftShadow(),
            new Skin("kit/row"),
            new Box { Position = new(-400, 58), Size = new(124, 124), Children = [button.Icon()] },
            new Label(row.Title, Look.Text with { Size = 46 }) { Position = new(-78, 44), Size = new(480, 60), ShrinksToFit = true },
            status = new("", Look.Text with { Top = Look.Leaf.Mid, Size = 36 }) { Position = new(-78, 92), Size = new(480, 50), ShrinksToFit = true },
            new PushButton("VIEW", Look.Sky) { Position = new(340, 62), Size = new(276, 98), OnClick = button.Open },
        ];
    }

    protected override void OnCreate()
    {
        Refresh();
        Scope.Every(1, Refresh);
    }

    void Refresh()
    {
        status.Text = button.Text();
        Active = button.IsShown();
    }
}
