using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Card of a gift in a season's chain of gifts: locked, open or claimed.</summary>
public sealed class OfferCard : Box
{
    readonly EventOfferKind kind;
    readonly int index;
    readonly Func<OfferCard, PushButton> buildButton;
    readonly Skin background;
    readonly Box content = new("content") { Anchor = Anchor.Fill };
    readonly Box badge = new("number") { Anchor = Anchor.TopLeft, Position = new(46, 40), Size = new(74, 74) };
    /// <summary>The value of isOpen that the card shows: null for a claimed gift, and before the first call of Show.</summary>
    bool? shownIsOpen;

    /// <param name="buildButton">Creates the button that claims or buys the gift.</param>
    public OfferCard(EventOfferKind kind, int index, Func<OfferCard, PushButton> buildButton)
    {
        (this.kind, this.index, this.buildButton) = (kind, index, buildButton);
        Anchor = Anchor.TopLeft;
        Pivot = default;
        Children = [new SoftShadow(), background = new(kind.GetPicture("card")), content, badge];
    }

    public EventOfferPack Pack => kind.Packs[index];

    bool IsLast => index == kind.Packs.Count - 1;

    /// <summary>Moves the card and shows its state.</summary>
    /// <param name="isOpen">Whether this is the next gift to claim; null if it was already claimed.</param>
    /// <param name="seconds">Duration of the movement.</param>
    public void Show(bool? isOpen, Rect area, float seconds)
    {
        var (from, size) = (Position, Size);
        if (seconds == 0) (Position, Size) = (area.Position, area.Size);
        else Scope.Change(0, 1, seconds, t => (Position, Size) = (Vector2.Lerp(from, area.Position, t), Vector2.Lerp(size, area.Size, t)));
        if (shownIsOpen == isOpen && content.Children.Count > 0) return;
        if (isOpen is null && seconds > 0)
        {
            // Let rewards except coins fly to this card. Show the check mark only after the card has become small.
            Add(new RewardTarget());
            content.DestroyChildren();
            Scope.After(seconds, () => Fill(null, seconds));
        }
        else Fill(isOpen, seconds);
    }

    /// <summary>Lets the rewards on the card hop, one after the other. Returns the seconds until the next card can begin.</summary>
    public float HopRewards()
    {
        const float interval = 0.1f;
        var delay = 0f;
        foreach (var reward in content.FindAll<RewardView>())
        {
            reward.Find<Icon>()!.Punch(new Vector2(0.1f, -0.1f), 0.6f).After(delay);
            delay += interval;
        }
        return delay;
    }

    void Fill(bool? isOpen, float seconds)
    {
        if (shownIsOpen == false && isOpen == true && content.Find<Image>("string") is { } cord)
        {
            Add(cord, keepTransform: true);
            cord.MoveBy(new(0, 260), 0.5f).With(Ease.InQuad);
            cord.FadeTo(0, 0.5f);
            cord.Destroy(0.5f);
        }
        shownIsOpen = isOpen;
        content.DestroyChildren();
        foreach (var part in isOpen switch { null => BuildClaimedParts(), true => BuildOpenParts(), false => BuildLockedParts() }) content.Add(part);
        if (seconds > 0)
        {
            content.Alpha = 0;
            content.FadeTo(1, seconds);
        }
        background.Picture = Picture.Find(isOpen switch
        {
            null => "gifts/taken",
            true => "gifts/open",
            false => IsLast ? "gifts/last" : kind.GetPicture("card"),
        });
        ShowNumber(isOpen switch { null => Look.Leaf, true => Look.Honey, false => Look.Sky });
    }

    void ShowNumber(ColorFamily family)
    {
        badge.DestroyChildren();
        badge.Add(new Skin($"gifts/number-{family.Name}"));
        badge.Add(new Label($"{index + 1}", Look.Title(family, 42)) { Anchor = Anchor.Fill });
    }

    /// <summary>Creates the controls of a card whose gift was claimed.</summary>
    IEnumerable<Box> BuildClaimedParts() =>
    [
        new Row
        {
            Anchor = Anchor.Center, Position = new(34, -6), Gap = 18,
            Children =
            [
                .. Pack.Rewards.Select(reward => new Image(reward.Kind.Picture) { Size = new(56, 56), Alpha = 0.6f }),
                new Image("icons/check") { Size = new(66, 66) },
            ],
        },
    ];

    /// <summary>Creates the controls of the card with the next gift to claim.</summary>
    IEnumerable<Box> BuildOpenParts()
    {
        var button = buildButton(this);
        // Make room for the store's terms at the bottom of the card.
        var lift = Pack.IsFree ? 0 : 36;
        (button.Anchor, button.Position, button.Size) = (Anchor.Right, new(-284, 100 - lift), new(462, 160 - lift));
        return
        [
            new Image("effects/glow") { Anchor = Anchor.Left, X = 222, Y = -10, Size = new(460, 400), Tint = "#FFEFA6" },
            new Box { Anchor = Anchor.Left, X = 222, Y = -14 - lift / 2, Size = new(350, 350), Children = [new Icon(Pack.Picture)] },
            new Row { Anchor = Anchor.Right, X = -284, Y = -90 - lift / 2, Gap = 30, Children = [.. CreateRewardViews(136)] },
            button,
            new StoreTermsLabel { Active = !Pack.IsFree, Anchor = Anchor.Bottom, Y = -58, Size = new(900, 44) },
        ];
    }

    /// <summary>Creates the controls of a card whose gift comes later.</summary>
    IEnumerable<Box> BuildLockedParts() =>
    [
        new Box { Anchor = Anchor.Top, Y = 106, Size = new(190, 176), Children = [new Icon(Pack.Picture)] },
        new Row { Anchor = Anchor.Top, Y = 244, Gap = 8, Children = [.. CreateRewardViews(80)] },
        new Image(kind.GetPicture("string"))
        {
            Name = "string", Anchor = Anchor.FillBottom, Y = -62, Size = new(92, 96),
            Children = [new Image("icons/lock") { Anchor = Anchor.Center, Y = 14, Size = new(92, 92) }],
        },
    ];

    IEnumerable<RewardView> CreateRewardViews(float size) => Pack.Rewards.Select(reward => new RewardView(reward) { Size = new(size, size) });
}
