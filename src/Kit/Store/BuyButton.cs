using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Buys a product. Shows its price, or that the store is closed.</summary>
public class BuyButton : PushButton
{
    static readonly ColorFamily normalColors = Look.Berry;
    readonly string productName;

    public BuyButton(string productName) : base("", normalColors)
    {
        this.productName = productName;
        Clicked += Buy;
    }

    /// <summary>Returns the rewards that the product contains. Called when the product is granted.</summary>
    public Func<IReadOnlyList<Reward>> GetContent { get; init; } = () => [];

    /// <summary>Called when the product is granted, for effects that are not rewards, such as removing the ads.</summary>
    public Action? GrantExtras { get; init; }

    /// <summary>Called after the purchase to show what the player has received, if the button is still active. Otherwise the rewards fly in without
    /// it.</summary>
    public required Action<IReadOnlyList<Reward>> OnObtained { get; init; }

    /// <summary>Whether to show the store's terms below the button.</summary>
    public bool ShowsTerms { get; init; }

    /// <summary>Returns how long the offer still lasts; null for no limit.</summary>
    public Func<TimeSpan?> GetTimeLeft { get; init; } = () => null;

    /// <summary>Returns why the product cannot be bought, apart from a closed store; null if nothing else prevents it.</summary>
    public Func<string?> GetUnavailableReason { get; init; } = () => null;

    protected override void OnCreate()
    {
        if (ShowsTerms) Add(new StoreTermsLabel { Anchor = Anchor.Bottom, Y = 38, Size = new(740, 44) });
        Refresh();
        Scope.Every(0.2f, Refresh);
    }

    /// <summary>Why this product cannot be bought from the store now; null while the store is open.</summary>
    StoreClosure? Closure => Game.Get<IStore>().Closure is { } closure
        ? closure.OpensIn >= GetTimeLeft() ? new("TOO LATE", "This ends before your next gift comes") : closure
        : null;

    void Refresh()
    {
        var (closure, isUnavailable) = (Closure, GetUnavailableReason() is not null);
        // Show an unavailable product's price, not when the store opens: the opening alone would not make the product available.
        var price = Game.Get<IStore>().Price(productName);
        var buttonText = isUnavailable ? price : closure?.ButtonText ?? price;
        if (Text != buttonText) Text = buttonText;
        var colors = closure is null && !isUnavailable ? normalColors : Look.Disabled;
        if (Colors != colors) Colors = colors;
    }

    void Buy()
    {
        if (!CheckAvailability()) return;
        Rewards.Claim(() =>
        {
            // The progress of another device may have arrived, on which the player has bought the product.
            if (CheckAvailability()) StartPurchase();
        });
    }

    /// <summary>Returns whether the product can be bought. If not, tells the player why.</summary>
    bool CheckAvailability()
    {
        if ((GetUnavailableReason() ?? Closure?.Reason) is not { } reason) return true;
        Sounds.I.Play("ui_decline");
        Toast.Show(reason);
        return false;
    }

    void StartPurchase()
    {
        IReadOnlyList<Reward> content = [];
        Checkout.I.Buy(productName, Grant, () =>
        {
            if (IsActive) OnObtained(content);
            else if (content.Count > 0) Rewards.Show([.. content]);
        });

        void Grant()
        {
            content = GetContent();
            foreach (var reward in content) reward.Grant(productName);
            GrantExtras?.Invoke();
        }
    }
}
