using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Shop;

/// <summary>A line of the shop with a few coins: for nothing every few hours, or for a video.</summary>
public sealed class CoinRow : Box
{
    readonly Action<Box, IReadOnlyList<Reward>> obtained;
    readonly Reward reward;
    readonly Label state;
    readonly PushButton button;
    readonly bool isForVideo;

    public CoinRow(bool isForVideo, Action<Box, IReadOnlyList<Reward>> obtained) : base("coins")
    {
        (this.isForVideo, this.obtained) = (isForVideo, obtained);
        reward = isForVideo ? FreeCoins.ForVideo : FreeCoins.Reward;
        Size = new(1000, 138);
        Children =
        [
            new SoftShadow(),
            new Skin("kit/row"),
            new Image("icons/coins-pile") { Position = new(-388, 42), Size = new(170, 149) },
            new Label(reward.Amount, Look.Title(Look.Honey, 66)) { Position = new(-212, 62), Size = new(170, 80), Shrinks = true },
            state = new("", Look.Text with { Top = Look.Leaf.Mid, Size = 38 }) { Position = new(24, 62), Size = new(270, 60), Shrinks = true },
            button = isForVideo ? new VideoButton("FREE") : new PushButton("FREE", Look.Leaf),
        ];
        (button.Position, button.Size) = (new(340, 62), new(276, 98));
        button.Clicked += Take;
    }

    protected override void OnCreate()
    {
        Refresh();
        Scope.Every(0.5f, Refresh);
    }

    void Refresh()
    {
        state.Text = isForVideo ? VideoCoins.Left > 0 ? $"{VideoCoins.Left} left today" : $"{VideoCoins.UntilNextDay:hh\\:mm\\:ss}"
            : FreeCoins.AreReady ? "Ready now" : $"{FreeCoins.Left:hh\\:mm\\:ss}";
        button.Family = (isForVideo ? VideoCoins.Left > 0 : FreeCoins.AreReady) ? Look.Leaf : Look.Off;
    }

    void Take()
    {
        if (button.Family == Look.Off) Sounds.I.Play("ui_decline");
        else if (isForVideo) VideoCoins.Watch("FreeCoinShop", reward, Show);
        else if (FreeCoins.TryTake()) Show();
    }

    void Show()
    {
        if (IsActive) obtained(this, [reward]);
        Refresh();
    }
}
