using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Buys something. It shows the store's price, and while the store is closed it says when that opens again. It has a colour that no
/// other button has, so that nobody spends the day's gift for something free.</summary>
public class BuyButton : PushButton
{
    static readonly Family family = Look.Berry;
    readonly string product;

    public BuyButton(string product) : base("", family)
    {
        this.product = product;
        Clicked += Buy;
    }

    /// <summary>What is bought, looked at in the moment of payment.</summary>
    public Func<IReadOnlyList<Reward>> Content { get; init; } = () => [];

    /// <summary>What else belongs to it: the ads go, a bank is emptied.</summary>
    public Action? Beside { get; init; }

    /// <summary>Lets the player see what is theirs by now; only asked while the button still stands.</summary>
    public required Action<IReadOnlyList<Reward>> Obtained { get; init; }

    /// <summary>Says below it what else one should know before buying: where nothing around it does.</summary>
    public bool TellsTerms { get; init; }

    /// <summary>How long it is to be had; null for as long as one likes. What ends before the store opens again must promise no tomorrow.</summary>
    public Func<TimeSpan?> TimeLeft { get; init; } = () => null;

    /// <summary>Why it cannot be bought yet, wherever the store is open; null when it can.</summary>
    public Func<string?> Refusal { get; init; } = () => null;

    protected override void OnCreate()
    {
        if (TellsTerms) Add(new StoreTerms { Anchor = Anchor.Bottom, Y = 38, Size = new(740, 44) });
        Refresh();
        Scope.Every(0.2f, Refresh);
    }

    StoreClosed? Closed => Game.Get<IStore>().Closed is { } closed
        ? closed.OpensIn >= TimeLeft() ? new("TOO LATE", "This is over before the cart comes again.") : closed
        : null;

    void Refresh()
    {
        var (closed, isRefused) = (Closed, Refusal() is not null);
        // What cannot be bought anyway must not promise a day on which it can.
        var price = Game.Get<IStore>().Price(product);
        var word = isRefused ? price : closed?.Word ?? price;
        if (Text != word) Text = word;
        var worn = closed is null && !isRefused ? family : Look.Off;
        if (Family != worn) Family = worn;
    }

    void Buy()
    {
        if ((Refusal() ?? Closed?.Reason) is { } reason)
        {
            Sounds.I.Play("ui_decline");
            Hint.Show(reason);
            return;
        }
        IReadOnlyList<Reward> pack = [];
        Checkout.I.Buy(product, Give, () =>
        {
            if (IsActive) Obtained(pack);
        });

        void Give()
        {
            pack = Content();
            foreach (var reward in pack) reward.Grant(product);
            Beside?.Invoke();
        }
    }
}
