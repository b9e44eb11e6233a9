using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Screens;

/// <summary>Shows the player's id on this device, for support requests. A tap copies this id and the account's id.</summary>
public sealed class PlayerIdStrip : Cell
{
    const float MessageTime = 1.5f;

    readonly string idText = $"User ID: {Game.Current.Get<DataFolder>().DeviceId}";
    readonly Icon icon;
    readonly Label hintLabel;
    Tween? scheduledReset;

    public PlayerIdStrip()
    {
        Add(new Label(idText, Look.Text with { Size = 27 }) { Position = new(-42, 44), Size = new(580, 40), ShrinksToFit = true });
        hintLabel = Add(new Label("", Look.Text with { Size = 27, Top = Look.Leaf.Mid }) { Position = new(-42, 82) });
        icon = Add(new Box { Position = new(304, 60), Size = new(72, 72) }).Add(new Icon("icons/copy"));
        Show(isCopied: false);
        Clicked += Copy;
    }

    void Copy()
    {
        Game.Find<IClipboard>()?.Text = $"{idText}, Auth ID: {LoginManager.CurrentUser?.Id ?? "not found"}";
        Show(isCopied: true);
        scheduledReset?.Kill();
        scheduledReset = Scope.AfterReal(MessageTime, () => Show(isCopied: false));
    }

    void Show(bool isCopied)
    {
        hintLabel.Text = isCopied ? "COPIED!" : "Tap to copy";
        icon.Picture = Picture.Find(isCopied ? "icons/check" : "icons/copy");
    }
}
