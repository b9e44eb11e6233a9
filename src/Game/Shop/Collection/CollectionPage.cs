using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>The player's pictures: one on the easel, all others below it.</summary>
public sealed class CollectionPage : HomePage
{
    const float Top = 1012;
    const int CardsPerRow = 3;

    readonly Image backdrop = new("collection/dusk") { Anchor = Anchor.Fill, Size = default, Picture = Places.I.Home.Blurred };
    readonly Row cards = new("cards") { IsVertical = true, Gap = 22 };
    readonly Canvas content = new("content") { Anchor = Anchor.Fill, Size = default, AppearsWhole = true, Active = false };
    Easel? easel;
    ScrollView? scroll;

    public CollectionPage() : base("Collection") =>
        Children =
        [
            backdrop,
            new Image(SeasonArt.FindPicture("collection/dusk")) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1) },
            content,
            new Ribbon("Collection", Look.Berry) { Y = 106, Size = new(820, 211), HasFlowers = false },
            new RoundButton("icons/info", Look.Sky)
            {
                Position = new(376, 232), Size = new(84, 92), OnClick = () => StateManager.I.LoadPopup(StateCollectionInfo.Id),
            },
        ];

    /// <summary>The level from which pieces can be found.</summary>
    public override int? NewContentLevel => ThemeManager.I.Items[1].LevelUnlock;

    /// <summary>True if the reward of a complete picture can be claimed.</summary>
    public override bool HasNews => ThemeManager.I.Claimable is not null;

    public override void WillPresent()
    {
        PrepareContent();
        // Report the selected place on every visit, to learn which ones are popular even if players do not change it.
        ThemeManager.Track("background_select", ThemeManager.I.Selected);
    }

    public override void PrepareContent()
    {
        if (easel is null) Build();
        scroll!.ScrollPosition = 1;
        var themes = ThemeManager.I.Items;
        Show(ThemeManager.I.Claimable
            ?? themes.Where(theme => theme is { Status: ThemeStatus.Progress, TotalCollectedPieces: > 0 }).MaxBy(theme => theme.TotalCollectedPieces)
            ?? ThemeManager.I.Selected);
    }

    void Build()
    {
        content.Add(scroll = new("cards")
        {
            Anchor = Anchor.Fill, Size = new(0, -Top), Y = Top / 2, Content = cards, SpaceBefore = 26, SpaceAfter = 250,
        });
        content.Add(easel = new() { Choose = Choose, Claim = Claim });
        content.Active = true;
    }

    void Show(CollectionItemData selected, bool isAnimated = false)
    {
        backdrop.Picture = Places.I.Home.Blurred;
        easel!.Show(selected, isAnimated);
        cards.DestroyChildren();
        foreach (var row in ThemeManager.I.Items.Where(theme => theme != selected).Chunk(CardsPerRow))
            cards.Add(new Row { Gap = 22, Children = [.. row.Select(CreateCard)] });
    }

    ThemeCard CreateCard(CollectionItemData theme) => new(theme, theme == ThemeManager.I.Selected,
        onClick: () => PutOnEasel(theme), onChoose: () => Choose(theme), onClaim: () => Claim(theme));

    void PutOnEasel(CollectionItemData theme)
    {
        Sounds.I.Play("Game Bonus_2_Points");
        Show(theme, isAnimated: true);
    }

    void Choose(CollectionItemData theme)
    {
        ThemeManager.I.Select(theme);
        Show(easel!.Theme!);
    }

    void Claim(CollectionItemData theme)
    {
        if (ThemeManager.I.Claim(theme)) StateManager.I.Open(new StateThemeReward(theme));
        Show(theme);
    }
}
