using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Card beside the road with a gift's rewards and state. A tap claims the gift if possible.</summary>
sealed class GiftCard : Control
{
    const float Margin = 24;

    /// <summary>Increase in size while the gift can be claimed.</summary>
    static readonly Vector2 claimableGrowth = new(28, 20);

    readonly MissionPassPopup popup;
    readonly bool isVip;
    readonly Vector2 normalSize;
    readonly Shine glow;
    readonly Skin background;
    readonly Box rewardArea;
    readonly Image stateIcon;
    readonly PushButton claimButton;
    PassGift gift;
    RewardState state;
    bool needsPass;

    public GiftCard(MissionPassPopup popup, bool isVip) : base(isVip ? "vip gift" : "gift")
    {
        (this.popup, this.isVip) = (popup, isVip);
        Size = normalSize = new(isVip ? 384 : 300, 176);
        Children =
        [
            new SoftShadow(),
            glow = new() { MinAlpha = 0.6f },
            background = new("pass/gift-ahead"),
            rewardArea = new() { Anchor = Anchor.Left, Pivot = new(0, 0.5f), Position = new(Margin, -6), Height = 130 },
            stateIcon = new("icons/check") { Anchor = Anchor.Right },
            claimButton = new("CLAIM", Look.Leaf) { Anchor = Anchor.Right, Position = new(-97, -6), Size = new(162, 82), OnClick = Claim },
            new PressEffect(),
        ];
        Clicked += OnTap;
    }

    /// <param name="isAnimated">True to animate a change in the state of the gift that is already shown.</param>
    public void Show(PassGift gift, bool isAnimated = false)
    {
        var previous = (state, needsPass);
        (state, needsPass) = (popup.ShownState.GetState(gift), isVip && !popup.ShownState.IsActivePass);
        if (isAnimated && (state, needsPass) == previous) return;
        this.gift = gift;
        Active = state != RewardState.None;

        background.Picture = Picture.Find(state switch
        {
            RewardState.Ahead => isVip ? "pass/gift-vip-ahead" : "pass/gift-ahead",
            RewardState.Locked => "pass/gift-vip",
            RewardState.ReadyToClaim => "pass/gift-ready",
            _ => "pass/gift-claimed",
        });
        claimButton.Active = glow.Active = state == RewardState.ReadyToClaim;
        var reservedWidth = ShowStateIcon() ?? (claimButton.Active ? 162 : 0);
        Size = claimButton.Active ? normalSize + claimableGrowth : normalSize;
        rewardArea.Width = Width - 2 * Margin - reservedWidth;
        ShowRewards();

        if (isAnimated) AnimateChange();
    }

    /// <summary>Shows the icon for the gift's state. Returns the width to reserve for it; null if there is no icon.</summary>
    float? ShowStateIcon()
    {
        (string Picture, float Size, float ReservedWidth)? icon = state switch
        {
            RewardState.AlreadyClaimed => ("icons/check", 88, 94),
            RewardState.Locked => ("icons/mission-pass", 84, 76),
            RewardState.Ahead when needsPass => ("icons/lock", 66, 66),
            _ => null,
        };
        stateIcon.Active = icon is not null;
        if (icon is not ({ } picture, var size, var reservedWidth)) return null;
        stateIcon.Picture = Picture.Find(picture);
        stateIcon.Size = new(size, size);
        stateIcon.Position = state == RewardState.AlreadyClaimed ? new(-74, -8) : new(-54, 26);
        return reservedWidth;
    }

    void ShowRewards()
    {
        rewardArea.DestroyChildren();
        var content = rewardArea.Add(new Row
        {
            Anchor = Anchor.Center, Gap = 18, ShrinksToFit = true, Alpha = state == RewardState.AlreadyClaimed ? 0.6f : 1,
            Children = [.. popup.ShownState.Plan.GetRewards(gift).Select(reward => new RewardView(reward) { Size = new(112, 112) })],
        });
        LayoutBox.ArrangeAll(content);
    }

    void AnimateChange()
    {
        if (state == RewardState.AlreadyClaimed) stateIcon.Appear();
        else if (claimButton.Active)
        {
            claimButton.Appear();
            this.Punch(0.08f, 0.3f);
            Sparkles.EmitFew(this);
        }
    }

    void OnTap()
    {
        if (state == RewardState.ReadyToClaim) Claim();
        else
        {
            var plan = popup.ShownState.Plan;
            Tooltip.Show(this, plan.Format(state switch
            {
                RewardState.Locked => plan.Data.TextActivePass,
                RewardState.Ahead => plan.Data.TextPassLevel,
                _ => plan.Data.TextAlreadyClaimReward,
            }));
        }
    }

    void Claim() => Rewards.Claim(() =>
    {
        if (popup.Claim(gift) is not { Length: > 0 } rewards) return;
        Rewards.Show(rewardArea, rewards);
        Show(gift, isAnimated: true);
    });
}
