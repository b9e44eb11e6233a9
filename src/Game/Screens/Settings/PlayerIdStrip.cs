using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Screens;

/// <summary>Shows the player's id, which the support asks for. A tap copies it.</summary>
public sealed class PlayerIdStrip : Cell
{
    const float MessageTime = 1.5f;

    readonly string id = $"User ID: {Game.Current.Get<DataFolder>().DeviceId}";
    readonly Icon icon;
    readonly Label state;
    Tween? reset;

    public PlayerIdStrip()
    {
        Add(new Label(id, Look.Text with { Size = 27 }) { Position = new(-42, 44), Size = new(580, 40), ShrinksToFit = true });
        state = Add(new Label("", Look.Text with { Size = 27, Top = Look.Leaf.Mid }) { Position = new(-42, 82) });
        icon = Add(new Box { Position = new(304, 60), Size = new(72, 72) }).Add(new Icon("icons/copy"));
        Show(isCopied: false);
        Clicked += Copy;
    }

    void Copy()
    {
        Game.Find<IClipboard>()?.Text = $"{id}, Auth ID: {LoginManager.CurrentUser?.Id ?? "not found"}";
        Show(isCopied: true);
        reset?.Kill();
        reset = Scope.AfterReal(MessageTime, () => Show(isCopied: false));
    }

    void Show(bool isCopied)
    {
        state.Text = isCopied ? "COPIED!" : "Tap to copy";
        icon.Picture = Picture.Find(isCopied ? "icons/check" : "icons/copy");
    }
}
