using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Tab of the home screen with the player's picture collection: one picture on an easel, the others on cards.</summary>
public sealed class CollectionPage : HomePage
{
    const float ListTop = 1012;
    const int CardsPerRow = 3;

    /// <summary>As large as the canvas, not the page: otherwise it would not fit its continuation beside the canvas.</summary>
    readonly Image backdrop = new("collection/dusk")
    {
        Anchor = Anchor.Top, Pivot = new(0.5f, 0), Size = Canvas.DesignSize, Picture = Places.I.Home.Blurred,
    };
    readonly Row cards = new("cards") { IsVertical = true, Gap = 22 };
    readonly Canvas content = new("content") { Anchor = Anchor.Fill, Size = default, AppearsWhole = true, Active = false };
    Easel? easel;
    ScrollView? scrollView;

    public CollectionPage() : base("Collection") =>
        Children =
        [
            backdrop,
            new Image(SeasonArt.FindPicture("collection/dusk")) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1), ContinuesAtSides = true },
            content,
            new Ribbon("Collection", Look.Berry) { Y = 106, Size = new(820, 211), HasFlowers = false },
            new RoundButton("icons/info", Look.Sky)
            {
                Position = new(376, 232), Size = new(84, 92), OnClick = () => StateManager.I.LoadPopup(StateCollectionInfo.Id),
            },
        ];

    /// <summary>The level from which chests can contain pieces of pictures.</summary>
    public override int? NewContentLevel => ThemeManager.I.Items[1].LevelUnlock;

    /// <summary>Whether the reward of a complete picture can be claimed.</summary>
    public override bool HasClaimableItem => ThemeManager.I.ClaimableItem is not null;

    public override void WillPresent()
    {
        PrepareContent();
        // Report the selected place on every visit, to learn which ones are popular even if players do not change it.
        ThemeManager.Track("background_select", ThemeManager.I.Selected);
    }

    public override void PrepareContent()
    {
        if (easel is null) BuildContent();
        scrollView!.ScrollPosition = 1;
        var items = ThemeManager.I.Items;
        Show(ThemeManager.I.ClaimableItem
            ?? items.Where(item => item is { Status: ThemeStatus.Progress, TotalCollectedPieces: > 0 }).MaxBy(item => item.TotalCollectedPieces)
            ?? ThemeManager.I.Selected);
    }

    void BuildContent()
    {
        content.Add(scrollView = new("cards")
        {
            Anchor = Anchor.Fill, Size = new(0, -ListTop), Y = ListTop / 2, Content = cards, SpaceBefore = 26, SpaceAfter = 250,
        });
        content.Add(easel = new() { Choose = Choose, Claim = Claim });
        content.Active = true;
    }

    void Show(CollectionItemData itemOnEasel, bool isAnimated = false)
    {
        backdrop.Picture = Places.I.Home.Blurred;
        easel!.Show(itemOnEasel, isAnimated);
        cards.DestroyChildren();
        foreach (var row in ThemeManager.I.Items.Where(item => item != itemOnEasel).Chunk(CardsPerRow))
            cards.Add(new Row { Gap = 22, Children = [.. row.Select(CreateCard)] });
    }

    ThemeCard CreateCard(CollectionItemData item) => new(item, item == ThemeManager.I.Selected,
        onClick: () => PutOnEasel(item), onChoose: () => Choose(item), onClaim: () => Claim(item));

    void PutOnEasel(CollectionItemData item)
    {
        Sounds.I.Play("Game Bonus_2_Points");
        Show(item, isAnimated: true);
    }

    void Choose(CollectionItemData item)
    {
        ThemeManager.I.Select(item);
        Show(easel!.Theme!);
    }

    void Claim(CollectionItemData item) => Rewards.Claim(() =>
    {
        if (ThemeManager.I.Claim(item)) StateManager.I.Open(new StateThemeReward(item));
        Show(item);
    });
}
