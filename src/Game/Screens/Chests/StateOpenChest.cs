using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Popup that opens a full chest. The player claims its content, or doubles it by watching a video.</summary>
public sealed class StateOpenChest : PopUp
{
    const float ContentY = 496, RiseTime = 0.5f;

    readonly HomeChest chest;
    readonly Box contentBox, particleArea;
    readonly Chest animatedChest;
    readonly ChestClaim claim;
    readonly RewardView contentView;

    public StateOpenChest(HomeChest chest)
    {
        this.chest = chest;
        Name = "OpenChest";
        claim = new(chest);
        contentView = CreateContentView();
        Children =
        [
            Panel = new Box("chest")
            {
                Anchor = Anchor.Fill,
                Children =
                [
                    new Rays { Y = 880 },
                    new Ribbon(chest.Name) { Y = 270 },
                    animatedChest = new(chest.ChestKind) { Y = 1270, Zoom = 1.42f, HasGold = HasCoins },
                    particleArea = new("air") { Anchor = Anchor.TopLeft },
                    contentBox = new() { Y = ContentY, Children = [contentView] },
                    new VideoButton("Claim x2") { Y = 1440, IsHiddenUntilReady = true, OnClick = ClaimDoubled },
                    new PushButton("Claim", Look.Leaf) { Y = 1644, Size = new(400, 147), OnClick = Claim },
                ],
            },
        ];
    }

    bool HasCoins => claim.Content.Kind == Rewards.I.Coins;

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        animatedChest.Play("open");
        var openingY = animatedChest.Y + Chest.OpeningPosition.Y * animatedChest.Zoom;
        contentView.Appear(Chest.OpenDelay, RiseTime);
        contentBox.Y = openingY;
        contentBox.MoveYTo(ContentY, RiseTime).With(Ease.OutBack).After(Chest.OpenDelay);
        Scope.AfterReal(Chest.OpenDelay, () =>
        {
            particleArea.Add(HasCoins ? Fountain.Create("kit/coin", "kit/coin", chest.Gain.Picture) : Fountain.Create(chest.Gain.Picture)).Position =
                new(540, openingY);
            Sounds.I.Play("Sparkly Fairy Magic 2", 0.2f);
            Sparkles.EmitMany(contentBox);
        });
    }

    /// <summary>Claims the content, so that the back key does not skip the reward.</summary>
    public override void OnKeyBack() => Claim();

    void Claim() => Pay(1, CloseAndShowReward);

    void ClaimDoubled() => RewardedVideo.Watch($"Double reward from {chest.Name}", wasWatched =>
    {
        if (wasWatched) Pay(2, () => Run(ShowDoubled()));
    });

    /// <summary>Pays the multiplied content, unless another device has emptied the chest meanwhile.</summary>
    void Pay(int multiplier, Action onPaid) => Rewards.Claim(() =>
    {
        if (chest.IsFull && claim.Pay(multiplier)) onPaid();
        else Close();
    });

    /// <summary>Animates the doubled content, which has been paid already.</summary>
    IEnumerator<Wait> ShowDoubled()
    {
        using var inputShield = StateManager.I.EnableShield();
        yield return Wait.RealSeconds(0.5f);
        Sounds.I.Play("Sparkly Fairy Magic 2", 0.2f);
        Sparkles.EmitMany(contentView);
        yield return contentView.Punch(0.55f, 0.25f, 20);
        contentView.Text = claim.Content.Amount;
        yield return Wait.RealSeconds(0.75f);
        CloseAndShowReward();
    }

    RewardView CreateContentView() => new(claim.Content) { Zoom = 1.75f, AmountY = 24 };

    void CloseAndShowReward()
    {
        Close();
        StateHome.I.RefreshChests();
        // Create a new view, because the quantity may have been doubled.
        contentView.Active = false;
        Rewards.Show(contentBox.Add(CreateContentView()));
    }
}
