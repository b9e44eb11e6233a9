using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A gift beside the road: what it holds, and whether it can be taken. A tap takes it, or tells what it waits for.</summary>
sealed class GiftCard : Control
{
    const float Margin = 24;

    /// <summary>How much larger it is while it can be claimed.</summary>
    static readonly Vector2 swelling = new(28, 20);

    readonly MissionPassPopup popup;
    readonly bool isVip;
    readonly Vector2 usual;
    readonly Shine glow;
    readonly Skin paper;
    readonly Box place;
    readonly Image sign;
    readonly PushButton claim;
    PassGift gift;
    RewardState state;
    bool wantsPass;

    public GiftCard(MissionPassPopup popup, bool isVip) : base(isVip ? "vip gift" : "gift")
    {
        (this.popup, this.isVip) = (popup, isVip);
        Size = usual = new(isVip ? 384 : 300, 176);
        Children =
        [
            new SoftShadow(),
            glow = new() { Least = 0.6f },
            paper = new("pass/gift-ahead"),
            place = new() { Anchor = Anchor.Left, Pivot = new(0, 0.5f), Position = new(Margin, -6), Height = 130 },
            sign = new("icons/check") { Anchor = Anchor.Right },
            claim = new("CLAIM", Look.Leaf) { Anchor = Anchor.Right, Position = new(-97, -6), Size = new(162, 82), OnClick = Claim },
            new PressFeel(),
        ];
        Clicked += Tap;
    }

    /// <param name="isNews">Whether the player sees it change.</param>
    public void Show(PassGift gift, bool isNews = false)
    {
        var former = (state, wantsPass);
        (state, wantsPass) = (popup.Shown.StateOf(gift), isVip && !popup.Shown.IsActivePass);
        if (isNews && (state, wantsPass) == former) return;
        this.gift = gift;
        Active = state != RewardState.None;

        paper.Picture = Picture.Find(state switch
        {
            RewardState.Ahead => isVip ? "pass/gift-vip-ahead" : "pass/gift-ahead",
            RewardState.Locked => "pass/gift-vip",
            RewardState.ReadyToClaim => "pass/gift-ready",
            _ => "pass/gift-claimed",
        });
        claim.Active = glow.Active = state == RewardState.ReadyToClaim;
        var room = ShowSign() ?? (claim.Active ? 162 : 0);
        Size = claim.Active ? usual + swelling : usual;
        place.Width = Width - 2 * Margin - room;
        Fill();

        if (isNews) Celebrate();
    }

    /// <summary>Answers how much room it takes; null when there is none.</summary>
    float? ShowSign()
    {
        (string Picture, float Size, float Room)? shown = state switch
        {
            RewardState.AlreadyClaimed => ("icons/check", 88, 94),
            RewardState.Locked => ("icons/mission-pass", 84, 76),
            RewardState.Ahead when wantsPass => ("icons/lock", 66, 66),
            _ => null,
        };
        sign.Active = shown is not null;
        if (shown is not ({ } picture, var size, var room)) return null;
        sign.Picture = Picture.Find(picture);
        sign.Size = new(size, size);
        // The check stands beside what was claimed, the others in the corner.
        sign.Position = state == RewardState.AlreadyClaimed ? new(-74, -8) : new(-54, 26);
        return room;
    }

    void Fill()
    {
        place.DestroyChildren();
        var content = place.Add(new Row
        {
            Anchor = Anchor.Center, Gap = 18, Shrinks = true, Alpha = state == RewardState.AlreadyClaimed ? 0.6f : 1,
            Children = [.. popup.Shown.Plan.ContentOf(gift).Select(reward => new RewardView(reward) { Size = new(112, 112) })],
        });
        LayoutBox.Settle(content);
    }

    void Celebrate()
    {
        if (state == RewardState.AlreadyClaimed) sign.Appear();
        else if (claim.Active)
        {
            claim.Appear();
            this.Punch(0.08f, 0.3f);
            Sparkles.ThrowFew(this);
        }
    }

    void Tap()
    {
        if (state == RewardState.ReadyToClaim) Claim();
        else
        {
            var plan = popup.Shown.Plan;
            Bubble.Show(this, plan.Write(state switch
            {
                RewardState.Locked or RewardState.Ahead when wantsPass => plan.Data.TextActivePass,
                RewardState.Ahead => plan.Data.TextPassLevel,
                _ => plan.Data.TextAlreadyClaimReward,
            }));
        }
    }

    void Claim()
    {
        if (popup.Claim(gift) is not { Length: > 0 } rewards) return;
        Rewards.Show(place, rewards);
        Show(gift, isNews: true);
    }
}
