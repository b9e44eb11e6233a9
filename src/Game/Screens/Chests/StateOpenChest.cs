using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Opens a full chest. The player claims its content, or doubles it by watching a video.</summary>
public sealed class StateOpenChest : PopUp
{
    const float ContentHeight = 496, RiseTime = 0.5f;

    readonly HomeChest chest;
    readonly Box contentBox, particleArea;
    readonly Chest picture;
    readonly ChestClaim claim;
    readonly RewardView content;

    public StateOpenChest(HomeChest chest)
    {
        this.chest = chest;
        Name = "OpenChest";
        claim = new(chest);
        content = ShowContent();
        Children =
        [
            Panel = new Box("chest")
            {
                Anchor = Anchor.Fill,
                Children =
                [
                    new Rays { Y = 880 },
                    new Ribbon(chest.Name) { Y = 270 },
                    picture = new(chest.PictureName) { Y = 1270, Zoom = 1.42f, HasGold = HasGold },
                    particleArea = new("air") { Anchor = Anchor.TopLeft },
                    contentBox = new() { Y = ContentHeight, Children = [content] },
                    new VideoButton("Claim x2") { Y = 1440, IsHiddenUntilReady = true, OnClick = ClaimTwice },
                    new PushButton("Claim", Look.Leaf) { Y = 1644, Size = new(400, 147), OnClick = Claim },
                ],
            },
        ];
    }

    bool HasGold => claim.Content.Kind == Rewards.I.Coins;

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        picture.Play("open");
        var mouth = picture.Y + Chest.Opening.Y * picture.Zoom;
        content.Appear(Chest.OpenTime, RiseTime);
        contentBox.Y = mouth;
        contentBox.MoveYTo(ContentHeight, RiseTime).With(Ease.OutBack).After(Chest.OpenTime);
        Scope.AfterReal(Chest.OpenTime, () =>
        {
            particleArea.Add(HasGold ? Fountain.Create("kit/coin", "kit/coin", chest.Gain.Picture) : Fountain.Create(chest.Gain.Picture)).Position =
                new(540, mouth);
            Sounds.I.Play("Sparkly Fairy Magic 2", 0.2f);
            Sparkles.EmitMany(contentBox);
        });
    }

    /// <summary>Claims the content as well.</summary>
    public override void OnKeyBack() => Claim();

    void Claim()
    {
        claim.Pay();
        ShowAndClose();
    }

    void ClaimTwice() => RewardedVideo.Watch($"Double reward from {chest.Name}", wasWatched =>
    {
        if (wasWatched && claim.Pay(2)) Run(ShowDoubled());
    });

    /// <summary>Animates the doubled content, which has been paid already.</summary>
    IEnumerator<Wait> ShowDoubled()
    {
        using var shield = StateManager.I.EnableShield();
        yield return Wait.RealSeconds(0.5f);
        Sounds.I.Play("Sparkly Fairy Magic 2", 0.2f);
        Sparkles.EmitMany(content);
        yield return content.Punch(0.55f, 0.25f, 20);
        content.Text = claim.Content.Amount;
        yield return Wait.RealSeconds(0.75f);
        ShowAndClose();
    }

    RewardView ShowContent() => new(claim.Content) { Zoom = 1.75f, NumberY = 24 };

    void ShowAndClose()
    {
        Close();
        StateHome.I.RefreshChests();
        // Builds a new view, because the quantity may have been doubled.
        content.Active = false;
        Rewards.Show(contentBox.Add(ShowContent()));
    }
}
